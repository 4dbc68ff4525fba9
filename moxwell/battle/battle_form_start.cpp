/*
 * Brings a battle from the press of the start button to the running engine and back.
 * `StartButtonClick` checks the host's side and posts `OnStartGameMessage`, which sees to the map,
 * greets the guests, writes the start script and calls `LaunchEngine`; `OnEngineEnded` follows
 * when the engine is done. A dialog or a script hook on the way may end the battle, so the steps
 * hold their own `BattlePtr` and compare it with `CurrentBattle` before they go on.
 */
#include "moxwell/battle/battle_form.h"

#include "base/safe_text.h"
#include "moxwell/battle/flag_guard.h"
#include "moxwell/battle/launched_game.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/battle/start_script_writer.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/orvel_settings_profile_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/replays/replay_file.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/windows/init_wait_form.h"

#include <wx/msgdlg.h>

namespace
{
// A `size_t`, as the "%zu" in the message demands.
constexpr size_t most_players = 32;

// Returns nothing, so that callers can refuse and leave in one statement. A start by a lobby
// script stays silent.
void RefuseStart(const wxString& reason, MessageKind kind)
{
    if (!ScriptStarting)
        MessageDlg(reason, kind);
}

/// Opens the host's router for each guest's packets.
void GreetGuests(int& local_port, const std::function<int(const TClient& guest, int place)>& port_of)
{
    // A copy: the loop keeps its places and its clients even if the battle's list changes
    // meanwhile.
    const std::vector<ClientPtr> users = CurrentBattle->Clients;
    // Place 0 is passed over, as the host greets only the others.
    for (size_t place = 1; place < users.size(); ++place)
    {
        const TClient& guest = *users[place];
        // Inside the loop, so that a failure with one guest is logged and the next ones are still
        // greeted.
        try
        {
            if (guest.IP.empty())
                MainForm->AddMainLog("Error punching through NAT: player's IP is unknown!", Colors.Error);
            else
                SendUDPStrEx(guest.IP, port_of(guest, place), local_port, "HELLO");
        }
        catch (const std::runtime_error&)
        {
            MainForm->AddMainLog("Error while sending UDP packet to " + guest.Name + " (IP=" + guest.IP + ")",
                                 Colors.Error);
        }
    }
}

OwnSeat MySeat()
{
    return {MainForm->MyUsername, TBattleForm::IsHosting(), MyUdpSourcePort};
}

GameSetup SetupOf(const TBattleForm& room, const TBattle& battle)
{
    GameSetup setup;
    // `MapChecksums` runs parallel to `MapList`, so the map must be installed.
    // `OnStartGameMessage` makes sure of that before any script is written.
    setup.map_hash = MapChecksums[MapList.IndexOf(battle.Map)];
    setup.mod_hash = GetModHash(battle.ModName);
    setup.sides = SideList.Names();
    // A hidden tracker means that its resource is left out of the script, not that it is 0.
    for (const Resource resource : AllResources)
        if (const wxSlider& tracker = room.TrackerOf(resource); tracker.IsShown())
            setup.resources.emplace_back(ResourceTag(resource), std::to_string(tracker.GetValue()));
    setup.start_position = room.StartPosRadioGroup->GetSelection();
    // Rectangles matter only when players choose their place in the game; otherwise the setup has
    // none.
    if (setup.start_position == StartPosChooseInGame)
        setup.start_rects = StartRects;
    if (room.GameEndRadioGroup->IsShown())
        setup.game_end = room.GameEndRadioGroup->GetSelection();
    setup.disabled_units.assign(DisabledUnits.begin(), DisabledUnits.end());

    for (const LuaOptionList* options : {&room.ModOptionList, &room.MapOptionList})
        for (const auto& option : *options)
            if (!option->IsSection())
                setup.options.emplace_back(option->TagPrefix + option->Key, option->toString());
    // Tags that the room sets itself are in the setup already; only foreign ones are passed on, so
    // none comes twice.
    for (size_t i = 0; i < room.ScriptTagKeys.size(); ++i)
        if (!room.OwnsScriptTag(room.ScriptTagKeys[i]))
            setup.other_tags.emplace_back(room.ScriptTagKeys[i], room.ScriptTagValues[i]);
    return setup;
}

/// A recording is played by the engine that made it, when that is installed. Only the host has the file.
wxString ChooseEngine()
{
    // Guests of a replay take the usual engine too, as they can't look into the recording.
    if (!TBattleForm::IsReplayBattle() || !TBattleForm::IsHosting())
        return EngineName;
    const wxString path = ProgramFile("demos\\" + SafeFileName(HostReplayFileName));
    wxString script;
    // The second reader is tried only when the first can't make sense of the file.
    if (!ReadScriptFromDemo2(path, script))
        ReadScriptFromDemo(path, script);
    const wxString name = EngineNameForRecording(script);
    return wxFileExists(ProgramFile(name)) ? name : wxString(EngineName);
}

/// Throws for a profile that is unknown.
wxString EngineArguments(const wxString& profile)
{
    // Without a client of our own we count as a spectator.
    const bool spectator = !MyClient || !MyClient->IsPlayer();
    const wxString settings = OrvelSettingsProfileForm->GetProfileSettingsFile(spectator, !profile.empty(), profile);
    if (settings.empty())
        return StartScriptName;
    // Orvel would end at once, and nobody would know why.
    if (wxFileName file(settings); !file.MakeAbsolute(ProgramFolder()) || !file.FileExists())
    {
        BattleForm->AddTextToChat("There is no settings file \"" + settings + "\". Orvel uses the default one.",
                                  Colors.Error);
        return StartScriptName;
    }
    // The path is passed on as it came; only the check above used an absolute one. A name with a
    // space gets quotes: `my set.cfg` becomes `/C "my set.cfg"` and then the script's name.
    return "/C " + (settings.Contains(" ") ? "\"" + settings + "\"" : settings) + " " + StartScriptName;
}
} // namespace

