#pragma once

#include <wx/panel.h>

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class wxDC;

/// The cell that the owner of a list is asked to draw. Each `Draw` goes on where the one before has ended.
class ListCell
{
public:
    ListCell(wxWindow& window, wxDC& target, const wxRect& bounds, int row_number, int column_number, bool is_selected,
             const wxColour& background);

    /// Ends in "..." when it doesn't fit. Colour and font are the `dc`'s: the list sets them anew for each cell.
    void DrawText(const wxString& text, wxAlignment alignment = wxALIGN_LEFT);
    /// One that isn't ok draws nothing and takes no room.
    void DrawPicture(const wxBitmap& picture);
    void DrawSwatch(const wxColour& colour);
    void DrawCheck(bool checked);
    /// Takes the rest of the cell.
    void DrawButton(const wxString& caption, bool enabled = true);
    void Skip(int pixels);

    /// A background for this cell, unless it is selected, and a text colour that can be read on it.
    void Fill(const wxColour& colour);
    /// Unless the cell is selected. A colour that couldn't be read on the cell's background is made lighter or darker.
    void SetTextColour(const wxColour& colour);

    wxDC& dc;
    const wxRect rect;
    const int row;
    const int column;
    const bool selected;
    /// Where the next thing is drawn.
    int x;

private:
    wxWindow& m_window;
    wxColour m_background;
};

/// A list whose owner draws the cells. A row is an index into the owner's vector of shown records; the list keeps
/// selection and focus by the records' addresses. -1 is no row.
class VirtualDrawTree : public wxPanel
{
public:
    struct Column
    {
        wxString title;
        int width = 100;
        /// Takes what the other columns leave of the list's width, at least its own.
        bool stretches = false;
        /// Shown over its title.
        wxString hint = {};
    };

    enum Style
    {
        no_header = 1,
        multiple_selection = 2,
    };

    /// It names itself, and belongs to its form.
    VirtualDrawTree(wxWindow* parent, const wxString& name, std::vector<Column> columns, int style = 0);

    /// After each change of the owner's vector, of pointers or of `shared_ptr`s. Repaints what is in view.
    template <typename Records>
    void SetRows(const Records& records)
    {
        std::vector<const void*> keys;
        keys.reserve(records.size());
        for (const auto& record : records)
            keys.push_back(std::to_address(record));
        SetRowKeys(std::move(keys));
    }
    /// For records without a lasting address: the selection stays with the row numbers.
    void SetRowCount(int count);
    int GetRowCount() const;

    void RefreshRow(int row);
    void RefreshRows();

    int GetFocusedRow() const;
    /// Selects it alone, and scrolls to it. Calls no handler.
    void SetFocusedRow(int row);
    bool IsSelected(int row) const;
    std::vector<int> GetSelectedRows() const;
    void ScrollToRow(int row);

    /// At least that of the font.
    void SetRowHeight(int pixels);
    int GetRowHeight() const;
    /// On the screen.
    wxRect GetCellRect(int row, int column) const;
    int GetRowAt(const wxPoint& on_screen) const;

    // Columns keep their numbers wherever they are dragged.
    int GetColumnCount() const;
    int GetColumnWidth(int column) const;
    void SetColumnWidth(int column, int width);
    void ShowColumn(int column, bool show);
    /// From left to right. One that doesn't name every column once is ignored.
    std::vector<int> GetColumnOrder() const;
    void SetColumnOrder(const std::vector<int>& order);
    /// -1 shows none.
    void SetSortColumn(int column, bool ascending);
    /// For a column of check boxes: a click on one and Space on the focused row switch it. Takes the handlers for both.
    void SetCheckColumn(int column, const std::function<void(int row)>& toggle);

    /// Shown in the middle of a list without rows.
    void SetEmptyText(const wxString& text);

    std::function<void(ListCell&)> OnDrawCell;
    /// A background for the whole row.
    std::function<std::optional<wxColour>(int row)> OnGetRowColour;

    /// A hint of plain text; `x` counts from the cell's left edge. Asked when there is no drawn one.
    std::function<wxString(int row, int column, int x)> OnGetHint;
    /// An empty size means no drawn hint. It is drawn in black on light blue, inside a margin.
    std::function<wxSize(wxDC&, int row, int column)> OnGetHintSize;
    std::function<void(wxDC&, const wxRect&, int row, int column)> OnDrawHint;

    /// By mouse or keys. The component's `OnChange` runs too.
    std::function<void()> OnFocusChanged;
    /// The left button was let go where it was pressed.
    std::function<void(int row, int column, int x)> OnCellClick;
    /// Also the Enter key, with column -1.
    std::function<void(int row, int column)> OnDblClick;
    /// The row has the focus by then. -1 below the last one.
    std::function<void(int row, int column)> OnContextMenu;
    std::function<void(int column)> OnHeaderClick;
    /// True when it has taken the key.
    std::function<bool(const wxKeyEvent&)> OnKeyDown;

    bool SetFont(const wxFont& font) override;
    void SetFocus() override;

private:
    class Header;
    class Rows;

    void SetRowKeys(std::vector<const void*> keys);

    Header* m_header;
    Rows* m_rows;
};
