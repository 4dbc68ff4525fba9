#pragma once

#include <wx/dialog.h>

class ChannelChooserPanel;

/// Where the player looks for a channel to join. It isn't modal, is only hidden when closed, and is filled while
/// the server sends its channels. It remembers its size and place.
class ChannelChooserDialog : public wxDialog
{
public:
    ChannelChooserDialog(wxWindow* parent, wxWindowID id, const wxString& title,
                         long style = wxCAPTION | wxSYSTEM_MENU | wxCLOSE_BOX | wxMINIMIZE_BOX | wxMAXIMIZE_BOX |
                                      wxRESIZE_BORDER);
    ~ChannelChooserDialog() override;

    void ClearChannels();
    void AddChannel(const wxString& name, int user_count, const wxString& topic);

private:
    ChannelChooserPanel* m_panel;
};
