/*
 * Shows a list whose rows live elsewhere: the list knows a key for each row and asks its handlers
 * for colours, cells and hints while it paints. A header holds the columns and their widths, and a
 * scrolled canvas below it holds focus, selection and hints and reads the header to place its
 * cells. Input reaches the canvas, which updates its own state first and then calls the handlers.
 * Focus and selection follow the keys when the rows are replaced. Whatever changes column widths,
 * row height or row count must be followed by a new measuring, or scrolling and stretching go
 * wrong.
 */
#include "moxwell/forms/virtual_draw_tree.h"

#include "moxwell/forms/component.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/hint_window.h"

#include <wx/dcclient.h>
#include <wx/headerctrl.h>
#include <wx/scrolwin.h>
#include <wx/settings.h>
#include <wx/timer.h>

#include <unordered_set>

namespace
{
// Also the starting width of the single column of a list without a header, which then stretches.
constexpr int least_column_width = 12;
constexpr int sideways_step = 16; ///< the wheel takes some at a time
// In milliseconds. A fifth of it, 100, is enough when the mouse comes from a cell whose hint is
// still shown.
constexpr int hint_delay = 500;
constexpr int hint_lifetime = 10000;

// A row or column of -1 means none. Either can be missing alone: right of the last column there is
// a row without a column.
struct CellPlace
{
    int row = -1;
    int column = -1;

    bool operator==(const CellPlace&) const = default;
};

/// In the colour of the titles: the toolkit's own arrow can't be seen in a dark theme.
wxBitmap SortArrow(bool ascending)
{
    constexpr int height = 5;
    // Line y has 2 * y + 1 opaque pixels around the middle: 1 at the top, 9 at the bottom for a
    // height of 5.
    constexpr int width = 2 * height - 1;
    const wxColour colour = wxSystemSettings::GetColour(wxSYS_COLOUR_BTNTEXT);
    wxImage arrow(width, height);
    arrow.SetRGB(wxRect(arrow.GetSize()), colour.Red(), colour.Green(), colour.Blue());
    arrow.InitAlpha();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            arrow.SetAlpha(x, y, std::abs(x - width / 2) <= y ? wxALPHA_OPAQUE : wxALPHA_TRANSPARENT);
    // Drawn pointing up; `Mirror(false)` turns it upside down for a descending order.
    return ascending ? arrow : arrow.Mirror(false);
}

/// A copy: the handler may be replaced while it runs.
template <typename... Parameters, typename... Arguments>
void Call(std::function<void(Parameters...)> handler, Arguments... arguments)
{
    if (handler)
        handler(arguments...);
}
} // namespace

/// The columns: also of a list that shows no header.
class VirtualDrawTree::Header : public wxHeaderCtrl
{
public:
    Header(VirtualDrawTree& list, std::vector<Column> wanted)
        : wxHeaderCtrl(&list, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxHD_ALLOW_REORDER),
          columns(std::move(wanted))
    {
        for (const Column& column : columns)
            titles.emplace_back(column.title, column.width, wxALIGN_LEFT);
        // Comes after the titles are filled, because the base class gets its columns from them
        // through `GetColumn`.
        SetColumnCount(columns.size());
        Bind(wxEVT_MOTION, &Header::OnMotion, this);
    }

    /// Gives the stretching columns what the others leave of this width.
    void Spread(int width)
    {
        // With a width of 300, a fixed column of 100 and stretching ones of 80 and 60, 60 pixels
        // remain and each stretching column gets 30: 110 and 90 are shown. The wanted widths in
        // `columns` stay as they are, so spreading again doesn't add up.
        int stretching = 0;
        for (const int column : GetShownColumns())
        {
            width -= columns[column].width;
            stretching += columns[column].stretches;
        }
        for (size_t number = 0; number < columns.size(); ++number)
        {
            // Too little room gives no extra, and the list scrolls sideways instead. The divisor
            // is at least 1 because the stretching columns may all be hidden.
            const int extra = columns[number].stretches ? std::max(width, 0) / std::max(stretching, 1) : 0;
            if (titles[number].GetWidth() == columns[number].width + extra)
                continue;
            titles[number].SetWidth(columns[number].width + extra);
            UpdateColumn(number);
        }
    }

