/*
 * Runs the tips, column widths, remembered selection and sort arrows that the lists have in
 * common. Mouse motion picks a text and starts a timer, whose shots first open the tip and then
 * close it. Widths pass through the settings, and automatic ones of virtual lists are collected
 * and measured at idle time. The handlers for selecting, deselecting and deleting rows keep
 * m_selected_index in step with the control.
 */
#include "controls/lists/column_list_ctrl.h"

#include "controls/art/icon_image_list.h"
#include "controls/tip_window.h"
#include "lobby/user_actions.h"
#include "settings/settings.h"
#include "settings/tooltip.h"

#include <wx/log.h>
#include <wx/stattext.h>

#include <algorithm>
#include <utility>

namespace
{
// The event table and the timer must use the same id, or OnTimer is never reached.
const int tip_timer_id = 696;
const int tip_delay = 1000;
const int tip_lifetime = 2000;
} // namespace

wxBEGIN_EVENT_TABLE(ColumnListCtrl, wxListCtrl)
    EVT_MOTION(ColumnListCtrl::OnMouseMotion)
    EVT_LEAVE_WINDOW(ColumnListCtrl::OnLeaveWindow)
    EVT_TIMER(tip_timer_id, ColumnListCtrl::OnTimer)
    EVT_LIST_COL_BEGIN_DRAG(wxID_ANY, ColumnListCtrl::OnColumnBeginDrag)
    EVT_LIST_COL_END_DRAG(wxID_ANY, ColumnListCtrl::OnColumnResized)
    EVT_LIST_COL_CLICK(wxID_ANY, ColumnListCtrl::OnColumnClick)
    EVT_LIST_ITEM_SELECTED(wxID_ANY, ColumnListCtrl::OnItemSelected)
    EVT_LIST_ITEM_DESELECTED(wxID_ANY, ColumnListCtrl::OnItemDeselected)
    EVT_LIST_DELETE_ITEM(wxID_ANY, ColumnListCtrl::OnItemDeleted)
wxEND_EVENT_TABLE()

ColumnListCtrl::ColumnListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, long style,
                               const wxString& settings_name, bool highlight, int highlight_action)
    : ShortTextListCtrl(parent, id, position, size, style),
      m_settings_name(settings_name),
      m_tip_timer(this, tip_timer_id),
      m_highlight(highlight),
      m_highlight_action(highlight_action)
{
    // SetImageList leaves the ownership with icons(), whose images all lists share;
    // AssignImageList would delete them along with a list.
    for (const int kind : {wxIMAGE_LIST_NORMAL, wxIMAGE_LIST_SMALL, wxIMAGE_LIST_STATE})
        SetImageList(&icons(), kind);
    // The toolkit writes the headings in the colour of a panel, which some themes don't choose for text.
    if (wxWindow* headings = FindWindowByName("wxlistctrlcolumntitles", this))
        headings->SetForegroundColour(wxStaticText::GetClassDefaultAttributes().colFg);
    // The toolkit leaves the keyboard with the headings, which know no arrow keys.
    Bind(wxEVT_LIST_COL_CLICK,
         [this](wxListEvent& event)
         {
             // Handlers bound this way run before the event table, so without Skip() the click
             // would not get to OnColumnClick.
             event.Skip();
             SetFocus();
         });
    // The Menu key opens the menu of the selected row. Unlike a click it has no place, nor an event of the list.
    Bind(wxEVT_CONTEXT_MENU,
         [this](wxContextMenuEvent& event)
         {
             const long row = GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED);
             // Only the keyboard sends the default position. A click with the mouse, or a list
             // without a selected row, is left to the other handlers.
             if (event.GetPosition() != wxDefaultPosition || row == -1)
                 return event.Skip();
             // Handlers of a right click on a row get this made-up one, with the first selected
             // row, and need no code for the key.
             wxListEvent click(wxEVT_LIST_ITEM_RIGHT_CLICK, GetId());
             click.SetEventObject(this);
             click.m_itemIndex = row;
             ProcessWindowEvent(click);
         });
}

ColumnListCtrl::~ColumnListCtrl() = default;

