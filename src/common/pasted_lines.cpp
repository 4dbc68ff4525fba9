#include "common/pasted_lines.h"

#include <gtk/gtk.h>
#include <wx/arrstr.h>
#include <wx/textctrl.h>
#include <wx/tokenzr.h>

#include <string>

namespace
{
void CutPastedLines(GtkWidget* field, bool cut)
{
    g_object_set(field, "truncate-multiline", gboolean{cut}, nullptr);
}

void OnFieldPlaced(GtkWidget* field, GtkWidget* parent_before)
{
    CutPastedLines(field, true);
    g_signal_chain_from_overridden_handler(field, parent_before);
}

/// A pasted text arrives cut at its first line end, which may be its first letter. But all of it is still there.
void OnTextInserted(GtkEditable* field, const char* text, int length, int* position)
{
    if (text[length] != '\n' && text[length] != '\r')
        return g_signal_chain_from_overridden_handler(field, text, length, position);
    const wxArrayString lines = wxStringTokenize(wxString::FromUTF8(text), "\r\n", wxTOKEN_STRTOK);
    const std::string line = wxJoin(lines, ' ', '\0').utf8_string();
    g_signal_chain_from_overridden_handler(field, line.c_str(), static_cast<int>(line.size()), position);
}
} // namespace

void PasteIntoOneLine()
{
    g_type_class_ref(GTK_TYPE_ENTRY); // its signals exist from then on
    g_signal_override_class_handler("parent-set", GTK_TYPE_ENTRY, G_CALLBACK(&OnFieldPlaced));
    g_signal_override_class_handler("insert-text", GTK_TYPE_ENTRY, G_CALLBACK(&OnTextInserted));
}

void AcceptPastedLines(const wxTextCtrl& field)
{
    CutPastedLines(field.GetHandle(), false);
}
