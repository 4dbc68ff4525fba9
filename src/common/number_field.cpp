#include "common/number_field.h"

#include "common/gtk.h"
#include "common/prompt_buttons.h"

#include <wx/spinctrl.h>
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

bool BelongsToLine(const wxKeyEvent& key, const char* letters_of_number)
{
    const wxUniChar letter = key.GetUnicodeKey();
    const bool writes = !key.HasModifiers() && letter >= ' ' && letter != WXK_DELETE;
    return writes && (IsKeyAfterWord() || !wxString(letters_of_number).Contains(letter));
}

bool TakeLineOutOfNumber(const wxKeyEvent& key)
{
    const auto* const field = dynamic_cast<const wxSpinCtrlBase*>(key.GetEventObject());
    if (!field || !BelongsToLine(key, "0123456789+-.,"))
        return false;
    // "50%" is still a number.
    if (key.GetUnicodeKey() == '%')
        return true;
    void* const number = field->GetHandle();
    if (!IsKeyWithinText())
        CallGtk("gtk_spin_button_update", number);
    CallGtk("gtk_spin_button_set_value", number, CallGtk<double>("gtk_spin_button_get_value", number));
    CallGtk("gtk_editable_select_region", number, 0, -1);
    return true;
}
