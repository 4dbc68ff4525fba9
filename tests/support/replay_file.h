#pragma once

#include <cstdint>
#include <optional>
#include <string>

/// The file of a replay as a test wants it, lies included.
struct ReplayFile
{
    std::string script;
    uint64_t start_time = 1'242'594'249; ///< 2009-05-17 21:04:09 in Greenwich
    int32_t duration = 0;
    size_t game_bytes = 0; ///< what follows the script
    int32_t header_size = 120;
    std::optional<uint32_t> script_size = {};

    std::string Bytes() const
    {
        std::string bytes(120, '\0');
        const auto put = [&](size_t place, size_t width, uint64_t number)
        {
            for (size_t byte = 0; byte < width; ++byte)
                bytes[place + byte] = static_cast<char>(number >> 8 * byte);
        };
        put(20, 4, header_size);
        put(56, 8, start_time);
        put(64, 4, script_size.value_or(script.size()));
        put(72, 4, duration);
        return bytes + script + std::string(game_bytes, '\xff');
    }
};

/// The script of a game in which everybody plays against everybody: "Player0", "Player1"...
inline std::string ScriptOfGame(const std::string& map, const std::string& game, int players)
{
    std::string script =
        "[GAME]{MapName=" + map + ";GameType=" + game + ";NumPlayers=" + std::to_string(players) + ";\n";
    for (int player = 0; player < players; ++player)
    {
        const std::string n = std::to_string(player);
        script += "[PLAYER" + n + "]{Name=Player" + n + ";CountryCode=de;Spectator=0;Rank=1;Team=" + n + ";}\n" +
                  "[TEAM" + n + "]{TeamLeader=" + n + ";AllyTeam=" + n + ";RGBColor=1 0.5 0;Side=Moon;Handicap=0;" +
                  "StartPosX=100;StartPosY=200;}\n[ALLYTEAM" + n + "]{NumAllies=0;}\n";
    }
    return script + "}";
}
