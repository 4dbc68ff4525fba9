/*
 * Finds the field in use by asking GTK for a window's focused widget and searching the wxWidgets
 * tree for its owner. Other active windows come before the main one, whose empty fields don't
 * count. The time of the last input serves as a second sign of activity. A wish keeps the field
 * and its text, to be compared when it comes true.
 */
#include "common/player_writing.h"

#include <gdk/gdkx.h>
#include <gtk/gtk.h>
#include <wx/textentry.h>
#include <wx/toplevel.h>
#include <wx/utils.h>

namespace
{
const wxTextEntryBase* FindField(const wxWindow& window, const GtkWidget* widget)
{
    // The widget with the focus may lie inside the window's handle, as the text view of a
    // multi-line field does.
    if (window.m_focusWidget == widget)
        return dynamic_cast<const wxTextEntryBase*>(&window);
    // A dialog is among its parent's children, too, but has a focus of its own.
    for (const wxWindow* child : window.GetChildren())
        if (!child->IsTopLevel())
            if (const wxTextEntryBase* field = FindField(*child, widget))
                return field;
    return nullptr;
}

/// The one that has the focus, or gets it back when the player returns to this window.
const wxTextEntryBase* FindFieldInUse(const wxWindow& window)
{
    const GtkWidget* const widget = gtk_window_get_focus(GTK_WINDOW(window.GetHandle()));
    const wxTextEntryBase* field = widget ? FindField(window, widget) : nullptr;
    return field && field->IsEditable() ? field : nullptr;
}

/// Where the player is writing; null while he isn't.
const wxTextEntryBase* FindLineInUse(const wxWindow& main_window)
{
    const wxWindow* window = wxGetTopLevelParent(const_cast<wxWindow*>(&main_window));
    for (wxWindow* other : wxTopLevelWindows)
        if (other != window && other->IsShown() && static_cast<wxTopLevelWindow*>(other)->IsActive())
            if (const wxTextEntryBase* field = FindFieldInUse(*other))
                return field;
    const wxTextEntryBase* field = FindFieldInUse(*window);
    return field && !field->IsEmpty() ? field : nullptr;
}

/// In any window of the program. Both times are the X server's; without one he has touched nothing.
bool HasJustTypedOrClicked(const wxWindow& main_window)
{
    constexpr guint32 milliseconds_until_rest = 10000;
    if (wxGetDisplayInfo().type != wxDisplayX11)
        return false;
    GdkWindow* const surface =
        gtk_widget_get_window(wxGetTopLevelParent(const_cast<wxWindow*>(&main_window))->GetHandle());
    // The difference is unsigned, so it holds when the server's clock wraps: 5 - 4294967290 gives
    // 11 milliseconds.
    return surface && gdk_x11_get_server_time(surface) - gdk_x11_display_get_user_time(gdk_display_get_default()) <
                          milliseconds_until_rest;
}
} // namespace

bool IsPlayerWriting(const wxWindow& main_window)
{
    return FindLineInUse(main_window) != nullptr;
}

bool IsPlayerAtWork(const wxWindow& main_window)
{
    return IsPlayerWriting(main_window) || HasJustTypedOrClicked(main_window);
}

void PlayersWish::Make(const wxWindow& main_window)
{
    m_is_made = true;
    m_field = FindLineInUse(main_window);
    m_text = m_field ? m_field->GetValue() : wxString();
}

bool PlayersWish::Fulfil(const wxWindow& main_window)
{
    const wxTextEntryBase* field = FindLineInUse(main_window);
    // The exchange comes first, so that a refused wish is used up as well. "ab" that has become
    // "abc" refuses it.
    return std::exchange(m_is_made, false) && (!field || (field == m_field && field->GetValue() == m_text));
}
