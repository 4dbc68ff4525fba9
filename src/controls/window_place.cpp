#include "controls/window_place.h"

#include "common/window_utils.h"
#include "settings/settings.h"

#include <wx/display.h>
#include <wx/log.h>
#include <wx/toplevel.h>

WindowPlace::WindowPlace(wxTopLevelWindow& window, const wxString& name, const wxSize& first_size,
                         const wxPoint& first_position)
    : m_window(window),
      m_name(name),
      m_position(settings().GetWindowPos(name, first_position)),
      m_size(settings().GetWindowSize(name, first_size))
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

void WindowPlace::Remember()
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

void WindowPlace::OnShow(wxShowEvent& event)
{
    event.Skip();
    // The desktop takes the frame off a hidden window, and with it a part of its size.
    if (!event.IsShown())
        return Remember();
    if (m_was_shown)
        return;
    m_was_shown = true;
    // The screen that it was on may have gone.
    if (wxDisplay::GetFromPoint(m_position) == wxNOT_FOUND)
        m_position = wxDefaultPosition;
    // An earlier place is forgotten while the toolkit asks the desktop for the size of the frame.
    if (m_position == wxDefaultPosition && m_window.GetParent())
        m_position = wxRect(m_size).CentreIn(m_window.GetParent()->GetScreenRect()).GetPosition();
    m_window.Move(m_position);
}

/// The toolkit finds the place of a frame by that of its inside, less the border and the title. For these it takes the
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
