#pragma once

#include "controls/lists/custom_virt_list_ctrl.h"

/// One of the channels that the server offers.
struct ChannelInfo
{
    wxString name;
    int usercount = 0;
    wxString topic;
};

/// All channels of the server. A double click joins one; a filter shows only those whose name contains a text.
class ChannelListctrl : public CustomVirtListCtrl<ChannelInfo>
{
public:
    explicit ChannelListctrl(wxWindow* parent);

    void AddChannel(const wxString& name, int user_count, const wxString& topic);
    void ClearChannels();
    void SetFilter(const wxString& text);

    /// How many channels are shown, and how many there are.
    wxString GetInfo() const;

    /// Sorts the channels that have arrived.
    void OnInternalIdle() override;

private:
    ChannelInfo GetDataFromIndex(long row) const override;
    long GetIndexFromData(const ChannelInfo& channel) const override;
    void Sort() override;
    void SetTipText(long row, const wxPoint& position) override;
    wxString GetWholeText(long row, long column) const override;
    int OnGetItemImage(long) const override { return -1; }
    int OnGetItemColumnImage(long, long) const override { return -1; }
    void OnActivateItem(wxListEvent& event);

    static int CompareFunc(const ChannelInfo& a, const ChannelInfo& b, int column, int direction);

    /// For each row the place of its channel in `m_data`.
    std::vector<size_t> m_visible_rows;
    wxString m_last_filter;

    wxDECLARE_EVENT_TABLE();
};
