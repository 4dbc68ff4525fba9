/*
 * Builds the context menu for a user or bot in the battle and carries out what is chosen. The
 * constructor makes the fixed items once; Prepare must run before each showing, as it notes the
 * focused row and rebuilds the changing submenus. Every action on the member then finds him anew
 * through Target, by name and battle, and does nothing if he is gone. Bots are changed here and
 * then announced with UPDATEBOT, while for users a request is sent.
 */
#include "moxwell/battle/player_menu.h"

#include "moxwell/battle/bot_lines.h"
#include "moxwell/battle/host_tools.h"
#include "moxwell/battle/pickers.h"
#include "moxwell/colors/color_picker_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"

namespace
{
// Above wxWidgets' own ids, so that a choice can't be taken for a stock command.
constexpr int first_choice_id = wxID_HIGHEST + 1;
// Sets the range of ids that AddPicker binds; a choice numbered most_choices or higher would not
// reach its handler.
constexpr int most_choices = std::max(MaxTeams, TeamColorCount);
constexpr int highest_bonus = 100;

/// Null for nobody.
const BattleMember* RecordOf(const TBattleForm::Member& member)
{
    return member.Bot ? static_cast<const BattleMember*>(member.Bot.get()) : member.Client.get();
}

// Call it after changing the bot: the parameters are taken from its present state.
void SendBotUpdate(const TBot& bot)
{
    SendOwnChange("UPDATEBOT", BotParameters(bot));
    BattleForm->UpdateClientsListBox();
}

void Announce(const wxString& text)
{
    BattleForm->AddTextToChat(text, Colors.Info);
}

/// A bot that joins a user's commander takes its colour.
void AdoptColorOfId(TBot& bot)
{
    // Compares with the bot's new id, so SetTeamNo must have run before. The bot itself is left
    // out, as it would always match; the cast gives both pointers the same type for that.
    const auto shares_id = [&](const auto& other)
    { return other->GetTeamNo() == bot.GetTeamNo() && static_cast<BattleMember*>(other.get()) != &bot; };
    const auto user = std::ranges::find_if(CurrentBattle->Clients, shares_id);
    if (!bot.isComSharing() || user == CurrentBattle->Clients.end())
        return;
    // There must be a user with that id, but the colour of another bot there goes before his.
    const auto other_bot = std::ranges::find_if(CurrentBattle->Bots, shares_id);
    bot.TeamColor = other_bot != CurrentBattle->Bots.end() ? (*other_bot)->TeamColor : (*user)->TeamColor;
}

void Unban(const wxString& name)
{
    // Looked up again at the click, as the list may have changed while the menu was open.
    const int index = BannedList.Index(name);
    if (index == wxNOT_FOUND || !TBattleForm::IsHosting())
        return;
    BannedList.RemoveAt(index);
    if (const ClientPtr client = MainForm->GetClient(name))
        client->AutoKickMsgSent = 0;
    SayAction("removed " + name + " from ban list");
}

void AppendCancel(wxMenu* menu)
{
    AddSeparator(menu);
    AddMenuItem(menu, "", "Cancel");
}
} // namespace

// The order of the calls is the order of the items in the menu. The handlers capture `this`, so
// the object must stay at its address for as long as the menu can be used.
PlayerMenu::PlayerMenu(wxMenu& menu) : m_menu(menu)
{
    m_ids = AddPicker("mnuSetId", "Set id", &PlayerMenu::SetId);
    m_teams = AddPicker("mnuSetTeam", "Set team", &PlayerMenu::SetTeam);
    m_colors = AddPicker("mnuSetColor", "Set id color", &PlayerMenu::SetPaletteColor);
    m_bonus = AddItem("mnuBonus", "Bonus", &PlayerMenu::SetBonus);
    m_kick = AddItem("mnuKickPlayer", "Kick player (bot)", &PlayerMenu::Kick);
    m_ban = AddItem("mnuBanPlayer", "Ban player", &PlayerMenu::Ban);
    m_unban = AddSubmenu(&menu, "mnuUnban", "Unban");
    m_sides = AddPicker("mnuSetBotSide", "Set bot's side", &PlayerMenu::SetBotSide);
    m_spectator = AddItem("mnuForceSpectator", "Force spectator mode", &PlayerMenu::ForceSpectator);
    m_ring = AddItem("mnuRing", "Ring", &PlayerMenu::RingUser);
    m_separator = AddSeparator(&menu);

    m_groups = AddSubmenu(&menu, "mnuAddToGroup", "Add to group");
    AddMenuItem(m_groups, "mnuNewGroup", "New group ...", [] { MainForm->mnuNewGroupClick(); });
    Own(*BattleForm, "mnuGroupsSeparator", AddSeparator(m_groups));
    m_leave_group =
        AddMenuItem(&menu, "mnuRemoveFromGroup", "Remove from group", [] { MainForm->mnuRemoveFromGroupClick(); });
}

