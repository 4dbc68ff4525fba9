#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Names of content reach the library from several programs and systems: "\" means the same as "/", and case makes no
/// difference.

std::string LowerCase(std::string_view text);
bool SameName(std::string_view a, std::string_view b);

/// "maps\Delta//item.lua" as "maps/Delta/item.lua". Nothing when the name would leave the folder that it starts from.
std::optional<std::string> RelativeName(std::string_view name);

/// Splits "maps/delta/item.lua" into "maps/delta" and "item.lua".
struct FolderAndFile
{
    std::string folder;
    std::string file;
};
FolderAndFile SplitName(const std::string& name);

/// Whether a file's name fits a pattern, in which "*" stands for any text.
bool FitsPattern(std::string_view file, std::string_view pattern);
