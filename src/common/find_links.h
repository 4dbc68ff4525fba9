#pragma once

#include <string_view>
#include <vector>

struct TextSpan
{
    size_t start;
    size_t length;

    bool operator==(const TextSpan&) const = default;
};

/// The links in a line of chat. Only what is safe to open with a click counts: a "file:" of a stranger doesn't.
std::vector<TextSpan> FindLinks(std::string_view text);
