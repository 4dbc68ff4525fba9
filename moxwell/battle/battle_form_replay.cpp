/*
 * Hosts a recorded game: its start script is parsed, its boxes, map, options and players are
 * carried into the battle room, and the script is then sent to the server line by line.
 * HostBattleReplay drives the steps and sends only after they have succeeded. The readers throw on
 * content they cannot use, and IsReadable turns that into false. The battle may end during a step
 * or a message, so it is remembered at the start and compared again before the work goes on.
 */
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/flag_guard.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/color_math.h"
#include "moxwell/misc/split.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/replays/replay_script.h"

#include <cmath>

namespace
{
constexpr int highest_handicap = 100;

constexpr std::pair<Resource, const char*> resource_keys[] = {
    {Resource::Metal, "STARTMETAL"}, {Resource::Energy, "STARTENERGY"}, {Resource::Units, "MAXUNITS"}};

TScript ParseLines(const wxArrayString& lines)
{
    // The NUL switches the escaping of wxJoin off, so the parser gets the lines unchanged.
    return TScript(wxJoin(lines, '\n', '\0'));
}

/// "GAME/TEAM3/" by 3, for each such section. In Quennet's scripts the numbers have gaps.
std::map<int, wxString> NumberedSections(const TScript& script, const wxString& kind)
{
    std::map<int, wxString> sections;
    for (const wxString& name : script.GetSubKeys("GAME"))
    {
        wxString digits;
        // `kind` must be in upper case, as the name is compared in that form, while the path keeps
        // the name as written. The rest must be a number as a whole: for "TEAM", "Team3" is taken
        // but "TEAMS" is not, and "ALLYTEAM1" fails because it starts differently.
        if (int number = 0; name.Upper().StartsWith(kind, &digits) && digits.ToInt(&number))
            sections[number] = "GAME/" + name + "/";
    }
    return sections;
}

double ToFraction(const wxString& text)
{
    double fraction = 0;
    // ToCDouble expects a decimal point whatever the locale. NaN needs its own test because clamp
    // would let it through; 1.2 simply becomes 1.
    if (!text.ToCDouble(&fraction) || std::isnan(fraction))
        throw CorruptedScript();
    return std::clamp(fraction, 0.0, 1.0);
}

// Numbers as recorded, except that the colour is already packed and the side is an index into
// SideList. JoinTeam brings the others into range.
struct RecordedTeam
{
    int ally;
    int color;
    int side;
    int handicap;
};

RecordedTeam ReadTeam(const TScript& script, const wxString& section)
{
    const std::vector<wxString> color = SplitAtChar(script.ReadText(section + "RGBCOLOR"), ' ');
    const int side = SideList.IndexOf(script.ReadText(section + "SIDE"));
    // The colour must have three parts, such as "0.5 0 1". A side that SideList does not know
    // makes the whole script unreadable.
    if (color.size() != 3 || side < 0)
        throw CorruptedScript();
    return {script.ReadInteger(section + "ALLYTEAM"),
            PackRGB(ToFraction(color[0]), ToFraction(color[1]), ToFraction(color[2])), side,
            script.ReadInteger(section + "HANDICAP")};
}

std::map<int, RecordedTeam> ReadTeams(const TScript& script)
{
    std::map<int, RecordedTeam> teams;
    // A section without an ally team is passed over instead of failing the script.
    for (const auto& [number, section] : NumberedSections(script, "TEAM"))
        if (script.HasKey(section + "ALLYTEAM"))
            teams[number] = ReadTeam(script, section);
    return teams;
}

ClientPtr ReadPlayer(const TScript& script, const wxString& section)
{
    const wxString country = script.ReadKeyValue(section + "COUNTRYCODE").Lower();
    const auto player =
        std::make_shared<TClient>(script.ReadText(section + "NAME"), 0, country.empty() ? "xx" : country, 0);
    // A missing or unreadable rank is no error and leaves the status as it was created.
    if (int rank = 0; script.ReadKeyValue(section + "RANK").ToInt(&rank))
        player->Status = StatusBits::Rank.With(0, std::clamp(rank, 0, 7));
    player->SetMode(script.ReadBoolean(section + "SPECTATOR") ? SpectatorMode : PlayerMode);
    player->SetReadyStatus(true);
    return player;
}

void JoinTeam(TClient& player, const RecordedTeam& team)
{
    player.SetAllyNo(std::clamp(team.ally, 0, MaxTeams - 1));
    // Needs no lower limit, since ReadTeam has refused a negative side.
    player.SetSide(std::min(team.side, MaxSides - 1));
    player.SetHandicap(std::clamp(team.handicap, 0, highest_handicap));
    player.TeamColor = team.color;
}

std::vector<ClientPtr> ReadPlayers(const TScript& script)
{
    const std::map<int, RecordedTeam> teams = ReadTeams(script);
    std::vector<ClientPtr> players;
    int team = 0; // a spectator has that of the player before him
    // Players must be numbered from 0 without gaps, unlike teams: the next number is the count
    // read so far, and the first section without a name ends the list.
    for (wxString section = "GAME/PLAYER0/"; !script.ReadKeyValue(section + "NAME").empty();
         section = "GAME/PLAYER" + std::to_string(players.size()) + "/")
    {
        TClient& player = *players.emplace_back(ReadPlayer(script, section));
        if (player.IsPlayer())
            team = script.ReadInteger(section + "TEAM");
        player.SetTeamNo(std::clamp(team, 0, MaxTeams - 1));
        // The lookup uses the number as recorded, not the clamped one in the status. A player
        // whose team has no section keeps his default ally number, side and colour.
        if (teams.contains(team))
            JoinTeam(player, teams.at(team));
    }
    if (players.empty() || teams.empty())
        throw CorruptedScript();
    return players;
}

void AddRecordedStartRects(TBattleForm& room, const TScript& script)
{
    for (const auto& [slot, section] : NumberedSections(script, "ALLYTEAM"))
    {
        // A section without a left edge has no recorded box. The slot is tested here because
        // SendStartRect below would otherwise be called for a slot that AddStartRect has refused.
        if (!script.HasKey(section + "StartRectLeft") || slot < 0 || slot >= MaxTeams)
            continue;
        // The script stores fractions, the room per cent. Rounding is needed because 0.29 * 100 is
        // slightly below 29 in floating point and a plain cast would give 28.
        const auto edge = [&, path = section + "StartRect"](const char* name)
        { return static_cast<int>(std::lrint(ToFraction(script.ReadText(path + name)) * 100)); };
        room.AddStartRect(slot, {edge("Left"), edge("Top"), edge("Right"), edge("Bottom")});
        SendStartRect(slot);
    }
}

void ApplyOptions(TBattleForm& room, const TScript& script)
{
    // Options that the script does not mention keep their present value.
    for (const LuaOptionList* options : {&room.ModOptionList, &room.MapOptionList})
        for (const auto& option : *options)
            if (const wxString value = script.ReadKeyValue(option->TagPrefix + option->Key); !value.empty())
                option->SetValue(value);

    // Settings whose control is hidden are skipped, here and for the game end below.
    for (const auto& [resource, key] : resource_keys)
        if (room.TrackerOf(resource).IsShown())
            room.ApplyResourceValue(resource, ReadGameSetting(script, key));
    room.ApplyStartPosValue(script.ReadText("GAME/STARTPOSTYPE"));
    if (room.GameEndRadioGroup->IsShown())
        room.ApplyGameEndValue(ReadGameSetting(script, "GAMEMODE"));
}

/// False when the step has met something that no start script has.
bool IsReadable(const std::function<void()>& step)
try
{
    // What the step has done before it throws is not undone. Exceptions of other types pass
    // through.
    step();
    return true;
}
catch (const CorruptedScript&)
{
    return false;
}
catch (const std::invalid_argument&)
{
    return false;
}
} // namespace

