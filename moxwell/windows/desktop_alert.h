#pragma once

#include <wx/frame.h>
#include <wx/timer.h>

#include <functional>

/// A small window in the corner of the screen that tells of something, takes no focus, and fades away.
class TDesktopAlert : public wxFrame
{
public:
    TDesktopAlert(wxWindow& owner, const wxString& header, const wxString& message, bool clickable, int display_time);

    /// Shows it in one of the places that are counted upwards from the corner.
    void Execute(int place);
    /// Closes and destroys it at once.
    void Dismiss();
    int Place() const { return m_place; }

    const wxString HeaderText;
    const wxString MessageText;
    /// The id of the battle that it is about, or -1.
    int Tag = -1;
    /// Only a clickable alert calls it, after it has closed.
    std::function<void()> OnMessageClick;
    std::function<void()> OnClose;

private:
    wxRect CloseButtonRect() const;
    void Paint();
    void Click(const wxPoint& point);
    void Fade();

    const bool m_clickable;
    const int m_display_time; ///< milliseconds
    int m_age = 0;            ///< the same
    int m_place = 0;
    wxTimer m_timer{this};
};
