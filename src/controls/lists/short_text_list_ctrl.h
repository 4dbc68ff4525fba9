#pragma once

#include "common/shorten.h"

#include <wx/listctrl.h>

/// The toolkit's list, for texts from outside: it measures the whole text of a cell each time that it draws it, so
/// that only the beginning of a long one may become a cell.
class ShortTextListCtrl : public wxListCtrl
{
public:
    using wxListCtrl::wxListCtrl;

    long InsertItem(long row, const wxString& text, int image = -1)
    {
        return wxListCtrl::InsertItem(row, Shorten(text), image);
    }
    long InsertItem(long row, int image) { return wxListCtrl::InsertItem(row, image); }
    long SetItem(long row, int column, const wxString& text, int image = -1)
    {
        return wxListCtrl::SetItem(row, column, Shorten(text), image);
    }

protected:
    /// For a virtual list: the text of a cell.
    virtual wxString GetWholeText(long, long) const { return {}; }
    wxString OnGetItemText(long row, long column) const final { return Shorten(GetWholeText(row, column)); }
};