// One handler serves the whole submenu: the third item has the id first_choice_id + 2 and calls
// on_choice(2). It is bound to the submenu itself, which lets the pickers share the same ids.
wxMenu* PlayerMenu::AddPicker(const wxString& name, const wxString& caption, void (PlayerMenu::*on_choice)(int))
{
    wxMenu* picker = AddSubmenu(&m_menu, name, caption);
    picker->Bind(
        wxEVT_MENU, [this, on_choice](wxCommandEvent& event) { (this->*on_choice)(event.GetId() - first_choice_id); },
        first_choice_id, first_choice_id + most_choices - 1);
    return picker;
}

wxMenuItem* PlayerMenu::AddItem(const wxString& name, const wxString& caption, void (PlayerMenu::*on_click)())
{
    return AddMenuItem(&m_menu, name, caption, [this, on_click] { (this->*on_click)(); });
}

// A name alone isn't enough: the same user may be in the next battle too. The battle noted by
// Prepare must therefore still be the current one. A row from a replay has no battle noted, so it
// gives nobody as well.
PlayerMenu::Member PlayerMenu::Target() const
{
    if (!CurrentBattle || CurrentBattle != m_battle.lock())
        return {};
    return m_is_bot ? Member{nullptr, CurrentBattle->GetBot(m_name)}
                    : Member{CurrentBattle->GetClient(m_name), nullptr};
}

void PlayerMenu::Prepare()
{
    const Member row = BattleForm->GetNodeClient(BattleForm->VDTBattleClients->GetFocusedRow());
    // These three fields come first, since Target below reads them.
    m_is_bot = row.Bot != nullptr;
    m_name = row.Bot ? row.Bot->Name : row.Client ? row.Client->Name : "";
    m_battle = row.IsFromReplay ? nullptr : CurrentBattle;
    SetScriptMenuContext(m_menu, m_name);

    const Member member = Target();
    const bool hosting = TBattleForm::IsHosting();
    PrepareEditing(member);
    // The host sees the item for bots too, but greyed: it needs a user.
    SetVisible(m_ban, hosting);
    m_ban->Enable(member.Client != nullptr);
    PrepareUnban();
    // The host may ring any user, others just the founder. A client from Target implies a current
    // battle, so CurrentBattle isn't null when it is used here.
    const bool may_ring = member.Client && (hosting || member.Client == CurrentBattle->GetFounder());
    SetVisible(m_ring, may_ring);
    SetVisible(m_separator, may_ring);
    PrepareGroups(member.Client.get());
}

void PlayerMenu::PrepareEditing(const Member& member)
{
    const BattleMember* record = RecordOf(member);
    // The host may edit everyone, other players just the bots they own.
    const bool may_edit =
        record && (TBattleForm::IsHosting() || (member.Bot && member.Bot->OwnerName == MainForm->MyUsername));
    for (wxMenuItem* item : {ItemOf(m_ids), ItemOf(m_teams), ItemOf(m_colors), m_bonus, m_kick, m_spectator})
        SetVisible(item, may_edit);
    SetVisible(ItemOf(m_sides), may_edit && member.Bot);
    // Greyed for bots, and for users who aren't players.
    m_spectator->Enable(member.Client && member.Client->IsPlayer());
    // The pickers are hidden now, so their old items can stay.
    if (!may_edit)
        return;

    // The last showing's choices must go first, or they would pile up with each opening.
    for (wxMenu* picker : {m_ids, m_teams, m_colors, m_sides})
        ClearUnnamedItems(picker);
    AppendNumberItems(*m_ids, first_choice_id, record->GetTeamNo());
    AppendNumberItems(*m_teams, first_choice_id, record->GetAllyNo());
    // A colour chosen freely may not be in the table; -1 then leaves every item unmarked.
    const auto color = std::ranges::find(TeamColorTable, record->TeamColor);
    AppendColorItems(*m_colors, first_choice_id,
                     color == TeamColorTable.end() ? -1 : static_cast<int>(color - TeamColorTable.begin()));
    AddMenuItem(m_colors, "", "Customize ...", [this] { CustomizeColor(); });
    for (wxMenu* picker : {m_ids, m_teams, m_colors})
        AppendCancel(picker);
    AppendSideItems(*m_sides, first_choice_id, record->GetSide());
}

