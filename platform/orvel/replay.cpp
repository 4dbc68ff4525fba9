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
constexpr char magic[16] = "orvel demofile";

/// All numbers are little-endian, as this machine's.
struct Header
{
    char magic[16] = {};
    std::int32_t format = 1;
    std::int32_t headerSize = 120;
    char version[16] = {};
    char gameId[16] = {};
    std::uint64_t startTime = 0;
    std::int32_t scriptSize = 0;
    std::int32_t streamSize = 0;
    std::int32_t gameSeconds = 0;
    std::int32_t wallClockSeconds = 0;
    std::int32_t playerCount = 0;
    char unused[28] = {};
    std::int32_t winner = -1;
    std::int32_t reserved = 0;
};
static_assert(sizeof(Header) == 120 && offsetof(Header, startTime) == 56 && offsetof(Header, winner) == 112);

/// Follows the script for each player.
struct PlayerStatistics
{
    std::int32_t mousePixels = 0;
    std::int32_t mouseClicks = 0;
    std::int32_t keyPresses = 0;
    std::int32_t commands = 0;
    std::int32_t unitCommands = 0;
};

/// Readers of replays count players from 0 and stop at the first gap: players come first, then AIs, without gaps.
Section Renumber(Section game)
{
    std::map<int, int> new_numbers;
    const std::vector<Section::Numbered> players = game.FindNumbered("PLAYER");
    for (const char* prefix : {"PLAYER", "AI"})
        for (const Section::Numbered& member : game.FindNumbered(prefix))
        {
            const int next = static_cast<int>(new_numbers.size());
            new_numbers[member.number] = next;
        }

    Section result = game;
    const auto rename = [&](const std::string& prefix)
    {
        for (const auto& [number, section] : game.FindNumbered(prefix))
            result.sections[section - game.sections.data()].name = prefix + std::to_string(new_numbers[number]);
    };
    rename("PLAYER");
    rename("AI");
    for (Section& section : result.sections)
        for (const char* reference : {"TeamLeader", "Host"})
            if (section.Find(reference))
                section.Set(reference, std::to_string(new_numbers[section.Number(reference)]));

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
    recording.version.copy(header.version, sizeof header.version - 1);
    header.startTime = static_cast<std::uint64_t>(recording.start);
    header.scriptSize = static_cast<std::int32_t>(script.size());
    header.gameSeconds = header.wallClockSeconds = recording.seconds;
    header.playerCount = game.Number("NumPlayers");
    header.winner = recording.winner;

    std::filesystem::create_directories(folder);
    const std::filesystem::path path = folder / GetFileName(recording);
    const std::filesystem::path written = path.string() + "." + std::to_string(getpid()) + ".new";
    std::ofstream stream(written, std::ios::binary);
    WriteRecord(stream, header);
    stream << script;
    for (int i = 0; i < header.playerCount; ++i)
        WriteRecord(stream, PlayerStatistics());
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
    if (bytes.size() < sizeof header || std::memcmp(bytes.data(), magic, sizeof magic) != 0)
        throw std::runtime_error("this is no replay");
    std::memcpy(&header, bytes.data(), sizeof header);
    const size_t start = static_cast<std::uint32_t>(header.headerSize);
    const size_t size = static_cast<std::uint32_t>(header.scriptSize);
    if (start + size > bytes.size())
        throw std::runtime_error("the replay is cut off");
    return ReadScript(bytes.substr(start, size));
}
