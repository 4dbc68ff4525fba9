/*
 * Finds, reads and replaces whole files, and copies, moves or deletes trees of folders. Relative
 * paths are resolved part by part against what is on disk, so the case of a name need not match.
 * Tree functions walk down recursively and join the results of single files into one bool. The
 * player's own files go through two shared tables: reading notes the bytes, and saving compares
 * with them, then remembers what failed.
 */
#include "moxwell/misc/files.h"

#include "base/read_file.h"
#include "base/replace_file.h"
#include "base/system_util.h"
#include "moxwell/misc/known_values.h"
#include "moxwell/misc/report.h"
#include "moxwell/misc/text.h"

#include <wx/filefn.h>
#include <wx/tokenzr.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <stdexcept>
#include <utility>

namespace fs = std::filesystem;

namespace
{
// Empty until a folder is named; ProgramFolder then falls back on the executable's.
wxString program_folder;

/// All that the folder holds; nothing when it can't be read.
std::vector<fs::path> ListFolder(const fs::path& folder)
{
    std::vector<fs::path> entries;
    std::error_code error;
    // The overloads with an error code don't throw. An error midway ends the loop, and what was
    // read before it is kept.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        entries.push_back(entry->path());
    return entries;
}

std::vector<fs::path> ListWithoutDotNames(const fs::path& folder)
{
    std::vector<fs::path> entries = ListFolder(folder);
    std::erase_if(entries, [](const fs::path& entry) { return entry.filename().native().starts_with('.'); });
    return entries;
}

/// A link is of the type "symlink", whatever it points to.
fs::file_type TypeOf(const fs::path& path)
{
    std::error_code ignored;
    return fs::symlink_status(path, ignored).type();
}

// The exact name wins over one in other case. When neither exists, the name comes back as asked
// for, so that a new file gets that spelling.
wxString SpellingOnDisk(const wxString& folder, const wxString& name)
{
    if (TypeOf((folder + name).utf8_string()) != fs::file_type::not_found)
        return name;
    for (const fs::path& entry : ListFolder(folder.utf8_string()))
    {
        const wxString spelling = wxString::FromUTF8(entry.filename().native());
        if (spelling.IsSameAs(name, false))
            return spelling;
    }
    return name;
}

// A folder must be empty before it can go, so its entries go first. Their results may be dropped:
// whatever stays inside, such as a name with a dot, makes the removal of the folder itself fail. A
// path that doesn't exist counts as deleted.
bool Delete(const fs::path& path)
{
    if (TypeOf(path) == fs::file_type::directory)
        std::ranges::for_each(ListWithoutDotNames(path), Delete);
    std::error_code error;
    fs::remove(path, error);
    return !error;
}

bool CopyOneFile(const fs::path& source, const fs::path& target)
{
    // By way of a new file: the old one may be running, and stays when the disk is full.
    const fs::path beside = target.native() + ".unfinished";
    std::error_code error;
    // A copy never overwrites an existing file here, so a rest from an interrupted run would make
    // it fail. The error of this removal doesn't matter, as the copy sets it anew.
    fs::remove(beside, error);
    if (fs::copy_file(source, beside, error))
        fs::rename(beside, target, error);
    if (error)
        Delete(beside);
    return !error;
}

// A rename can't cross file systems. Then the file is copied, and the source is deleted only after
// the copy has succeeded.
bool MoveOneFile(const fs::path& source, const fs::path& target)
{
    std::error_code error;
    fs::rename(source, target, error);
    return error == std::errc::cross_device_link ? CopyOneFile(source, target) && Delete(source) : !error;
}

// The destination is made before anything is listed, so empty folders arrive as well. Links and
// special files are left out without counting as a failure.
bool TransferTree(const fs::path& source, const fs::path& destination, decltype(CopyOneFile) transfer)
{
    std::error_code error;
    fs::create_directories(destination, error);
    if (error || !fs::is_directory(source, error))
        return false;
    // Joined with &= and not &&, which would skip the remaining entries after the first failure.
    bool is_complete = true;
    for (const fs::path& entry : ListWithoutDotNames(source))
    {
        const fs::path target = destination / entry.filename();
        if (TypeOf(entry) == fs::file_type::directory)
            is_complete &= TransferTree(entry, target, transfer);
        else if (TypeOf(entry) == fs::file_type::regular)
            is_complete &= transfer(entry, target);
    }
    return is_complete;
}

// For the main thread only.

KnownValues<std::string> own_files;
/// What could not be saved, by path.
std::map<wxString, std::optional<std::string>> unsaved_files;

void ReportUnwritable(const wxString& path)
{
    ReportError("Error: unable to write " + path);
}

std::string ReadTail(const wxString& path, std::streamoff length)
{
    std::ifstream file(path.utf8_string(), std::ios::binary | std::ios::ate);
    // The file is opened at its end, so its position is its size: 100 bytes with a limit of 65536
    // give 100. When it couldn't be opened the position is -1, which becomes 0, and the result is
    // empty.
    length = std::clamp<std::streamoff>(file.tellg(), 0, length);
    std::string bytes(length, '\0');
    file.seekg(-length, std::ios::end).read(bytes.data(), length);
    bytes.resize(file.gcount());
    return bytes;
}
} // namespace

