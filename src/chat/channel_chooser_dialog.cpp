/*
 * Frames the channel panel in a dialog and hands the channels on to it; the list and the search
 * are the panel's business.
 */
#include "chat/channel_chooser_dialog.h"

#include "chat/channel_chooser_panel.h"
#include "common/window_utils.h"

#include <wx/sizer.h>

ChannelChooserDialog::ChannelChooserDialog(wxWindow* parent, wxWindowID id, const wxString& title, long style)
    : wxDialog(parent, id, title, wxDefaultPosition, wxDefaultSize, style),
      m_place(*this, "CHANNELCHOOSER", wxSize(470, 400))
{
    m_panel = new ChannelChooserPanel(this);
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_panel, wxSizerFlags(1).Expand().Border(wxALL, 5));
    SetSizer(sizer);
    Layout();
    CloseOnEscape(*this);
}

// Also empties the search box and gives it the focus, so it belongs before a new listing and not
// in the middle of one.
void ChannelChooserDialog::ClearChannels()
{
    m_panel->ClearChannels();
}

void ChannelChooserDialog::AddChannel(const wxString& name, int user_count, const wxString& topic)
{
    m_panel->AddChannel(name, user_count, topic);
}
