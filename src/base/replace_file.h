#pragma once

#include <wx/string.h>

#include <functional>
#include <optional>
#include <string>

/// Writes the whole file, or leaves the old one as it was: after a crash and on a full disk, too. What the file holds
/// already isn't written again. Without permissions it keeps those it has, and a new one follows the umask.
/// Returns false, with the reason in the log, when it could not be written.
bool ReplaceFile(const wxString& path, const std::string& content, std::optional<int> permissions = std::nullopt);

/// The same for a file that other programs change, too: none does while `change` reads it and makes the new content.
/// When that gives nothing, the file stays.
bool ChangeFile(const wxString& path, const std::function<std::optional<std::string>()>& change,
                std::optional<int> permissions = std::nullopt);

/// Keeps the file under a second name, too, so that `path` may be replaced without ever being missing.
bool KeepAs(const wxString& path, const wxString& second_name);
/// In one step: `wxRenameFile` would fall back to copying.
bool RenameOver(const wxString& from, const wxString& to);
