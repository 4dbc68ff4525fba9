#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include <sys/types.h>

/// A folder with the engine, its content library, maps and games.
class EngineFolder
{
public:
    /// Throws when there is no content library in it.
    explicit EngineFolder(const std::filesystem::path& path);

    const std::filesystem::path& Path() const { return m_path; }

    /// 0 for what isn't installed.
    int MapHash(const std::string& name) const;
    int GameHash(const std::string& name) const;
    /// Empty when the game has no such side.
    std::string SideName(const std::string& game, int side) const;

private:
    const std::filesystem::path m_path;
    const std::unique_ptr<void, int (*)(void*)> m_library;
};

/// One game of the engine. It ends with this object at the latest.
class EngineRun
{
public:
    /// Writes the script into the folder under this name. Throws when that fails, or the engine can't be started.
    EngineRun(const EngineFolder& folder, const std::string& script_name, const std::string& script);
    ~EngineRun();
    EngineRun(const EngineRun&) = delete;

    bool IsOver();

private:
    pid_t m_process = 0; ///< 0 once it has ended
};
