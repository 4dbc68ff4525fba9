/*
 * Every body here, constructor and destructor included, is one call to NotBuilt(). The parameters
 * have no names because no body reads them. The functions with a result have no return statement,
 * so NotBuilt() must not come back to them: running off their end is undefined behaviour in C++.
 */
#include "controls/column_list_ctrl.h"

#include "base/checks.h"

// The table has no entries, so it leads no event to the handlers below.
wxBEGIN_EVENT_TABLE(ColumnListCtrl, wxListCtrl) wxEND_EVENT_TABLE()

    ColumnListCtrl::ColumnListCtrl(wxWindow*, wxWindowID, const wxPoint&, const wxSize&, long, const wxString&, bool,
                                   int)
{
    // No base initialiser is given, so wxListCtrl is default constructed and gets none of the
    // arguments.
    NotBuilt();
}

ColumnListCtrl::~ColumnListCtrl()
{
    NotBuilt();
}

void ColumnListCtrl::SetTipText(long, const wxPoint&)
{
    NotBuilt();
}

void ColumnListCtrl::OnTimer(wxTimerEvent&)
{
    NotBuilt();
}

void ColumnListCtrl::OnColumnResized(wxListEvent&)
{
    NotBuilt();
}

void ColumnListCtrl::OnMouseMotion(wxMouseEvent&)
{
    NotBuilt();
}

bool ColumnListCtrl::SetColumnWidth(int, int)
{
    NotBuilt();
}

int ColumnListCtrl::GetColumnFromPosition(int) const
{
    NotBuilt();
}

std::vector<long> ColumnListCtrl::GetSelectedRows() const
{
    NotBuilt();
}

void ColumnListCtrl::SelectNone()
{
    NotBuilt();
}

void ColumnListCtrl::CancelTooltipTimer()
{
    NotBuilt();
}

bool ColumnListCtrl::PopupMenu(wxMenu*, const wxPoint&)
{
    NotBuilt();
}

void ColumnListCtrl::OnItemSelected(wxListEvent&)
{
    NotBuilt();
}

void ColumnListCtrl::OnItemDeselected(wxListEvent&)
{
    NotBuilt();
}

void ColumnListCtrl::OnColumnClick(wxListEvent&)
{
    NotBuilt();
}

void ColumnListCtrl::SelectOnly(const std::vector<long>&)
{
    NotBuilt();
}

SortOrder ColumnListCtrl::LoadSortOrder() const
{
    NotBuilt();
}

void ColumnListCtrl::SaveSortOrder(const SortOrder&) const
{
    NotBuilt();
}

void ColumnListCtrl::MoveToFront(SortOrder&, int, int)
{
    NotBuilt();
}

bool ColumnListCtrl::GetHighlightColour(const wxString&, wxColour&) const
{
    NotBuilt();
}

void ColumnListCtrl::OnColumnBeginDrag(wxListEvent&)
{
    NotBuilt();
}

void ColumnListCtrl::OnLeaveWindow(wxMouseEvent&)
{
    NotBuilt();
}

void ColumnListCtrl::CloseTip()
{
    NotBuilt();
}
