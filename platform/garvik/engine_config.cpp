/*
 * Reads and changes a text file of "key=value" lines. Get and Set both load all lines and look for
 * the first one with the key; Set then writes the lines to a second file and puts that in the
 * place of the first.
 */
#include "engine_config.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <vector>

#include <unistd.h>

namespace
{
// The '=' right after the key tells "Width=3" from "WidthMax=3". The length is tested first so
// that the index stays within the line.
bool HasKey(const std::string& line, const std::string& key)
{
    return line.size() > key.size() && line[key.size()] == '=' && line.starts_with(key);
}

std::vector<std::string> ReadLines(const std::filesystem::path& path)
{
    std::vector<std::string> lines;
    std::ifstream stream(path);
    for (std::string line; std::getline(stream, line);)
    {
        if (line.ends_with('\r'))
            line.pop_back();
        lines.push_back(line);
    }
    return lines;
}
} // namespace

std::optional<std::string> EngineConfig::Get(const std::string& key) const
{
    for (const std::string& line : ReadLines(m_path))
        if (HasKey(line, key))
            return line.substr(key.size() + 1);
    return std::nullopt;
}

void EngineConfig::Set(const std::string& key, const std::string& value) const
{
    // A '=' in the key would move the place where the value starts, and a line break would make
    // two entries. A value may hold '='.
    if (key.empty() || key.find_first_of("=\r\n") != key.npos || value.find_first_of("\r\n") != value.npos)
        throw std::runtime_error("the configuration can't hold \"" + key + "\" with this value");

    std::vector<std::string> lines = ReadLines(m_path);
    const auto found = std::ranges::find_if(lines, [&](const std::string& line) { return HasKey(line, key); });
    const std::string entry = key + "=" + value;
    if (found == lines.end())
        lines.push_back(entry);
    else
        *found = entry;

    const std::filesystem::path written = m_path.string() + "." + std::to_string(getpid()) + ".new";
    std::ofstream stream(written);
    for (const std::string& line : lines)
        stream << line << '\n';
    // Closing writes out what is still buffered, so a full disk shows in the test below, before
    // the old file is replaced.
    stream.close();
    if (!stream)
        throw std::runtime_error("can't write " + written.string());
    std::filesystem::rename(written, m_path);
}
