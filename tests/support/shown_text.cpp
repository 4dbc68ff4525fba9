/*
 * Walks the toolkit's list of top-level windows and goes down through their children, parent
 * before child, putting each label, entry text and list cell on a line of its own. Whether a
 * window is shown isn't asked, so hidden ones count too.
 */
#include "support/shown_text.h"

#include <wx/listctrl.h>
#include <wx/textentry.h>
#include <wx/toplevel.h>

namespace
{

void CollectText(const wxWindow& window, wxString& text)
{
    text << window.GetLabel() << "\n";
    if (const auto* entry = dynamic_cast<const wxTextEntryBase*>(&window))
        text << entry->GetValue() << "\n";
    if (const auto* list = dynamic_cast<const wxListCtrl*>(&window))
        for (int row = 0; row < list->GetItemCount(); ++row)
            for (int column = 0; column < list->GetColumnCount(); ++column)
                text << list->GetItemText(row, column) << "\n";
    for (const wxWindow* child : window.GetChildren())
        CollectText(*child, text);
}

} // namespace

wxString ShownText()
{
    wxString text;
    for (const wxWindow* window : wxTopLevelWindows)
        CollectText(*window, text);
    return text;
}
