// How the file of a replay is read: its name, four fields of its header, and the start script behind that. It is a
// stranger's file, so no number in it is believed.

#include "base/convert.h"
#include "base/safe_text.h"
#include "content/igarvik.h"
#include "controls/art/colour_utils.h"
#include "replay/replay_list.h"
#include "tdf/tdf_reader.h"

#include <ctime>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

namespace
{
/// Places in the file of 32-bit numbers, little-endian.
enum HeaderField
{
    // The number here is also the place where the script begins: ReadScript starts reading there.
    HeaderSize = 20,
    StartTime = 56, ///< the lower half of it
    ScriptSize = 64,
    Duration = 72
};

// Far beyond any game, and still quick to read and to show.
constexpr int64_t longest_script = 1 << 20;
// Players and bots together. AddMember ignores those beyond it.
constexpr unsigned most_members = 512;
constexpr size_t longest_text = 256;

/// 0 when the file is too short.
uint32_t ReadField(std::istream& file, HeaderField field)
{
    unsigned char bytes[4];
    // A read that ran past the end leaves the stream in a failed state, in which the next one
    // would fail too. Clearing it makes each field independent of the reads before.
    file.clear();
    if (!file.seekg(field).read(reinterpret_cast<char*>(bytes), sizeof bytes))
        return 0;
    // The lowest byte comes first: 10 27 00 00 in hexadecimal is 0x2710, or 10000. The last byte
    // is made unsigned before the shift, as from 128 upwards it wouldn't fit into an int.
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | static_cast<uint32_t>(bytes[3]) << 24;
}

// With the year first, the order of the texts is the order of the times, which the sorting of the
// list depends on.
wxString FormatLocalTime(std::time_t time)
{
    std::tm parts{};
    localtime_r(&time, &parts);
    char text[32];
    // strftime returns the length it wrote, or 0 if the text doesn't fit, which gives an empty
    // string.
    return wxString(text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &parts));
}

/// "2009-05-17_21-04-09_Alpha_Pass_3.1.4.sdf": date, time, map and engine.
void SplitFileName(const wxString& path, Replay& replay)
{
    // Just the last dot ends the name, so those within the engine's version stay.
    const wxString name = path.AfterLast('/').BeforeLast('.');
    // Skips date and time, leaving "Alpha_Pass_3.1.4" of the example. The map may contain
    // underscores itself, so the version is split off at the last one. A name with fewer than two
    // underscores leaves this empty.
    const wxString map_and_version = name.AfterFirst('_').AfterFirst('_');
    replay.filename = path;
    // A first value, which ReadHeader replaces with date and time from the header.
    replay.date = name.BeforeFirst('_');
    replay.map_name = map_and_version.BeforeLast('_');
    replay.orvel_version = map_and_version.AfterLast('_');
}

// The text is cut before OneLine works on it, so a huge value costs little. GameReader takes its
// strings from the script through here.
wxString Text(DataList& section, const wxString& key)
{
    return OneLine(section.GetString(key).Left(longest_text));
}

// Limits the value before it becomes an int: 5000000000 turns into 2147483647 instead of wrapping
// round.
int Number(DataList& section, const wxString& key, int missing = 0)
{
    return std::clamp<long>(section.GetInt(key, missing), INT32_MIN, INT32_MAX);
}

/// Fills a battle from the section "GAME" of a script.
class GameReader
{
public:
    GameReader(DataList& game, OfflineBattle& battle) : m_game(game), m_battle(battle) {}

    void Read()
    {
        m_battle.SetHostMod(Text(m_game, "GameType"), Text(m_game, "ModHash"));
        m_options.map_name = Text(m_game, "MapName");
        m_battle.SetHostMap(m_options.map_name, "");

        // NumPlayers counts when NumUsers is absent or not positive.
        const int users = Number(m_game, "NumUsers");
        m_options.max_players = users > 0 ? users : Number(m_game, "NumPlayers");
        const std::set<long> numbers = CollectNumbers();
        // ReadMember runs for all numbers before ReadBotOfTeam does, since the latter must know
        // which teams already have a bot and which names are taken.
        for (const long number : numbers)
            if (number < m_options.max_players)
                ReadMember(number);
        for (const long number : numbers)
            ReadBotOfTeam(number);

        // Comes last, because reading the members is what fills the teams, the ally teams and the
        // count of spectators.
        m_battle.SetTeamInfos(m_teams);
        m_battle.SetAllyInfos(m_allies);
        m_battle.SetBattleOptions(m_options);
    }

private:
    /// Those that the names of sections end in. Counting up to the number of users might take for ever.
    std::set<long> CollectNumbers() const
    {
        // PLAYER0, TEAM0 and ALLYTEAM0 all yield 0, which the set keeps once. It is sorted, so
        // members are added in the order of their numbers, and gaps in the numbering cost nothing.
        std::set<long> numbers;
        for (RefPtr<Node> child = m_game.First(); child != m_game.End(); child = m_game.Next(child))
            if (const size_t digit = child->Name().find_first_of("0123456789"); digit != wxString::npos)
                numbers.insert(StringToLong(child->Name().Mid(digit)));
        return numbers;
    }

