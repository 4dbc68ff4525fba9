/*
 * Notes at construction whether the window around `next` has a focused control, and at
 * destruction, if none is left, moves the focus into `next`.
 */
#include "moxwell/forms/focus_keeper.h"

#include <gtk/gtk.h>
#include <wx/window.h>

FocusKeeper::FocusKeeper(wxWindow& next) : m_next(next), m_had_focus(HasFocusedControl()) {}

FocusKeeper::~FocusKeeper()
{
    if (m_had_focus && !HasFocusedControl())
        gtk_widget_child_focus(m_next.GetHandle(), GTK_DIR_TAB_FORWARD);
}

bool FocusKeeper::HasFocusedControl() const
{
    return gtk_window_get_focus(GTK_WINDOW(wxGetTopLevelParent(&m_next)->GetHandle())) != nullptr;
}
