#pragma once

#include <wx/gdicmn.h>
#include <wx/string.h>

class wxMoveEvent;
class wxShowEvent;
class wxTopLevelWindow;

/// Opens a window where the player left it, and remembers its place and size when it is hidden or goes. A member of the
/// window.
class WindowPlace
{
public:
    /// The name is the one in the settings. Without a position the window first opens in the middle of its parent.
    WindowPlace(wxTopLevelWindow& window, const wxString& name, const wxSize& first_size,
                const wxPoint& first_position = wxDefaultPosition);
    ~WindowPlace();
    WindowPlace(const WindowPlace&) = delete;
    WindowPlace& operator=(const WindowPlace&) = delete;

private:
    void OnShow(wxShowEvent& event);
    void OnMove(wxMoveEvent& event);
    void Remember() const;

    wxTopLevelWindow& m_window;
    const wxString m_name;
    wxPoint m_position;
    const wxSize m_size;
    bool m_was_shown = false;
};
