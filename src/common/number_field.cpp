#include "common/number_field.h"

#include "common/gtk.h"

#include <wx/window.h>

void TypePointForComma(wxWindow& field)
{
    // The number pad's comma by its X name, KP_Separator: the toolkit takes it for a point.
    constexpr unsigned pad_comma = 0xffac;
    field.Bind(wxEVT_CHAR,
               [&field](wxKeyEvent& key)
               {
                   if (key.GetUnicodeKey() != ',' && key.GetRawKeyCode() != pad_comma)
                       return key.Skip();
                   void* const text = field.GetHandle();
                   CallGtk("gtk_editable_delete_selection", text);
                   int position = CallGtk<int>("gtk_editable_get_position", text);
                   CallGtk("gtk_editable_insert_text", text, ".", 1, &position);
                   CallGtk("gtk_editable_set_position", text, position);
               });
}
