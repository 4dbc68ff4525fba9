#pragma once

#include "controls/lists/custom_list_ctrl.h"
#include "controls/user_menu.h"

#include <memory>
#include <vector>

class Battle;
class IBattle;
class Ui;
class User;

/// The players, spectators and bots of one battle. It doesn't watch the battle: its owner tells it of every change.
/// Unless it is read-only the battle is one on the lobby server, and each row has a menu.
class BattleroomListCtrl : public CustomListCtrl
{
public:
    enum Column
    {
        ColumnStatus,
        ColumnSide,
        ColumnColour,
        ColumnCountry,
        ColumnRank,
        ColumnNick,
        ColumnTeam,
        ColumnAlly,
        ColumnCpu,
        ColumnHandicap,
        ColumnCount
    };

    enum Id
    {
        BRLIST_LIST = 5999,
        // The first of their submenus.
        BRLIST_TEAM = 6000,
        BRLIST_ALLY = 7000,
        BRLIST_SIDE = 9000,

        BRLIST_COLOUR = 8000,
        BRLIST_HANDICAP = 10000,
        BRLIST_SPEC,
        BRLIST_KICK,
        BRLIST_RING
    };

    BattleroomListCtrl(wxWindow* parent, IBattle* battle, Ui& ui, bool read_only);

    /// Leaves the rows alone.
    void SetBattle(IBattle* battle) { m_battle = battle; }
    /// Throws `assert_exception` when there is none.
    IBattle& GetBattle() const;
    /// Forgets the battle and all rows without looking at them: they may be gone already.
    void Clear();

    void AddUser(User& user);
    void UpdateUser(const User& user);
    void UpdateUser(long row);
    void RemoveUser(const User& user);
    /// -1 when the user has no row.
    long GetUserIndex(const User& user) const;
    /// Null when no row has this nick.
    const User* FindUser(const wxString& nick) const;

    /// Sorts if something has changed since the last time.
    void SortList();

    void SetTipText(long row, const wxPoint& position) override;
    void HighlightItem(long row) override;

    // Called by the menu.
    void OnUserMenuCreateGroup(wxCommandEvent& event);
    void OnUserMenuDeleteFromGroup(wxCommandEvent& event);
    void OnUserMenuAddToGroup(wxCommandEvent& event);

private:
    // battleroom_list_ctrl.cpp
    /// Null when there is no such row.
    User* GetUserAt(long row) const;
    void ShowPerson(long row, const User& user);
    void ShowPart(long row, const User& user);
    void ReturnSwatch(long row, const User& user);
    void ShowSide(long row, int side);
    void SetCell(long row, Column column, const wxString& text, int image = -1);
    wxString DescribeCell(const User& user, int column) const;
    bool IsFounder(const User& user) const;
    int GetStatusScore(const User& user) const;
    int CompareUsers(const User& a, const User& b, int column) const;
    void Sort();
    void OnColumnClick(wxListEvent& event) override;

    // battleroom_list_menu.cpp
    void CreateMenu();
    void FillSideMenu();
    Battle& GetOnlineBattle() const;
    void OnListRightClick(wxListEvent& event);
    void OnActivateItem(wxListEvent& event);
    void OnTeamSelect(wxCommandEvent& event);
    void OnAllySelect(wxCommandEvent& event);
    void OnSideSelect(wxCommandEvent& event);
    void OnColourSelect(wxCommandEvent& event);
    void OnHandicapSelect(wxCommandEvent& event);
    void OnSpecSelect(wxCommandEvent& event);
    void OnKickPlayer(wxCommandEvent& event);
    void OnRingPlayer(wxCommandEvent& event);

    IBattle* m_battle;
    std::unique_ptr<QN_GENERIC::UserMenu<BattleroomListCtrl>> m_popup;
    /// Whom the menu was opened for. Null once he has left or the battle has ended, which may be during a question.
    User* m_sel_user = nullptr;
    /// A row's item data is a place in here, so that it travels with the row.
    std::vector<User*> m_data;
    wxMenu* m_sides = nullptr;
    wxMenuItem* m_spec_item = nullptr;
    Ui& m_ui;
    const bool m_ro;
};
