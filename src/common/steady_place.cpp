#include "common/steady_place.h"

#include "common/window_utils.h"

#include <gtk/gtk.h>
#include <wx/display.h>
#include <wx/toplevel.h>

#include <algorithm>
#include <utility>

namespace
{
/// The one that shows the title.
int FindScreen(const wxRect& place)
{
    const int screen = wxDisplay::GetFromPoint(place.GetTopLeft());
    return screen == wxNOT_FOUND ? wxDisplay::GetFromPoint(place.GetTopRight()) : screen;
}

/// The toolkit waits a second for the desktop to tell the size of a window's frame. A program that is busy meanwhile
/// hears it later, and the window grows by the frame, or as far as the screen's edge.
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

wxRect FitOnScreen(wxRect place)
{
    if (wxDisplay::GetFromPoint(place.GetBottomRight()) != wxNOT_FOUND)
        return place;
    const wxRect screen = wxDisplay(std::max(FindScreen(place), 0)).GetClientArea();
    place.width = std::min(place.width, screen.width);
    place.height = std::min(place.height, screen.height);
    place.x = std::clamp(place.x, screen.x, screen.x + screen.width - place.width);
    place.y = std::clamp(place.y, screen.y, screen.y + screen.height - place.height);
    return place;
}

SteadyPlace::SteadyPlace(wxTopLevelWindow& window, const wxSize& size, const wxPoint& position, Storage remember)
    : m_window(window),
      m_position(position),
      m_size(FitOnScreen({position, size}).GetSize()),
      m_remember(std::move(remember))
{
    SetFirstSize(m_window, m_size);
    m_window.Bind(wxEVT_SHOW, &SteadyPlace::OnShow, this);
    m_window.Bind(wxEVT_MOVE, &SteadyPlace::OnMove, this);
}

SteadyPlace::~SteadyPlace()
{
    m_window.Unbind(wxEVT_SHOW, &SteadyPlace::OnShow, this);
    m_window.Unbind(wxEVT_MOVE, &SteadyPlace::OnMove, this);
    if (m_window.IsShown())
        m_remember(m_window.GetRect());
}

void SteadyPlace::OnShow(wxShowEvent& event)
{
    event.Skip();
    // The desktop takes the frame off a hidden window, and with it a part of its size.
    if (!event.IsShown())
        return m_remember(m_window.GetRect());
    if (m_was_shown)
        return;
    m_was_shown = true;
    if (m_window.m_decorSize.top == 0)
        KeepSizeWhenFrameComes(m_window);
    // The screen that it was on may have gone.
    if (FindScreen({m_position, m_size}) == wxNOT_FOUND)
        m_position = wxDefaultPosition;
    // An earlier place is forgotten while the toolkit asks the desktop for the size of the frame.
    if (m_position == wxDefaultPosition && m_window.GetParent())
        m_position = wxRect(m_size).CentreIn(m_window.GetParent()->GetScreenRect()).GetPosition();
    if (m_position == wxDefaultPosition)
        return; // the desktop chooses
    const wxPoint place = FitOnScreen({m_position, m_size}).GetPosition();
    m_window.Move(place);
    // The toolkit believes that a new window is in the upper left corner, and wouldn't move it there.
    gtk_window_move(GTK_WINDOW(m_window.GetHandle()), place.x, place.y);
}

/// The toolkit finds the place of a frame by that of its inside, less the border and the title. For these it takes the
/// size that any window had last: none, when a dialog was hidden. Then the window would open a little lower each time.
void SteadyPlace::OnMove(wxMoveEvent& event)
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
