#include "common/pasted_lines.h"

#include "common/gtk.h"

#include <wx/arrstr.h>
#include <wx/textctrl.h>
#include <wx/tokenzr.h>

#include <string>

namespace
{
void CutPastedLines(const GtkWidget* field, bool cut)
{
    CallGtk("g_object_set", field, "truncate-multiline", int{cut}, nullptr);
}

/// GTK's handler of each field's signal, which these two go before.
template <typename... Arguments>
void CallOverridden(Arguments... arguments)
{
    CallGtk("g_signal_chain_from_overridden_handler", arguments...);
}

void OnFieldPlaced(GtkWidget* field, GtkWidget* parent_before)
{
    CutPastedLines(field, true);
    CallOverridden(field, parent_before);
}

/// A pasted text arrives cut at its first line end, which may be its first letter. But all of it is still there.
void OnTextInserted(GtkWidget* field, const char* text, int length, int* position)
{
    if (text[length] != '\n' && text[length] != '\r')
        return CallOverridden(field, text, length, position);
    const wxArrayString lines = wxStringTokenize(wxString::FromUTF8(text), "\r\n", wxTOKEN_STRTOK);
    const std::string line = wxJoin(lines, ' ', '\0').utf8_string();
    CallOverridden(field, line.c_str(), static_cast<int>(line.size()), position);
}
} // namespace

void PasteIntoOneLine()
{
    const auto type = CallGtk<size_t>("gtk_entry_get_type");
    CallGtk<void*>("g_type_class_ref", type); // its signals exist from then on
    CallGtk("g_signal_override_class_handler", "parent-set", type, &OnFieldPlaced);
    CallGtk("g_signal_override_class_handler", "insert-text", type, &OnTextInserted);
}

void AcceptPastedLines(const wxTextCtrl& field)
{
    CutPastedLines(field.GetHandle(), false);
}
