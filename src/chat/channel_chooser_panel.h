#pragma once

#include <wx/scrolwin.h>

class ChannelListctrl;
class wxStaticText;
class wxTextCtrl;

/// The list of the server's channels with a box to find one by its name.
class ChannelChooserPanel : public wxScrolledWindow
{
public:
    explicit ChannelChooserPanel(wxWindow* parent);

    void ClearChannels();
    void AddChannel(const wxString& name, int user_count, const wxString& topic);

private:
    void OnFindTextChanged(wxCommandEvent& event);
    void UpdateInfo();

    ChannelListctrl* m_channel_list;
    wxTextCtrl* m_find_box;
    wxStaticText* m_info_label;
};