    /// From left to right.
    std::vector<int> GetShownColumns() const
    {
        std::vector<int> shown;
        for (const int column : GetColumnsOrder())
            if (titles[column].IsShown())
                shown.push_back(column);
        return shown;
    }

    /// For a column that isn't shown: the width of all that are.
    int GetLeftEdge(int wanted) const
    {
        int left = 0;
        for (const int column : GetShownColumns())
        {
            if (column == wanted)
                break;
            left += titles[column].GetWidth();
        }
        return left;
    }

    // Counted from the left edge of the first shown column, without scrolling. With widths of 50
    // and 80, 60 falls into the second column, and 130 is past the end and gives -1.
    int GetColumnAtPixel(int x) const
    {
        for (const int column : GetShownColumns())
            if ((x -= titles[column].GetWidth()) < 0)
                return column;
        return -1;
    }

    // Negative when the contents move left: -16 makes `m_scrolled` grow by 16.
    void ScrollAlong(int pixels)
    {
        m_scrolled -= pixels;
        ScrollWindow(pixels, 0);
    }

    // With the widths that were asked for, before any stretching.
    std::vector<Column> columns;
    /// With the widths that are shown.
    std::vector<wxHeaderColumnSimple> titles;
    // None when -1. Kept together with the direction so that the arrow can be made again in other
    // colours.
    int sort_column = -1;
    bool sort_ascending = true;

private:
    const wxHeaderColumn& GetColumn(unsigned number) const override { return titles[number]; }

    void OnMotion(wxMouseEvent& event)
    {
        event.Skip();
        // The event counts from the edge of the window, the columns from the edge of the scrolled
        // contents.
        const int column = GetColumnAtPixel(event.GetX() + m_scrolled);
        if (const wxString hint = column < 0 ? wxString() : columns[column].hint; hint != GetToolTipText())
            SetToolTip(hint);
    }

    int m_scrolled = 0;
};

