#pragma once

#include "moxwell/battle/battle_form.h"

class TBattle;

/// The menu of a row in the battle room's list of players. It keeps only the name of that user or bot: he may leave
/// while it is open.
class PlayerMenu
{
public:
    /// Fills the menu.
    explicit PlayerMenu(wxMenu& menu);

    /// Takes the list's focused row, and shows the items that the player may use on it.
    void Prepare();

private:
    using Member = TBattleForm::Member;

    /// Nobody when he has gone.
    Member Target() const;
    /// Its items are made each time; a choice is passed on as the item's number.
    wxMenu* AddPicker(const wxString& name, const wxString& caption, void (PlayerMenu::*on_choice)(int));
    wxMenuItem* AddItem(const wxString& name, const wxString& caption, void (PlayerMenu::*on_click)());

    void PrepareEditing(const Member& member);
    void PrepareUnban();
    void PrepareGroups(const TClient* user);

    void SetId(int team);
    void SetTeam(int ally);
    void SetPaletteColor(int index);
    void CustomizeColor();
    void SetColor(int color);
    void SetBotSide(int side);
    void SetBonus();
    void Kick();
    void Ban();
    void ForceSpectator();
    void RingUser();

    wxMenu& m_menu;
    wxString m_name;
    bool m_is_bot = false;
    std::weak_ptr<TBattle> m_battle;

    wxMenu* m_ids;
    wxMenu* m_teams;
    wxMenu* m_colors;
    wxMenuItem* m_bonus;
    wxMenuItem* m_kick;
    wxMenuItem* m_ban;
    wxMenu* m_unban;
    wxMenu* m_sides;
    wxMenuItem* m_spectator;
    wxMenuItem* m_ring;
    wxMenuItem* m_separator;
    wxMenu* m_groups;
    wxMenuItem* m_leave_group;
};
