// The files of the loaded game

#include "moxwell/content/utility.h"

#include "base/safe_text.h"
#include "moxwell/content/garvik_library.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/report.h"
#include "moxwell/misc/text.h"

#include <climits>

namespace
{
/// The library has one listing at a time: it is read to its end at once.
std::vector<wxString> ReadListing(int search)
{
    std::vector<wxString> paths;
    char path[PATH_MAX] = {};
    // One byte less than the buffer has is offered, so its last zero stays and ends even the
    // longest path. Each call also returns the number for the next one, and 0 ends the listing.
    while ((search = garvik().FindFilesVFS(search, path, sizeof path - 1)) != 0)
        paths.push_back(LibraryText(path));
    return paths;
}
} // namespace

wxString VFSFileName(const wxString& path)
{
    // Without a separator, npos + 1 wraps to 0 and the whole path is the name. A path that ends in
    // one gives an empty name.
    return path.substr(path.find_last_of("/\\") + 1);
}

std::string ReadVFSBytes(const wxString& name)
{
    const int file = garvik().OpenFileVFS(name.utf8_str());
    if (file == 0)
        return {};
    // A negative size would turn into a huge length, so it counts as 0.
    std::string bytes(std::max(garvik().FileSizeVFS(file), 0), '\0');
    garvik().ReadFileVFS(file, bytes.data(), static_cast<int>(bytes.size()));
    garvik().CloseFileVFS(file);
    return bytes;
}

wxString ReadVFSFile(const wxString& name)
{
    return DecodeText(ReadVFSBytes(name));
}

std::vector<wxString> FindVFSFiles(const wxString& pattern)
{
    return ReadListing(garvik().InitFindVFS(pattern.utf8_str()));
}

std::vector<wxString> ListVFSFolders(const wxString& folder)
{
    return ReadListing(garvik().InitSubDirsVFS(folder.utf8_str(), "*", nullptr));
}

bool ExtractVFSDir(const wxString& folder, const wxString& local_folder)
{
    // Both listings are complete before the files are read and the subfolders open listings of
    // their own.
    const std::vector<wxString> folders = ListVFSFolders(folder);
    const std::vector<wxString> files = ReadListing(garvik().InitDirListVFS(folder.utf8_str(), "*", nullptr));
    if (folders.empty() && files.empty())
        return false;

    MakePath(local_folder);
    const auto local_path = [&](const wxString& path)
    { return FileBelow(local_folder, SafeFileName(VFSFileName(path))); };
    for (const wxString& file : files)
    {
        if (VFSFileName(file).empty())
            ReportError("Error: Empty VFS file name : " + file);
        else
            SaveFile(local_path(file), ReadVFSBytes(file));
    }
    // The last "/" has to go first, or the name would be empty: "scripts/ai/" becomes "scripts/ai"
    // and is stored under "ai". An empty subfolder leaves nothing on the disk.
    for (const wxString& subfolder : folders)
        if (const wxString path = subfolder.BeforeLast('/'); !VFSFileName(path).empty())
            ExtractVFSDir(subfolder, local_path(path));
    return true;
}