// The canvas below the header. Rows are numbered from 0 for drawing and for the handlers, but the
// selection is a set of keys, so it survives sorting and filtering.
class VirtualDrawTree::Rows : public wxScrolledCanvas
{
public:
    // Takes the header from the list, which must have created it by now.
    Rows(VirtualDrawTree& list, bool multiple_selection)
        : wxScrolledCanvas(&list, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxHSCROLL | wxVSCROLL | wxWANTS_CHARS),
          m_list(list),
          m_header(*list.m_header),
          m_multiple_selection(multiple_selection)
    {
        SetBackgroundStyle(wxBG_STYLE_PAINT);
        // The arrow and page keys move the focused row in `OnKey`; the canvas must not scroll by
        // itself as well.
        DisableKeyboardScrolling();
        Bind(wxEVT_PAINT, &Rows::OnPaint, this);
        Bind(wxEVT_SIZE, &Rows::OnSize, this);
        Bind(wxEVT_LEFT_DOWN, &Rows::OnPress, this);
        Bind(wxEVT_LEFT_UP, &Rows::OnRelease, this);
        Bind(wxEVT_LEFT_DCLICK, &Rows::OnDoubleClick, this);
        Bind(wxEVT_CONTEXT_MENU, &Rows::OnMenu, this);
        Bind(wxEVT_KEY_DOWN, &Rows::OnKey, this);
        Bind(wxEVT_MOTION, &Rows::OnMotion, this);
        Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { EndHint(); });
        m_hint_timer.Bind(wxEVT_TIMER, &Rows::OnHintTimer, this);
    }

    int Count() const { return static_cast<int>(m_keys.size()); }
    bool IsRow(int row) const { return row >= 0 && row < Count(); }
    bool IsSelected(int row) const { return IsRow(row) && m_selected.contains(m_keys[row]); }
    // A large font wins over the wanted height: with 20 wanted and characters 17 high, rows are 22
    // high.
    int GetHeightOfRows() const { return std::max(least_row_height, GetCharHeight() + 5); }

    void SetKeys(std::vector<const void*> keys)
    {
        // The old keys are needed to find out which record each remembered row number meant.
        const std::vector<const void*> before = std::exchange(m_keys, std::move(keys));
        const auto follow = [&](int row)
        {
            // With B focused in A, B, C, a new order of C, A, B turns row 1 into row 2. A key that
            // is gone gives -1, and of equal keys the first one is taken.
            const auto found = row < 0 ? m_keys.end() : std::ranges::find(m_keys, before[row]);
            return found == m_keys.end() ? -1 : static_cast<int>(found - m_keys.begin());
        };
        focused = follow(focused);
        m_anchor = follow(m_anchor);
        // Another record has come below the mouse.
        if (follow(m_pressed.row) != m_pressed.row)
            m_pressed = {};
        if (follow(m_hovered.row) != m_hovered.row)
            EndHint();

        // Keys that have gone are dropped, so the selection holds nothing but keys of present
        // rows.
        const std::unordered_set<const void*> selected = std::exchange(m_selected, {});
        if (!selected.empty())
            std::ranges::copy_if(m_keys, std::inserter(m_selected, m_selected.end()),
                                 [&](const void* key) { return selected.contains(key); });
        // The scrolled size depends on the number of rows, not on their order.
        if (before.size() != m_keys.size())
            Measure();
        Refresh();
    }

    /// After a change of the columns, or of the rows' number or height.
    void Measure()
    {
        // Must come first: the virtual width below is the sum of the widths set here.
        m_header.Spread(GetClientSize().x);
        // One vertical scroll step is one row, so the view start counts in rows, which
        // `BringIntoView` relies on.
        SetScrollRate(sideways_step, GetHeightOfRows());
        SetVirtualSize(m_header.GetLeftEdge(-1), Count() * GetHeightOfRows());
        Refresh();
    }

    /// In the window. Without a column it is the whole row.
    wxRect GetBounds(int row, int column = -1) const
    {
        // Any row number is accepted, also one out of view or past the end. With rows 20 high and
        // the view starting at row 5, row 7 is at y = 40.
        const wxPoint corner = CalcScrolledPosition({m_header.GetLeftEdge(column), row * GetHeightOfRows()});
        if (column < 0)
            return {0, corner.y, GetClientSize().x, GetHeightOfRows()};
        return {corner, wxSize(m_header.titles[column].GetWidth(), GetHeightOfRows())};
    }

    CellPlace FindCell(const wxPoint& point) const
    {
        const wxPoint unscrolled = CalcUnscrolledPosition(point);
        const int row = unscrolled.y / GetHeightOfRows();
        // A point above the window would otherwise hit a row scrolled out of view: scrolled by 100
        // with rows 20 high, y = -10 becomes 90, which is row 4.
        return {point.y >= 0 && IsRow(row) ? row : -1, m_header.GetColumnAtPixel(unscrolled.x)};
    }

    /// With Shift from the anchor on, with Ctrl in addition.
    void Select(int row, bool from_anchor = false, bool in_addition = false)
    {
        // A row that doesn't exist leaves nothing focused, and without Ctrl nothing selected
        // either.
        focused = IsRow(row) ? row : -1;
        if (!m_multiple_selection || !in_addition)
            m_selected.clear();
        // With a single selection the anchor goes along with the focus, so the range below is one
        // row.
        if (!m_multiple_selection || !from_anchor || m_anchor < 0)
            m_anchor = focused;
        // Ctrl alone takes a selected row out again and adds one that wasn't. Otherwise the whole
        // range is inserted, whichever end comes first: anchor 5 and row 2 give rows 2 to 5. The 1
        // is added because the end of the range is exclusive.
        if (focused >= 0 && (from_anchor || !m_selected.erase(m_keys[focused])))
            m_selected.insert(m_keys.begin() + std::min(m_anchor, focused),
                              m_keys.begin() + std::max(m_anchor, focused) + 1);
        Refresh();
    }

    void BringIntoView(int row)
    {
        // Scrolls no further than needed. With 10 rows on a page, row 14 allows a view start from
        // 5 to 14: a start of 0 becomes 5, 20 becomes 14, and 8 stays.
        if (IsRow(row))
            Scroll(wxDefaultCoord, std::clamp(GetViewStart().y, row - RowsOnAPage() + 1, row));
    }

    // None when -1. It is also the row that the keys start from.
    int focused = -1;
    int least_row_height = 20;
    wxString empty_text;

