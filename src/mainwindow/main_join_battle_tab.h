#pragma once

#include <wx/scrolwin.h>

class Battle;
class BattleListTab;
class Ui;
class wxAuiNotebook;

/// The "Multiplayer" page: a notebook with the list of battles.
class MainJoinBattleTab : public wxScrolledWindow
{
public:
    MainJoinBattleTab(wxWindow* parent, Ui& ui);

    BattleListTab& GetBattleListTab() const;

    /// The battle that the player is in, or null.
    Battle* GetCurrentBattle() const;
    void LeaveCurrentBattle();

    /// Sorts the lists that have changed.
    void Update() override;
    void OnConnected();
    void OnGarvikReloaded();

private:
    Ui& m_ui;
    wxAuiNotebook* m_tabs = nullptr;
    BattleListTab* m_list_tab = nullptr;
};
