#include "controls/window_place.h"

#include "common/window_utils.h"
#include "settings/settings.h"

#include <gtk/gtk.h>
#include <wx/log.h>
#include <wx/toplevel.h>

#include <utility>

namespace
{
/// wxWidgets waits a second for the window manager to tell the size of a window's frame. A program that is busy
/// meanwhile hears it later, and the window grows by the frame, or as far as the screen's edge.
void KeepSizeWhenFrameComes(wxTopLevelWindow& window)
{
    window.Bind(wxEVT_SIZE,
                [&window, size = window.GetSize(), has_come = false](wxSizeEvent& event) mutable
                {
                    event.Skip();
                    const auto& frame = window.m_decorSize;
                    if (frame.top == 0 || std::exchange(has_come, true))
                        return;
                    const wxRect by_frame(0, 0, frame.left + frame.right + 1, frame.top + frame.bottom + 1);
                    const wxSize growth = window.GetSize() - size;
                    if (growth != wxSize() && by_frame.Contains(growth.x, growth.y))
                        window.CallAfter([&window, size] { window.SetSize(size); });
                });
}
} // namespace

WindowPlace::WindowPlace(wxTopLevelWindow& window, const wxString& name, const wxSize& first_size,
                         const wxPoint& first_position)
    : m_window(window),
      m_name(name),
      m_position(settings().GetWindowPos(name, first_position)),
      m_size(FitOnScreen({m_position, settings().GetWindowSize(name, first_size)}).GetSize())
{
    SetFirstSize(m_window, m_size);
    m_window.Bind(wxEVT_SHOW, &WindowPlace::OnShow, this);
    m_window.Bind(wxEVT_MOVE, &WindowPlace::OnMove, this);
}

WindowPlace::~WindowPlace()
{
    m_window.Unbind(wxEVT_SHOW, &WindowPlace::OnShow, this);
    m_window.Unbind(wxEVT_MOVE, &WindowPlace::OnMove, this);
    if (m_window.IsShown())
        Remember();
}

void WindowPlace::OnShow(wxShowEvent& event)
{
    event.Skip();
    // The window manager takes the frame off a hidden window, and with it a part of its size.
    if (!event.IsShown())
        return Remember();
    if (m_was_shown)
        return;
    m_was_shown = true;
    if (m_window.m_decorSize.top == 0)
        KeepSizeWhenFrameComes(m_window);
    // The screen that it was on may have gone.
    if (FindScreen({m_position, m_size}) == wxNOT_FOUND)
        m_position = wxDefaultPosition;
    // wxWidgets forgets an earlier place while it asks the window manager for the size of the frame.
    if (m_position == wxDefaultPosition && m_window.GetParent())
        m_position = wxRect(m_size).CentreIn(m_window.GetParent()->GetScreenRect()).GetPosition();
    if (m_position == wxDefaultPosition)
        return; // the window manager chooses
    const wxPoint place = FitOnScreen({m_position, m_size}).GetPosition();
    m_window.Move(place);
    // wxWidgets believes that a new window is in the upper left corner, and wouldn't move it there.
    gtk_window_move(GTK_WINDOW(m_window.GetHandle()), place.x, place.y);
}

/// wxWidgets finds the place of a frame by that of its inside, less the border and the title. For these it takes the
/// size that any window had last: none, when a dialog was hidden. Then the window would open a little lower each time.
void WindowPlace::OnMove(wxMoveEvent& event)
{
    event.Skip();
    if (m_window.m_decorSize.top == 0)
        return;
    const wxEventBlocker blocker(&m_window, wxEVT_MOVE);
    const wxPoint reported = m_window.GetPosition();
    m_window.GTKConfigureEvent(reported.x, reported.y);
    const wxPoint inside = reported + (reported - m_window.GetPosition());
    m_window.GTKUpdateDecorSize(m_window.m_decorSize);
    m_window.GTKConfigureEvent(inside.x, inside.y);
}

void WindowPlace::Remember() const
{
    try
    {
        settings().SetWindowSize(m_name, m_window.GetSize());
        settings().SetWindowPos(m_name, m_window.GetPosition());
        settings().SaveSettings();
    }
    catch (const std::exception& error)
    {
        wxLogMessage("place of %s: %s", m_name, error.what());
    }
}
