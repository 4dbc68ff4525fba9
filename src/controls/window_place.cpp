#include "controls/window_place.h"

#include "settings/settings.h"

#include <wx/log.h>
#include <wx/toplevel.h>

WindowPlace::WindowPlace(wxTopLevelWindow& window, const wxString& name, const wxSize& first_size,
                         const wxPoint& first_position)
    : m_window(window),
      m_name(name),
      m_position(settings().GetWindowPos(name, first_position)),
      m_size(settings().GetWindowSize(name, first_size))
{
    m_window.SetSize(m_size);
    m_window.Bind(wxEVT_SHOW, &WindowPlace::OnShow, this);
}

WindowPlace::~WindowPlace()
{
    m_window.Unbind(wxEVT_SHOW, &WindowPlace::OnShow, this);
    if (!m_was_shown)
        return;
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
    if (m_was_shown)
        return;
    m_was_shown = true;
    // An earlier place is forgotten while the toolkit asks the desktop for the size of the frame.
    if (m_position == wxDefaultPosition && m_window.GetParent())
        m_position = wxRect(m_size).CentreIn(m_window.GetParent()->GetScreenRect()).GetPosition();
    m_window.Move(m_position);
}
