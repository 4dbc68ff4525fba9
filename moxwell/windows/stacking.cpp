#include "moxwell/windows/stacking.h"

#include "moxwell/forms/gtk.h"

#include <wx/toplevel.h>

void KeepAbove(wxTopLevelWindow& window, wxTopLevelWindow& below)
{
    CallGtk("gtk_window_set_transient_for", window.GetHandle(), below.GetHandle());
}

void KeepUsableBesideQuestions(wxTopLevelWindow& window)
{
    // A modal window holds only the windows of its own group.
    void* group = CallGtk<void*>("gtk_window_group_new");
    CallGtk("gtk_window_group_add_window", group, window.GetHandle());
    CallGtk("g_object_unref", group);
}
