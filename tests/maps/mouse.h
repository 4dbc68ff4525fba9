#pragma once

#include <wx/window.h>

/// The left button and the motions of a mouse, as events for one window.
class Mouse
{
public:
    explicit Mouse(wxWindow& window) : m_window(window) {}

    void Move(const wxPoint& place) { Send(wxEVT_MOTION, place); }
    void Press(const wxPoint& place, wxEventType type = wxEVT_LEFT_DOWN)
    {
        Move(place);
        m_is_down = true;
        Send(type, place);
    }
    /// Without a motion before it, as the toolkit may report it.
    void Release(const wxPoint& place)
    {
        m_is_down = false;
        Send(wxEVT_LEFT_UP, place);
    }

    void Click(const wxPoint& place) { Drag(place, place); }
    void DoubleClick(const wxPoint& place)
    {
        Click(place);
        Press(place, wxEVT_LEFT_DCLICK);
        Release(place);
    }
    void Drag(const wxPoint& from, const wxPoint& to)
    {
        Press(from);
        if (from != to)
            Move((from + to) / 2);
        Release(to);
    }

private:
    void Send(wxEventType type, const wxPoint& place)
    {
        wxMouseEvent event(type);
        event.SetPosition(place);
        event.SetLeftDown(m_is_down);
        m_window.ProcessWindowEvent(event);
    }

    wxWindow& m_window;
    bool m_is_down = false;
};
