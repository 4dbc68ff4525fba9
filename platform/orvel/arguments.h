#pragma once

#include <optional>
#include <string>
#include <vector>

struct Arguments
{
    bool wants_version = false;
    std::optional<int> most_seconds;
    std::optional<std::string> config_file;
    std::string file; ///< a start script or a replay
};

/// Throws for what the engine doesn't know.
Arguments ReadArguments(const std::vector<std::string>& words);
