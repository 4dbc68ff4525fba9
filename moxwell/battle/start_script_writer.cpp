/*
 * Builds the start script that tells the engine who plays, where and under which rules, either
 * from the battle's record or from a recording's script. A normal script is written section by
 * section by NormalScriptWriter, with team and ally numbers closed up beforehand; the received
 * tags come last and may replace earlier entries. A replay script starts from the filtered entries
 * of the recording, after which the entries for the own connection are set and the present users
 * are added as spectators. Both ways share the helpers for addresses, ports and identity, and
 * judge foreign keys by their PlainPath.
 */
#include "moxwell/battle/start_script_writer.h"

#include "base/safe_text.h"
#include "moxwell/battle/option_numbers.h"
#include "moxwell/misc/color_math.h"

namespace
{
/// Gives numbers from 0, in the order in which the old ones first come.
class Renumbering
{
public:
    // An unknown number is found at the end of the list, which equals Count(), and so gets the
    // next new number. Adding 5, 2, 5 makes 5 the new 0 and 2 the new 1.
    void Add(int old_number)
    {
        if (NewNumber(old_number) == Count())
            m_old_numbers.push_back(old_number);
    }
    int Count() const { return m_old_numbers.size(); }
    // Gives Count() for a number that was never added, so callers must ask for added ones.
    int NewNumber(int old_number) const { return std::ranges::find(m_old_numbers, old_number) - m_old_numbers.begin(); }
    int OldNumber(int new_number) const { return m_old_numbers[new_number]; }

private:
    std::vector<int> m_old_numbers;
};

/// -1 for a stranger.
int PlaceOf(const TBattle& battle, const wxString& name)
{
    const auto found = std::ranges::find(battle.Clients, name, &TClient::Name);
    return found == battle.Clients.end() ? -1 : found - battle.Clients.begin();
}

wxString HostAddress(const TBattle& battle, const OwnSeat& seat)
{
    return seat.is_host ? wxString("localhost") : battle.IP;
}

// With hole punching, a host listens on the port that was opened for it and not on the one in the
// battle's record.
int HostPort(const TBattle& battle, const OwnSeat& seat)
{
    return seat.is_host && battle.NATType == HolePunching ? seat.udp_source_port : battle.Port;
}

void Put(TScript& script, const wxString& path, const wxString& value)
{
    script.AddOrChangeKeyValue("GAME/" + path, value);
}

void Put(TScript& script, const wxString& path, int value)
{
    Put(script, path, std::to_string(value));
}

// A host gets no entry. With fixed ports, the user at place 3 gets 8302; the name must be among
// the battle's clients, for a stranger's place is -1.
void PutSourcePort(TScript& script, const TBattle& battle, const OwnSeat& seat)
{
    if (!seat.is_host && battle.NATType == HolePunching)
        Put(script, "SourcePort", seat.udp_source_port);
    else if (!seat.is_host && battle.NATType == FixedSourcePorts)
        Put(script, "SourcePort", FixedSourcePortBase + PlaceOf(battle, seat.name));
}

void PutIdentity(TScript& script, const OwnSeat& seat)
{
    Put(script, "MyPlayerName", seat.name);
    Put(script, "IsHost", seat.is_host ? -1 : 0);
}

wxString ColorFractions(int color)
{
    // FromCDouble writes a point whatever the locale, where a decimal comma would spoil the
    // script. A part of 128 gives 0.50196.
    const auto fraction = [](int part) { return wxString::FromCDouble(part / 255.0, 5); };
    return fraction(ColorToR(color)) + " " + fraction(ColorToG(color)) + " " + fraction(ColorToB(color));
}

// Keeps a name such as "LuaAI:Easy", which stands for no file. Anything else, "LuaAI:" with
// nothing after it included, is made a file name in the bots' folder.
wxString AiPath(const wxString& ai)
{
    wxString lua_name;
    return ai.StartsWith("LuaAI:", &lua_name) && !lua_name.empty() ? ai : "AI/Bot-libs/" + SafeFileName(ai);
}

/// "GAME/Host;IP" gives "game/hostip/". Only letters and digits count: the script leaves some others out, which could
/// turn a key into one that matters.
wxString PlainPath(const wxString& key)
{
    wxString path;
    // The added slash closes the last part, so that "game/hostip/" can't match a longer name that
    // merely begins alike. Leading and doubled slashes go too: "/GAME//HostIP" gives
    // "game/hostip/".
    for (const wxUniChar letter : key.Lower() + "/")
        if (wxIsalnum(letter) || (letter == '/' && !path.empty() && !path.EndsWith("/")))
            path += letter;
    return path;
}

// Entries must be in lower case and end with a slash, as PlainPath gives them. A path below an
// entry matches as well.
bool IsOneOf(std::initializer_list<const char*> entries, const wxString& plain_path)
{
    return std::ranges::any_of(entries,
                               [&](const char* entry) { return plain_path.StartsWith(wxString("game/") + entry); });
}

bool TouchesOwnConnection(const wxString& plain_path)
{
    return IsOneOf({"myplayernum/", "myplayername/", "ishost/", "hostip/", "hostport/", "sourceport/"}, plain_path);
}

/// A recording that the engine plays, and where it notes a mission's end.
bool NamesFile(const wxString& plain_path)
{
    return IsOneOf({"demofile/", "returnpath/", "progresspath/"}, plain_path);
}

// Looks anywhere in the path, since the entry stands in numbered sections, as in
// "game/team0/aidll/".
bool NamesAi(const wxString& plain_path)
{
    return plain_path.Contains("/aidll/");
}

// Serves for a single script: the constructor settles the numbering, then Write fills m_script. It
// holds references, so the battle, the seat and the setup must outlive it.
class NormalScriptWriter
{
public:
    NormalScriptWriter(const TBattle& battle, const OwnSeat& seat, const GameSetup& setup);

