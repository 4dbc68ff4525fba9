/*
 * Puts the channel list above a search box and a label that counts the rows. Each change in the
 * box goes to the list as its filter; the list does the filtering itself. The label doesn't follow
 * the list on its own, so the methods here that change the list end with `UpdateInfo`.
 */
#include "chat/channel_chooser_panel.h"

#include "chat/channel_list_ctrl.h"

#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

ChannelChooserPanel::ChannelChooserPanel(wxWindow* parent) : wxScrolledWindow(parent)
{
    // Created before the label, which takes its first text from the list.
    m_channel_list = new ChannelListctrl(this);
    m_find_box = new wxTextCtrl(this, wxID_ANY);
    m_find_box->Bind(wxEVT_TEXT, &ChannelChooserPanel::OnFindTextChanged, this);
    m_info_label = new wxStaticText(this, wxID_ANY, m_channel_list->GetInfo());

    auto* find_row = new wxBoxSizer(wxHORIZONTAL);
    find_row->Add(new wxStaticText(this, wxID_ANY, _("Find channel:")), wxSizerFlags().CentreVertical());
    find_row->Add(m_find_box, wxSizerFlags(1).Border(wxLEFT, 5));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(new wxStaticText(this, wxID_ANY, _("Double click to join")), wxSizerFlags().Expand().Border(wxALL, 5));
    sizer->Add(m_channel_list, wxSizerFlags(1).Expand().Border(wxALL, 5));
    sizer->Add(find_row, wxSizerFlags().Expand().Border(wxALL, 5));
    sizer->Add(m_info_label, wxSizerFlags().Expand().Border(wxALL, 5));
    SetSizer(sizer);
}

void ChannelChooserPanel::ClearChannels()
{
    m_channel_list->ClearChannels();
    // `Clear` raises `wxEVT_TEXT` as typing does, so `OnFindTextChanged` resets the list's filter,
    // too. Otherwise the old filter would be applied to the new channels at the next sort.
    m_find_box->Clear();
    m_find_box->SetFocus();
    UpdateInfo();
}

void ChannelChooserPanel::AddChannel(const wxString& name, int user_count, const wxString& topic)
{
    m_channel_list->AddChannel(name, user_count, topic);
    UpdateInfo();
}

void ChannelChooserPanel::OnFindTextChanged(wxCommandEvent&)
{
    m_channel_list->SetFilter(m_find_box->GetValue());
    UpdateInfo();
}

void ChannelChooserPanel::UpdateInfo()
{
    m_info_label->SetLabel(m_channel_list->GetInfo());
}