    // Joins prefix and number, as in "TEAM3". The result may be empty, so test it with ok() before
    // use.
    RefPtr<DataList> FindSection(const char* prefix, int number) const
    {
        return m_game.Find(prefix + std::to_string(number));
    }

    void ReadMember(int number)
    {
        // If both sections have this number, the bot's is taken.
        const RefPtr<DataList> bot = FindSection("AI", number);
        const RefPtr<DataList> member = bot.ok() ? bot : FindSection("PLAYER", number);
        if (!member.ok())
            return;

        User user(Text(*member, "Name"), Text(*member, "CountryCode").Upper(), 0);
        user.Status().rank = Number(*member, "Rank", -1);
        UserBattleStatus& status = user.BattleStatus();
        status.spectator = Number(*member, "Spectator") != 0;
        status.team = Number(*member, "Team");
        if (bot.ok())
        {
            status.ai_name = Text(*bot, "ShortName");
            status.ai_version = Text(*bot, "Version");
            // "Host" is the number of a player, and the owner is kept by name.
            status.owner = GetPlayerName(Number(*bot, "Host"));
            // Keeps ReadBotOfTeam from adding a second bot for the same team.
            m_teams_of_bots.insert(status.team);
        }
        AddMember(user);
    }

    /// Scripts for older engines have no section for a bot: it is the "AIDLL" of its team, and has no name.
    void ReadBotOfTeam(int number)
    {
        const RefPtr<DataList> team = FindSection("TEAM", number);
        // Leaves out the directories: "AI/Beta|0.2" becomes "Beta|0.2", which is split below into
        // the name "Beta" and the version "0.2". Without a bar it is all name, and the version is
        // empty.
        const wxString ai = team.ok() ? Text(*team, "AIDLL").AfterLast('/') : wxString();
        if (ai.empty() || m_teams_of_bots.contains(number))
            return;

        wxString nick = "Bot" + IntToWxString(number);
        // The battle finds its users by name, so an invented one must not be in use: a second
        // "Bot3" becomes "Bot3_".
        while (m_battle.UserExists(nick))
            nick += "_";
        User user(nick, "", 0);
        UserBattleStatus& status = user.BattleStatus();
        status.team = number;
        status.ai_name = ai.BeforeFirst('|');
        status.ai_version = ai.AfterFirst('|');
        status.owner = GetPlayerName(Number(*team, "TeamLeader"));
        AddMember(user);
    }

    // Completes the status from the team's section and then hands the user to the battle, so
    // anything to be set must be set before the last line. A member whose team has no section is
    // added all the same, without these values.
    void AddMember(User& user)
    {
        if (m_members == most_members)
            return;
        UserBattleStatus& status = user.BattleStatus();
        if (const TeamInfo* team = ReadTeam(status.team))
        {
            status.ally = team->ally;
            status.pos = {team->start_x, team->start_y};
            status.colour = team->colour;
            status.handicap = team->handicap;
            ReadAllyTeam(team->ally);
        }
        // A bool counts as 0 or 1 here.
        m_options.spectators += status.spectator;
        ++m_members;
        m_battle.AddUserCopy(user);
    }

    /// Empty when the script has no such player.
    wxString GetPlayerName(int number) const
    {
        const RefPtr<DataList> player = FindSection("PLAYER", number);
        return player.ok() ? Text(*player, "Name") : wxString();
    }

    /// Null when the script has no such team.
    const TeamInfo* ReadTeam(int number)
    {
        // Members of one team share its entry, so its section is read once. The pointer stays
        // valid while other teams are added, as a std::map doesn't move its elements.
        if (const auto known = m_teams.find(number); known != m_teams.end())
            return &known->second;
        const RefPtr<DataList> team = FindSection("TEAM", number);
        if (!team.ok())
            return nullptr;
        return &(m_teams[number] = {.read = true,
                                    .leader = Number(*team, "TeamLeader"),
                                    .start_x = Number(*team, "StartPosX", -1),
                                    .start_y = Number(*team, "StartPosY", -1),
                                    .ally = Number(*team, "AllyTeam"),
                                    .colour = ColourFromFloatString(Text(*team, "RGBColor")),
                                    .side_name = Text(*team, "Side"),
                                    .handicap = Number(*team, "Handicap")});
    }

