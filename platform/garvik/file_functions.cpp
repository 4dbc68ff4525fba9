// Files of the data folder and of the archives that were added; files of a single archive

#include "call.h"
#include "names.h"

#include <algorithm>
#include <cstring>

namespace fs = std::filesystem;

namespace
{
/// A caller's name as one that starts from a data folder. Full names are fine within one.
std::string GetName(const std::string& text)
{
    // A view into the text, from which the data folder is cut off: with the folder "/data",
    // "/data/maps/a.smf" leaves "/maps/a.smf" for RelativeName.
    std::string_view name = text;
    if (text.starts_with('/'))
    {
        // Kept in a variable because the iterator below points into it. The "/" added to each
        // folder keeps "/data2/a" from passing as something within "/data".
        const std::vector<fs::path> roots = library.GetRoots();
        const auto root =
            std::ranges::find_if(roots, [&](const fs::path& r) { return text.starts_with(r.string() + "/"); });
        if (root == roots.end())
            throw std::runtime_error("this is outside the data folder");
        name.remove_prefix(root->string().size());
    }
    const std::optional<std::string> relative = RelativeName(name);
    if (!relative)
        throw std::runtime_error("this is outside the data folder");
    return *relative;
}

/// Where a name lies below a folder, in whichever case it's written there.
std::optional<fs::path> FindOnDisk(fs::path place, const std::string& name)
{
    // Goes down one part at a time. A part that exists as written is taken at once; only otherwise
    // is the folder listed for a name that differs in case. An empty name has no parts and gives
    // the folder itself, which is how a search in the topmost folder works.
    for (const fs::path& part : fs::path(name))
    {
        std::error_code error;
        if (!fs::exists(place / part, error))
        {
            // With the error code, a place that can't be listed gives an empty listing instead of
            // an exception, so the result is nothing.
            const fs::directory_iterator entries(place, error);
            const auto found = std::find_if(begin(entries), end(entries),
                                            [&](const fs::directory_entry& entry)
                                            { return SameName(entry.path().filename().string(), part.string()); });
            if (found == end(entries))
                return std::nullopt;
            place = found->path();
        }
        else
            place /= part;
    }
    return place;
}

// Keeps the whole content in memory under a new number, so later changes on the disk don't reach a
// file that is open. The first number is 1, which leaves 0 to mean that nothing was found.
// Archives take their numbers from the same counter, so a file and an archive never share one.
int OpenContent(std::string content)
{
    library.open_files[++library.last_handle] = {std::move(content)};
    return library.last_handle;
}

// The disk goes before the archives, and the data folder before the library's own. Among the
// archives the last added wins, because added_items has it in front. Gives 0 when none has the
// file.
int OpenByName(const std::string& name)
{
    for (const fs::path& root : library.GetRoots())
        if (const std::optional<fs::path> path = FindOnDisk(root, name); path && fs::is_regular_file(*path))
            return OpenContent(ReadWholeFile(*path));
    for (const Item* item : library.added_items)
        if (std::optional<std::string> content = item->GetArchive().ReadFile(name))
            return OpenContent(std::move(*content));
    return 0;
}

template <typename Thing>
Thing& FindOpen(std::map<int, Thing>& things, int handle)
{
    const auto found = things.find(handle);
    if (found == things.end())
        throw std::runtime_error("nothing is open under this number");
    return found->second;
}

// FindOpen is called for its exception: erase alone would pass over an unknown number in silence.
template <typename Thing>
void Close(std::map<int, Thing>& things, int handle)
{
    FindOpen(things, handle);
    things.erase(handle);
}

// Copies from the file's position and moves it on. Ten bytes read in steps of four give 4, 4, 2
// and then 0. A negative size counts as 0, as it would otherwise turn into a huge unsigned length
// and copy all that is left.
int Read(int handle, void* data, int size)
{
    OpenFile& file = FindOpen(library.open_files, handle);
    const size_t length = file.content.copy(static_cast<char*>(data), std::max(size, 0), file.position);
    file.position += length;
    return static_cast<int>(length);
}

int GetSize(int handle)
{
    return static_cast<int>(FindOpen(library.open_files, handle).content.size());
}

// Cuts a name that is too long and ends it in a NUL in any case: "river.zip" with a size of 6
// becomes "river". The count that copy returns is the index for the NUL. Without room for even
// that, nothing is written.
void CopyName(const std::string& name, char* out, int size)
{
    if (size > 0)
        out[name.copy(out, size - 1)] = '\0';
}

enum class Wanted
{
    Files,
    Folders
};

/// Searches one folder, on the disk and in the added archives. What lies on the disk is found with its full name: it
/// can then be opened from any working folder.
int StartSearch(const std::string& folder, const std::string& pattern, Wanted wanted)
{
    std::vector<std::string> names;
    // Puts the full name together again once the last part fits the pattern. A folder gets a "/"
    // at its end: "maps" and "delta" give "maps/delta/".
    const auto add = [&](const std::string& place, const std::string& name)
    {
        if (FitsPattern(name, pattern))
            names.push_back((place.empty() ? "" : place + "/") + name + (wanted == Wanted::Folders ? "/" : ""));
    };

    for (const fs::path& root : library.GetRoots())
    {
        std::error_code error;
        // A root without this folder adds nothing, and one that can't be listed counts as empty.
        if (const std::optional<fs::path> place = FindOnDisk(root, folder))
            for (const fs::directory_entry& entry : fs::directory_iterator(*place, error))
                if (entry.is_directory() == (wanted == Wanted::Folders))
                    add(place->string(), entry.path().filename().string());
    }

    // Where the part below the folder begins: 5 for "maps", because of the "/" after it, and 0 for
    // the topmost folder.
    const size_t start = folder.empty() ? 0 : folder.size() + 1;
    for (const Item* item : library.added_items)
        for (const ItemArchive::File& file : item->GetArchive().ListFiles())
        {
            if (file.name.size() <= start || !SameName(file.name.substr(0, start), folder.empty() ? "" : folder + "/"))
                continue;
            // Archives list only files, so folders are seen by the "/" that follows them. In
            // "maps/delta/a.smf" it stands at 10, and the five characters from 5 on give the
            // folder "delta". With no further "/", the name is a file directly in the folder and
            // is taken to its end.
            const size_t separator = file.name.find('/', start);
            if ((separator != file.name.npos) == (wanted == Wanted::Folders))
                add(file.name.substr(0, start ? start - 1 : 0), file.name.substr(start, separator - start));
        }

    // A folder comes up once for each file in it, and a file can lie in several places. Sorting
    // brings equal names together, which unique needs.
    std::ranges::sort(names);
    names.erase(std::unique(names.begin(), names.end()), names.end());
    // Numbers go on behind the old search. If that had three names from 1 on, it used 1 to 3 for
    // them and 4 for its end, so the new one starts at 5.
    library.search = {std::move(names), library.search.first + Count(library.search.names) + 1};
    return library.search.first;
}

// The number stands for the name to give next, and the result is the number for the call after
// that. Behind the last name it gives 0. A number from an earlier search lies below first, so its
// index is negative.
int FindNext(int search, char* name, int size)
{
    const int index = search - library.search.first;
    if (index == Count(library.search.names))
        return 0;
    CopyName(ElementAt(library.search.names, index), name, size);
    return search + 1;
}
} // namespace

