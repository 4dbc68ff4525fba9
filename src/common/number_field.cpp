/*
 * Swaps a typed comma for a point by editing the field's GTK text directly; other keys go on to
 * the field.
 */
#include "common/number_field.h"

#include <gtk/gtk.h>
#include <wx/window.h>

void TypePointForComma(wxWindow& field)
{
    field.Bind(wxEVT_CHAR,
               [&field](wxKeyEvent& key)
               {
                   // wxWidgets takes the number pad's comma for a point.
                   if (key.GetUnicodeKey() != ',' && key.GetRawKeyCode() != GDK_KEY_KP_Separator)
                       return key.Skip();
                   GtkEditable* const text = GTK_EDITABLE(field.GetHandle());
                   // Before the position is read, since it shifts the cursor: with "23" marked in
                   // "1234", the point belongs at 1.
                   gtk_editable_delete_selection(text);
                   int position = gtk_editable_get_position(text);
                   // Moves `position` behind the point, but not the cursor.
                   gtk_editable_insert_text(text, ".", 1, &position);
                   gtk_editable_set_position(text, position);
               });
}
