#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <vector>

/// A recorded game as a test wants it. Everybody plays against everybody; names that begin with "spec" only watch.
struct Recording
{
    std::vector<std::string> players = {"Ann", "Bob"};
    std::string map = "Twin_Rivers.smf";
    std::string mod = "Iron Dawn 1.2";
    /// More lines of the section "GAME".
    std::string settings = "StartPosType=1;\n[modoptions]\n{\nStartMetal=1000;\nStartEnergy=1500.000000;\n"
                           "MaxUnits=500;\nGameMode=1;\n}\n";
    /// What follows that section.
    std::string appendix = {};
    std::string version = "Orvel 0.82.3";
    uint64_t start_time = 1'242'594'249; ///< 2009-05-17 21:04:09 in Greenwich
    int32_t seconds = 900;

    static constexpr int32_t header_size = 128;
    static constexpr int32_t stream_size = 40;

    std::string Script() const
    {
        std::string script = "// recorded\n[GAME]\n{\nMapname=" + map + ";\nGameType=" + mod +
                             ";\nHostIP=localhost;\nHostPort=8452;\nNumPlayers=2;\n" + settings;
        for (size_t index = 0; index < players.size(); ++index)
        {
            const std::string n = std::to_string(index);
            script += "[PLAYER" + n + "]\n{\nName=" + players[index] + ";\nCountryCode=de;\nRank=2;\n";
            if (players[index].starts_with("spec"))
                script += "Spectator=1;\n}\n";
            else
                script += "Spectator=0;\nTeam=" + n + ";\n}\n[TEAM" + n + "]\n{\nAllyTeam=" + n +
                          ";\nRGBColor=1 0.5 0;\nSide=Moon;\nHandicap=0;\n}\n";
        }
        return script + "}\n" + appendix;
    }

    /// The headed layout. Player N has the statistics 100 N + 1 to 100 N + 5, and the second team wins.
    std::string Bytes() const
    {
        const std::string script = Script();
        std::string bytes = "orvel demofile";
        bytes.resize(header_size);
        bytes.replace(24, version.size(), version);
        std::memcpy(&bytes[56], &start_time, sizeof start_time);
        for (const auto& [offset, number] : {std::pair(20, header_size),
                                             {64, int32_t(script.size())},
                                             {68, stream_size},
                                             {72, seconds},
                                             {76, 120},
                                             {80, 4},
                                             {112, 1},
                                             {124, 77}})
            Put(bytes, offset, number);
        bytes += script + std::string(stream_size, '\xff');
        for (size_t index = 0; index < 5 * players.size(); ++index)
            Put(bytes, bytes.size(), int32_t(index / 5 * 100 + index % 5 + 1));
        return bytes;
    }

    std::string OlderBytes() const
    {
        std::string bytes = "\1";
        Put(bytes, 1, int32_t(Script().size()));
        return bytes + Script() + std::string(stream_size, '\xff');
    }

    static void Put(std::string& bytes, size_t offset, int32_t number)
    {
        bytes.resize(std::max(bytes.size(), offset + sizeof number));
        std::memcpy(&bytes[offset], &number, sizeof number);
    }
};

/// The text with the first occurrence of something replaced. Throws when there is none.
inline std::string Changed(std::string text, const std::string& from, const std::string& to)
{
    return text.replace(text.find(from), from.size(), to);
}
