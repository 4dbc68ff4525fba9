#pragma once

#include <optional>
#include <string>
#include <vector>

struct Arguments
{
    bool wantsVersion = false;
    std::optional<int> mostSeconds;
    std::optional<std::string> configFile;
    std::string file; ///< a start script or a replay
};

/// Throws for what the engine doesn't know.
Arguments ReadArguments(const std::vector<std::string>& words);
