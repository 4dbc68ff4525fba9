// What the controls of the battle room do. The battle may end during every question.

#include "battle/battle.h"
#include "battleroom/add_bot_dialog.h"
#include "battleroom/auto_balance_dialog.h"
#include "battleroom/battle_room_tab.h"
#include "battleroom/map_choice.h"
#include "battleroom/preset_choice.h"
#include "battleroom/single_option_dialog.h"
#include "controls/art/colour_utils.h"
#include "mainwindow/main_window.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/bmpcbox.h>
#include <wx/tglbtn.h>

// Connects ids with handlers. Command events climb from a control through its parents, so this
// table also gets those of the team choice, which sits in a panel within a splitter. The menu
// entries arrive here because `OnManagePlayers` opens the menu on this page. What finds no entry
// goes on to the table of `BattlePage`.
wxBEGIN_EVENT_TABLE(BattleRoomTab, BattlePage)
    EVT_BUTTON(StartId, BattleRoomTab::OnStart)
    EVT_BUTTON(LeaveId, BattleRoomTab::OnLeave)
    EVT_BUTTON(AddBotId, BattleRoomTab::OnAddBot)
    EVT_CHECKBOX(ReadyId, BattleRoomTab::OnImReady)
    EVT_CHECKBOX(SpectatorId, BattleRoomTab::OnSpectator)
    EVT_COMBOBOX(TeamId, BattleRoomTab::OnTeamSel)
    EVT_COMBOBOX(AllyId, BattleRoomTab::OnAllySel)
    EVT_BUTTON(ColourId, BattleRoomTab::OnColourSel)
    EVT_COMBOBOX(SideId, BattleRoomTab::OnSideSel)
    EVT_COMBOBOX(PresetChoiceId, BattleRoomTab::OnPresetSel)
    EVT_BUTTON(SavePresetId, BattleRoomTab::OnSavePreset)
    EVT_BUTTON(DeletePresetId, BattleRoomTab::OnDeletePreset)
    EVT_BUTTON(DefaultPresetId, BattleRoomTab::OnSetModDefaultPreset)
    EVT_BUTTON(BrowseMapId, BattleRoomTab::OnMapBrowse)
    EVT_COMBOBOX(MapChoiceId, BattleRoomTab::OnMapSelect)
    EVT_TOGGLEBUTTON(AutoHostId, BattleRoomTab::OnAutoHost)
    EVT_TOGGLEBUTTON(AutoLockId, BattleRoomTab::OnAutoLock)
    EVT_TOGGLEBUTTON(LockId, BattleRoomTab::OnLock)
    EVT_BUTTON(ManagePlayersId, BattleRoomTab::OnManagePlayers)
    EVT_MENU(LockBalanceId, BattleRoomTab::OnLockBalance)
    EVT_MENU(BalanceAlliancesId, BattleRoomTab::OnBalanceAlliances)
    EVT_MENU(BalanceTeamsId, BattleRoomTab::OnBalanceTeams)
    EVT_MENU(FixColoursId, BattleRoomTab::OnFixColours)
    EVT_LIST_ITEM_ACTIVATED(OptionListId, BattleRoomTab::OnOptionActivate)
wxEND_EVENT_TABLE()

namespace
{
// Empty when the player cancels. It knows nothing of the battle, so its callers have to ask
// `IsCutOff` themselves before they use the answer.
std::optional<BalanceParams> AskHowToBalance(wxWindow& parent, const BalanceParams& last_time)
{
    AutoBalanceDialog dialog(&parent, last_time);
    if (dialog.ShowModal() != wxID_OK)
        return std::nullopt;
    return dialog.GetParams();
}
} // namespace

void BattleRoomTab::OnLeave(wxCommandEvent&)
{
    // `m_turned_choice` has been given functions that use `m_battle`, so it has to forget them
    // before the battle is left.
    m_turned_choice.Forget();
    m_battle.Leave();
}

