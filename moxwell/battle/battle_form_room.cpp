/*
 * Moves the battle room between having no battle, hosting one and sitting in one as a guest, and
 * brings the window into line at each step. Joining a battle or a replay goes through
 * `EnterAsGuest`, hosting through `HostBattle`; both begin with `EnterBattle`, which clears what
 * belongs to one battle only. `ResetBattleScreen` is the way back. The steps share globals such as
 * `CurrentBattle`, `BattleState` and `BattleLadderIndex`, and a host's ladder index must be set
 * before the battle is entered.
 */
#include "moxwell/battle/battle_form.h"

#include "moxwell/battle/flag_guard.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/content/utility.h"
#include "moxwell/downloads/orvel_downloader.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/focus_keeper.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/lobby/ladder.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_selection_form.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/tips_form.h"

#include <wx/menu.h>

namespace
{
/// Kept for as long as the battle lasts: the host dialog may empty `LadderList` meanwhile.
LadderPtr battle_ladder;

/// A ladder fixes an amount by giving it a range of one value.
bool LeavesAmountFree(const TLadder& ladder, Resource resource)
{
    // The rows are picked by the number of the resource, so they must stand in the order of the
    // `Resource` values.
    const std::pair<int, int> ranges[] = {
        {ladder.MetalMin, ladder.MetalMax}, {ladder.EnergyMin, ladder.EnergyMax}, {ladder.UnitsMin, ladder.UnitsMax}};
    const auto [minimum, maximum] = ranges[static_cast<int>(resource)];
    // 1000 to 1000 is fixed and 500 to 1000 is free. A minimum of `AnyAmount` is free whatever the
    // maximum says.
    return minimum == TLadder::AnyAmount || minimum != maximum;
}

// Replaces `DisabledUnits` with the ladder's list. "ENABLEALLUNITS" goes first, so that units
// disabled earlier don't add to the new list. The '\0' turns off escaping in `wxJoin`.
void SendRestrictionsOf(const TLadder& ladder)
{
    DisabledUnits = wxArrayString(ladder.Restricted.size(), ladder.Restricted.data());
    MainForm->TryToSendCommand("ENABLEALLUNITS");
    MainForm->TryToSendCommand("DISABLEUNITS", wxJoin(DisabledUnits, ' ', '\0'));
}
} // namespace

bool TBattleForm::IsReplayBattle()
{
    // Every type but `NormalBattle` counts as a replay; without a battle the answer is false.
    return CurrentBattle && CurrentBattle->BattleType != NormalBattle;
}

std::shared_ptr<TLadder> TBattleForm::CurrentLadder()
{
    // Looked up once, at the first call with a valid index. From then on the kept pointer is
    // returned, even if the list or the index changes, until `ResetBattleScreen` drops it. The
    // signed `std::ssize` keeps an index of -1 from being compared as a huge unsigned number.
    if (!battle_ladder && IsBattleActive() && BattleLadderIndex >= 0 && BattleLadderIndex < std::ssize(LadderList))
        battle_ladder = LadderList[BattleLadderIndex];
    return battle_ladder;
}

bool TBattleForm::EnterBattle(int battle_id, RoomState state)
{
    // A second battle is refused, and the first one is left as well: the room ends up in neither.
    if (IsBattleActive())
    {
        DisconnectButtonClick();
        MessageDlg("Error: cannot participate in multiple battles. Please report this error!", MessageKind::Error);
        return false;
    }
    CurrentBattle = Battles.Find(battle_id);
    // `BattleState` is set only below this point, so an unknown id leaves the room without a
    // battle.
    if (!CurrentBattle)
        return false;

    BattleState = state;
    BattleStatusRequested = false;
    // A guest gets no ladder from `CurrentLadder()`, even in a ladder battle, because the index is
    // put back to -1. Only the host's index outlives this step.
    if (IsHosting())
        JoinAsSpectator = false;
    else
        BattleLadderIndex = -1;
    CurrentBattle->RemoveAllBots();
    BannedList.clear();
    DisabledUnits.clear();
    ScriptTagKeys.clear();
    ScriptTagValues.clear();
    m_received_tags.clear();
    ForgetOwnBattleChanges();
    ResetStartRects();

    SetTitle("Battle window (" + CurrentBattle->ModName + ")");
    // A guest sees the battle's own lock, while a host begins with the box unticked.
    LockedCheckBox->SetValue(!IsHosting() && CurrentBattle->Locked);
    ShowLockState();
    for (const int column : {RankColumn, RatingColumn})
        VDTBattleClients->ShowColumn(column, CurrentBattle->IsLadderBattle() && !IsReplayBattle());
    PopulateDisabledUnitsVDT();
    ResortClientsListBox();
    UpdateEnabledControls();
    StartButton->Disable();
    return true;
}

