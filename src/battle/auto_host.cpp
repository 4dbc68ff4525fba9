/*
 * Turns chat lines of a hosted battle into actions on it. A line passes the checks for mode,
 * membership and pause, is then looked up in a table of commands, and the function found there
 * gets the battle and the text after the first space. Replies go out as action lines, which all
 * members see. Apart from chat, it greets users who join and opens a locked battle when the last
 * guest has gone.
 */
#include "battle/auto_host.h"

#include "base/convert.h"
#include "base/text_util.h"
#include "battle/battle.h"
#include "ui/ui.h"

#include <algorithm>

namespace
{

/// Commands come at least this far apart, whoever says them.
constexpr std::chrono::seconds time_between_commands(5);

// Nothing ties these lines to the table of commands below, so a new command needs its line here as
// well.
const char* const help_lines[] = {
    "The following commands are available:",
    "!help: this guide.",
    "!start: starts the battle.",
    "!balance: tries to put players into teams by how many start boxes there are.",
    "!cbalance: see !balance but tries to put clanmates together first.",
    "!fixcolors: changes players duplicate colours so they are unique.",
    "!fixids: makes control teams unique (disables comsharing).",
    "!spectunsynced: sets all players with unsynced status to be spectators.",
    "!listprofiles: lists the available battle profiles.",
    "!loadprofile profilename: loads an available battle profile.",
    "!ring: rings players that are not ready.",
    "!lock: prevents more people to join.",
    "!unlock: opens the battle again.",
};

void SayHelp(Battle& battle)
{
    for (const char* line : help_lines)
        battle.DoAction(line);
}

void ListProfiles(Battle& battle)
{
    const wxArrayString presets = battle.GetPresetList();
    battle.DoAction(presets.empty() ? "There are no presets available." : "The following presets are available:");
    for (const wxString& preset : presets)
        battle.DoAction(preset);
}

void LoadProfile(Battle& battle, const wxString& name)
{
    // The name may be misspelt: "dfault" is one edit away from "default", a distance of 1 / 7, and
    // finds it unless another preset is nearer. A name that resembles none gives an empty text.
    const wxString preset = GetBestMatch(battle.GetPresetList(), name);
    if (battle.LoadPreset(preset))
        battle.DoAction("has loaded profile: " + preset);
    else
        battle.DoAction("Profile not found, use !listprofiles for a list of available profiles.");
}

// The reply goes out before the lock changes. Battle::Lock also makes this the host's own choice,
// which the end of a game then leaves alone.
void SetLocked(Battle& battle, bool locked, const wxString& reply)
{
    battle.DoAction(reply);
    battle.Lock(locked);
}

void Start(Battle& battle)
{
    // Set before the question below, so that the host's own flag isn't what holds up the start.
    // This changes the local model and sends nothing by itself.
    battle.GetMe().BattleStatus().ready = true;
    if (!battle.IsEveryoneReady())
    {
        battle.DoAction("Some players are not ready yet.");
        return;
    }
    if (ui().IsOrvelRunning())
    {
        battle.DoAction("is still in another game.");
        return;
    }
    battle.DoAction("is starting game ...");
    ui().StartHostedBattle();
}

/// How much of a chat line has to be the command.
enum class Match
{
    Whole,
    FirstWord,
    Beginning
};

// One row of the table: the word, how strictly a line has to match it, and what to do.
struct Command
{
    const char* word;
    Match match;
    // A plain function pointer, so a lambda in the table can't capture anything; all it needs
    // comes through the two parameters.
    void (*run)(Battle& battle, const wxString& argument);
};

// The first row that matches wins. A new word that begins with one of the Match::Beginning words,
// say "!balanceall", has to stand above that row or it would never be reached. "!balance 3" calls
// Autobalance with 3 alliances.
const Command commands[] = {
    {"!start", Match::Whole, [](Battle& battle, const wxString&) { Start(battle); }},
    {"!balance", Match::Beginning,
     [](Battle& battle, const wxString& count) { battle.Autobalance(1, false, false, StringToLong(count)); }},
    {"!cbalance", Match::Beginning,
     [](Battle& battle, const wxString& count) { battle.Autobalance(1, true, false, StringToLong(count)); }},
    {"!help", Match::Whole, [](Battle& battle, const wxString&) { SayHelp(battle); }},
    {"!ring", Match::Whole,
     [](Battle& battle, const wxString&)
     {
         battle.RingNotReadyPlayers();
         battle.DoAction("is ringing players not ready ...");
     }},
    {"!listprofiles", Match::Whole, [](Battle& battle, const wxString&) { ListProfiles(battle); }},
    {"!loadprofile", Match::FirstWord, LoadProfile},
    {"!fixcolors", Match::Whole,
     [](Battle& battle, const wxString&)
     {
         battle.FixColours();
         battle.DoAction("is fixing colors.");
     }},
    {"!lock", Match::Whole, [](Battle& battle, const wxString&) { SetLocked(battle, true, "has locked the battle."); }},
    {"!unlock", Match::Whole,
     [](Battle& battle, const wxString&) { SetLocked(battle, false, "has unlocked the battle."); }},
    {"!fixids", Match::Beginning,
     [](Battle& battle, const wxString& count) { battle.FixTeamIDs(0, false, false, StringToLong(count)); }},
    {"!cfixids", Match::Beginning,
     [](Battle& battle, const wxString& count) { battle.FixTeamIDs(0, true, true, StringToLong(count)); }},
    {"!spectunsynced", Match::Whole,
     [](Battle& battle, const wxString&)
     {
         battle.ForceUnsyncedToSpectate();
         battle.DoAction("is forcing unsynced players to be spectators.");
     }},
};

// Case counts: "!Start" matches nothing.
bool Matches(const Command& command, const wxString& message)
{
    switch (command.match)
    {
    // "!start now" is not the command, only "!start" alone.
    case Match::Whole:
        return message == command.word;
    // Takes "!loadprofile name", but not "!loadprofiles name".
    case Match::FirstWord:
        return message.BeforeFirst(' ') == command.word;
    // Takes "!balance" and "!balance 2", but also "!balance2", whose argument is empty because it
    // has no space.
    case Match::Beginning:
        return message.StartsWith(command.word);
    }
    return false;
}

} // namespace

