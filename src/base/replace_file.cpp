#include "base/replace_file.h"

#include <wx/filefn.h>
#include <wx/log.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
bool HasContent(const std::string& path, const std::string& content)
{
    std::error_code missing;
    if (fs::file_size(path, missing) != content.size())
        return false;
    std::ifstream file(path, std::ios::binary);
    return std::equal(content.begin(), content.end(), std::istreambuf_iterator(file), {});
}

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
    explicit FolderLock(const fs::path& folder) : m_folder(open((folder / ".").c_str(), O_RDONLY | O_CLOEXEC))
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

bool ReplaceFile(const wxString& path, const std::string& content, std::optional<int> permissions)
{
    return ChangeFile(
        path, [&] { return content; }, permissions);
}

bool ChangeFile(const wxString& path, const std::function<std::optional<std::string>()>& change,
                std::optional<int> permissions)
{
    // A link stays a link: what it points to is replaced.
    std::error_code not_there;
    const fs::path real = fs::canonical(path.utf8_string(), not_there);
    const std::string target = not_there ? path.utf8_string() : real.string();

    const FolderLock lock(fs::path(target).parent_path());
    const std::optional<std::string> content = change();
    if (!content)
        return false;
    if (HasContent(target, *content) && (!permissions || chmod(target.c_str(), *permissions) == 0))
        return true;
    if (struct stat old; !permissions && stat(target.c_str(), &old) == 0)
        permissions = old.st_mode & 0777;

    // Always the same name: what a killed program has left there goes with the next writing.
    const std::string beside = target + ".unfinished";
    unlink(beside.c_str());
    const int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, permissions ? 0600 : 0666);
    if (file < 0)
    {
        wxLogSysError("can't write beside '%s'", path);
        return false;
    }
    const bool whole = WriteAll(file, *content) && (!permissions || fchmod(file, *permissions) == 0);
    const bool closed = close(file) == 0;
    if (whole && closed && rename(beside.c_str(), target.c_str()) == 0)
        return true;

    wxLogSysError("can't write '%s'", path);
    unlink(beside.c_str());
    return false;
}

bool KeepAs(const wxString& path, const wxString& second_name)
{
    const fs::path original = path.utf8_string();
    const fs::path second = second_name.utf8_string();
    std::error_code error;
    fs::remove(second, error);
    fs::create_hard_link(original, second, error);
    if (error) // A memory stick knows no links.
        fs::copy_file(original, second, error);
    if (error)
        wxLogError("can't keep '%s' as '%s': %s", path, second_name, error.message());
    return !error;
}

bool RenameOver(const wxString& from, const wxString& to)
{
    std::error_code error;
    fs::rename(from.utf8_string(), to.utf8_string(), error);
    if (error)
        wxLogError("can't rename '%s' to '%s': %s", from, to, error.message());
    return !error;
}
