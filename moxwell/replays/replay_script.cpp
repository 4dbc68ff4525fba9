/*
 * Reads players, settings, comments and grade out of a replay's start script, and writes the last
 * two back. Reading goes from raw bytes through `DecodeScript` into a `TScript`, which is then
 * asked for keys by path. Saving works on the raw bytes instead: it cuts out the old comments
 * section, appends a new one, and parses the result again to prove that the comments survive. A
 * faulty player entry is reported by `CorruptedScript`, which `FillPlayersInReplay` turns into
 * false.
 */
#include "moxwell/replays/replay_script.h"

#include "base/safe_text.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"

#include <cmath>

namespace
{
constexpr const char* grade_key = "COMMENTS/GRADE";

/// Each with its line end.
std::vector<std::string_view> LinesOf(std::string_view bytes)
{
    std::vector<std::string_view> lines;
    while (!bytes.empty())
    {
        // Without a further line feed, `find` gives the largest value, and the minimum makes the
        // rest of the bytes the last line. "a\nbc" gives "a\n" and "bc", so the pieces put
        // together are the input again. They are views and live no longer than the bytes.
        lines.push_back(bytes.substr(0, std::min(bytes.find('\n'), bytes.size() - 1) + 1));
        bytes.remove_prefix(lines.back().size());
    }
    return lines;
}

/// Quennet writes some whole numbers with decimals.
std::optional<int> ToNumber(const wxString& text)
{
    double number = 0;
    // Written as a negated comparison to turn away NaN too, which `lrint` couldn't convert to a
    // meaningful number.
    if (!text.ToCDouble(&number) || !(std::abs(number) <= INT_MAX))
        return std::nullopt;
    return static_cast<int>(std::lrint(number));
}

std::optional<bool> ToBoolean(const wxString& text)
{
    // Numbers go first, by the rounding of `ToNumber`: "1.0" is true, and "0.4" is false.
    if (const std::optional<int> number = ToNumber(text))
        return *number != 0;
    if (const wxString word = text.Lower(); word == "true" || word == "false")
        return word == "true";
    return std::nullopt;
}

int ReadRoundedUpColor(const TScript& script, const wxString& path)
{
    const std::vector<wxString> parts = SplitAtChar(script.ReadText(path), ' ');
    const auto channel = [&](size_t index)
    {
        double fraction = 0;
        // Infinity is left to the clamp below, but NaN would pass through it and has no defined
        // conversion to int.
        if (index >= parts.size() || !parts[index].ToCDouble(&fraction) || std::isnan(fraction))
            throw CorruptedScript();
        // 0.5 gives 127.5, and so 128.
        return static_cast<int>(std::ceil(std::clamp(fraction, 0.0, 1.0) * 255));
    };
    return PackColor(channel(0), channel(1), channel(2));
}

TReplayPlayer ReadPlayer(const TScript& script, const wxString& section)
{
    TReplayPlayer player;
    player.UserName = script.ReadText(section + "NAME");
    if (!script.ReadKeyValue(section + "RANK").empty())
        player.Rank = uint8_t(script.ReadInteger(section + "RANK"));
    player.CountryCode = script.ReadKeyValue(section + "COUNTRYCODE");
    player.Spectator = script.ReadBoolean(section + "SPECTATOR");
    // A spectator keeps the defaults for `Id`, `Team` and `Color`, and the script needs no team
    // for one.
    if (player.Spectator)
        return player;

    const int team = script.ReadInteger(section + "TEAM");
    const wxString team_section = "GAME/TEAM" + std::to_string(team);
    // The script counts teams and ally teams from 0, the player's fields from 1: "TEAM" 2 becomes
    // `Id` 3, with the colour still read from "GAME/TEAM2".
    player.Id = uint8_t(team + 1U);
    player.Team = uint8_t(script.ReadInteger(team_section + "/ALLYTEAM") + 1U);
    player.Color = ReadRoundedUpColor(script, team_section + "/RGBCOLOR");
    return player;
}

// Drops each outermost "[COMMENTS]" section and keeps all other bytes. `depth` goes up at a line
// that starts with a section name and down at one that starts with "}"; the "{" lines don't count.
// A section of the same name inside another one stays.
std::string WithoutComments(std::string_view script)
{
    std::string kept;
    int depth = 0;
    bool is_in_comments = false;
    for (const std::string_view line : LinesOf(script))
    {
        // Taken as 8-bit data, so that no byte can make the conversion fail, whatever the
        // encoding.
        const wxString start = wxString::From8BitData(line.data(), line.size()).Trim(false).Upper();
        is_in_comments |= depth == 0 && start.starts_with("[COMMENTS]");
        if (!is_in_comments)
            kept += line;
        // Counted after the line was kept or dropped, so the "}" that closes the comments still
        // goes with them.
        depth += start.starts_with("[") - start.starts_with("}");
        is_in_comments &= depth > 0;
    }
    return kept;
}

/// The parser would drop all between the marks of a block comment, the game's settings too.
wxString StorableLine(const wxString& typed)
{
    wxString line = OneLine(typed);
    line.Replace("/*", "/ *");
    line.Replace("*/", "* /");
    return line;
}
} // namespace

