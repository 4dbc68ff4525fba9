#include "base/copy_whole.h"

#include <wx/log.h>

#include <filesystem>

namespace fs = std::filesystem;

bool CopyWhole(const wxString& source, const wxString& target)
{
    const fs::path to = target.utf8_string();
    const fs::path unfinished = to.string() + ".unfinished";
    std::error_code error;
    fs::create_directories(to.parent_path(), error);
    if (fs::exists(to, error))
    {
        wxLogMessage("%s is there already", target);
        return false;
    }

    fs::remove_all(unfinished, error);
    // The player may keep it elsewhere, and his own link would lead nowhere from the other folder.
    const fs::path from = fs::canonical(source.utf8_string(), error);
    // A second name for the file takes neither time nor room, but a folder or another disk has to be copied.
    fs::create_hard_link(from, unfinished, error);
    if (error)
        fs::copy(from, unfinished, fs::copy_options::recursive, error);
    if (!error)
        fs::rename(unfinished, to, error);
    if (!error)
        return true;
    wxLogError("can't copy %s to %s: %s", source, target, error.message());
    fs::remove_all(unfinished, error);
    return false;
}
