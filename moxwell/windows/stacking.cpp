#include "moxwell/windows/stacking.h"

#include <gtk/gtk.h>
#include <wx/toplevel.h>
#include <wx/weakref.h>

namespace
{
GtkWindow* GetGtkWindow(const wxWindow& window)
{
    return GTK_WINDOW(window.GetHandle());
}
} // namespace

void KeepAbove(wxTopLevelWindow& window, wxTopLevelWindow& below, bool has_keyboard)
{
    gtk_window_set_transient_for(GetGtkWindow(window), GetGtkWindow(below));
    if (gtk_widget_get_mapped(below.GetHandle()))
        return;

    // wxWidgets holds a frame back at its first showing. The window manager ignores a window that it doesn't know yet,
    // and then puts it on top: it is told again.
    below.Bind(wxEVT_ACTIVATE,
               [waiting = wxWeakRef<wxTopLevelWindow>(&window), &below, has_keyboard](wxActivateEvent& event) mutable
               {
                   event.Skip();
                   wxTopLevelWindow* above = waiting;
                   waiting.Release();
                   if (!above || !above->IsShown())
                       return;
                   gtk_window_set_transient_for(GetGtkWindow(*above), nullptr);
                   gtk_window_set_transient_for(GetGtkWindow(*above), GetGtkWindow(below));
                   if (has_keyboard)
                       return above->Raise();
                   // To Xfce a window that is raised over all others is to get the focus.
                   gdk_window_restack(gtk_widget_get_window(above->GetHandle()),
                                      gtk_widget_get_window(below.GetHandle()), true);
               });
}

void KeepUsableBesideQuestions(wxTopLevelWindow& window)
{
    // A modal window holds only the windows of its own group.
    GtkWindowGroup* const group = gtk_window_group_new();
    gtk_window_group_add_window(group, GetGtkWindow(window));
    g_object_unref(group);
    // Beside a modal window wxWidgets lets the player close only dialogs.
    window.SetExtraStyle(window.GetExtraStyle() | wxTOPLEVEL_EX_DIALOG);
}
