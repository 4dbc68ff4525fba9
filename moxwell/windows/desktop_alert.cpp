/*
 * Shows a small borderless notice in the lower right corner of the owner's screen, which fades in,
 * stays for its display time and fades out. The constructor only prepares the window; `Execute`
 * places it and starts the timer, whose ticks drive `Fade`. A click, the end of that time and a
 * close event all end in `Dismiss`, which stops the timer, tells the owner through `OnClose` and
 * has the window destroyed.
 */
#include "moxwell/windows/desktop_alert.h"

#include "base/safe_text.h"
#include "common/shorten.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/form.h"
#include "moxwell/mainwindow/native_looks.h"
#include "moxwell/windows/stacking.h"

#include <wx/app.h>
#include <wx/control.h>
#include <wx/dcclient.h>
#include <wx/display.h>
#include <wx/settings.h>

namespace
{

const wxSize alert_size(250, 70);
constexpr int gap = 6; ///< to the screen's edge and the next alert
constexpr int stripe_width = 4;
constexpr int padding = 7;
constexpr int close_button_size = 22;
constexpr size_t longest_text = 200; ///< more could never be seen

// In milliseconds.
constexpr int tick = 40;
constexpr int fade_time = 240;
// A day, far below the limit of an int, so that `Fade` can add the fade times without overflow.
constexpr int longest_time = 24 * 60 * 60 * 1000;

} // namespace

TDesktopAlert::TDesktopAlert(wxWindow& owner, const wxString& header, const wxString& message, bool clickable,
                             int display_time)
    : wxFrame(&owner, wxID_ANY, header, wxDefaultPosition, alert_size,
              wxBORDER_NONE | wxFRAME_NO_TASKBAR | wxFRAME_TOOL_WINDOW | wxSTAY_ON_TOP),
      HeaderText(header),
      MessageText(message),
      m_clickable(clickable),
      m_display_time(display_time)
{
    NeverTakeTheKeyboard(*this);
    KeepUsableBesideQuestions(*this);
    if (clickable)
        SetCursor(wxCURSOR_HAND);
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) { Paint(); });
    Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) { Click(event.GetPosition()); });
    Bind(wxEVT_TIMER, [this](wxTimerEvent&) { Fade(); });
    Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent&) { Dismiss(); });
}

void TDesktopAlert::Execute(int place)
{
    m_place = place;
    const wxRect screen = wxDisplay(GetParent()).GetClientArea();
    // `GetRight` and `GetBottom` are the last pixels inside, hence the + 1. With a bottom of 1079,
    // place 0 begins at 1080 - 76 = 1004 and place 1 at 928.
    Move(screen.GetRight() + 1 - alert_size.x - gap, screen.GetBottom() + 1 - (place + 1) * (alert_size.y + gap));
    // It starts invisible, or it would flash up in full before the first tick.
    if (CanSetTransparent())
        SetTransparent(wxALPHA_TRANSPARENT);
    IgnoreFrame(*this);
    ShowWithoutActivating();
    m_timer.Start(tick);
}

void TDesktopAlert::Dismiss()
{
    m_timer.Stop();
    // Emptied before the call, so a second `Dismiss` tells nobody again.
    if (const auto on_close = std::exchange(OnClose, nullptr))
        on_close();
    Hide();
    // `Destroy` would delete one that has never been shown under its caller.
    wxTheApp->ScheduleForDestruction(this);
}

wxRect TDesktopAlert::CloseButtonRect() const
{
    // Painting, clicking and the width left for the header all use this one rectangle.
    return {GetClientSize().x - close_button_size - 2, 2, close_button_size, close_button_size};
}

void TDesktopAlert::Paint()
{
    wxPaintDC dc(this);
    const wxColour ink = wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOXTEXT);
    const wxColour faint = wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT);
    const wxRect whole(GetClientSize());
    dc.SetPen(faint);
    dc.SetBrush(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOX));
    dc.DrawRectangle(whole);
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT));
    dc.DrawRectangle(0, 0, stripe_width, whole.height);

    // Deflating takes 7 pixels from every side, which leaves a cross of 8 by 8 in the button of
    // 22.
    const wxRect cross = CloseButtonRect().Deflate(7);
    dc.SetPen(wxPen(faint, 2));
    dc.DrawLine(cross.GetTopLeft(), cross.GetBottomRight());
    dc.DrawLine(cross.GetTopRight(), cross.GetBottomLeft());

    // The window's size is fixed, so that of its letters is too.
    wxFont font = GetFont();
    font.SetPixelSize({0, 15});
    const int left = stripe_width + padding;
    dc.SetTextForeground(ink);
    dc.SetFont(font.Bold());
    dc.DrawText(wxControl::Ellipsize(Shorten(OneLine(HeaderText)), dc, wxELLIPSIZE_END, CloseButtonRect().x - left,
                                     wxELLIPSIZE_FLAGS_NONE),
                left, padding);
    const int top = padding + dc.GetCharHeight() + 3;
    dc.SetFont(font);
    DrawMultilineText(MessageText.Left(longest_text), dc,
                      {left, top, whole.width - left - padding, 2 * dc.GetCharHeight()});
}

// The cross closes any alert, while a click elsewhere counts only on a clickable one. `OnClose`
// runs within `Dismiss`, and `OnMessageClick` later, from the owner's event queue.
void TDesktopAlert::Click(const wxPoint& point)
{
    const bool closes = CloseButtonRect().Contains(point);
    if (!closes && !m_clickable)
        return;
    // It may ask questions, and this window is gone by then.
    if (!closes && OnMessageClick)
        GetParent()->CallAfter(std::exchange(OnMessageClick, nullptr));
    Dismiss();
}

void TDesktopAlert::Fade()
{
    m_age += tick;
    // The fades come on top of the display time: 5000 ms make a life of 5480 ms, and a negative
    // time counts as 0. The smallest of age, time left and `fade_time` gives the opacity, so the
    // first tick shows 255 * 40 / 240 = 42.
    const int time_left = std::clamp(m_display_time, 0, longest_time) + 2 * fade_time - m_age;
    if (time_left <= 0)
        Dismiss();
    else if (CanSetTransparent())
        SetTransparent(wxALPHA_OPAQUE * std::min({m_age, time_left, fade_time}) / fade_time);
}