private:
    // Whole rows only. At least 1 even in a tiny window, which keeps the limits in `BringIntoView`
    // in order.
    int RowsOnAPage() const { return std::max(1, GetClientSize().y / GetHeightOfRows()); }

    // The canvas scrolls through here, and the header, a window of its own, has to move sideways
    // by the same distance. The hint goes because another row comes below the mouse.
    void ScrollWindow(int dx, int dy, const wxRect* rect) override
    {
        EndHint();
        wxScrolledCanvas::ScrollWindow(dx, dy, rect);
        if (dx != 0)
            m_header.ScrollAlong(dx);
    }

    void OnSize(wxSizeEvent& event)
    {
        event.Skip();
        Measure();
    }

    void OnPaint(wxPaintEvent&)
    {
        wxPaintDC dc(this);
        dc.SetBackground(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOX));
        dc.Clear();
        if (m_keys.empty())
        {
            dc.SetTextForeground(wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
            DrawMultilineText(empty_text, dc, GetClientRect().Deflate(8), Placing::Middle, Placing::Middle,
                              Placing::Middle);
        }
        const wxRect damaged = GetUpdateClientRect();
        // Starts at the first damaged row and stops below the damage, so a long list costs no more
        // than what is visible. Without rows `FindCell` gives -1 and nothing is painted.
        for (int row = FindCell(damaged.GetTopLeft()).row; IsRow(row) && GetBounds(row).y <= damaged.GetBottom(); ++row)
            PaintRow(dc, row);
    }

    void PaintRow(wxDC& dc, int row)
    {
        const bool selected = IsSelected(row);
        wxColour background = wxSystemSettings::GetColour(selected ? wxSYS_COLOUR_HIGHLIGHT : wxSYS_COLOUR_LISTBOX);
        wxColour text = wxSystemSettings::GetColour(selected ? wxSYS_COLOUR_HIGHLIGHTTEXT : wxSYS_COLOUR_LISTBOXTEXT);
        // The selection colours win: a selected row isn't asked for its own.
        if (const auto own = !selected && m_list.OnGetRowColour ? m_list.OnGetRowColour(row) : std::nullopt)
        {
            background = *own;
            text = TextColourOn(background);
        }
        dc.SetPen(*wxTRANSPARENT_PEN);
        dc.SetBrush(background);
        // Across the whole window, so the space right of the last column is coloured too.
        dc.DrawRectangle(GetBounds(row));

        for (const int column : m_header.GetShownColumns())
        {
            const wxRect bounds = GetBounds(row, column);
            // The row is checked for each cell, since the handler called for the one before may
            // have changed the rows.
            if (!m_list.OnDrawCell || !IsRow(row) || !bounds.Intersects(GetClientRect()))
                continue;
            const wxDCClipper clipper(dc, bounds);
            // Font and text colour are set for each cell, so what a handler changes doesn't carry
            // over to the next.
            dc.SetFont(GetFont());
            dc.SetTextForeground(IsEnabled() ? text : wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
            ListCell cell(*this, dc, bounds, row, column, selected, background);
            m_list.OnDrawCell(cell);
        }
    }

    /// Doesn't scroll: the row must stay under the mouse until the click, or the second one, is over.
    void SelectByPlayer(int row, bool from_anchor, bool in_addition)
    {
        const int before = focused;
        Select(row, from_anchor, in_addition);
        // In a multiple selection the same row can still be selected or deselected, so there the
        // handlers are told every time. `Select` by itself tells nobody.
        if (focused == before && !m_multiple_selection)
            return;
        Call(m_list.OnFocusChanged);
        Change(&m_list);
    }

    void SelectByKey(int row, bool from_anchor)
    {
        // Before the handlers run, which may replace the rows and make the number mean another
        // record.
        BringIntoView(row);
        SelectByPlayer(row, from_anchor, false);
    }

    void OnPress(wxMouseEvent& event)
    {
        EndHint();
        SetFocus();
        // Stored before the handlers run: if they replace the rows and another record comes here,
        // `SetKeys` can still forget the press.
        m_pressed = FindCell(event.GetPosition());
        SelectByPlayer(m_pressed.row, event.ShiftDown(), event.ControlDown());
    }

    void OnRelease(wxMouseEvent& event)
    {
        const CellPlace cell = FindCell(event.GetPosition());
        // A click needs press and release in the same cell. The press is used up either way.
        if (std::exchange(m_pressed, {}) != cell || cell.row < 0 || cell.column < 0)
            return;
        // The last value is the distance from the cell's left edge, which lets a handler tell
        // apart several marks in one cell.
        Call(m_list.OnCellClick, cell.row, cell.column, event.GetX() - GetBounds(cell.row, cell.column).x);
        Click(&m_list);
    }

    void OnDoubleClick(wxMouseEvent& event)
    {
        // Not a second click on a button or a mark.
        m_pressed = {};
        // The first click focused this row. If its handlers have moved the rows since, another
        // record may be here, and nothing happens.
        if (const CellPlace cell = FindCell(event.GetPosition()); cell.row >= 0 && cell.row == focused)
            Call(m_list.OnDblClick, cell.row, cell.column);
    }

    void OnMenu(wxContextMenuEvent& event)
    {
        EndHint();
        SetFocus();
        // A menu asked for with the keyboard comes without a position; it is for the focused row
        // and no column.
        const bool by_key = event.GetPosition() == wxDefaultPosition;
        const CellPlace cell = by_key ? CellPlace{focused, -1} : FindCell(ScreenToClient(event.GetPosition()));
        // Within the selection only the focus moves, so the menu can act on all selected rows.
        // Elsewhere that row alone becomes selected, and below the last row nothing is.
        if (IsSelected(cell.row))
            focused = cell.row;
        else
            SelectByPlayer(cell.row, false, false);

        // Passes `focused` rather than the cell's row, which may be outdated once the handlers
        // above have run.
        if (m_list.OnContextMenu)
            Call(m_list.OnContextMenu, focused, cell.column);
        else
            event.Skip();
    }

    // The result may lie outside the list; `OnKey` limits it. Nothing for keys that don't move the
    // focus.
    std::optional<int> FindRowForKey(int key) const
    {
        switch (key)
        {
        case WXK_UP:
            return focused - 1;
        case WXK_DOWN:
            return focused + 1;
        case WXK_PAGEUP:
            return focused - RowsOnAPage();
        case WXK_PAGEDOWN:
            return focused + RowsOnAPage();
        case WXK_HOME:
            return 0;
        case WXK_END:
            return Count() - 1;
        default:
            return {};
        }
    }

    void OnKey(wxKeyEvent& event)
    {
        EndHint();
        const int key = event.GetKeyCode();
        // The list's own handler comes first and can keep any key from the rest, as the check
        // column does with Space.
        if ((m_list.OnKeyDown && m_list.OnKeyDown(event)) || HandleAsNavigationKey(event))
            return;
        // An empty list has no row to limit to, and `std::clamp` needs its lower bound not above
        // the upper one. With 3 rows, Page Down from row 1 ends at row 2.
        if (const std::optional<int> row = FindRowForKey(key); row && Count() > 0)
        {
            SelectByKey(std::clamp(*row, 0, Count() - 1), event.ShiftDown());
        }
        else if ((key == WXK_RETURN || key == WXK_NUMPAD_ENTER) && focused >= 0)
        {
            // Enter counts as a double click, without a column.
            Call(m_list.OnDblClick, focused, -1);
        }
        else if (key == 'A' && event.ControlDown() && m_multiple_selection)
        {
            m_anchor = 0;
            SelectByKey(Count() - 1, true);
        }
        else
        {
            event.Skip();
        }
    }

    void OnMotion(wxMouseEvent& event)
    {
        event.Skip();
        const CellPlace cell = FindCell(event.GetPosition());
        // Asked before `EndHint` hides it.
        const bool is_shown = m_hint && m_hint->IsShown();
        // The text is compared too, because it may depend on the place within the cell.
        if (cell == m_hovered && is_shown && m_hint_text == GetHintText())
            return;
        EndHint();
        m_hovered = cell;
        // Each movement starts the delay anew, so a first hint comes when the mouse has rested for
        // half a second.
        if (cell.row >= 0 && cell.column >= 0)
            m_hint_timer.StartOnce(is_shown ? hint_delay / 5 : hint_delay);
    }

    wxString GetHintText() const
    {
        if (!m_list.OnGetHint || !IsRow(m_hovered.row) || m_hovered.column < 0)
            return {};
        // The position comes from the system because the timer calls this as well, without a mouse
        // event.
        const int x = ScreenToClient(wxGetMousePosition()).x - GetBounds(m_hovered.row, m_hovered.column).x;
        return m_list.OnGetHint(m_hovered.row, m_hovered.column, x);
    }

    // One timer serves both ends of a hint: it fires after the delay to show it and after the
    // lifetime to hide it.
    void OnHintTimer(wxTimerEvent&)
    {
        if (!m_hint)
            m_hint = new HintWindow(this);
        // A hint that is already shown means that its lifetime is over.
        if (m_hint->IsShown() || !IsShownOnScreen() || !IsRow(m_hovered.row))
            return EndHint();

        // A copy, since a handler that replaces the rows can reset `m_hovered` through `EndHint`.
        const CellPlace cell = m_hovered;
        wxClientDC measure(this);
        const wxSize size = m_list.OnGetHintSize ? m_list.OnGetHintSize(measure, cell.row, cell.column) : wxSize();
        m_hint_text = GetHintText();
        // A drawn hint goes before a text; without a size the text is used, and without either
        // nothing is shown.
        if (size.x > 0 && size.y > 0 && m_list.OnDrawHint)
            m_hint->ShowDrawn(size, [&](wxDC& dc, const wxRect& rect)
                              { m_list.OnDrawHint(dc, rect, cell.row, cell.column); });
        else if (!m_hint_text.empty())
            m_hint->ShowText(m_hint_text);
        if (m_hint->IsShown())
            m_hint_timer.StartOnce(hint_lifetime);
    }

    void EndHint()
    {
        // Forgets the cell as well, so the next movement starts a new delay.
        m_hovered = {};
        m_hint_timer.Stop();
        if (m_hint)
            m_hint->Hide();
    }

    VirtualDrawTree& m_list;
    Header& m_header;
    const bool m_multiple_selection;

    // One for each row, in order. They are compared and hashed but not followed, so they needn't
    // point to anything.
    std::vector<const void*> m_keys;
    std::unordered_set<const void*> m_selected;
    // The fixed end of a range selected with Shift, -1 for none.
    int m_anchor = -1;
    // Where the left button went down, until it is released or the record there changes.
    CellPlace m_pressed;

    CellPlace m_hovered;
    wxString m_hint_text;
    wxTimer m_hint_timer;
    // Null until the first hint is due.
    HintWindow* m_hint = nullptr;
};