// With everyone ready the battle starts without a question. Otherwise there are up to two: a yes
// to ringing rings the players and starts nothing, a no leads on to "Force start?", and only a yes
// to that starts the battle.
void BattleRoomTab::OnStart(wxCommandEvent&)
{
    m_turned_choice.Stop();
    // The host marks himself ready before he asks about everyone, as pressing the button says as
    // much.
    m_battle.GetMe().BattleStatus().ready = true;
    if (!m_battle.IsEveryoneReady())
    {
        const bool ring = m_ui.Ask(_("Not ready"), _("Some players are not ready yet.\nRing these players?"));
        if (IsCutOff())
            return;
        if (ring)
            return m_battle.RingNotReadyPlayers();
        // The order of the operands matters: `IsCutOff` has to be read after the player has
        // answered. On a no it isn't needed, since both cases return.
        if (!m_ui.Ask(_("Not ready"), _("Force start?")) || IsCutOff())
            return;
    }
    m_ui.StartHostedBattle();
}

void BattleRoomTab::OnAddBot(wxCommandEvent&)
{
    AddBotDialog dialog(&m_ui.GetMainWindow(), m_battle, false);
    // Checked both before the dialog is shown and after it has closed. The last check guards
    // everything below, which reads from the battle to fill in the status.
    if (IsCutOff() || dialog.ShowModal() != wxID_OK || IsCutOff())
        return;
    UserBattleStatus status;
    // A bot starts out on its own: if 3 is the free team number, it gets team 3 and ally 3, and
    // shares neither control nor alliance by accident.
    status.team = status.ally = m_battle.GetFreeTeamNum(false);
    status.sync = 1;
    status.ready = true;
    status.colour = m_battle.GetNewColour();
    status.ai_name = dialog.GetAIShortName();
    status.ai_version = dialog.GetAIVersion();
    // A bot belongs to the player who adds it, who need not be the host.
    status.owner = m_battle.GetMe().GetNick();
    m_battle.AddBot(dialog.GetBotNick(), status);
}

void BattleRoomTab::OnImReady(wxCommandEvent&)
{
    m_battle.SetImReady(m_ready_check->GetValue());
}

void BattleRoomTab::OnSpectator(wxCommandEvent&)
{
    m_battle.ForceSpectator(m_battle.GetMe(), m_spectator_check->GetValue());
}

void BattleRoomTab::OnTeamSel(wxCommandEvent&)
{
    // The function reads the selection when it runs, not when it is made, so it passes on the row
    // that is selected by then. Rows count from 0 while the player reads from 1: "1" sends team 0.
    m_turned_choice.Follow(*m_team_choice,
                           [this] { m_battle.ForceTeam(m_battle.GetMe(), m_team_choice->GetSelection()); });
}

void BattleRoomTab::OnAllySel(wxCommandEvent&)
{
    // As with the team, the battle counts allies from 0: the item "4" sends 3.
    m_turned_choice.Follow(*m_ally_choice,
                           [this] { m_battle.ForceAlly(m_battle.GetMe(), m_ally_choice->GetSelection()); });
}

void BattleRoomTab::OnSideSel(wxCommandEvent&)
{
    // A side is passed on as its row in the choice, so the pictures have to stand in the order in
    // which the battle counts the sides.
    m_turned_choice.Follow(*m_side_choice,
                           [this] { m_battle.ForceSide(m_battle.GetMe(), m_side_choice->GetSelection()); });
}

void BattleRoomTab::OnColourSel(wxCommandEvent&)
{
    const wxColour colour =
        GetColourFromUser(&m_ui.GetMainWindow(), m_battle.GetMe().GetBattleStatus().colour, _("Choose color"));
    // An invalid colour means that the player chose none. Nothing is remembered then, nor when the
    // battle ended during the question.
    if (!colour.IsOk() || IsCutOff())
        return;
    settings().SetMyLastColour(colour);
    m_battle.ForceColour(m_battle.GetMe(), colour);
}

void BattleRoomTab::OnPresetSel(wxCommandEvent&)
{
    const wxString name = m_preset_choice->GetValue();
    if (name.empty())
        return;
    // Loading changes the options in the battle, and the next call tells the others. As a preset
    // may touch many options, all of them are sent instead of single tags.
    m_battle.LoadPreset(name);
    m_battle.SendHostInfo(HI_AllOptions);
}

void BattleRoomTab::OnSavePreset(wxCommandEvent&)
{
    // The name is tested first and `IsCutOff` second, both after the question has been answered.
    // The handlers for deleting, for the default preset and for browsing follow the same pattern.
    if (const std::optional<wxString> name = AskForNewPresetName(m_ui); name && !IsCutOff())
        m_battle.SavePreset(*name);
}

