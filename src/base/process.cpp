#include "base/process.h"

#include <wx/log.h>

#include <cerrno>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
std::optional<int> GetExitCode(int id, int wait_options)
{
    int status = 0;
    pid_t ended;
    do
        ended = waitpid(id, &status, wait_options);
    while (ended < 0 && errno == EINTR);

    if (ended == 0)
        return std::nullopt;
    if (ended < 0)
        return -1;
    return WIFSIGNALED(status) ? 128 + WTERMSIG(status) : WEXITSTATUS(status);
}

std::optional<int> Spawn(const std::vector<wxString>& arguments, const wxString& folder, int output)
{
    std::vector<std::string> texts;
    for (const wxString& argument : arguments)
        texts.push_back(argument.utf8_string());
    std::vector<char*> pointers;
    for (std::string& text : texts)
        pointers.push_back(text.data());
    pointers.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    if (output != STDOUT_FILENO)
        posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
    // Otherwise the program would hold our connections open.
    posix_spawn_file_actions_addclosefrom_np(&actions, 3);
    if (!folder.empty())
        posix_spawn_file_actions_addchdir_np(&actions, folder.utf8_string().c_str());

    // We ignore broken pipes; other programs rely on them.
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    posix_spawnattr_setsigdefault(&attributes, &signals);
    // In a group of its own it survives a Ctrl+C that is meant for us.
    posix_spawnattr_setpgroup(&attributes, 0);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGDEF | POSIX_SPAWN_SETPGROUP);

    pid_t id = 0;
    const int error =
        texts.empty() ? ENOENT : posix_spawnp(&id, pointers[0], &actions, &attributes, pointers.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    if (error == 0)
        return id;
    wxLogWarning("can't start %s: %s", texts.empty() ? wxString() : arguments[0], std::strerror(error));
    return std::nullopt;
}

/// Appends what comes within a tenth of a second. False when nothing can come any more.
bool ReadSome(int descriptor, std::string& bytes)
{
    pollfd input{descriptor, POLLIN, 0};
    if (poll(&input, 1, 100) != 1)
        return true;
    char piece[1 << 16];
    const ssize_t count = read(descriptor, piece, sizeof piece);
    bytes.append(piece, std::max<ssize_t>(count, 0));
    return count > 0;
}
} // namespace

std::optional<int> StartProcess(const std::vector<wxString>& arguments, const wxString& folder)
{
    return Spawn(arguments, folder, STDOUT_FILENO);
}

int WaitForProcess(int id)
{
    return *GetExitCode(id, 0);
}

std::optional<int> PollProcess(int id)
{
    return GetExitCode(id, WNOHANG);
}

bool StartDetachedProcess(const std::vector<wxString>& arguments, const wxString& folder)
{
    // Those that have ended are cleared away by the next one: a thread that waited for them would outlive the program.
    static std::vector<int> started;
    std::erase_if(started, [](int id) { return PollProcess(id).has_value(); });

    const std::optional<int> id = StartProcess(arguments, folder);
    if (id)
        started.push_back(*id);
    return id.has_value();
}

std::string ReadProcessOutput(const std::vector<wxString>& arguments, const wxString& folder,
                              std::chrono::seconds time_limit, const std::function<void()>& meanwhile)
{
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0)
        return "";
    const auto [reading, writing] = ends;
    const std::optional<int> id = Spawn(arguments, folder, writing);
    close(writing);

    std::string output;
    const auto deadline = std::chrono::steady_clock::now() + time_limit;
    while (ReadSome(reading, output) && std::chrono::steady_clock::now() < deadline)
        meanwhile();
    close(reading);
    if (id)
    {
        // It has said all, or has had its time.
        kill(*id, SIGKILL);
        WaitForProcess(*id);
    }
    return output;
}
