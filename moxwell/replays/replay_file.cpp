/*
 * Turns recorded games into records and writes changed scripts back into their files. `ReadReplay`
 * opens a file once, finds the script by its layout, fills the record from it, and then takes
 * version and date from the header or, in the older layout, from the script. Saving runs the other
 * way: `SaveComments` makes a new script from the one in the file, `ChangeScriptInDemo` puts it
 * into a copy of the bytes and replaces the file, and the record follows after that has worked.
 */
#include "moxwell/replays/replay_file.h"

#include "base/read_file.h"
#include "base/replace_file.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/report.h"
#include "moxwell/misc/text.h"
#include "moxwell/replays/replay_script.h"

#include <wx/filename.h>

#include <bit>
#include <cstring>
#include <fstream>

namespace fs = std::filesystem;

namespace
{
static_assert(std::endian::native == std::endian::little, "the records below are read as they lie in the file");

/// The older layout is this byte, the script's size, and the script.
constexpr char older_layout_mark = 1;
constexpr std::string_view magic = "orvel demofile";
// 4,194,304 bytes. The limit holds for reading and for writing, so a script that is too long to be
// read back isn't stored.
constexpr int32_t largest_script = 4 << 20;

/// What the headed layout begins with.
struct Header
{
    char magic[16];
    int32_t format;
    int32_t header_size;
    char version[16];
    char game_id[16];
    uint64_t unix_time;
    // `ChangeScriptInDemo` overwrites this field through `size_offset` when the script's length
    // changes.
    int32_t script_size;
    int32_t stream_size;
    int32_t game_length;
    int32_t wallclock_length;
    int32_t max_players;
    char unused[28];
    int32_t winning_team;
    int32_t reserved;
};
// Pins the offsets that the file dictates: 16 + 4 + 4 + 16 + 16 + 8 bytes put `script_size` at 64.
// A field added or resized above it stops the build here.
static_assert(sizeof(Header) == 120 && offsetof(Header, script_size) == 64 && offsetof(Header, winning_team) == 112);

/// One for each player follows the recorded game.
struct Statistics
{
    int32_t mouse_pixels, mouse_clicks, key_presses, commands, unit_commands;
};

class DemoFile
{
public:
    // Opening at the end lets `tellg` give the size. For a file that can't be opened it gives -1,
    // and `Holds` then refuses whatever is asked.
    explicit DemoFile(const wxString& path) : m_stream(path.utf8_string(), std::ios::binary | std::ios::ate) {}

    int64_t Size() const { return m_size; }

    template <typename Record>
    std::optional<Record> Read(int64_t offset)
    {
        // The bytes are copied straight into the record, so `Record` has to be a plain number or
        // struct that lies in memory as it does in the file.
        Record record;
        return ReadBytes(offset, &record, sizeof record) ? std::optional(record) : std::nullopt;
    }

    bool ReadBytes(int64_t offset, void* target, int64_t count)
    {
        // The range is tested first, so a refused read leaves the stream without an error that
        // would spoil the next one.
        return Holds(offset, count) && m_stream.seekg(offset).read(static_cast<char*>(target), count);
    }

