// From the host dialog's button to the server's answer

#include "moxwell/hosting/host_battle_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/disable_units_form.h"
#include "moxwell/content/start_script.h"
#include "moxwell/content/utility.h"
#include "moxwell/hosting/host_request.h"
#include "moxwell/hosting/open_battle_line.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/line.h"
#include "moxwell/lobby/records.h"
#include "moxwell/lobby/replay.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/users/rank_names.h"
#include "moxwell/windows/init_wait_form.h"
#include "moxwell/windows/wait_for_ack_form.h"

#include <wx/bmpcbox.h>

namespace
{
constexpr int lowest_port = 1024;
constexpr int highest_port = 65535;

bool IsScriptHosting()
{
    return ScriptHosting || ScriptReplayHosting;
}

/// A script can't answer, which counts as No.
bool Ask(const wxString& question, MessageKind kind)
{
    return !IsScriptHosting() && Confirm(question, kind);
}

/// Behind a question or the wait window the connection may have gone, or another battle have been entered.
bool MayOpenBattle()
{
    return MainForm->AreWeLoggedIn() && !TBattleForm::IsBattleActive();
}

bool IsRankLimitAccepted(int limit)
{
    return limit <= MainForm->MyRank ||
           Ask("Your rank (" + RankName(MainForm->MyRank) + ") is lower than the battle rank limit (" +
                   RankName(limit) + "). Do you wish to continue anyway?",
               MessageKind::Confirmation);
}

bool LoadModIntoRoom(const wxString& mod)
{
    // The room has said so when the library has failed or the game is gone.
    if (!InitWaitForm->Run(WaitTask::ChangeMod, "Reading mod file ...", mod) || !IsLibReady || !ModList.Contains(mod) ||
        !InitWaitForm->Run(WaitTask::ReloadUnits, "Generating unit list ..."))
        return false;
    DisableUnitsForm->PopulateUnitList();
    BattleForm->ResetTrackerRanges();
    return true;
}

void LimitTracker(Resource resource, int minimum, int maximum)
{
    if (minimum == TLadder::AnyAmount)
        return;
    wxSlider& tracker = BattleForm->TrackerOf(resource);
    if (minimum < maximum)
        tracker.SetRange(minimum, maximum);
    SetPosition(&tracker, std::clamp(tracker.GetValue(), minimum, std::max(minimum, maximum)));
}
} // namespace

void ApplyLadderRules(const TLadder& ladder)
{
    // Not as the player's own choice.
    if (ladder.StartPos != TLadder::AnyChoice)
        BattleForm->ApplyStartPosValue(std::to_string(ladder.StartPos));
    if (ladder.GameMode != TLadder::AnyChoice)
        SetItemIndex(BattleForm->GameEndRadioGroup, ladder.GameMode);
    LimitTracker(Resource::Metal, ladder.MetalMin, ladder.MetalMax);
    LimitTracker(Resource::Energy, ladder.EnergyMin, ladder.EnergyMax);
    LimitTracker(Resource::Units, ladder.UnitsMin, ladder.UnitsMax);
}

void THostBattleForm::Refuse(const wxString& reason, MessageKind kind)
{
    if (!IsScriptHosting())
        MessageDlg(reason, kind);
}

bool THostBattleForm::ValidatePassword(const wxString& password)
{
    return std::ranges::all_of(password.utf8_string(),
                               [](unsigned char letter) { return letter < 0x80 && std::isalnum(letter); });
}

void THostBattleForm::HostButtonClick()
{
    // A script whose replay was refused doesn't want a normal battle instead.
    if (ScriptReplayHosting && m_mode != HostMode::Replay)
        return;
    // The connection may have gone while the dialog was open.
    if (!MainForm->AreWeLoggedIn())
        return Refuse("You must first log on to the server!");
    if (ModsComboBox->GetSelection() == wxNOT_FOUND)
        return Refuse("You must select a mod fist !");
    if (TBattleForm::IsBattleActive())
    {
        if (!Ask("You are already in a battle, do you want to leave it ?", MessageKind::Information))
            return;
        BattleForm->DisconnectButtonClick();
    }
    if (NATRadioGroup->GetSelection() == HolePunching &&
        !InitWaitForm->Run(WaitTask::AcquireUdpPort, "Acquiring UDP host port from server ..."))
        return Refuse("Unable to acquire UDP source port from server. Try choosing another NAT traversal technique!");

    const int ladder_index = LadderComboBox->GetSelection();
    if (m_mode == HostMode::Normal)
        TryToHostBattle(-1);
    else if (m_mode == HostMode::Replay)
        TryToHostReplay();
    else if (ladder_index < 0 || ladder_index >= std::ssize(LadderList))
        Refuse("You must select a ladder first !");
    else if (CurrentPreferences.LadderPassword.empty())
        Refuse("You must enter your ladder password in the Options/Account first !");
    else
        TryToHostBattle(ladder_index);
}

