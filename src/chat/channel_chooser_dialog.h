#pragma once

#include "controls/window_place.h"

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

    void ClearChannels();
    void AddChannel(const wxString& name, int user_count, const wxString& topic);

private:
    WindowPlace m_place;
    ChannelChooserPanel* m_panel;
};
