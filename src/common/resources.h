#pragma once

#include <span>
#include <string_view>

/// A file that is part of the program, by its path below the resources folder: "icons/bot.png".
std::span<const unsigned char> GetResource(std::string_view name);
