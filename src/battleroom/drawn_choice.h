#pragma once

#include <wx/odcombo.h>

/// A list to pick from, which sends `wxEVT_COMBOBOX` for every pick, also of what it shows already.
/// It draws its list itself: those of GTK take half a second for a thousand entries.
class DrawnChoice : public wxOwnerDrawnComboBox
{
public:
    /// While the player is picking, it only takes effect when he has picked none.
    void Select(int entry) override;

protected:
    /// Starts empty.
    DrawnChoice(wxWindow* parent, wxWindowID id);

    /// Lists these, with nothing selected. An open list closes: the player would pick another entry than he sees.
    void SetEntries(const wxArrayString& entries);
    /// Selects this one, or only shows the text when it is `wxNOT_FOUND`.
    void ShowEntry(int entry, const wxString& text);

private:
    bool TryBefore(wxEvent& event) override;
    wxCoord OnMeasureItem(size_t item) const override;
    void OnDrawItem(wxDC& dc, const wxRect& rect, int item, int flags) const override;

    // What it shows when the list closes without a pick.
    int m_entry = wxNOT_FOUND;
    wxString m_text;
};
