#pragma once

#include <wx/scrolwin.h>

#include <set>

class Battle;
class BattleListTab;
class BattleMapTab;
class BattleOptionsTab;
class BattlePage;
class BattleroomMMOptionsTab;
class BattleRoomTab;
class ChatPanel;
class Ui;
class User;
class wxAuiNotebook;

/// The "Multiplayer" page: a notebook with the list of battles, and while the player is in one, that battle's four
/// pages. It hands them what happens to the battle; a failure in one page costs the others nothing.
class MainJoinBattleTab : public wxScrolledWindow
{
public:
    MainJoinBattleTab(wxWindow* parent, Ui& ui);

    BattleListTab& GetBattleListTab() const;
    // These throw `assert_exception` while the player is in no battle.
    BattleRoomTab& GetBattleRoomTab() const;
    BattleMapTab& GetBattleMapTab() const;
    BattleroomMMOptionsTab& GetMMOptionsTab() const;
    BattleOptionsTab& GetOptionsTab() const;

    /// The battle that the player is in, or null.
    Battle* GetCurrentBattle() const;
    /// The room's chat while the room is in front, otherwise null.
    ChatPanel* GetActiveChatPanel() const;

    /// Opens the battle's pages, in place of those of another one.
    void JoinBattle(Battle& battle);
    void HostBattle(Battle& battle) { JoinBattle(battle); }
    /// Only closes the pages, and leaves no battle selected in the list. Afterwards the battle may be deleted.
    void LeaveCurrentBattle();

    // What has happened to the current battle
    void UpdateBattleOption(const wxString& tag);
    void UpdateBattleInfo();
    void BattleUserUpdated(const User& user);
    void ReloadPresetList();

    /// Sorts the lists that have changed.
    void Update() override;
    /// A room that opens while the player works in another program leaves him the focus.
    void SetFocus() override;
    void OnConnected();
    void OnGarvikReloaded();

private:
    void CloseRoom();
    void ClosePage(BattlePage* page);
    void ShowChangedOptions();

    Ui& m_ui;
    wxAuiNotebook* m_tabs = nullptr;
    BattleListTab* m_list_tab = nullptr;
    // Each is set exactly while its page is in the notebook.
    BattleRoomTab* m_battle_tab = nullptr;
    BattleMapTab* m_map_tab = nullptr;
    BattleroomMMOptionsTab* m_mm_opts_tab = nullptr;
    BattleOptionsTab* m_opts_tab = nullptr;
    std::set<wxString> m_changed_options; ///< by their tags
};