// Folder and pattern come as one text here, so all of it goes through GetName before it is split.
// The two functions below get them apart and leave the pattern as it is.
int Garvik::InitFindVFS(const char* pattern)
{
    const auto search = [&]
    {
        const auto [folder, file] = SplitName(GetName(TextOrEmpty(pattern)));
        return StartSearch(folder, file, Wanted::Files);
    };
    return Call({__func__, pattern}, search);
}

int Garvik::InitDirListVFS(const char* folder, const char* pattern, const char* modes)
{
    const auto search = [&] { return StartSearch(GetName(TextOrEmpty(folder)), TextOrEmpty(pattern), Wanted::Files); };
    return Call({__func__, folder, pattern, modes}, search);
}

int Garvik::InitSubDirsVFS(const char* folder, const char* pattern, const char* modes)
{
    const auto search = [&]
    { return StartSearch(GetName(TextOrEmpty(folder)), TextOrEmpty(pattern), Wanted::Folders); };
    return Call({__func__, folder, pattern, modes}, search);
}

// The buffer isn't among the values for Call, since it is there to be filled.
int Garvik::FindFilesVFS(int search, char* name, int size)
{
    return Call({__func__, search}, [&] { return FindNext(search, name, size); });
}

int Garvik::OpenFileVFS(const char* name)
{
    return Call({__func__, name}, [&] { return OpenByName(GetName(TextOrEmpty(name))); });
}

