#pragma once

#include <wx/odcombo.h>

/// A list to pick from, which sends `wxEVT_COMBOBOX` for every pick, also of what it shows already.
/// It draws its list itself: the toolkit's own choices take half a second for a thousand entries.
class DrawnChoice : public wxOwnerDrawnComboBox
{
protected:
    /// Starts empty.
    DrawnChoice(wxWindow* parent, wxWindowID id);

    /// Lists these, with nothing selected. An open list closes: the player would pick another entry than he sees.
    void SetEntries(const wxArrayString& entries);

private:
    wxCoord OnMeasureItem(size_t item) const override;
    void OnDrawItem(wxDC& dc, const wxRect& rect, int item, int flags) const override;
};
