/*
 * Uses the content library and the engine of one folder. `EngineFolder` loads the folder's
 * garvik.so and finds the functions by name through the `GARVIK` macro. `EngineRun` writes a start
 * script there, starts the engine on it and follows the process by its id until it has ended.
 */
#include "lobbyd/engine_folder.h"

#include "garvik/garvik.h"

#include <csignal>
#include <fstream>
#include <system_error>

#include <dlfcn.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

// The library reads the folder that it lies in, so the one that a program is linked with won't do.
#define GARVIK(name) reinterpret_cast<decltype(&Garvik::name)>(dlsym(m_library.get(), #name))

// `m_library` is loaded by way of `m_path`, so `m_path` must stay declared first.
EngineFolder::EngineFolder(const std::filesystem::path& path)
    : m_path(absolute(path)), m_library(dlopen((m_path / "garvik.so").c_str(), RTLD_NOW), dlclose)
{
    if (!m_library)
        throw std::runtime_error(dlerror());
    GARVIK(Init)(1, 1);
}

int EngineFolder::MapHash(const std::string& name) const
{
    return static_cast<int>(GARVIK(GetMapChecksumFromName)(name.c_str()));
}

int EngineFolder::GameHash(const std::string& name) const
{
    return static_cast<int>(GARVIK(GetPrimaryModChecksumFromName)(name.c_str()));
}

std::string EngineFolder::SideName(const std::string& game, int side) const
{
    // From the inside out: name to index, index to archive, and the archive is added before its
    // side is asked for.
    GARVIK(AddAllArchives)(GARVIK(GetPrimaryModArchive)(GARVIK(GetPrimaryModIndex)(game.c_str())));
    return GARVIK(GetSideName)(side);
}

EngineRun::EngineRun(const EngineFolder& folder, const std::string& script_name, const std::string& script)
{
    // The flush reveals a failed write, and the temporary stream is closed before the engine
    // starts.
    if (!(std::ofstream(folder.Path() / script_name) << script << std::flush))
        throw std::runtime_error("can't write " + script_name);

    std::string program = folder.Path() / "orvel.exe";
    std::string argument = script_name;
    char* const arguments[] = {program.data(), argument.data(), nullptr};

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // The engine starts in the folder, so the bare script name is enough as its argument.
    posix_spawn_file_actions_addchdir_np(&actions, folder.Path().c_str());
    // Leaves the engine the three standard streams, but none of the server's other open files and
    // connections.
    posix_spawn_file_actions_addclosefrom_np(&actions, 3);
    // Returns the error number itself and doesn't set errno.
    const int error = posix_spawn(&m_process, program.c_str(), &actions, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&actions);
    if (error != 0)
        throw std::system_error(error, std::generic_category(), program);
}

EngineRun::~EngineRun()
{
    // Needed before the signal: with a process id of 0, `kill` would hit the server's own process
    // group.
    if (IsOver())
        return;
    kill(m_process, SIGTERM);
    // Blocks until the engine has ended, so no zombie is left.
    waitpid(m_process, nullptr, 0);
}

bool EngineRun::IsOver()
{
    // With `WNOHANG` the result is 0 while the engine runs. Its id, or -1 for an error, counts as
    // ended. Once 0 is stored `waitpid` isn't called again, as an id of 0 would stand for other
    // children.
    if (m_process != 0 && waitpid(m_process, nullptr, WNOHANG) != 0)
        m_process = 0;
    return m_process == 0;
}