    TScript Write();

private:
    void WriteContent();
    void WriteConnection();
    void WritePlayer(int place);
    void WriteTeam(int team);
    void WriteAllyTeam(int ally);
    void WriteRestrictions();
    void WriteTags(const GameSetup::Tags& tags);

    const TBattle& m_battle;
    const OwnSeat& m_seat;
    const GameSetup& m_setup;
    Renumbering m_teams;
    Renumbering m_allies;
    TScript m_script;
};

// Counts in players before bots and leaves spectators out, so that no team exists for a spectator
// alone. Players in teams 4 and 1 and a bot in team 7 get the teams 0, 1 and 2.
NormalScriptWriter::NormalScriptWriter(const TBattle& battle, const OwnSeat& seat, const GameSetup& setup)
    : m_battle(battle), m_seat(seat), m_setup(setup)
{
    const auto count_in = [this](const BattleMember& member)
    {
        m_teams.Add(member.GetTeamNo());
        m_allies.Add(member.GetAllyNo());
    };
    for (const ClientPtr& client : battle.Clients)
        if (client->IsPlayer())
            count_in(*client);
    for (const BotPtr& bot : battle.Bots)
        count_in(*bot);
}

TScript NormalScriptWriter::Write()
{
    WriteContent();
    WriteConnection();
    // Spectators count here too, since each client gets a PLAYER section.
    Put(m_script, "NumPlayers", m_battle.Clients.size());
    Put(m_script, "NumTeams", m_teams.Count());
    Put(m_script, "NumAllyTeams", m_allies.Count());
    for (size_t place = 0; place < m_battle.Clients.size(); ++place)
        WritePlayer(place);
    for (int team = 0; team < m_teams.Count(); ++team)
        WriteTeam(team);
    for (int ally = 0; ally < m_allies.Count(); ++ally)
        WriteAllyTeam(ally);
    WriteRestrictions();
    // The tags follow the sections because a later entry replaces an earlier one; where both lists
    // hold the same key, other_tags wins.
    WriteTags(m_setup.options);
    WriteTags(m_setup.other_tags);
    return m_script;
}

void NormalScriptWriter::WriteContent()
{
    Put(m_script, "Mapname", m_battle.Map);
    Put(m_script, "Maphash", m_setup.map_hash);
    WriteTags(m_setup.resources);
    Put(m_script, "StartPosType", m_setup.start_position);
    if (m_setup.game_end)
        Put(m_script, "modoptions/GameMode", *m_setup.game_end);
    Put(m_script, "GameType", m_battle.ModName);
    Put(m_script, "ModHash", m_setup.mod_hash);
}

void NormalScriptWriter::WriteConnection()
{
    Put(m_script, "HostIP", HostAddress(m_battle, m_seat));
    Put(m_script, "HostPort", HostPort(m_battle, m_seat));
    PutSourcePort(m_script, m_battle, m_seat);
    // The same place in the client list numbers the PLAYER sections and names the team leaders, so
    // these three must keep to one order.
    Put(m_script, "MyPlayerNum", PlaceOf(m_battle, m_seat.name));
    PutIdentity(m_script, m_seat);
}

void NormalScriptWriter::WritePlayer(int place)
{
    const TClient& user = *m_battle.Clients[place];
    const wxString section = wxString::Format("PLAYER%d/", place);
    Put(m_script, section + "Name", user.Name);
    Put(m_script, section + "countryCode", user.CountryCode);
    Put(m_script, section + "Rank", user.GetRank());
    Put(m_script, section + "Spectator", user.IsPlayer() ? 0 : 1);
    // A spectator's team was not counted in, so it has no new number to write.
    if (user.IsPlayer())
        Put(m_script, section + "team", m_teams.NewNumber(user.GetTeamNo()));
}

/// A team's first bot speaks for it, else its first player.
void NormalScriptWriter::WriteTeam(int team)
{
    // Players and bots still carry the old number, so the search needs it back.
    const int number = m_teams.OldNumber(team);
    const auto bot = std::ranges::find(m_battle.Bots, number, &TBot::GetTeamNo);
    const auto player = std::ranges::find_if(m_battle.Clients, [number](const ClientPtr& client)
                                             { return client->IsPlayer() && client->GetTeamNo() == number; });
    const bool has_bot = bot != m_battle.Bots.end();
    // Without a bot there must be a player, since each number in m_teams came from one of the two.
    // Ally, colour, side and handicap are taken from this one member, even if others in the team
    // differ.
    const BattleMember& member = has_bot ? static_cast<const BattleMember&>(**bot) : **player;
    const int leader = PlaceOf(m_battle, has_bot ? (*bot)->OwnerName : (*player)->Name);
    // A bot whose owner has left the client list has no leader to name, and the exception gives up
    // the whole script.
    if (leader < 0)
        throw BotOwnerMissing();

    const std::vector<wxString>& sides = m_setup.sides;
    const wxString section = wxString::Format("TEAM%d/", team);
    Put(m_script, section + "TeamLeader", leader);
    Put(m_script, section + "AllyTeam", m_allies.NewNumber(member.GetAllyNo()));
    Put(m_script, section + "RGBColor", ColorFractions(member.TeamColor));
    // A side beyond the list becomes the last one: with three sides, 5 gives index 2. Without
    // sides the entry stays empty.
    Put(m_script, section + "Side", sides.empty() ? "" : sides[std::min<size_t>(member.GetSide(), sides.size() - 1)]);
    Put(m_script, section + "Handicap", member.GetHandicap());
    if (has_bot)
        Put(m_script, section + "AIDLL", AiPath((*bot)->AIDll));
}

void NormalScriptWriter::WriteAllyTeam(int ally)
{
    const wxString section = wxString::Format("ALLYTEAM%d/", ally);
    // Written before the rectangle is looked for, so that the section exists even without one.
    Put(m_script, section + "NumAllies", 0);
    // The rectangles are kept under the old ally number, which must be a valid slot. Their per
    // cent become fractions: 25 is written as 0.25.
    const std::optional<TRect>& rect = m_setup.start_rects[m_allies.OldNumber(ally)];
    if (!rect)
        return;
    Put(m_script, section + "StartRectLeft", DecimalText(rect->Left / 100.0));
    Put(m_script, section + "StartRectTop", DecimalText(rect->Top / 100.0));
    Put(m_script, section + "StartRectRight", DecimalText(rect->Right / 100.0));
    Put(m_script, section + "StartRectBottom", DecimalText(rect->Bottom / 100.0));
}

void NormalScriptWriter::WriteRestrictions()
{
    Put(m_script, "NumRestrictions", m_setup.disabled_units.size());
    for (size_t i = 0; i < m_setup.disabled_units.size(); ++i)
    {
        Put(m_script, wxString::Format("RESTRICT/Unit%zu", i), m_setup.disabled_units[i]);
        // A limit of 0 forbids the unit; each limit belongs to the unit with the same index.
        Put(m_script, wxString::Format("RESTRICT/Limit%zu", i), 0);
    }
}

// The tests use the plain path, but the key is written as it came. Dropped tags leave the entries
// that this program has written itself, among them each bot's AIDLL.
void NormalScriptWriter::WriteTags(const GameSetup::Tags& tags)
{
    for (const auto& [key, value] : tags)
        if (const wxString path = PlainPath(key); !TouchesOwnConnection(path) && !NamesFile(path) && !NamesAi(path))
            m_script.AddOrChangeKeyValue(key, value);
}

/// The script may be another player's. Its bots come back, but from the AIs' own folder.
TScript ReadRecordedScript(const wxString& text)
{
    TScript script;
    for (const auto& [key, value] : TScript(text).GetEntries())
    {
        const wxString path = PlainPath(key);
        const bool is_disguised = path != key.Lower() + "/";
        // The first of several equal keys stays. A connection key in its plain spelling may pass,
        // since MakeReplayScript deals with it later; one with odd characters, such as "Host;IP",
        // would not be recognised there and is dropped.
        if (script.HasKey(key) || NamesFile(path) || (TouchesOwnConnection(path) && is_disguised))
            continue;
        // Takes what follows the last slash of either kind: "AI\Foo.dll" gives "Foo.dll". Without
        // a slash, npos + 1 is 0 and the whole value stays.
        const wxString last_part = value.substr(value.find_last_of("\\/") + 1);
        script.AddOrChangeKeyValue(key, NamesAi(path) ? AiPath(last_part) : value);
    }
    return script;
}

/// A section without entries is lost in reading, but the engine wants one for each team's ally team.
void RestoreEmptyAllyTeams(TScript& script)
{
    // Sections other than teams have no AllyTeam entry and are passed over. A team with AllyTeam 1
    // but no section ALLYTEAM1 gets "GAME/ALLYTEAM1/NumAllies" with 0.
    for (const wxString& section : script.GetSubKeys("GAME"))
    {
        const wxString number = script.ReadKeyValue("GAME/" + section + "/AllyTeam");
        if (!number.empty() && script.GetSubKeys("GAME/ALLYTEAM" + number).empty())
            Put(script, "ALLYTEAM" + number + "/NumAllies", 0);
    }
}
} // namespace