VirtualDrawTree::VirtualDrawTree(wxWindow* parent, const wxString& name, std::vector<Column> columns, int style)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_THEME | wxTAB_TRAVERSAL),
      m_header(new Header(*this, std::move(columns))),
      m_rows(new Rows(*this, style & multiple_selection))
{
    Own(OwnerFor(*parent), name, this, "TVirtualDrawTree");
    // A single column without a title takes the whole width, whatever the caller gave for it.
    if ((style & no_header) && GetColumnCount() == 1)
        m_header->columns[0] = {.title = {}, .width = least_column_width, .stretches = true};
    // Hidden or not, the header is created, because the rows take their columns from it.
    m_header->Show(!(style & no_header));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_header, 0, wxEXPAND);
    sizer->Add(m_rows, 1, wxEXPAND);
    SetSizer(sizer);
    // Lets the list become narrower than its columns, which then scroll.
    m_header->SetMinSize({1, wxDefaultCoord});
    m_rows->SetMinSize({60, 50});

    // Both events, so that the rows follow while the edge is dragged and also at its end.
    for (const auto& type : {wxEVT_HEADER_RESIZING, wxEVT_HEADER_END_RESIZE})
        m_header->Bind(type,
                       [this](wxHeaderCtrlEvent& event)
                       {
                           event.Skip();
                           SetColumnWidth(event.GetColumn(), event.GetWidth());
                       });
    m_header->Bind(wxEVT_HEADER_END_REORDER,
                   [this](wxHeaderCtrlEvent& event)
                   {
                       event.Skip();
                       // Another order leaves the total width alone, so painting is enough.
                       m_rows->Refresh();
                   });
    m_header->Bind(wxEVT_HEADER_CLICK, [this](wxHeaderCtrlEvent& event) { Call(OnHeaderClick, event.GetColumn()); });
    Bind(wxEVT_SYS_COLOUR_CHANGED,
         [this](wxSysColourChangedEvent& event)
         {
             event.Skip();
             // The arrows are bitmaps in the old text colour and have to be made again.
             SetSortColumn(m_header->sort_column, m_header->sort_ascending);
         });
}

