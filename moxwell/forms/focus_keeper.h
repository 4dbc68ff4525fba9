#pragma once

#include "common/gtk.h"

#include <wx/window.h>

/// While it lives, controls may be disabled. When the one with the focus is among them, its window would get no key any
/// more: so the focus goes on to another. That raises no window, and works for one that isn't active yet.
class FocusKeeper
{
public:
    explicit FocusKeeper(wxWindow& next) : m_next(next), m_had_focus(HasFocusedControl()) {}
    ~FocusKeeper()
    {
        constexpr int forward = 0;
        if (m_had_focus && !HasFocusedControl())
            CallGtk<int>("gtk_widget_child_focus", m_next.GetHandle(), forward);
    }
    FocusKeeper(const FocusKeeper&) = delete;

private:
    bool HasFocusedControl() const
    {
        return CallGtk<void*>("gtk_window_get_focus", wxGetTopLevelParent(&m_next)->GetHandle()) != nullptr;
    }

    wxWindow& m_next;
    const bool m_had_focus;
};