bool TBattleForm::isBattleReadyToStart()
{
    // `IsHosting()` stands first because `CurrentBattle` may be null without a battle.
    return IsHosting() && CurrentBattle->AreAllClientsReady() && CurrentBattle->AreAllClientsSynced() &&
           LadderTeamReady();
}

void TBattleForm::StartButtonClick()
{
    // Asked again although the button is disabled at other times: a client may have changed since,
    // and a lobby script can press it too.
    if (!isBattleReadyToStart())
    {
        StartButton->Disable();
        return RefuseStart("The battle is not ready to start!", MessageKind::Information);
    }
    const BattlePtr battle = CurrentBattle;
    const wxString too_many = wxString::Format("Too many players (orvel supports up to %zu players", most_players);
    if (!battle->AreAllBotsSet())
        return RefuseStart("Two or more bots share the same team number. Please change that!",
                           MessageKind::Information);
    // Spectators count as well: 32 clients pass, 33 don't. In a replay the recorded players are
    // added, so 20 clients with 13 of them are too many.
    if (battle->Clients.size() > most_players)
        return RefuseStart(too_many + ")!", MessageKind::Warning);
    if (IsReplayBattle() && battle->Clients.size() + ReplayClients.size() > most_players)
        return RefuseStart(too_many + ", original players from the demo included)!", MessageKind::Warning);

    // Only hole punching needs a port from the server; for the other types the wait is skipped.
    const bool has_port = battle->NATType != HolePunching ||
                          InitWaitForm->Run(WaitTask::AcquireUdpPort, "Acquiring UDP host port from server ...");
    // The battle may have ended during the wait. This comes before the complaint about the port,
    // which would then concern nobody.
    if (CurrentBattle != battle)
        return;
    if (!has_port)
        return RefuseStart(
            "Unable to acquire UDP source port from server. Try choosing another NAT traversal technique!",
            MessageKind::Warning);
    StartPosted = true;
    CallAfter(&TBattleForm::OnStartGameMessage);
}

