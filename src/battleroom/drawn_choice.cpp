#include "battleroom/drawn_choice.h"

#include <wx/dc.h>

DrawnChoice::DrawnChoice(wxWindow* parent, wxWindowID id)
    : wxOwnerDrawnComboBox(parent, id, "", wxDefaultPosition, wxDefaultSize, wxArrayString(), wxCB_READONLY)
{
    // Otherwise the toolkit measures every entry.
    SetMinSize(wxSize(FromDIP(120), GetBestSize().y));
    SetExtraStyle(GetExtraStyle() | wxWS_EX_PROCESS_IDLE); // it takes the focus back then
    // A host's map would change for everybody, and lose its start boxes, when the wheel is turned above it.
    Bind(wxEVT_MOUSEWHEEL, [](wxMouseEvent&) {});
}

void DrawnChoice::SetEntries(const wxArrayString& entries)
{
    if (IsPopupShown())
        Dismiss();
    Set(entries);
}

wxCoord DrawnChoice::OnMeasureItem(size_t) const
{
    return GetCharHeight() + FromDIP(8);
}

void DrawnChoice::OnDrawItem(wxDC& dc, const wxRect& rect, int item, int) const
{
    dc.DrawText(GetString(item), rect.x + FromDIP(6), rect.y + (rect.height - dc.GetCharHeight()) / 2);
}
