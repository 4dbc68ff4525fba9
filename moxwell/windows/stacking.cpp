#include "moxwell/windows/stacking.h"

#include "common/gtk.h"

#include <wx/toplevel.h>
#include <wx/weakref.h>

void KeepAbove(wxTopLevelWindow& window, wxTopLevelWindow& below, bool has_keyboard)
{
    CallGtk("gtk_window_set_transient_for", window.GetHandle(), below.GetHandle());
    if (CallGtk<int>("gtk_widget_get_mapped", below.GetHandle()))
        return;

    // The toolkit holds a frame back at its first showing. The desktop ignores a window that it doesn't know yet, and
    // then puts it on top: it is told again.
    below.Bind(wxEVT_ACTIVATE,
               [waiting = wxWeakRef<wxTopLevelWindow>(&window), &below, has_keyboard](wxActivateEvent& event) mutable
               {
                   event.Skip();
                   wxTopLevelWindow* above = waiting;
                   waiting.Release();
                   if (!above || !above->IsShown())
                       return;
                   CallGtk("gtk_window_set_transient_for", above->GetHandle(), nullptr);
                   CallGtk("gtk_window_set_transient_for", above->GetHandle(), below.GetHandle());
                   if (has_keyboard)
                       return above->Raise();
                   // To Xfce a window that is raised over all others is to get the keyboard.
                   const auto surface = [](const wxWindow& window)
                   { return CallGtk<void*>("gtk_widget_get_window", window.GetHandle()); };
                   CallGtk("gdk_window_restack", surface(*above), surface(below), 1);
               });
}

void KeepUsableBesideQuestions(wxTopLevelWindow& window)
{
    // A modal window holds only the windows of its own group.
    void* group = CallGtk<void*>("gtk_window_group_new");
    CallGtk("gtk_window_group_add_window", group, window.GetHandle());
    CallGtk("g_object_unref", group);
    // Beside a modal window the toolkit lets the player close only dialogs.
    window.SetExtraStyle(window.GetExtraStyle() | wxTOPLEVEL_EX_DIALOG);
}
