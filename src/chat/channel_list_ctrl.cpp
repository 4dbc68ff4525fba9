/*
 * Shows channels in a virtual list. `m_data` holds them all, and `m_visible_rows` the places of
 * those that are shown, so a row number must go through `m_visible_rows` to reach its channel. A
 * new channel only marks the order as dirty, and sorting is left to idle time, which spares a sort
 * for each one that arrives. Sorting moves the channels within `m_data` and makes the places
 * stale, so the filter is run again after it.
 */
#include "chat/channel_list_ctrl.h"

#include "base/convert.h"
#include "settings/group_actions.h"
#include "ui/ui.h"

#include <algorithm>

wxBEGIN_EVENT_TABLE(ChannelListctrl, CustomVirtListCtrl<ChannelInfo>)
    EVT_LIST_ITEM_ACTIVATED(wxID_ANY, ChannelListctrl::OnActivateItem)
wxEND_EVENT_TABLE()

ChannelListctrl::ChannelListctrl(wxWindow* parent)
    : CustomVirtListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                         wxLC_REPORT | wxLC_SINGLE_SEL | wxLC_ALIGN_LEFT | wxBORDER_SUNKEN, "ChannelListCtrl", 3, 3,
                         CompareFunc, true, ActionHighlight)
{
    AddColumn(0, wxLIST_AUTOSIZE, _("Channel"), "Channelname");
    AddColumn(1, wxLIST_AUTOSIZE, _("# users"), "users");
    AddColumn(2, wxLIST_AUTOSIZE, "topic", "topic");
    // Without an order so far, the list sorts by name, then by users, then by topic.
    if (m_sort_order.empty())
        m_sort_order = {{0, {0, 1}}, {1, {1, 1}}, {2, {2, 1}}};
}

void ChannelListctrl::AddChannel(const wxString& name, int user_count, const wxString& topic)
{
    // The place is the size before the channel is added: the sixth channel gets place 5. The row
    // is shown whatever the filter says, until `Sort` applies it.
    m_visible_rows.push_back(m_data.size());
    m_data.push_back({name, user_count, topic});
    SetItemCount(m_visible_rows.size());
    MarkDirtySort();
    for (int column = 0; column < GetColumnCount(); ++column)
        SetColumnWidth(column, wxLIST_AUTOSIZE);
}

void ChannelListctrl::OnInternalIdle()
{
    CustomVirtListCtrl::OnInternalIdle();
    SortList();
}

void ChannelListctrl::ClearChannels()
{
    // `m_last_filter` is kept: it still holds for the channels that come next, until `SetFilter`
    // gets another text.
    m_visible_rows.clear();
    Clear();
}

void ChannelListctrl::SetFilter(const wxString& text)
{
    // Remembered so that `Sort` can repeat the filter.
    m_last_filter = text;
    m_visible_rows.clear();
    // The search heeds upper and lower case: "main" doesn't find "Main". An empty text is
    // contained in every name and shows all channels.
    for (size_t i = 0; i < m_data.size(); ++i)
        if (m_data[i].name.Contains(text))
            m_visible_rows.push_back(i);
    // A row number may now stand for another channel, so the old selection can't stay.
    SelectNone();
    SetItemCount(m_visible_rows.size());
    RefreshVisibleItems();
}

wxString ChannelListctrl::GetInfo() const
{
    return wxString::Format(_("Displaying %d out of %d channels"), static_cast<int>(m_visible_rows.size()),
                            static_cast<int>(m_data.size()));
}

void ChannelListctrl::Sort()
{
    // Saved before anything moves, because `SetFilter` drops the selection. The sort is stable:
    // channels that compare equal keep their order.
    SaveSelection();
    std::ranges::stable_sort(m_data, m_comparator);
    SetFilter(m_last_filter);
    RestoreSelection();
}

ChannelInfo ChannelListctrl::GetDataFromIndex(long row) const
{
    // A row out of range gives an empty channel instead of a read past the end.
    return row >= 0 && row < static_cast<long>(m_visible_rows.size()) ? m_data[m_visible_rows[row]] : ChannelInfo();
}

long ChannelListctrl::GetIndexFromData(const ChannelInfo& channel) const
{
    // Finds the channel by its name and returns the row, not the place: with visible places 4 and
    // 7, the channel at place 7 is in row 1. One that is filtered out gives -1.
    const auto row =
        std::ranges::find_if(m_visible_rows, [&](size_t place) { return m_data[place].name == channel.name; });
    return row == m_visible_rows.end() ? -1 : row - m_visible_rows.begin();
}

void ChannelListctrl::SetTipText(long row, const wxPoint& position)
{
    // Only the topic column has a tip; elsewhere the text is emptied, so that no earlier topic
    // lingers.
    m_tip_text = GetColumnFromPosition(position.x) == 2 ? GetDataFromIndex(row).topic : wxString();
}

wxString ChannelListctrl::GetWholeText(long row, long column) const
{
    // Unlike `GetDataFromIndex`, this doesn't check the row: it must be one of the visible ones.
    const ChannelInfo& channel = m_data[m_visible_rows[row]];
    return column == 0 ? channel.name : column == 1 ? IntToWxString(channel.usercount) : channel.topic;
}

int ChannelListctrl::CompareFunc(const ChannelInfo& a, const ChannelInfo& b, int column, int direction)
{
    // A negative `direction` turns the order round. Names and topics are compared without regard
    // to case.
    switch (column)
    {
    case 0:
        return direction * a.name.CmpNoCase(b.name);
    case 1:
        return direction * CompareValues(a.usercount, b.usercount);
    case 2:
        return direction * a.topic.CmpNoCase(b.topic);
    default:
        return 0;
    }
}

void ChannelListctrl::OnActivateItem(wxListEvent& event)
{
    if (event.GetIndex() != -1)
        ui().JoinChannel(GetDataFromIndex(event.GetIndex()).name, wxEmptyString);
}