void ColumnListCtrl::OnMouseMotion(wxMouseEvent& event)
{
    event.Skip();
    // An event without a real move must neither close the open tip nor start the delay again.
    if (event.GetPosition() == m_last_mouse_position)
        return;
    m_last_mouse_position = event.GetPosition();
    m_tip_timer.Stop();
    CloseTip();
    if (event.Leaving())
    {
        m_tip_text.clear();
        return;
    }

    int flags;
    const long row = HitTest(m_last_mouse_position, flags);
    // HitTest gives -1 where there is no row, for instance below the last one.
    if (row < 0 || row >= GetItemCount())
        return;
    // SetTipText can be overridden and asks the settings. A failure there costs the tip but must
    // not leave the event handler.
    try
    {
        SetTipText(row, m_last_mouse_position);
        m_tip_timer.StartOnce(tip_delay);
    }
    catch (const std::exception&)
    {
        wxLogWarning("Exception setting tooltip");
    }
}

void ColumnListCtrl::SetTipText(long, const wxPoint& position)
{
    const int column = GetColumnFromPosition(position.x);
    m_tip_text = column == -1 ? wxString() : wxString(TooltipIfEnabled(m_columns[column].tooltip.wc_str()));
}

// One timer serves both steps. The first shot, after 1000 ms, finds a text, opens the tip, clears
// the text and starts the timer for 2000 ms more. The second finds no text and only closes the
// tip.
void ColumnListCtrl::OnTimer(wxTimerEvent&)
{
    CloseTip();
    if (m_tip_text.empty())
        return;
    m_tip_window = new QNTipWindow(this, m_tip_text);
    m_tip_text.clear();
    m_tip_timer.StartOnce(tip_lifetime);
}

void ColumnListCtrl::CloseTip()
{
    // The reference is weak and becomes null when the window is destroyed, so a tip that has gone
    // by itself isn't closed again.
    if (m_tip_window)
        m_tip_window->Close();
    m_tip_window = nullptr;
}

void ColumnListCtrl::OnLeaveWindow(wxMouseEvent& event)
{
    // The timer may still be running; without a text its shot opens nothing.
    m_tip_text.clear();
    event.Skip();
}

void ColumnListCtrl::CancelTooltipTimer()
{
    m_tip_timer.Stop();
    // Without the timer an open tip would stay for ever.
    CloseTip();
}

bool ColumnListCtrl::PopupMenu(wxMenu* menu, const wxPoint& position)
{
    CancelTooltipTimer();
    return wxListCtrl::PopupMenu(menu, position);
}

bool ColumnListCtrl::SetColumnWidth(int column, int width)
{
    // A stored 0 counts as no width at all.
    if (const int stored = settings().GetColumnWidth(m_settings_name, column))
    {
        width = stored;
    }
    else
    {
        // A cell has margins: the icon in a narrower one would be cut.
        if (width > 0)
            width = std::max(width, icons().GetSize().x + FromDIP(10));
        // wxLIST_AUTOSIZE is negative, so the minimum leaves it alone, and it is stored as it is
        // rather than as the width it leads to.
        settings().SetColumnWidth(m_settings_name, column, width);
    }

    // The toolkit measures a virtual list only once, and every new row asks for it again: it is done when all is quiet.
    if (IsVirtual() && width == wxLIST_AUTOSIZE)
    {
        // A set, so that many requests for a column before the next idle time cost one
        // measurement.
        m_columns_to_fit.insert(column);
        return true;
    }
    return wxListCtrl::SetColumnWidth(column, width);
}

void ColumnListCtrl::OnInternalIdle()
{
    wxListCtrl::OnInternalIdle();
    // The set is emptied before the work starts: a request that comes during it waits for the next
    // idle time.
    for (const int column : std::exchange(m_columns_to_fit, {}))
        FitColumn(column);
}

/// Makes room for the heading with its arrow, and for the text with the most characters.
void ColumnListCtrl::FitColumn(int column)
{
    wxListItem heading;
    heading.SetMask(wxLIST_MASK_TEXT);
    GetColumn(column, heading);

    wxString longest;
    int image = -1;
    for (long row = 0; row < GetItemCount(); ++row)
    {
        wxString text = OnGetItemText(row, column);
        if (text.length() > longest.length())
            longest.swap(text);
        image = std::max(image, OnGetItemColumnImage(row, column));
    }
    const int image_width = icons().GetSize().x + FromDIP(4);
    // With icons 16 wide at normal scale, image_width is 20. A heading of 50 needs 70, a text of
    // 60 without an image needs 60, so the column becomes 70 + 16 = 86 wide.
    const int width = std::max(GetTextExtent(heading.GetText()).x + image_width,
                               GetTextExtent(longest).x + (image == -1 ? 0 : image_width));
    // Calls the toolkit directly, since the override would put the measured width into the
    // settings, and later texts would no longer be fitted.
    wxListCtrl::SetColumnWidth(column, width + FromDIP(16));
}

