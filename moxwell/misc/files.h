#pragma once

#include <wx/string.h>

#include <cstdint>
#include <string>

// The program's folder, whole files and trees of folders. All paths but that of `ProgramFile` are the system's own.

/// Ends with a separator. It is the executable's folder until the application names another, before any thread runs.
const wxString& ProgramFolder();
void SetProgramFolder(const wxString& folder);

/// The full path of "lobby\\var\\groups.ini", with either separator. Each part that exists is found whatever its case;
/// a separator at the end stays. Names from outside pass `SafeFileName` first.
wxString ProgramFile(const wxString& relative_path);
/// The same below "lobby/var", where the player's lists lie.
wxString VarFile(const wxString& name);
/// The same below any folder.
wxString FileBelow(const wxString& folder, const wxString& relative_path);

/// -1 when the file can't be read.
std::int64_t GetFileSize(const wxString& path);
/// All its bytes; none when it is missing or can't be read.
std::string ReadFile2(const wxString& path);
/// Its bytes as text, without a byte order mark.
wxString ReadTextFile(const wxString& path);
/// Writes the whole file or leaves the old one. A failure gives false and a line in the main log.
bool SaveFile(const wxString& path, const std::string& bytes);

// The same for what the player keeps: his groups, his lists. Two windows may have read the same file, and one that has
// changed nothing must not undo what the other has saved since: bytes that this program knows already aren't written.
std::string ReadOwnFile(const wxString& path);
bool SaveOwnFile(const wxString& path, const std::string& bytes);

/// The last lines of a chat log with "\n" between them: never its first line, empty ones or "Logging started".
wxString ReadLastLogFileLines(const wxString& path, int count);

/// Makes the folder and those above it. Throws `std::runtime_error` when it can't.
void MakePath(const wxString& folder);

// These three pass over names that begin with "." and follow no link. They go on after a failure, then give false.
bool DelTree(const wxString& folder);
bool CopyTree(const wxString& source, const wxString& destination);
/// The emptied folders stay.
bool MoveTree(const wxString& source, const wxString& destination);
