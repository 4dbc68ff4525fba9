#pragma once

#include <filesystem>
#include <optional>
#include <string>

/// The engine's configuration file: a line "key=value" for each entry. It is read anew each time, because several
/// programs change it.
class EngineConfig
{
public:
    explicit EngineConfig(std::filesystem::path path) : m_path(std::move(path)) {}

    const std::filesystem::path& GetPath() const { return m_path; }

    std::optional<std::string> Get(const std::string& key) const;
    /// Throws when the entry can't be stored.
    void Set(const std::string& key, const std::string& value) const;

private:
    std::filesystem::path m_path;
};