bool TBattleForm::JoinBattle(int battle_id)
{
    return EnterAsGuest(battle_id, false);
}

bool TBattleForm::JoinBattleReplay(int battle_id)
{
    return EnterAsGuest(battle_id, true);
}

bool TBattleForm::EnterAsGuest(int battle_id, bool replay)
{
    if (!EnterBattle(battle_id, RoomState::Joined))
        return false;
    // Kept to be compared at the end, and to stay valid if a call below leaves the battle.
    const BattlePtr battle = CurrentBattle;
    ResetTrackerRanges();
    PopulatePopupMenuMapList();
    AddTextToChat(replay ? "Joined battle replay" : "Joined battle", Colors.Info);
    PlayBattleSound();

    // The map on show needs only its options read again. The test for a negative index keeps "no
    // map" from passing as a match.
    if (CurrentMapIndex >= 0 && MapList.IndexOf(battle->Map) == CurrentMapIndex)
        ReloadMapOptions();
    else
        ShowMap(battle->Map);
    // Still negative after the attempt to show the map: it isn't installed, so it is fetched.
    if (CurrentMapIndex < 0)
        DownloadMap(battle->MapHash, battle->Map, !replay);
    TipsForm->ShowTipsOfCategory(TipCategory::Joining, false);
    // False when the battle was left or replaced while the steps above ran.
    return CurrentBattle == battle;
}

bool TBattleForm::HostBattle(int battle_id)
{
    if (!EnterBattle(battle_id, RoomState::Hosting))
        return false;
    const BattlePtr battle = CurrentBattle;
    const LadderPtr ladder = CurrentLadder();
    if (ladder)
        SendRestrictionsOf(*ladder);
    // `EnterBattle` has filled this list already, but before the ladder's restrictions were put
    // into `DisabledUnits`.
    PopulateDisabledUnitsVDT();
    SetMyBattleStatus(GetMySide(), false, 0, 0, true);
    ChangeTeamColor(MyColorIndex, false);
    PlayBattleSound();
    mnuLoadBoxesClick();

    PopulatePopupMenuMapList();
    // An empty `ValidMaps` allows every map. Otherwise a map that is not in it gives way to the
    // first one, and the server hears of the change.
    if (CurrentMapIndex >= 0 && !ValidMaps.IsEmpty() && !ValidMaps.Contains(CurrentMapName))
    {
        ChangeMapToFirstOne();
        SendBattleInfoToServer();
    }
    else
    {
        ReloadMapOptions();
    }

    {
        // The program sets the options here, not the player, so nothing is to be sent for each
        // change. The defaults come first: loaded after the ladder's rules, they would overwrite
        // them.
        const FlagGuard quiet(BattleDetailsSendEnabled, false);
        LoadDefaultButtonClick();
        if (ladder)
            ApplyLadderRules(*ladder);
    }
    if (ladder)
        RefreshLadderMaps();
    AddTextToChat("Battle opened", Colors.Info);
    TipsForm->ShowTipsOfCategory(TipCategory::Hosting, false);
    return CurrentBattle == battle;
}

void TBattleForm::ResetBattleScreen()
{
    // Has to be asked before the state is cleared below. Without a battle the method still resets
    // the window, but silently.
    if (IsBattleActive())
    {
        AddTextToChat("Battle closed", Colors.Info);
        PlayBattleSound();
        MainForm->ResetAutoKickMsgSentCounters();
        MainForm->ResetAutoSpecMsgSentCounters();
    }
    BattleState = RoomState::NoBattle;
    CurrentBattle = nullptr;
    BattleLadderIndex = -1;
    // Without this the next battle would get the old ladder, since `CurrentLadder()` prefers a
    // kept one.
    battle_ladder = nullptr;
    // Clearing `m_start_waits` also keeps `OnEngineEnded` from asking a battle that is gone.
    m_map_is_unannounced = m_start_waits = false;
    DisabledUnits.clear();
    ReplayClients.clear();
    ScriptTagKeys.clear();
    ScriptTagValues.clear();
    m_received_tags.clear();
    InputEdit->Clear();

    SetTitle("Battle window");
    StartPosRadioGroup->SetSelection(m_own_start_position);
    SetMyBattleStatus(GetMySide(), false, 0, 0, true);
    PutOwnColorBack();
    ChangeTeamColor(MyColorIndex, false);
    SetCaption(TeamNbrLabel, "");
    UpdateClientsListBox();
    ResetStartRects();
    UnloadOptions();
    MarkOptionsTab(*ModTab);
    MarkOptionsTab(*MapTab);
    PopulateDisabledUnitsVDT();
    PopulatePopupMenuMapList();
    MapSelectionForm->MapListBox->Enable();
    UpdateStartButton();
}

