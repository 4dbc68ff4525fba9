#include "base/replace_file.h"

#include <wx/filefn.h>
#include <wx/log.h>

#include <filesystem>

#include <fcntl.h>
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
} // namespace

bool ReplaceFile(const wxString& path, const std::string& content, int permissions)
{
    // A link stays a link: what it points to is replaced.
    std::error_code not_there;
    const std::filesystem::path real = std::filesystem::canonical(path.utf8_string(), not_there);
    const std::string target = not_there ? path.utf8_string() : real.string();

    std::string beside = target + ".XXXXXX";
    const int file = mkstemp(beside.data());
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