void BattleRoomTab::OnDeletePreset(wxCommandEvent&)
{
    // The question is given the name in the choice, but what counts is the name that comes back.
    if (const std::optional<wxString> name = AskForPresetToDelete(m_preset_choice->GetValue()); name && !IsCutOff())
        m_battle.DeletePreset(*name);
}

void BattleRoomTab::OnSetModDefaultPreset(wxCommandEvent&)
{
    // Although only the settings change, the check is needed: the name of the game is read from
    // the battle.
    if (const std::optional<wxString> name = AskForDefaultPreset(m_preset_choice->GetValue()); name && !IsCutOff())
        settings().SetModDefaultPresetName(m_battle.GetHostModName(), *name);
}

void BattleRoomTab::OnMapBrowse(wxCommandEvent&)
{
    if (const std::optional<wxString> map = BrowseForMap(m_ui); map && !IsCutOff())
        SetOrSuggestMap(m_battle, *map);
}

void BattleRoomTab::OnMapSelect(wxCommandEvent&)
{
    m_map_choice->SetOrSuggestSelectedMap(m_battle);
}

void BattleRoomTab::OnAutoHost(wxCommandEvent&)
{
    m_battle.GetAutoHost().SetEnabled(m_autohost_toggle->GetValue());
}

void BattleRoomTab::OnAutoLock(wxCommandEvent&)
{
    // Goes to the battle for now and to the settings for later: `CreateButtonRow` gives the toggle
    // of the next battle room this value.
    m_battle.SetAutoLockOnStart(m_autolock_toggle->GetValue());
    settings().SetLastAutoLock(m_autolock_toggle->GetValue());
}

void BattleRoomTab::OnLock(wxCommandEvent&)
{
    m_battle.Lock(m_locked_toggle->GetValue());
}

void BattleRoomTab::OnManagePlayers(wxCommandEvent&)
{
    PopupMenu(&m_player_mgmt_menu);
}

void BattleRoomTab::OnLockBalance(wxCommandEvent& event)
{
    m_battle.SetLockExternalBalanceChanges(event.IsChecked());
}

void BattleRoomTab::OnBalanceAlliances(wxCommandEvent&)
{
    // The values stand in the order of the members of `BalanceParams`, without their names. Two
    // numbers or two flags that change places would still compile.
    const std::optional<BalanceParams> how = AskHowToBalance(
        m_ui.GetMainWindow(), {settings().GetBalanceMethod(), settings().GetBalanceClans(),
                               settings().GetBalanceStrongClans(), settings().GetBalanceGroupingSize()});
    if (!how || IsCutOff())
        return;
    // The answers are stored only when the dialog was confirmed and the battle still exists. The
    // next dialog then opens with them.
    settings().SetBalanceMethod(how->method);
    settings().SetBalanceClans(how->clans);
    settings().SetBalanceStrongClans(how->strong_clans);
    settings().SetBalanceGroupingSize(how->grouping_size);
    m_battle.Autobalance(how->method, how->clans, how->strong_clans, how->grouping_size);
}

void BattleRoomTab::OnBalanceTeams(wxCommandEvent&)
{
    // The same dialog as for alliances, but with settings of its own: what the host chooses for
    // control teams doesn't change his last choice for alliances.
    const std::optional<BalanceParams> how =
        AskHowToBalance(m_ui.GetMainWindow(), {settings().GetFixIDMethod(), settings().GetFixIDClans(),
                                               settings().GetFixIDStrongClans(), settings().GetFixIDGroupingSize()});
    if (!how || IsCutOff())
        return;
    settings().SetFixIDMethod(how->method);
    settings().SetFixIDClans(how->clans);
    settings().SetFixIDStrongClans(how->strong_clans);
    settings().SetFixIDGroupingSize(how->grouping_size);
    m_battle.FixTeamIDs(how->method, how->clans, how->strong_clans, how->grouping_size);
}

void BattleRoomTab::OnFixColours(wxCommandEvent&)
{
    if (m_battle.IsFounderMe())
        m_battle.FixColours();
    else
        m_battle.Say("!fixcolors");
}

void BattleRoomTab::OnOptionActivate(wxListEvent& event)
{
    const auto option =
        std::ranges::find_if(m_option_rows, [&](const auto& entry) { return entry.second == event.GetIndex(); });
    if (m_battle.IsFounderMe() && option != m_option_rows.end())
        SingleOptionDialog(m_battle, option->first, *this).ShowModal();
}