void TBattleForm::DisconnectButtonClick()
{
    // A second call does nothing, so callers needn't know whether the battle has been left
    // already.
    if (!IsBattleActive())
        return;
    MainForm->TryToSendCommand("LEAVEBATTLE");
    ResetBattleScreen();
    ReInitLib();
}

void TBattleForm::UpdateEnabledControls()
{
    const FocusKeeper keeper(*InputEdit);
    const bool active = IsBattleActive();
    const bool normal = active && !IsReplayBattle();
    // Once the player is ready, his own options and the host's settings are closed until he takes
    // it back.
    const bool choosing = normal && !AmIReady();
    const bool editing = choosing && IsHosting();
    const LadderPtr ladder = IsHosting() ? CurrentLadder() : nullptr;

    // `active` has to stand first in the entry of `LadderButton`, as `CurrentBattle` is null
    // without a battle. For a host who isn't ready, a ladder closes the default buttons but leaves
    // the start positions open if its `StartPos` is `AnyChoice`.
    const std::pair<wxWindow*, bool> controls[] = {
        {HostButton, !active},
        {DisconnectButton, active},
        {ReadyButton, active},
        {LadderButton, active && CurrentBattle->IsLadderBattle() && (normal || IsHosting())},
        {DownloadMapButton, active && CurrentMapIndex < 0},
        {MyOptionsGroupBox, choosing},
        {AddBotButton, choosing},
        {AdminButton, IsHosting()},
        {LockedCheckBox, IsHosting()},
        {ResourcesGroupBox, editing},
        {StartPosRadioGroup, editing && (!ladder || ladder->StartPos == TLadder::AnyChoice)},
        {GameEndRadioGroup, editing && (!ladder || ladder->GameMode == TLadder::AnyChoice)},
        {AddUnitsSpeedButton, editing && !ladder},
        {LoadDefaultButton, editing && !ladder},
        {ModPage.LoadDefaultButton, editing && !ladder},
        {ModPage.LoadOwnDefaultButton, editing && !ladder},
        {MapPage.LoadDefaultButton, editing && !ladder},
        {MapPage.LoadOwnDefaultButton, editing && !ladder},
    };
    for (const auto& [control, enabled] : controls)
        control->Enable(enabled);

    for (const Resource resource : AllResources)
    {
        // Only the ladder counts here; whether the host may edit at all is settled by
        // `ResourcesGroupBox` above.
        const bool is_free = !ladder || LeavesAmountFree(*ladder, resource);
        TrackerOf(resource).Enable(is_free);
        LabelOf(resource).Enable(is_free);
    }
    for (wxMenuItem* item : {mnuAutoStartRects, mnuAutoStartRectsOptions})
        item->Enable(normal && IsHosting());
    // Outside a battle the options stay open to everyone; within one, only to a host who isn't
    // ready.
    for (const LuaOptionList* options : {&ModOptionList, &MapOptionList})
        for (const auto& option : *options)
            option->Enable(editing || !active);
}

void TBattleForm::UpdateStartButton()
{
    const FocusKeeper keeper(*InputEdit);
    StartButton->Enable(isBattleReadyToStart());
}

void TBattleForm::PlayBattleSound()
{
    if (!CurrentPreferences.DisableAllSounds)
        PlayResSound("battle");
}

void TBattleForm::SendBattleInfoToServer()
{
    // Guests have nothing to announce, and without an installed map there is neither a name nor a
    // hash to send.
    if (!IsHosting() || !MapList.HasIndex(CurrentMapIndex))
        return;
    TBattle& battle = *CurrentBattle;
    battle.Locked = LockedCheckBox->GetValue();
    battle.Map = MapList[CurrentMapIndex];
    const int hash = GetMapHash(CurrentMapIndex);
    // Stores the new hash and compares it with the old one in a single step; the answer is needed
    // after the sending.
    const bool has_other_hash = std::exchange(battle.MapHash, hash) != hash;
    SendOwnChange("UPDATEBATTLEINFO",
                  wxString::Format("%d %d %d %s", battle.SpectatorCount, battle.Locked ? 1 : 0, hash, battle.Map));
    // Other programs load a map's defaults when they hear of it, over the options that they have just been sent.
    if (std::exchange(m_map_is_unannounced, false))
        SendOptions(MapOptionList);
    // The boxes are loaded anew only for another map. If just the lock has changed, the hash is
    // the same and they stay.
    if (has_other_hash)
    {
        mnuClearBoxesClick();
        mnuLoadBoxesClick();
    }
}
