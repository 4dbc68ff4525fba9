#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <utility>
#include <vector>

/// A section of a start script: entries, and more sections. Names are found without regard to case; of two with the
/// same name the first counts.
struct Section
{
    std::string name;
    std::vector<std::pair<std::string, std::string>> entries;
    std::vector<Section> sections;

    const std::string* Find(const std::string& key) const;
    const Section* FindSection(const std::string& name) const;

    /// The whole number of an entry. Without the entry the fallback; without that, or with anything else, it throws.
    int Number(const std::string& key, std::optional<int> fallback = {}) const;
    std::string Text(const std::string& key) const;

    void Set(const std::string& key, const std::string& value);

    /// The sections whose names are the prefix and a number, in the order of the numbers: PLAYER0, PLAYER2.
    struct Numbered
    {
        int number;
        const Section* section;
    };
    std::vector<Numbered> FindNumbered(const std::string& prefix) const;
};

/// The section GAME of a script's text. What is wrong throws, with its line.
Section ReadScript(const std::string& text);
std::string WriteScript(const Section& game);

bool SameName(const std::string& a, const std::string& b);

/// The number that a text is, if it's nothing else.
template <typename Number, typename... Format>
std::optional<Number> ReadNumber(const std::string& text, Format... format)
{
    Number number{};
    const char* end = text.data() + text.size();
    const std::from_chars_result result = std::from_chars(text.data(), end, number, format...);
    return !text.empty() && result.ptr == end && result.ec == std::errc() ? std::optional(number) : std::nullopt;
}