const wxString& ProgramFolder()
{
    // Worked out once, at the first call, and only if no folder has been named by then.
    static const wxString of_executable = program_folder.empty() ? WithSeparator(GetExecutableFolder()) : wxString();
    return program_folder.empty() ? of_executable : program_folder;
}

void SetProgramFolder(const wxString& folder)
{
    program_folder = WithSeparator(folder);
}

wxString ProgramFile(const wxString& relative_path)
{
    return FileBelow(ProgramFolder(), relative_path);
}

wxString VarFile(const wxString& name)
{
    return ProgramFile("lobby/var/" + name);
}

wxString FileBelow(const wxString& folder, const wxString& relative_path)
{
    wxString path = folder;
    // Each part is looked up in the folder found so far, so the spelling of a parent is settled
    // before its children. Empty parts vanish: "a//b" is "a/b", and a separator at the beginning
    // doesn't leave the folder.
    for (const wxString& name : wxStringTokenize(relative_path, "\\/", wxTOKEN_STRTOK))
    {
        path = WithSeparator(path);
        path += SpellingOnDisk(path, name);
    }
    return relative_path.EndsWith("\\") || relative_path.EndsWith("/") ? WithSeparator(path) : path;
}

std::int64_t GetFileSize(const wxString& path)
{
    std::error_code error;
    const std::uintmax_t size = fs::file_size(path.utf8_string(), error);
    // The size alone can be had without the right to read, hence the second test.
    return error || !wxIsReadable(path) ? -1 : static_cast<std::int64_t>(size);
}

std::string ReadFile2(const wxString& path)
{
    return wxFileExists(path) ? ReadFileBytes(path).value_or("") : "";
}

wxString ReadTextFile(const wxString& path)
{
    const std::string bytes = ReadFile2(path);
    const std::string_view byte_order_mark = "\xEF\xBB\xBF";
    return DecodeText(std::string_view(bytes).substr(bytes.starts_with(byte_order_mark) ? byte_order_mark.size() : 0));
}

bool SaveFile(const wxString& path, const std::string& bytes)
{
    const bool is_saved = ReplaceFile(path, bytes);
    if (!is_saved)
        ReportUnwritable(path);
    return is_saved;
}

std::string ReadOwnFile(const wxString& path)
{
    std::string bytes = ReadFile2(path);
    // A missing file is noted as empty bytes.
    own_files.Note(path, bytes);
    return bytes;
}

bool SaveOwnFile(const wxString& path, const std::string& bytes)
{
    // Bytes that are known are written only when the file has gone. After a failure nothing is
    // noted, so the same bytes still count as changed and the next call tries again.
    const bool has_changed = own_files.HasChanged(path, bytes);
    if (!has_changed && wxFileExists(path))
        return true;
    if (ReplaceFile(path, bytes))
    {
        own_files.Note(path, bytes);
        unsaved_files.erase(path);
        return true;
    }
    // It is tried again each minute, and told once: a change for itself, files that are only missing together.
    const bool is_first = unsaved_files.empty();
    // The question above must come first, as this adds the path to the table. When "a" fails, it
    // is told; "a" again finds itself in the table and is silent; a changed "b" is told again.
    const bool is_tried_anew = std::exchange(unsaved_files[path], bytes) == bytes;
    if (is_first || (has_changed && !is_tried_anew))
        ReportUnwritable(path);
    return false;
}

wxString ReadLastLogFileLines(const wxString& path, int count)
{
    std::string tail = ReadTail(path, 64 * 1024);
    std::erase(tail, '\r');

    // What stands before the first line end is the file's first line, or a part of a line.
    std::vector<wxString> lines;
    // Goes from the end to the front, cutting off each line with its line end. "x\na\n\nb\n" gives
    // b, then a; the x has no line end before it and is never reached. Only lines that are kept
    // count towards the limit.
    for (std::size_t end; std::ssize(lines) < count && (end = tail.rfind('\n')) != std::string::npos; tail.resize(end))
    {
        const wxString line = DecodeText(std::string_view(tail).substr(end + 1));
        if (!line.empty() && !line.Lower().StartsWith("logging started"))
            lines.push_back(line);
    }
    std::ranges::reverse(lines);
    return JoinStringList(lines, "\n").Trim(false);
}

void MakePath(const wxString& folder)
{
    // This overload throws a filesystem_error, which is a std::runtime_error. A folder that exists
    // already is no error.
    fs::create_directories(folder.utf8_string());
}

bool DelTree(const wxString& folder)
{
    // With a separator at its end, a link would be followed.
    const fs::path path = folder.utf8_string();
    return Delete(path.has_filename() ? path : path.parent_path());
}

bool CopyTree(const wxString& source, const wxString& destination)
{
    return TransferTree(source.utf8_string(), destination.utf8_string(), CopyOneFile);
}

bool MoveTree(const wxString& source, const wxString& destination)
{
    return TransferTree(source.utf8_string(), destination.utf8_string(), MoveOneFile);
}