TScript MakeNormalScript(const TBattle& battle, const OwnSeat& seat, const GameSetup& setup)
{
    return NormalScriptWriter(battle, seat, setup).Write();
}

// Recorded players keep the numbers from 0 and the present users follow. With 4 recorded players,
// the user at place 1 is player 5, both in MyPlayerNum and in the section that the last loop
// writes.
TScript MakeReplayScript(const TBattle& battle, const OwnSeat& seat, const wxString& recorded_script,
                         int recorded_players, const wxString& replay_file_name)
{
    TScript script = ReadRecordedScript(recorded_script);
    RestoreEmptyAllyTeams(script);
    // Games that other programs have hosted lack this key.
    Put(script, "MyPlayerNum", recorded_players + PlaceOf(battle, seat.name));
    script.ChangeNumPlayers(recorded_players + battle.Clients.size());
    Put(script, "Demofile", seat.is_host ? replay_file_name : "multiplayer replay");
    PutIdentity(script, seat);
    script.ChangeHostIP(HostAddress(battle, seat));
    script.ChangeHostPort(std::to_string(HostPort(battle, seat)));
    // Comes before PutSourcePort, which writes nothing for a host or without a special NAT
    // technique, so that the recording's port would otherwise remain.
    script.TryToRemoveUDPSourcePort();
    PutSourcePort(script, battle, seat);

    int number = 0;
    for (; number < recorded_players; ++number)
    {
        const wxString section = wxString::Format("PLAYER%d/", number);
        Put(script, section + "IsFromDemo", 1);
        // The ending keeps a recorded player apart from a user who watches under the same name.
        Put(script, section + "Name", script.ReadKeyValue("GAME/" + section + "Name") + "_Replay");
    }
    // Goes on with the number that the first loop reached. All are spectators, also those who
    // played in the recorded game.
    for (const ClientPtr& user : battle.Clients)
    {
        const wxString section = wxString::Format("PLAYER%d/", number++);
        Put(script, section + "NAME", user->Name);
        Put(script, section + "Spectator", 1);
    }
    return script;
}

wxString EngineNameForRecording(const wxString& recorded_script)
{
    const wxString key = "GameVersion=";
    const size_t start = recorded_script.find(key);
    const size_t end = recorded_script.find(';', start);
    // A missing key makes start npos, from where no semicolon is found, so end alone tells whether
    // there is a version. SubString includes its last position, hence end - 1.
    const wxString version = end == wxString::npos ? "" : recorded_script.SubString(start + key.length(), end - 1);
    // The recording may come from elsewhere, and its version must not lead the program's name into
    // another folder: "../x" gives plain "orvel.exe".
    const bool is_path = version.find_first_of("\\/:") != wxString::npos || version.Contains("..");
    return "orvel" + (is_path ? "" : version) + ".exe";
}