void THostBattleForm::TryToHostBattle(int ladder_index)
{
    const LadderPtr ladder = ladder_index >= 0 ? LadderList.at(ladder_index) : nullptr;
    std::optional<BattleToOpen> battle = ReadFields();
    if (!battle)
        return;
    if (BattleForm->CurrentMapIndex < 0)
        return Refuse("Cannot proceed: no map is selected!");
    if (!HasMapForMod(battle->mod) || !IsRankLimitAccepted(battle->rank_limit) || !MayOpenBattle())
        return;

    TPreferencesForm::LoadDefaultBattlePreferencesFromRegistry();
    if (!LoadModIntoRoom(battle->mod) || !MayOpenBattle() || BattleForm->CurrentMapIndex < 0)
        return;
    BattleLadderIndex = ladder_index;
    if (ladder)
    {
        ApplyLadderRules(*ladder);
        battle->password = LadderBattlePassword();
        battle->title = wxString::Format("(ladder %d) %s", ladder->Id, ladder->Name);
        StartThread<TLadderCheckAccountThread>(CurrentPreferences.LadderPassword, true);
    }
    const bool sends_description = AutoSendDescCheckbox->GetValue();
    if (!OpenBattle(*battle))
        return;
    AutoSendDescription = sends_description;
    AutoKickByRank = BattleForm->mnuRankLimitAutoKick->IsChecked();
}

void THostBattleForm::TryToHostReplay()
{
    const ReplayPtr replay = HostedReplay;
    std::optional<BattleToOpen> battle = ReadFields();
    if (!replay || !battle || !IsRankLimitAccepted(battle->rank_limit))
        return;
    const int mod = FindMod(replay->ModName);
    battle->mod = mod < 0 ? replay->ModName : ModList[mod];
    battle->is_replay = true;
    battle->rank_limit = 0;
    if (!MayOpenBattle() || !LoadModIntoRoom(battle->mod))
        return;
    if (!MapList.Contains(replay->MapName))
        return Refuse("You don't have the map: " + replay->MapName);
    BattleForm->ChangeMap(MapList.IndexOf(replay->MapName));
    if (!MayOpenBattle())
        return;

    // Not before now: until the player has left it, another replay battle may need its own.
    HostReplayScript = wxSplit(replay->Script().GetScript().Trim(), '\n', '\0');
    for (wxString& line : HostReplayScript)
        line.Trim();
    HostReplayFileName = replay->FileName;
    BattleLadderIndex = -1;
    OpenBattle(*battle);
}

std::optional<BattleToOpen> THostBattleForm::ReadFields() const
{
    const int port = WholeInteger(PortEdit->GetValue().Strip(wxString::both)).value_or(0);
    if (port < lowest_port || port > highest_port)
    {
        Refuse("Port number must be a whole number within a proper range (1024..65535)", MessageKind::Error);
        return std::nullopt;
    }
    if (!ValidatePassword(PasswordEdit->GetValue()))
    {
        Refuse("Invalid password! Must contain letters and numbers only!", MessageKind::Error);
        return std::nullopt;
    }

    BattleToOpen battle;
    battle.nat_type = NATRadioGroup->GetSelection();
    battle.password = PasswordEdit->GetValue();
    battle.port = battle.nat_type == HolePunching ? AcquiredUdpPort : port;
    battle.max_players = PlayersTracker->GetValue();
    battle.rank_limit = std::max(RankComboBox->GetSelection(), 0);
    battle.title = TitleEdit->GetValue();
    battle.mod = ModsComboBox->GetStringSelection();
    return battle;
}

bool THostBattleForm::HasMapForMod(const wxString& mod)
{
    if (!ReInitLib())
    {
        ShowLibraryError();
        return false;
    }
    if (!ModList.Contains(mod))
    {
        RefillModList();
        Refuse("You don't have the mod: " + mod);
        return false;
    }
    LoadMod(ModArchiveList[ModList.IndexOf(mod)]);
    if (ValidMaps.IsEmpty() ||
        std::ranges::any_of(ValidMaps, [](const wxString& map) { return MapList.Contains(map); }))
        return true;
    Refuse("Cannot proceed: this mod requires one of the following map :\r\n" +
           JoinStringList(ValidMaps.Names(), " ; "));
    return false;
}

bool THostBattleForm::OpenBattle(BattleToOpen battle)
{
    battle.mod_hash = GetModHash(battle.mod);
    battle.map_hash = GetMapHash(BattleForm->CurrentMapIndex);
    battle.map = MapList[BattleForm->CurrentMapIndex];
    HostRequest.Send(OpenBattleParameters(battle));
    if (WaitForAckForm->ShowModal() != wxID_OK)
    {
        if (!TBattleForm::IsBattleActive())
            BattleLadderIndex = -1;
        return false;
    }
    CloseWith(wxID_OK);
    BattleForm->Present();
    return true;
}