    // The sum is taken in 64 bits, while sizes and offsets come from 32-bit fields, so it doesn't
    // wrap. An empty range at the very end of the file is accepted.
    bool Holds(int64_t offset, int64_t count) const { return offset >= 0 && count >= 0 && offset + count <= m_size; }

private:
    std::ifstream m_stream;
    // Must stay below `m_stream`: members are initialised in the order of their declaration, and
    // this one asks the opened stream.
    const int64_t m_size = m_stream.tellg();
};

struct StoredScript
{
    int layout;
    int64_t offset;
    /// Where the file notes how long it is.
    int64_t size_offset;
    std::string bytes = {};
};

std::optional<StoredScript> ReadStoredScript(DemoFile& file)
{
    // Assumes the older layout at first: the mark at 0, the size in bytes 1 to 4, the script from
    // 5.
    StoredScript script{TReplay::OlderLayout, 1 + sizeof(int32_t), 1};
    if (file.Read<char>(0) != older_layout_mark)
    {
        const std::optional<Header> header = file.Read<Header>(0);
        // A larger header is accepted and moves the script back accordingly; a smaller one would
        // place the script inside the fields just read.
        if (!header || header->header_size < int32_t(sizeof(Header)))
            return std::nullopt;
        script = {TReplay::HeadedLayout, header->header_size, offsetof(Header, script_size)};
    }
    // A size that can't be read becomes -1, which `Holds` refuses like a negative size from the
    // file. This has to be settled before `resize`.
    const int32_t size = file.Read<int32_t>(script.size_offset).value_or(-1);
    if (size > largest_script || !file.Holds(script.offset, size))
        return std::nullopt;
    script.bytes.resize(size);
    if (!file.ReadBytes(script.offset, script.bytes.data(), size))
        return std::nullopt;
    return script;
}

std::optional<StoredScript> ReadStoredScript(const wxString& path)
{
    DemoFile file(path);
    return ReadStoredScript(file);
}

bool ReadScriptOfLayout(const wxString& path, int layout, wxString& text)
{
    const std::optional<StoredScript> script = ReadStoredScript(path);
    if (!script || script->layout != layout)
        return false;
    text = DecodeScript(script->bytes);
    return true;
}

template <size_t size>
std::string_view TextIn(const char (&field)[size])
{
    // A field filled to its last byte has no terminating zero, so the search stops at the field's
    // end. The view points into the header, which has to outlive it.
    return {field, strnlen(field, size)};
}

/// Shows what the clocks in Greenwich showed.
wxDateTime DateWithoutZone(uint64_t unix_time)
{
    constexpr uint64_t last_day_of_9999 = 253'402'214'400;
    // The limit keeps the year at four digits and brings values too large for a signed `time_t`
    // back into range.
    const time_t seconds = std::min(unix_time, last_day_of_9999);
    tm clock{};
    gmtime_r(&seconds, &clock);
    // The UTC fields are now read as local time. With -1 the library works out whether daylight
    // saving applies; the 0 from `gmtime_r` could shift the hour in summer.
    clock.tm_isdst = -1;
    return wxDateTime(clock);
}

wxDateTime ReadOlderDate(const TScript& script)
{
    unsigned long long unix_time = 0;
    wxDateTime date;
    // The number has precedence; the written date is tried when it can't be converted.
    if (!script.ReadKeyValue("VERSION/unixtime").ToULongLong(&unix_time) &&
        date.ParseFormat(script.ReadKeyValue("VERSION/DateTime"), "%Y-%m-%d %H:%M:%S"))
        return date;
    return DateWithoutZone(unix_time);
}

/// Players whose statistics are cut off keep zeros.
bool ReadStatistics(TReplay& replay, DemoFile& file, const Header& header)
{
    if (header.stream_size < 0)
    {
        ReportError("Error : couldn't open the replay file " + replay.FileName);
        return false;
    }
    // With a header of 120 bytes, a script of 2000 and a stream of 50000, the first player's
    // record starts at 52120 and the second at 52140. The cast widens the sum before it can
    // overflow.
    int64_t offset = int64_t(header.header_size) + header.script_size + header.stream_size;
    // Records are matched to players by position, so `Users` must already be filled, in the order
    // of the file.
    for (TReplayPlayer& player : replay.Users)
    {
        const Statistics statistics = file.Read<Statistics>(offset).value_or(Statistics{});
        player.MousePixels = statistics.mouse_pixels;
        player.MouseClicks = statistics.mouse_clicks;
        player.KeyPresses = statistics.key_presses;
        player.NumCommands = statistics.commands;
        player.UnitCommands = statistics.unit_commands;
        offset += sizeof statistics;
    }
    return true;
}

bool ReadHeaderFromDemo2(TReplay& replay, DemoFile& file)
{
    const std::optional<Header> header = file.Read<Header>(0);
    // `ReadStoredScript` looks at the first byte and the header's size; the magic text is tested
    // here, before a field goes into the record.
    if (!header || TextIn(header->magic) != magic)
        return false;
    replay.OrvelVersion = ReplaceIgnoringCase(DecodeText(TextIn(header->version)), "orvel", "");
    replay.UnixTime = header->unix_time;
    replay.Date = DateWithoutZone(header->unix_time);
    replay.GameLength = header->game_length;
    replay.WallclockLength = header->wallclock_length;
    replay.MaxPlayers = header->max_players;
    replay.WinningTeam = header->winning_team;
    return ReadStatistics(replay, file, *header);
}
} // namespace

wxString ReplaysFolder()
{
    return ProgramFile("demos\\");
}

