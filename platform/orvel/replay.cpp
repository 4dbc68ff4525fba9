/*
 * Turns a finished game into a replay file and gets the script back out of one. The file is a
 * fixed header, the script's text and one statistics record per player; header and records are
 * written as they lie in memory. The script is renumbered first, and the player count in the
 * header, which also sets the number of records, comes from the renumbered one. Reading needs just
 * the header and the script, and finds the script by the sizes in the header.
 */
#include "replay.h"

#include <cstdint>
#include <cstring>
#include <fstream>
#include <iterator>
#include <map>
#include <stdexcept>

#include <unistd.h>

namespace
{
// The 14 characters are followed by two zero bytes, and ReadReplay compares all 16.
constexpr char magic[16] = "orvel demofile";

/// All numbers are little-endian, as this machine's.
struct Header
{
    char magic[16] = {};
    std::int32_t format = 1;
    std::int32_t header_size = 120;
    char version[16] = {};
    char game_id[16] = {};
    std::uint64_t start_time = 0;
    std::int32_t script_size = 0;
    std::int32_t stream_size = 0;
    std::int32_t game_seconds = 0;
    std::int32_t wall_clock_seconds = 0;
    std::int32_t player_count = 0;
    char unused[28] = {};
    std::int32_t winner = -1;
    std::int32_t reserved = 0;
};
// The struct's layout is the file format, so a moved field or padding would change it. The fields
// before start_time take 16 + 4 + 4 + 16 + 16 = 56 bytes, a multiple of 8, so no padding arises
// there.
static_assert(sizeof(Header) == 120 && offsetof(Header, start_time) == 56 && offsetof(Header, winner) == 112);

/// Follows the script for each player, spectators included.
struct PlayerStatistics
{
    std::int32_t mouse_pixels = 0;
    std::int32_t mouse_clicks = 0;
    std::int32_t key_presses = 0;
    std::int32_t commands = 0;
    std::int32_t unit_commands = 0;
};

/// Made up: the later a player stands in the script, the busier he was.
PlayerStatistics InventStatistics(int player, int seconds)
{
    // Player 1 in a game of 60 seconds gets an effort of 120: 18,000 pixels, 120 clicks, 60 key
    // presses, 40 commands and 240 unit commands.
    const int effort = (player + 1) * seconds;
    return {.mouse_pixels = 150 * effort,
            .mouse_clicks = effort,
            .key_presses = effort / 2,
            .commands = (effort + 2) / 3,
            .unit_commands = (player + 1) * effort};
}

/// Readers of replays count players from 0 and stop at the first gap: players come first, then AIs, without gaps.
Section Renumber(Section game)
{
    // Maps old numbers to new ones. PLAYER0, PLAYER2 and AI5 become PLAYER0, PLAYER1 and AI2.
    std::map<int, int> new_numbers;
    const std::vector<Section::Numbered> players = game.FindNumbered("PLAYER");
    for (const char* prefix : {"PLAYER", "AI"})
        for (const Section::Numbered& member : game.FindNumbered(prefix))
        {
            // Read before the subscript below adds an entry, so the first member gets 0.
            const int next = static_cast<int>(new_numbers.size());
            new_numbers[member.number] = next;
        }

    Section result = game;
    const auto rename = [&](const std::string& prefix)
    {
        // The search goes through the unchanged game while the names change in the copy, so a
        // section that has just been renamed isn't found again under its new number. Both lists
        // have the same order, so the distance of the pointer from the start of the one is the
        // index in the other.
        for (const auto& [number, section] : game.FindNumbered(prefix))
            result.sections[section - game.sections.data()].name = prefix + std::to_string(new_numbers[number]);
    };
    rename("PLAYER");
    rename("AI");
    // These entries hold the numbers of players and would point at the wrong ones after the
    // renaming. CheckScript has made sure that a team's TeamLeader and an AI's Host exist.
    for (Section& section : result.sections)
        for (const char* reference : {"TeamLeader", "Host"})
            if (section.Find(reference))
                section.Set(reference, std::to_string(new_numbers[section.Number(reference)]));

    // NumPlayers leaves the AIs out, NumUsers counts them in.
    result.Set("NumPlayers", std::to_string(players.size()));
    result.Set("NumUsers", std::to_string(new_numbers.size()));
    return result;
}

std::string GetFileName(const Recording& recording)
{
    char time[32];
    std::strftime(time, sizeof time, "%Y-%m-%d_%H-%M-%S", std::localtime(&recording.start));
    const std::string map = std::filesystem::path(recording.game.Text("Mapname")).stem();
    return std::string(time) + "_" + map + "_" + recording.version + ".sdf";
}

template <typename Record>
void WriteRecord(std::ostream& stream, const Record& record)
{
    stream.write(reinterpret_cast<const char*>(&record), sizeof record);
}
} // namespace

std::filesystem::path WriteReplay(const Recording& recording, const std::filesystem::path& folder)
{
    Section game = Renumber(recording.game);
    game.Set("GameVersion", recording.version);
    const std::string script = WriteScript(game);

    Header header;
    std::memcpy(header.magic, magic, sizeof magic);
    // One byte less than the field, so a version longer than 15 characters is cut and a zero byte
    // still ends it.
    recording.version.copy(header.version, sizeof header.version - 1);
    header.start_time = static_cast<std::uint64_t>(recording.start);
    header.script_size = static_cast<std::int32_t>(script.size());
    header.game_seconds = header.wall_clock_seconds = recording.seconds;
    header.player_count = game.Number("NumPlayers");
    header.winner = recording.winner;

    std::filesystem::create_directories(folder);
    const std::filesystem::path path = folder / GetFileName(recording);
    // The file gets its final name when it is complete, so nobody who looks for replays finds half
    // of one. The process number keeps engines that write at the same time apart.
    const std::filesystem::path written = path.string() + "." + std::to_string(getpid()) + ".new";
    std::ofstream stream(written, std::ios::binary);
    WriteRecord(stream, header);
    stream << script;
    for (int i = 0; i < header.player_count; ++i)
        WriteRecord(stream, InventStatistics(i, recording.seconds));
    // Closing flushes the buffer, so the check below also notices a write that fails this late.
    stream.close();
    if (!stream)
        throw std::runtime_error("can't write " + written.string());
    std::filesystem::rename(written, path);
    return path;
}

Section ReadReplay(const std::filesystem::path& path)
{
    std::ifstream stream(path, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(stream), {}};
    Header header;
    // The size is checked first, since memcmp would otherwise read past a short file. A file that
    // can't be opened gives no bytes and ends here too.
    if (bytes.size() < sizeof header || std::memcmp(bytes.data(), magic, sizeof magic) != 0)
        throw std::runtime_error("this is no replay");
    std::memcpy(&header, bytes.data(), sizeof header);
    // Through the unsigned type a negative size becomes a huge one, which the check below refuses.
    const size_t start = static_cast<std::uint32_t>(header.header_size);
    const size_t size = static_cast<std::uint32_t>(header.script_size);
    if (start + size > bytes.size())
        throw std::runtime_error("the replay is cut off");
    return ReadScript(bytes.substr(start, size));
}
