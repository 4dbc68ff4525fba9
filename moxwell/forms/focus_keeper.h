#pragma once

#include <wx/weakref.h>
#include <wx/window.h>

/// While it lives, controls may be disabled. When the one with the focus is among them, its window would get no key any
/// more: so the focus goes on to another.
class FocusKeeper
{
public:
    explicit FocusKeeper(wxWindow& next) : m_next(next), m_focused(wxWindow::FindFocus()) {}
    ~FocusKeeper()
    {
        if (m_focused && !m_focused->IsEnabled() && wxGetTopLevelParent(m_focused) == wxGetTopLevelParent(&m_next))
            m_next.SetFocus();
    }
    FocusKeeper(const FocusKeeper&) = delete;

private:
    wxWindow& m_next;
    const wxWeakRef<wxWindow> m_focused;
};