void VirtualDrawTree::SetRowKeys(std::vector<const void*> keys)
{
    m_rows->SetKeys(std::move(keys));
}

void VirtualDrawTree::SetRowCount(int count)
{
    // The row numbers serve as keys, so focus and selection stay at their row numbers, whatever
    // records are shown there. Row 0 has a null key, which is as good as another; a count below 1
    // empties the list.
    std::vector<const void*> keys;
    for (intptr_t row = 0; row < count; ++row)
        keys.push_back(reinterpret_cast<const void*>(row));
    SetRowKeys(std::move(keys));
}

int VirtualDrawTree::GetRowCount() const
{
    return m_rows->Count();
}

void VirtualDrawTree::RefreshRow(int row)
{
    // Does nothing for a row out of view or one that doesn't exist.
    if (const wxRect bounds = m_rows->GetBounds(row); m_rows->IsRow(row) && bounds.Intersects(m_rows->GetClientRect()))
        m_rows->RefreshRect(bounds);
}

void VirtualDrawTree::RefreshRows()
{
    m_rows->Refresh();
}

int VirtualDrawTree::GetFocusedRow() const
{
    return m_rows->focused;
}

void VirtualDrawTree::SetFocusedRow(int row)
{
    // Selects this row alone, without calling the handlers. A number that doesn't exist clears
    // both focus and selection and doesn't scroll.
    m_rows->Select(row);
    m_rows->BringIntoView(row);
}

