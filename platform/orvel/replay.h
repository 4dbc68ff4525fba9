#pragma once

#include "script.h"

#include <ctime>
#include <filesystem>
#include <string>

struct Recording
{
    Section game; ///< the host's script
    std::string version;
    std::time_t start;
    int seconds;
    int winner; ///< ally team, -1: none
};

/// Writes the file of a finished game into a folder, and gives its path.
std::filesystem::path WriteReplay(const Recording& recording, const std::filesystem::path& folder);

/// The script of a replay. Throws when the file is none.
Section ReadReplay(const std::filesystem::path& path);