    // Reads an ally team at its first member only, so its start rectangle is added once however
    // many members it has.
    void ReadAllyTeam(int number)
    {
        const RefPtr<DataList> section = FindSection("ALLYTEAM", number);
        if (!section.ok() || m_allies.contains(number))
            return;
        const AllyInfo& ally = m_allies[number] = {.read = true,
                                                   .num_allies = Number(*section, "NumAllies"),
                                                   .left = Number(*section, "StartRectLeft"),
                                                   .top = Number(*section, "StartRectTop"),
                                                   .right = Number(*section, "StartRectRight"),
                                                   .bottom = Number(*section, "StartRectBottom")};
        m_battle.AddStartRect(number, ally.left, ally.top, ally.right, ally.bottom);
    }

    DataList& m_game;
    OfflineBattle& m_battle;
    BattleOptions m_options;
    std::map<int, TeamInfo> m_teams;
    std::map<int, AllyInfo> m_allies;
    std::set<int> m_teams_of_bots;
    unsigned m_members = 0;
};
} // namespace

// On false the replay may be partly filled, with the values from its file name, and isn't to be
// used. A script without a section "GAME" still counts as read, and its battle stays as it was.
bool ReplayList::ReadReplay(const wxString& path, Replay& replay)
{
    SplitFileName(path, replay);
    // Only an ordinary file has a size: a pipe, which would never open, ends here.
    std::error_code error;
    const int64_t size = std::filesystem::file_size(path.utf8_string(), error);
    if (error)
        return false;

    std::ifstream file(path.utf8_string(), std::ios::binary);
    const std::string script = ReadScript(file, size);
    if (script.empty())
        return false;
    replay.size = size;
    // Must follow SplitFileName, whose date it overwrites.
    ReadHeader(file, replay);
    ParseScript(script, replay.battle);
    // The file name says nothing of the mod, so this has to wait for the script.
    replay.mod_name = replay.battle.GetHostModName();
    return true;
}

std::string ReplayList::ReadScript(std::istream& file, int64_t file_size)
{
    // A number from 2^31 upwards becomes negative here and is refused below.
    const int32_t start = ReadField(file, HeaderSize);
    // The smallest of what the header claims, what the file still holds and the limit. If it
    // claims 5000 bytes from 352 on in a file of 4000, 3648 are read. A start beyond the end gives
    // a negative size. Both are checked before any memory is taken for the script.
    const int64_t size = std::min({int64_t{ReadField(file, ScriptSize)}, file_size - start, longest_script});
    if (start < 0 || size <= 0)
        return {};

    std::string script(size, '\0');
    file.seekg(start).read(script.data(), size);
    // Cuts at the first zero byte. Without one, find returns npos, which is greater than any size,
    // and the script keeps its length.
    script.resize(std::min(script.find('\0'), script.size()));
    // Without a target the conversion merely measures, and fails on text that isn't UTF-8. The
    // script then counts as empty, and ReadReplay gives up the file.
    const bool is_utf8 = wxConvUTF8.ToWChar(nullptr, 0, script.c_str()) != wxCONV_FAILED;
    return is_utf8 ? script : std::string();
}

void ReplayList::ReadHeader(std::istream& file, Replay& replay)
{
    // The stream may stand anywhere, as ReadField seeks for itself. A field beyond the end of the
    // file gives 0.
    replay.duration = static_cast<int32_t>(ReadField(file, Duration));
    replay.date = FormatLocalTime(static_cast<int32_t>(ReadField(file, StartTime)));
}

void ReplayList::ParseScript(const std::string& script, OfflineBattle& battle)
{
    std::istringstream text(script);
    const RefPtr<DataList> root = ParseTDF(text);
    if (const RefPtr<DataList> game = root->Find("GAME"); game.ok())
        GameReader(*game, battle).Read();
}

// Brings a battle in line with the maps and mods installed now. The script names sides, while the
// program works with their index in the mod's list, so this must run again when the content
// changes. ReplayTab does it each time it shows a replay.
void ReplayList::MatchWithContent(OfflineBattle& battle)
{
    battle.RefreshMapModExists();
    const wxString game = battle.GetHostModName();
    const wxArrayString sides = garvik().ModExists(game) ? garvik().GetSides(game) : wxArrayString();

    std::map<int, TeamInfo> teams = battle.GetTeamInfos();
    // Works on a copy of the teams, which is put back at the end. Case doesn't matter for the
    // name, and an unknown side is -1, as are all when the mod is missing.
    for (auto& [number, team] : teams)
        team.side = sides.Index(team.side_name, false);
    for (User& user : battle)
    {
        UserBattleStatus& status = user.BattleStatus();
        const auto team = teams.find(status.team);
        // For a user, a missing team or an unknown side becomes 0, so this index is never
        // negative.
        status.side = team == teams.end() ? 0 : std::max(0, team->second.side);
    }
    battle.SetTeamInfos(teams);
}