bool VirtualDrawTree::IsSelected(int row) const
{
    return m_rows->IsSelected(row);
}

std::vector<int> VirtualDrawTree::GetSelectedRows() const
{
    std::vector<int> rows;
    // Goes through the rows because the set of keys has no order; the result is ascending.
    for (int row = 0; row < GetRowCount(); ++row)
        if (IsSelected(row))
            rows.push_back(row);
    return rows;
}

void VirtualDrawTree::ScrollToRow(int row)
{
    m_rows->BringIntoView(row);
}

void VirtualDrawTree::SetRowHeight(int pixels)
{
    // A lower limit: a tall font still makes the rows higher.
    m_rows->least_row_height = pixels;
    m_rows->Measure();
}

int VirtualDrawTree::GetRowHeight() const
{
    return m_rows->GetHeightOfRows();
}

wxRect VirtualDrawTree::GetCellRect(int row, int column) const
{
    const wxRect bounds = m_rows->GetBounds(row, column);
    return {m_rows->ClientToScreen(bounds.GetPosition()), bounds.GetSize()};
}

int VirtualDrawTree::GetRowAt(const wxPoint& on_screen) const
{
    const wxPoint point = m_rows->ScreenToClient(on_screen);
    // `FindCell` itself refuses points above the window but not those below it, where rows out of
    // view would be hit.
    return m_rows->GetClientRect().Contains(point) ? m_rows->FindCell(point).row : -1;
}

