#include "base/replace_file.h"

#include <wx/filefn.h>
#include <wx/log.h>

#include <filesystem>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace
{
bool WriteAll(int file, const std::string& content)
{
    for (size_t written = 0; written < content.size();)
    {
        const ssize_t count = write(file, content.data() + written, content.size() - written);
        if (count < 0 && errno != EINTR)
            return false;
        written += std::max<ssize_t>(count, 0);
    }
    // Without it, a power cut may leave the new name with nothing behind it.
    return fsync(file) == 0;
}

/// While it lives, no other thread or program replaces a file in the folder.
class FolderLock
{
public:
    explicit FolderLock(const std::filesystem::path& folder)
        : m_folder(open((folder / ".").c_str(), O_RDONLY | O_CLOEXEC))
    {
        flock(m_folder, LOCK_EX);
    }
    ~FolderLock()
    {
        // A child process that is just being started may hold the descriptor, too.
        flock(m_folder, LOCK_UN);
        close(m_folder);
    }

private:
    const int m_folder;
};
} // namespace

bool ReplaceFile(const wxString& path, const std::string& content, int permissions)
{
    // A link stays a link: what it points to is replaced.
    std::error_code not_there;
    const std::filesystem::path real = std::filesystem::canonical(path.utf8_string(), not_there);
    const std::string target = not_there ? path.utf8_string() : real.string();

    // Always the same name: what a killed program has left there goes with the next writing.
    const FolderLock lock(std::filesystem::path(target).parent_path());
    const std::string beside = target + ".unfinished";
    unlink(beside.c_str());
    const int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0)
    {
        wxLogSysError("can't write beside '%s'", path);
        return false;
    }
    const bool whole = WriteAll(file, content) && fchmod(file, permissions) == 0;
    const bool closed = close(file) == 0;
    if (whole && closed && rename(beside.c_str(), target.c_str()) == 0)
        return true;

    wxLogSysError("can't write '%s'", path);
    unlink(beside.c_str());
    return false;
}
