/*
 * Compares, cleans and matches names as plain text, without looking at any file. Comparisons go
 * through SameName, which lowers both sides, while RelativeName and SplitName keep the case as
 * given. SplitName knows only "/", so a name with "\" has to go through RelativeName first.
 */
#include "names.h"

#include <algorithm>

std::string LowerCase(std::string_view text)
{
    std::string lower(text);
    // Only A to Z change, so the bytes of other letters in UTF-8 stay whole.
    for (char& character : lower)
        if (character >= 'A' && character <= 'Z')
            character += 'a' - 'A';
    return lower;
}

bool SameName(std::string_view a, std::string_view b)
{
    return a.size() == b.size() && LowerCase(a) == LowerCase(b);
}

std::optional<std::string> RelativeName(std::string_view name)
{
    std::string result;
    while (!name.empty())
    {
        const size_t end = std::min(name.find_first_of("/\\"), name.size());
        const std::string_view part = name.substr(0, end);
        // The last part has no separator behind it, and removing more than is left would be
        // undefined.
        name.remove_prefix(std::min(end + 1, name.size()));
        if (part == ".." || part.find(':') != part.npos || part.find('\0') != part.npos)
            return std::nullopt;
        if (part.empty() || part == ".")
            continue;
        if (!result.empty())
            result += '/';
        result += part;
    }
    return result;
}

FolderAndFile SplitName(const std::string& name)
{
    const size_t separator = name.rfind('/');
    if (separator == name.npos)
        return {"", name};
    return {name.substr(0, separator), name.substr(separator + 1)};
}

bool FitsPattern(std::string_view file, std::string_view pattern)
{
    const size_t star = pattern.find('*');
    if (star == pattern.npos)
        return SameName(file, pattern);
    if (!SameName(file.substr(0, star), pattern.substr(0, star)))
        return false;

    // The star takes one more character at each try: "ab.lua" fits "a*.lua" once it has taken the
    // "b".
    const std::string_view rest = pattern.substr(star + 1);
    for (size_t start = star; start <= file.size(); ++start)
        if (FitsPattern(file.substr(start), rest))
            return true;
    return false;
}