ReplayFiles FindReplayFiles(const wxString& folder)
{
    ReplayFiles files;
    std::error_code error;
    // With an error code instead of exceptions, a folder that can't be opened gives the end
    // iterator and thus an empty result.
    for (fs::directory_iterator entry(folder.utf8_string(), error), end; entry != end; entry.increment(error))
    {
        const wxString path = wxString::FromUTF8(entry->path().string());
        if (path.Lower().EndsWith(ReplayEnding) && entry->is_regular_file(error))
            files[path] = entry->last_write_time(error);
    }
    return files;
}

ReplayPtr ReadReplay(const wxString& path)
{
    DemoFile file(path);
    std::optional<StoredScript> stored = ReadStoredScript(file);
    if (!stored)
        return nullptr;

    const auto replay = std::make_shared<TReplay>();
    replay->FileName = wxFileNameFromPath(path);
    replay->FullFileName = path;
    replay->FileSize = file.Size();
    replay->Version = stored->layout;
    // The bytes are moved, not copied, so `stored` no longer holds the script after this.
    replay->ScriptBytes = std::move(stored->bytes);

    const TScript script = replay->Script();
    replay->Grade = ReadGradeFromScript(script);
    replay->MapName = script.ReadKeyValue("GAME/MAPNAME");
    replay->ModName = script.ReadKeyValue("GAME/GAMETYPE");
    replay->Settings = ReadReplaySettings(script);
    replay->DisabledUnits = script.ReadDisabledUnits();
    // The players have to come before the host's name and the statistics, which both go through
    // `Users`.
    if (!FillPlayersInReplay(*replay, script))
        return nullptr;
    replay->HostName = FindHostName(script, replay->Users);
    if (replay->Version == TReplay::HeadedLayout)
        return ReadHeaderFromDemo2(*replay, file) ? replay : nullptr;

    replay->OrvelVersion = script.ReadKeyValue("VERSION/GameVersion");
    replay->Date = ReadOlderDate(script);
    return replay;
}

std::vector<ReplayPtr> ReadReplays(const ReplayFiles& files, const std::stop_token& stop)
{
    std::vector<ReplayPtr> replays;
    for (const auto& [path, written] : files)
    {
        // Asked before each file: a stop lets the current one finish and keeps those already read.
        if (stop.stop_requested())
            break;
        if (ReplayPtr replay = ReadReplay(path))
            replays.push_back(std::move(replay));
    }
    return replays;
}

bool ReadScriptFromDemo(const wxString& path, wxString& script)
{
    return ReadScriptOfLayout(path, TReplay::OlderLayout, script);
}

bool ReadScriptFromDemo2(const wxString& path, wxString& script)
{
    return ReadScriptOfLayout(path, TReplay::HeadedLayout, script);
}

bool ChangeScriptInDemo(const wxString& path, const std::string& script)
{
    const std::optional<StoredScript> old = ReadStoredScript(path);
    std::optional<std::string> bytes = old ? ReadFileBytes(path) : std::nullopt;
    // The file was opened a second time for its bytes and may have become shorter since, so the
    // old script's range is tested again.
    if (!bytes || bytes->size() < old->offset + old->bytes.size() || script.size() > largest_script)
        return false;
    const auto size = static_cast<int32_t>(script.size());
    // The size goes in first, while the offsets still fit. If a script at 5 grows from 100 to 130
    // bytes, bytes 1 to 4 take 130 and what stood at 105 moves to 135.
    std::memcpy(bytes->data() + old->size_offset, &size, sizeof size);
    bytes->replace(old->offset, old->bytes.size(), script);

    std::error_code error;
    const fs::path file = path.utf8_string();
    // Time and permissions are read before the replacement, while the old file is still there to
    // ask.
    const fs::file_time_type written = fs::last_write_time(file, error);
    const fs::perms permissions = fs::status(file, error).permissions();
    if (error || !ReplaceFile(path, *bytes, static_cast<int>(permissions)))
        return false;
    // The newest recording has to stay that of the last game.
    fs::last_write_time(file, written, error);
    return true;
}

bool SaveComments(TReplay& replay, const std::vector<wxString>& lines, int grade)
{
    // The file's script, not the record's: since the list was read, another game may have got this name.
    const std::optional<StoredScript> old = ReadStoredScript(replay.FullFileName);
    const std::optional<std::string> script = old ? SaveCommentsToScript(old->bytes, lines, grade) : std::nullopt;
    if (!script || !ChangeScriptInDemo(replay.FullFileName, *script))
        return false;
    // Nothing but the script changes length, so going from 2000 to 2050 bytes adds 50 to the file.
    replay.FileSize += script->size() - old->bytes.size();
    replay.ScriptBytes = *script;
    replay.Grade = grade;
    return true;
}
