#pragma once

#include "controls/lists/short_text_list_ctrl.h"
#include "settings/sort_order.h"

#include <wx/timer.h>
#include <wx/weakref.h>

#include <optional>
#include <set>
#include <vector>

class QNTipWindow;

/// What the plain and the virtual lists share: columns with tips and with widths that are kept in the settings.
class ColumnListCtrl : public ShortTextListCtrl
{
public:
    ColumnListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, long style,
                   const wxString& settings_name, bool highlight, int highlight_action);
    ~ColumnListCtrl() override;

    /// Sets `m_tip_text` for the cell under the mouse; the tip opens after a second. By default the column's tip.
    virtual void SetTipText(long row, const wxPoint& position);
    virtual void OnTimer(wxTimerEvent& event);
    virtual void OnColumnResized(wxListEvent& event);
    virtual void OnMouseMotion(wxMouseEvent& event);

    /// A width that the settings hold wins; otherwise this one is stored.
    bool SetColumnWidth(int column, int width) override;
    void OnInternalIdle() override;
    /// Comes with each scroll. The toolkit has drawn the headings just before, where they were.
    void SetScrollPos(int orientation, int position, bool refresh = true) override;

    /// The column at a horizontal position in the window; -1 beside the last.
    int GetColumnFromPosition(int x) const;

    /// The row that was selected last; -1 without one.
    long GetSelectedIndex() const { return m_selected_index; }
    /// Only changes what is remembered, not the selection on the screen.
    void SetSelectedIndex(long row) { m_selected_index = row; }
    std::vector<long> GetSelectedRows() const;
    void SelectNone();

    /// The rows have to be sorted at the next opportunity.
    void MarkDirtySort() { m_sort_needed = true; }
    /// The action that a user's group needs for the user's row to be coloured.
    void SetHighlightAction(int action) { m_highlight_action = action; }

    void CancelTooltipTimer();
    /// Hides `wxWindow::PopupMenu`: a pending tip would open over the menu.
    bool PopupMenu(wxMenu* menu, const wxPoint& position = wxDefaultPosition);

protected:
    /// Independent of the columns: what doesn't fit can be scrolled to.
    wxSize DoGetBestClientSize() const override { return FromDIP(wxSize(200, 120)); }

    struct ColumnInfo
    {
        wxString tooltip;
        bool resizable;
    };

    virtual void OnItemSelected(wxListEvent& event);
    virtual void OnItemDeselected(wxListEvent& event);
    virtual void OnColumnClick(wxListEvent& event);

    /// The colour for the row of this user, if it has one.
    std::optional<wxColour> GetHighlightColour(const wxString& nick) const;

    /// Makes a clicked column the first sort key, or turns its direction around when it is that already,
    /// and moves the arrow in the headings. At most `limit` keys make room for it.
    void MoveToFront(SortOrder& order, int column, int limit);
    void SetColumnImage(int column, int image);

    wxString m_tip_text;
    std::vector<ColumnInfo> m_columns;
    const wxString m_settings_name;
    long m_selected_index = -1;
    bool m_sort_needed = false;

private:
    void OnItemDeleted(wxListEvent& event);
    void OnColumnBeginDrag(wxListEvent& event);
    void OnLeaveWindow(wxMouseEvent& event);
    void CloseTip();
    void FitColumn(int column);

    std::set<int> m_columns_to_fit;
    wxTimer m_tip_timer;
    wxWeakRef<QNTipWindow> m_tip_window;
    wxPoint m_last_mouse_position{-1, -1};
    const bool m_highlight;
    int m_highlight_action;

    wxDECLARE_EVENT_TABLE();
};