TScript TReplay::Script() const
{
    return TScript(DecodeScript(ScriptBytes));
}

wxString DecodeScript(std::string_view bytes)
{
    wxString text = wxString::FromUTF8(bytes.data(), bytes.size());
    // `FromUTF8` gives nothing at all when a single sequence is invalid. Decoding each line by
    // itself then confines the trouble to the lines that have it.
    if (text.empty())
        for (const std::string_view line : LinesOf(bytes))
            text += DecodeText(line);
    return text;
}

wxString ReadGameSetting(const TScript& script, const wxString& key)
{
    const wxString value = script.ReadKeyValue("GAME/" + key);
    return value.empty() ? script.ReadKeyValue("GAME/MODOPTIONS/" + key) : value;
}

ReplaySettings ReadReplaySettings(const TScript& script)
{
    // A setting that is missing or can't be understood stays an empty optional, which keeps it
    // apart from a 0 or a false.
    const auto setting = [&](const wxString& key) { return ReadGameSetting(script, key); };
    return {.StartPosType = ToNumber(setting("STARTPOSTYPE")),
            .GameMode = ToNumber(setting("GAMEMODE")),
            .StartMetal = ToNumber(setting("STARTMETAL")),
            .StartEnergy = ToNumber(setting("STARTENERGY")),
            .MaxUnits = ToNumber(setting("MAXUNITS")),
            .LimitDGun = ToBoolean(setting("LIMITDGUN")),
            .GhostedBuildings = ToBoolean(setting("GHOSTEDBUILDINGS")),
            .DiminishingMMs = ToBoolean(setting("DIMINISHINGMMS"))};
}

bool FillPlayersInReplay(TReplay& replay, const TScript& script)
{
    try
    {
        for (replay.Users.clear();;)
        {
            // Players are numbered from 0 without gaps: the count so far is the next number, and
            // the first one without a name ends the reading.
            const wxString section = "GAME/PLAYER" + std::to_string(replay.Users.size()) + "/";
            if (script.ReadKeyValue(section + "NAME").empty())
                return !replay.Users.empty();
            replay.Users.push_back(ReadPlayer(script, section));
        }
    }
    catch (const CorruptedScript&)
    {
        // `Users` still holds the players read before the faulty one.
        return false;
    }
}

wxString FindHostName(const TScript& script, const std::vector<TReplayPlayer>& players)
{
    const wxString writer = script.ReadKeyValue("GAME/MYPLAYERNAME");
    const bool is_host = ToNumber(script.ReadKeyValue("GAME/ISHOST")).value_or(0) != 0 &&
                         std::ranges::find(players, writer, &TReplayPlayer::UserName) != players.end();
    // `at` throws for an empty list, so there must be a player, as after `FillPlayersInReplay` has
    // returned true.
    return is_host ? writer : players.at(0).UserName;
}

std::vector<wxString> ReadCommentsFromScript(const TScript& script)
{
    for (std::vector<wxString> lines;;)
    {
        const wxString key = "COMMENTS/LINE" + std::to_string(lines.size() + 1);
        // Asks for the key and not for a value, since an empty line is a valid comment and must
        // not end the list.
        if (!script.HasKey(key))
            return lines;
        lines.push_back(script.ReadKeyValue(key));
    }
}

int ReadGradeFromScript(const TScript& script)
{
    return uint8_t(ToNumber(script.ReadKeyValue(grade_key)).value_or(0));
}

bool ValidateComments(const std::vector<wxString>& lines)
{
    return std::ranges::none_of(lines, [](const wxString& line) { return line.Contains(";"); });
}

std::optional<std::string> SaveCommentsToScript(std::string_view script, const std::vector<wxString>& lines, int grade)
{
    // Some engines end their script with a zero byte; it stays the last.
    const size_t text_end = script.find_last_not_of('\0') + 1;
    // For a script of nothing but zero bytes `text_end` is 0, as the largest value plus one wraps
    // around.
    std::string result = WithoutComments(script.substr(0, text_end));
    if (!result.ends_with('\n'))
        result += "\r\n";

    std::vector<wxString> stored;
    result += "[COMMENTS]\r\n{\r\n";
    for (const wxString& line : lines)
    {
        stored.push_back(StorableLine(line));
        result += "\tLINE" + std::to_string(stored.size()) + "=" + stored.back().utf8_string() + ";\r\n";
    }
    result += "\tGRADE=" + std::to_string(grade) + ";\r\n}\r\n";
    result += script.substr(text_end);

    const TScript read_back(DecodeScript(result));
    // Compared with the lines as stored, not as typed, because `StorableLine` may have changed
    // them.
    if (read_back.isCorrupted() || !read_back.HasKey(grade_key) || ReadCommentsFromScript(read_back) != stored)
        return std::nullopt;
    return result;
}
