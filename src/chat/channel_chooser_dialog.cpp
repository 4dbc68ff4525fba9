#include "chat/channel_chooser_dialog.h"

#include "chat/channel_chooser_panel.h"
#include "settings/settings.h"

#include <wx/log.h>
#include <wx/sizer.h>

namespace
{
const char* const SETTINGS_NAME = "CHANNELCHOOSER";
}

ChannelChooserDialog::ChannelChooserDialog(wxWindow* parent, wxWindowID id, const wxString& title, long style)
    : wxDialog(parent, id, title, wxDefaultPosition, wxDefaultSize, style)
{
    m_panel = new ChannelChooserPanel(this);
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_panel, wxSizerFlags(1).Expand().Border(wxALL, 5));
    SetSizer(sizer);

    const wxPoint position = settings().GetWindowPos(SETTINGS_NAME, wxDefaultPosition);
    SetSize(wxRect(position, settings().GetWindowSize(SETTINGS_NAME, wxSize(470, 400))));
    Layout();
    if (position == wxDefaultPosition)
        CentreOnParent();
}

ChannelChooserDialog::~ChannelChooserDialog()
{
    try
    {
        settings().SetWindowSize(SETTINGS_NAME, GetSize());
        settings().SetWindowPos(SETTINGS_NAME, GetPosition());
        settings().SaveSettings();
    }
    catch (const std::exception& error)
    {
        wxLogMessage("end of the channel chooser: %s", error.what());
    }
}

void ChannelChooserDialog::ClearChannels()
{
    m_panel->ClearChannels();
}

void ChannelChooserDialog::AddChannel(const wxString& name, int user_count, const wxString& topic)
{
    m_panel->AddChannel(name, user_count, topic);
}