bool TBattleForm::HostBattleReplay(int battle_id)
{
    if (!EnterBattle(battle_id, RoomState::Hosting))
        return false;
    const BattlePtr battle = CurrentBattle;
    SetMyBattleStatus(0, false, 0, 0, true);
    AddTextToChat("Battle replay opened", Colors.Info);
    ReloadMapOptions();

    // The script is applied only if its boxes could be read.
    const bool is_sound = IsReadable([this] { AddRecordedStartRects(*this, ParseLines(HostReplayScript)); }) &&
                          ApplyScriptFile(HostReplayScript);
    // No message if the battle has ended meanwhile, as the failure no longer concerns the room.
    if (!is_sound && battle == CurrentBattle)
        MessageDlg("Unexpected inconsistency error: Script file is corrupt! Cannot host this replay.",
                   MessageKind::Error);
    // Compared after the message too, because the battle can end while that is open; leaving the
    // room below must not hit another battle.
    if (battle != CurrentBattle)
        return false;
    if (!is_sound)
    {
        DisconnectButtonClick();
        return false;
    }
    // Comes last, so that a script which proved unreadable is not sent.
    SendReplayScriptToServer();
    UpdateClientsListBox();
    PlayBattleSound();
    return true;
}

bool TBattleForm::ApplyScriptFile(const wxArrayString& lines)
{
    FreeReplayClients();
    const TScript script = ParseLines(lines);
    const BattlePtr battle = CurrentBattle;
    return IsReadable(
        [&]
        {
            // Read into a local list first: a corrupt player or team throws before the map or an
            // option is touched, and ReplayClients is filled only at the end.
            std::vector<ClientPtr> players = ReadPlayers(script);
            script.ReadModName();
            // Before the options: another map brings its own.
            if (const wxString map = script.ReadMapName(); CurrentMapIndex < 0 || map != CurrentMapName)
                ShowMap(map);
            // Counts as readable, since the script is not at fault; HostBattleReplay notices the
            // changed battle by its own comparison.
            if (battle != CurrentBattle)
                return;

            // Keeps the options from being sent to the server while they are set one after
            // another.
            const FlagGuard quiet(BattleDetailsSendEnabled, false);
            ApplyOptions(*this, script);
            ReplayClients = std::move(players);
            RefreshQuickLookText();
        });
}

void TBattleForm::SendReplayScriptToServer()
{
    MainForm->TryToSendCommand("SCRIPTSTART");
    // Loops over a copy, because a line that is sent may run a script and HostReplayScript could
    // change under the loop.
    for (const wxString& line : wxArrayString(HostReplayScript))
        MainForm->TryToSendCommand("SCRIPT", line);
    MainForm->TryToSendCommand("SCRIPTEND");
}

void TBattleForm::FreeReplayClients()
{
    ReplayClients.clear();
}