int VirtualDrawTree::GetColumnCount() const
{
    return static_cast<int>(m_header->columns.size());
}

int VirtualDrawTree::GetColumnWidth(int column) const
{
    // Without the extra width that a stretching column is shown with. An unknown column throws
    // `std::out_of_range`.
    return m_header->columns.at(column).width;
}

void VirtualDrawTree::SetColumnWidth(int column, int width)
{
    constexpr int widest = 4000;
    // A width of 5 becomes 12, and 9000 becomes 4000.
    m_header->columns.at(column).width = std::clamp(width, least_column_width, widest);
    m_rows->Measure();
}

void VirtualDrawTree::ShowColumn(int column, bool show)
{
    m_header->titles.at(column).SetHidden(!show);
    m_header->UpdateColumn(column);
    // The stretching columns take up the room that became free, or give some back.
    m_rows->Measure();
}

std::vector<int> VirtualDrawTree::GetColumnOrder() const
{
    const wxArrayInt order = m_header->GetColumnsOrder();
    return {order.begin(), order.end()};
}

void VirtualDrawTree::SetColumnOrder(const std::vector<int>& order)
{
    // The order has to name each column once, hidden ones included. For three columns {0, 2} and
    // {0, 0, 1} are ignored.
    if (!std::ranges::is_permutation(order, GetColumnOrder()))
        return;
    m_header->SetColumnsOrder(wxArrayInt(order.begin(), order.end()));
    m_rows->Refresh();
}

void VirtualDrawTree::SetSortColumn(int column, bool ascending)
{
    // Shows the arrow but doesn't sort any rows. With -1 no column has one.
    m_header->sort_column = column;
    m_header->sort_ascending = ascending;
    for (int number = 0; number < GetColumnCount(); ++number)
        m_header->titles[number].SetBitmap(number == column ? SortArrow(ascending) : wxNullBitmap);
    m_header->Refresh();
}

void VirtualDrawTree::SetCheckColumn(int column, const std::function<void(int row)>& toggle)
{
    // Takes the place of any earlier `OnCellClick`, and of `OnKeyDown` below.
    OnCellClick = [=](int row, int clicked, int)
    {
        if (clicked == column)
            toggle(row);
    };
    OnKeyDown = [=, this](const wxKeyEvent& key)
    {
        const bool toggles = key.GetKeyCode() == WXK_SPACE && GetFocusedRow() >= 0;
        if (toggles)
            toggle(GetFocusedRow());
        // Without a focused row Space isn't used up, and `OnKey` goes on with it.
        return toggles;
    };
}

void VirtualDrawTree::SetEmptyText(const wxString& text)
{
    m_rows->empty_text = text;
    m_rows->Refresh();
}

bool VirtualDrawTree::SetFont(const wxFont& font)
{
    m_rows->SetFont(font);
    // The row height depends on the font.
    m_rows->Measure();
    return wxPanel::SetFont(font);
}

void VirtualDrawTree::SetFocus()
{
    // The canvas handles the keys, not the panel around it.
    m_rows->SetFocus();
}