void ColumnListCtrl::OnColumnResized(wxListEvent& event)
{
    // The override of SetColumnWidth can't do this: there an older stored width wins over the new
    // one.
    settings().SetColumnWidth(m_settings_name, event.GetColumn(), GetColumnWidth(event.GetColumn()));
    event.Skip();
}

void ColumnListCtrl::OnColumnBeginDrag(wxListEvent& event)
{
    const size_t column = event.GetColumn();
    // A column of -1 becomes a huge size_t and fails the first test, so m_columns is not read out
    // of range.
    if (column < m_columns.size() && !m_columns[column].resizable)
        event.Veto();
}

void ColumnListCtrl::SetScrollPos(int orientation, int position, bool refresh)
{
    ShortTextListCtrl::SetScrollPos(orientation, position, refresh);
    if (orientation == wxHORIZONTAL)
        Refresh();
}

int ColumnListCtrl::GetColumnFromPosition(int x) const
{
    // The widths count from the start of the first column, so the scrolled part has to be added
    // first. Widths of 50 and 80 give right edges at 50 and 130: 60 is in column 1, 130 is beside
    // the last.
    x = CalcUnscrolledPosition(wxPoint(x, 0)).x;
    int right = 0;
    for (size_t column = 0; column < m_columns.size(); ++column)
    {
        right += GetColumnWidth(column);
        if (x < right)
            return column;
    }
    return -1;
}

std::vector<long> ColumnListCtrl::GetSelectedRows() const
{
    std::vector<long> rows;
    long row = -1;
    // Each search starts behind the row found before, so the rows come in ascending order. The
    // count ends the loop before a search can fail.
    for (int left = GetSelectedItemCount(); left > 0; --left)
        rows.push_back(row = GetNextItem(row, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED));
    return rows;
}

void ColumnListCtrl::SelectNone()
{
    // Row -1 means all rows.
    SetItemState(-1, 0, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED);
    m_selected_index = -1;
}

void ColumnListCtrl::OnItemSelected(wxListEvent& event)
{
    m_selected_index = event.GetIndex();
    event.Skip();
}

void ColumnListCtrl::OnItemDeselected(wxListEvent& event)
{
    // With several rows selected, losing another one leaves the remembered row alone.
    if (event.GetIndex() == m_selected_index)
        m_selected_index = -1;
}

void ColumnListCtrl::OnItemDeleted(wxListEvent& event)
{
    // The deleted row is first treated as deselected, then the rows behind it move up. With row 5
    // remembered, deleting row 2 makes it 4; deleting row 5 makes it -1, which the second test
    // leaves alone.
    OnItemDeselected(event);
    if (event.GetIndex() < m_selected_index)
        --m_selected_index;
}

void ColumnListCtrl::OnColumnClick(wxListEvent& event)
{
    event.Skip();
}

std::optional<wxColour> ColumnListCtrl::GetHighlightColour(const wxString& nick) const
{
    if (!m_highlight || !useractions().UserHasAction(m_highlight_action, nick))
        return std::nullopt;
    return settings().GetGroupHLColor(useractions().GetGroupOfUser(nick));
}

void ColumnListCtrl::MoveToFront(SortOrder& order, int column, int limit)
{
    // Has to come before the keys move, while order[0] still names the column with the arrow.
    SetColumnImage(order[0].column, icons().ICON_EMPTY);

    const auto key = std::ranges::find_if(order, [column](const auto& entry) { return entry.second.column == column; });
    // A column that is no key yet gets the place behind the last one, so the order grows by a
    // level until `limit` stops it; from then on the last key is overwritten.
    const int place = std::min<int>(std::distance(order.begin(), key), limit);
    // Runs from the back so that no key is overwritten before it has moved. With columns 4, 1, 2
    // and a click on 2, place is 2: level 2 gets 1, level 1 gets 4, and level 0 is free for 2.
    for (int level = place; level > 0; --level)
        order[level] = order[level - 1];
    order[0].column = column;
    order[0].direction = -order[0].direction;

    SetColumnImage(column, order[0].direction > 0 ? icons().ICON_SORT_UP : icons().ICON_SORT_DOWN);
}

void ColumnListCtrl::SetColumnImage(int column, int image)
{
    wxListItem heading;
    // The text is read along with the image so that SetColumn writes it back unchanged.
    heading.SetMask(wxLIST_MASK_TEXT | wxLIST_MASK_IMAGE);
    if (!GetColumn(column, heading))
        return;
    heading.SetImage(image);
    SetColumn(column, heading);
    // The toolkit leaves the headings as they were drawn.
    Refresh();
}
