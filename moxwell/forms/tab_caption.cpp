/*
 * Overrides the GTK font of one notebook caption; a null description removes the override again.
 */
#include "moxwell/forms/tab_caption.h"

#define GDK_DISABLE_DEPRECATION_WARNINGS // GTK 3 has no newer way
#include <gtk/gtk.h>
#include <wx/fontutil.h>
#include <wx/notebook.h>

void SetTabBold(wxNotebook* tabs, std::size_t page, bool bold)
{
    // Named, so that it outlives the call that borrows its description.
    const wxFont font = tabs->GetFont().Bold();
    if (GtkWidget* const caption =
            gtk_notebook_get_tab_label(GTK_NOTEBOOK(tabs->GetHandle()), tabs->GetPage(page)->GetHandle()))
        gtk_widget_override_font(caption, bold ? font.GetNativeFontInfo()->description : nullptr);
}
