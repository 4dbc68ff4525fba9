/*
 * Gives each member of this class a body that does nothing but call NotBuilt(), so no column,
 * colour or selection is handled here.
 */
#include "controls/custom_list_ctrl.h"

#include "base/checks.h"

// The base has no default constructor and must be given something: a null parent and empty values,
// none of them taken from the parameters.
CustomListCtrl::CustomListCtrl(wxWindow*, wxWindowID, const wxPoint&, const wxSize&, long, const wxString&, unsigned,
                               bool, int)
    : ColumnListCtrl(nullptr, 0, {}, {}, 0, {}, false, 0)
{
    NotBuilt();
}

void CustomListCtrl::HighlightItem(long)
{
    NotBuilt();
}

void CustomListCtrl::HighlightItemUser(long, const wxString&)
{
    NotBuilt();
}

void CustomListCtrl::UpdateHighlights()
{
    NotBuilt();
}

void CustomListCtrl::InsertColumn(long, const wxString&, int, int, const wxString&, bool)
{
    NotBuilt();
}

void CustomListCtrl::InsertColumn(long, const wxListItem&, const wxString&, bool)
{
    NotBuilt();
}

// No return follows the call, so this function counts on NotBuilt() not coming back to it.
long CustomListCtrl::GetIndexFromData(long) const
{
    NotBuilt();
}

void CustomListCtrl::SaveSelection()
{
    NotBuilt();
}

void CustomListCtrl::RestoreSelection()
{
    NotBuilt();
}

void CustomListCtrl::ResetSelection()
{
    NotBuilt();
}

void CustomListCtrl::SelectAll()
{
    NotBuilt();
}

void CustomListCtrl::InvertSelection()
{
    NotBuilt();
}

void CustomListCtrl::OnItemSelected(wxListEvent&)
{
    NotBuilt();
}

void CustomListCtrl::OnItemDeselected(wxListEvent&)
{
    NotBuilt();
}