void PlayerMenu::PrepareUnban()
{
    SetVisible(ItemOf(m_unban), TBattleForm::IsHosting());
    ItemOf(m_unban)->Enable(!BannedList.empty());
    ClearUnnamedItems(m_unban);
    // The handler holds its own copy of the name, because BannedList may change before the click.
    // Escaping is for the caption alone.
    for (const wxString& name : BannedList)
        AddMenuItem(m_unban, "", wxControl::EscapeMnemonics(name), [name] { Unban(name); });
}

void PlayerMenu::PrepareGroups(const TClient* user)
{
    SetVisible(ItemOf(m_groups), user != nullptr);
    SetVisible(m_leave_group, user != nullptr);
    if (!user)
        return;
    const bool has_group = user->GetGroup() != nullptr;
    ItemOf(m_groups)->SetItemLabel(has_group ? "Move to group" : "Add to group");
    m_leave_group->Enable(has_group);
    MainForm->FillGroupsMenu(*m_groups);
    // The group items call MainForm without an argument, so this is how it learns whom they are
    // for.
    MainForm->SelectedUserName = user->Name;
}

void PlayerMenu::SetId(int team)
{
    if (const Member member = Target(); member.Bot)
    {
        member.Bot->SetTeamNo(team);
        // After the new id and before the update, so that one message carries both the id and the
        // colour.
        AdoptColorOfId(*member.Bot);
        SendBotUpdate(*member.Bot);
    }
    else if (member.Client)
    {
        // The user's record isn't touched here; the request is all that happens.
        ForceTeamNo(*member.Client, team);
        Announce("Forcing " + m_name + "'s team number ...");
    }
}

void PlayerMenu::SetTeam(int ally)
{
    if (const Member member = Target(); member.Bot)
    {
        member.Bot->SetAllyNo(ally);
        SendBotUpdate(*member.Bot);
    }
    else if (member.Client)
    {
        ForceAllyNo(*member.Client, ally);
        Announce("Forcing " + m_name + "'s ally number ...");
    }
}

void PlayerMenu::SetPaletteColor(int index)
{
    SetColor(TeamColorTable.at(index));
}

void PlayerMenu::CustomizeColor()
{
    // The dialog may stay open for long. SetColor asks Target again, so a member who leaves
    // meanwhile is skipped.
    if (const BattleMember* record = RecordOf(Target()))
        SetColor(InputColor("Color Picker", record->TeamColor));
}

void PlayerMenu::SetColor(int color)
{
    if (const Member member = Target(); member.Bot)
    {
        member.Bot->TeamColor = color;
        SendBotUpdate(*member.Bot);
    }
    else if (member.Client)
        ForceTeamColor(*member.Client, color);
}

void PlayerMenu::SetBotSide(int side)
{
    if (const BotPtr bot = Target().Bot)
    {
        bot->SetSide(side);
        SendBotUpdate(*bot);
    }
}

void PlayerMenu::SetBonus()
{
    const BattleMember* record = RecordOf(Target());
    // Limited to the dialog's range: a handicap of 150 is offered as 100.
    int bonus = record ? std::min(record->GetHandicap(), highest_bonus) : 0;
    if (!record || !InputQueryInteger(m_name, "Bonus", bonus, 0, highest_bonus))
        return;

    // Asked again, because `record` may be out of date after the dialog. An unchanged bonus sends
    // nothing.
    if (const Member member = Target(); member.Bot && member.Bot->GetHandicap() != bonus)
    {
        member.Bot->SetHandicap(bonus);
        SendBotUpdate(*member.Bot);
    }
    else if (member.Client && member.Client->GetHandicap() != bonus)
        MainForm->TryToSendCommand("HANDICAP", wxString::Format("%s %d", m_name, bonus));
}

void PlayerMenu::Kick()
{
    // The server has separate commands for bots and users, hence the choice by m_is_bot.
    if (RecordOf(Target()))
        MainForm->TryToSendCommand(m_is_bot ? "REMOVEBOT" : "KICKFROMBATTLE", m_name);
}

void PlayerMenu::Ban()
{
    // Bots can't be banned. The comparison ignores case, so "Name" isn't added beside "name"; for
    // a name already listed, the kick is left out too.
    if (!Target().Client || BannedList.Index(m_name, false) != wxNOT_FOUND)
        return;
    // The name is on the list before the kick is sent, so he is already banned should he come back
    // at once.
    BannedList.push_back(m_name);
    SayAction("added " + m_name + " to ban list");
    Kick();
}

void PlayerMenu::ForceSpectator()
{
    if (!Target().Client)
        return;
    MainForm->TryToSendCommand("FORCESPECTATORMODE", m_name);
    Announce("Forcing spectator mode on " + m_name + " ...");
}

void PlayerMenu::RingUser()
{
    if (const ClientPtr client = Target().Client)
        Ring(*client);
}