int Garvik::FileSizeVFS(int file)
{
    return Call({__func__, file}, [&] { return GetSize(file); });
}

int Garvik::ReadFileVFS(int file, void* data, int size)
{
    return Call({__func__, file, size}, [&] { return Read(file, data, size); });
}

void Garvik::CloseFileVFS(int file)
{
    Call({__func__, file}, [&] { Close(library.open_files, file); });
}

// Also adds what the archive needs, and what that needs in turn; AddArchive takes the one archive
// alone. Either way a game named here becomes the prepared one.
void Garvik::AddAllArchives(const char* archive)
{
    Call({__func__, archive}, [&] { library.AddArchive(TextOrEmpty(archive), true); });
}

void Garvik::AddArchive(const char* archive)
{
    Call({__func__, archive}, [&] { library.AddArchive(TextOrEmpty(archive), false); });
}

unsigned int Garvik::GetArchiveChecksum(const char* archive)
{
    return Call({__func__, archive}, [&] { return library.GetItem(TextOrEmpty(archive)).GetChecksum(); });
}

// Gives the folder that the archive's name starts from, not the archive: "/data/" for
// "maps/river.zip" in "/data".
const char* Garvik::GetArchivePath(const char* archive)
{
    return Call({__func__, archive}, [&] { return library.GetItem(TextOrEmpty(archive)).root.string() + "/"; });
}

// The list of files is read once and kept, so FindFilesArchive needn't go through the archive for
// each entry. Both are held apart from the installed items and outlast a new Scan.
int Garvik::OpenArchive(const char* name)
{
    const auto open = [&]
    {
        const ItemArchive archive = library.GetItem(TextOrEmpty(name)).GetArchive();
        library.open_archives.insert({++library.last_handle, {archive, archive.ListFiles()}});
        return library.last_handle;
    };
    return Call({__func__, name}, open);
}

void Garvik::CloseArchive(int archive)
{
    Call({__func__, archive}, [&] { Close(library.open_archives, archive); });
}

// Entries count from 0, and a result of 0 tells that there are no more. On the way in, size holds
// the room in name; on the way out, the size of the file. The caller has to set it again before
// each call, and the name must be copied before it is overwritten.
int Garvik::FindFilesArchive(int archive, int entry, char* name, int* size)
{
    const auto find = [&]
    {
        const std::vector<ItemArchive::File>& files = FindOpen(library.open_archives, archive).files;
        if (entry < 0 || entry >= Count(files))
            return 0;
        CopyName(files[entry].name, name, *size);
        *size = static_cast<int>(files[entry].size);
        return 1;
    };
    return Call({__func__, archive, entry}, find);
}

// The content goes among the same open files as those of OpenFileVFS. It therefore stays open when
// the archive is closed and needs a close of its own.
int Garvik::OpenArchiveFile(int archive, const char* name)
{
    const auto open = [&]
    {
        const std::string file = RelativeName(TextOrEmpty(name)).value_or("");
        std::optional<std::string> content = FindOpen(library.open_archives, archive).archive.ReadFile(file);
        return content ? OpenContent(std::move(*content)) : 0;
    };
    return Call({__func__, archive, name}, open);
}

// The number of the file is enough to find it, as all open files share one map.
int Garvik::ReadArchiveFile(int archive, int file, void* data, int size)
{
    return Call({__func__, archive, file, size}, [&] { return Read(file, data, size); });
}

void Garvik::CloseArchiveFile(int archive, int file)
{
    Call({__func__, archive, file}, [&] { Close(library.open_files, file); });
}

int Garvik::SizeArchiveFile(int archive, int file)
{
    return Call({__func__, archive, file}, [&] { return GetSize(file); });
}