AutoHost::AutoHost(Battle& battle) : m_battle(battle) {}

void AutoHost::HandleBattleChat(const wxString& nick, const wxString& message)
{
    // A steady clock, so setting the system time neither stretches nor shortens the pause.
    const auto now = std::chrono::steady_clock::now();
    if (!m_enabled || !m_battle.UserExists(nick) || now - m_last_command_time < time_between_commands)
        return;

    const auto command = std::find_if(std::begin(commands), std::end(commands),
                                      [&](const Command& candidate) { return Matches(candidate, message); });
    if (command == std::end(commands))
        return;
    // Without a space in the line the argument is empty.
    command->run(m_battle, message.AfterFirst(' '));
    // Reached only after a command, so ordinary chat doesn't use up the pause. After a command at
    // second 10, one at 14 is ignored and one at 15 runs.
    m_last_command_time = now;
}

void AutoHost::OnUserAdded(const User& user)
{
    if (m_enabled)
        m_battle.DoAction("Hi " + user.GetNick() + ", this battle is in Quennet autohost mode. For help say !help");
}

// Opens a locked battle once nobody but the host and bots would remain. A bot or the host leaving
// changes nothing.
void AutoHost::OnUserRemoved(const User& leaver)
{
    if (!m_enabled || !m_battle.IsLocked() || leaver.GetBattleStatus().IsBot() || m_battle.IsHost(leaver))
        return;

    for (const User& user : m_battle)
    {
        // The leaver has to be skipped: counted as someone who stays, he would keep the battle
        // locked.
        if (&user != &leaver && !m_battle.IsHost(user) && !user.GetBattleStatus().IsBot())
            return;
    }
    SetLocked(m_battle, false, "has auto-unlocked the battle.");
}
