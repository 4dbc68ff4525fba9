#pragma once

#include "controls/lists/custom_virt_list_ctrl.h"

#include <unordered_set>

class IBattle;
class Ui;

/// The rows of the battle list. The battles belong to the server; the page takes them out before they go.
class BattleListCtrl : public CustomVirtListCtrl<IBattle*>
{
public:
    enum Id
    {
        ListId = wxID_HIGHEST,
        DownloadModId,
        DownloadMapId,
    };

    BattleListCtrl(wxWindow* parent, Ui& ui);

    void AddBattle(IBattle& battle);
    void RemoveBattle(IBattle& battle);
    void UpdateBattle(IBattle& battle);
    /// Leaves rows for just these battles, in one go. Rows that stay keep their order and the selection.
    void SetBattles(const std::vector<IBattle*>& battles);
    void Clear() override;

    long GetIndexFromData(IBattle* const& battle) const override;
    void SetTipText(long row, const wxPoint& position) override;

    static int CompareBattles(IBattle* const& a, IBattle* const& b, int column, int direction);

private:
    void Sort() override;

    wxString GetWholeText(long row, long column) const override;
    int OnGetItemImage(long row) const override;
    int OnGetItemColumnImage(long row, long column) const override;
    wxItemAttr* OnGetItemAttr(long row) const override;

    void OnItemRightClick(wxListEvent& event);
    void OnDownloadMap(wxCommandEvent& event);
    void OnDownloadMod(wxCommandEvent& event);

    Ui& m_ui;
    /// Of the battles in `m_data`: a login asks for each of thousands.
    std::unordered_set<int> m_ids;
};