void TBattleForm::OnStartGameMessage()
{
    // A second message may come while the first has a question open.
    static bool is_starting = false;
    if (!IsBattleActive() || is_starting)
        return;
    // The engine can run only once. A guest remembers the start and `OnEngineEnded` takes it up; a
    // host's message is dropped.
    if (InGame)
    {
        m_start_waits = !IsHosting();
        return;
    }
    const FlagGuard starting(is_starting, true);
    const BattlePtr battle = CurrentBattle;

    // The map may have been installed since the list was read, so the list is read again before
    // giving up.
    if (!MapList.Contains(battle->Map))
        ReloadMapListButtonClick();
    if (CurrentBattle != battle)
        return;
    if (!MapList.Contains(battle->Map))
    {
        MessageDlg("You don't have the map and cannot join the game.", MessageKind::Warning);
        return;
    }

    // With hole punching each guest is reached at his public port. With fixed ports his place
    // decides: the guest at place 1 has the base plus 1.
    if (IsHosting() && battle->NATType == HolePunching)
        PunchThroughNAT();
    else if (IsHosting() && battle->NATType == FixedSourcePorts)
        GreetGuests(battle->Port, [](const TClient&, int place) { return FixedSourcePortBase + place; });
    SetMyReadyStatus(false);

    try
    {
        const wxString path = ProgramFile(StartScriptName);
        // Either writer returns false when it couldn't go on; the start then ends without a
        // further message from here.
        if (CurrentBattle != battle ||
            !(IsReplayBattle() ? GenerateReplayScriptFile(path) : GenerateNormalScriptFile(path)))
            return;
        // The script hook gets the arguments and returns those that are used. An unknown profile
        // throws and ends in the handler below.
        const wxString arguments = ScriptOnStartOrvel(EngineArguments(ChosenSettingsProfile));
        if (CurrentBattle == battle)
            LaunchEngine(arguments);
    }
    catch (const std::runtime_error& error)
    {
        MessageDlg(wxString::FromUTF8(error.what()), MessageKind::Error);
    }
}

void TBattleForm::LaunchEngine(const wxString& arguments)
{
    // Nothing is marked as running before the engine has started, so a failure leaves the room as
    // it was.
    if (!m_engine.Start(ChooseEngine(), arguments, [this] { OnEngineEnded(); }))
    {
        wxMessageBox("Couldn't execute the application", "Error", wxOK | wxICON_WARNING, this);
        return;
    }
    AddTextToChat("Game launched", Colors.Info);
    InGame = true;
    CurrentBattle->GameLaunched = true;
    // A snapshot for the time after the game, when the battle or its ladder may be gone from the
    // room.
    LastGame = {CurrentBattle, CurrentLadder(), IsHosting(), !SpectateCheckBox->GetValue()};
    MainForm->ChangeMyStatus(StatusBits::InGame, true);
    if (IsHosting() && !LockedCheckBox->GetValue())
        LockedCheckBoxClick();
}

// Needs no test for a battle before asking it: `m_start_waits` is set only within one, and
// `ResetBattleScreen` clears it.
void TBattleForm::OnEngineEnded()
{
    AddTextToChat("Back from the game", Colors.Info);
    // Must be false before the posted message arrives, or `OnStartGameMessage` would only put the
    // start off again.
    InGame = false;
    MainForm->ChangeMyStatus(StatusBits::InGame, false);
    // Posted: what the last game has left is taken care of first.
    if (std::exchange(m_start_waits, false) && CurrentBattle->IsBattleInProgress())
        CallAfter(&TBattleForm::OnStartGameMessage);
    UploadReplayAndLadderReport();
}

void TBattleForm::PunchThroughNAT()
{
    if (CurrentBattle)
        GreetGuests(MyUdpSourcePort, [](const TClient& guest, int) { return guest.PublicPort; });
}

bool TBattleForm::GenerateNormalScriptFile(const wxString& path)
{
    // Holds the battle beyond `DisconnectButtonClick`, which sets `CurrentBattle` to null while
    // the message below still needs the mod's name.
    const BattlePtr battle = CurrentBattle;
    if (!battle)
        return false;
    if (!ModList.Contains(battle->ModName))
    {
        DisconnectButtonClick();
        MessageDlg("Error: mod not found (" + battle->ModName + ")", MessageKind::Error);
        return false;
    }
    // Counted afresh, so that the script is made from the present number.
    battle->SpectatorCount = battle->CountSpectators();
    try
    {
        // Only a bot without its owner is handled here; other errors go up to
        // `OnStartGameMessage`.
        return WriteStartScript(path, MakeNormalScript(*battle, MySeat(), SetupOf(*this, *battle)).GetScript());
    }
    catch (const BotOwnerMissing& error)
    {
        MessageDlg(error.what(), MessageKind::Error);
        return false;
    }
}

bool TBattleForm::GenerateReplayScriptFile(const wxString& path)
{
    if (!CurrentBattle)
        return false;
    // Built from the recording's own script lines, with the number of its players, instead of the
    // room's settings.
    const TScript script = MakeReplayScript(*CurrentBattle, MySeat(), wxJoin(HostReplayScript, '\n', '\0'),
                                            ReplayClients.size(), HostReplayFileName);
    return WriteStartScript(path, script.GetScript());
}
