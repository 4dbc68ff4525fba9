#pragma once

#include <wx/string.h>

#include <functional>

class BackgroundTask;

// The version host names the newest published version. Its text is handed on as it has come.

/// In place of a version, when the host can't be asked.
inline constexpr char no_version[] = "-1";

/// Asks while the player waits, and tells him of a failure.
wxString GetLatestVersion();

/// Asks in the background. A failure is only logged.
void RequestLatestVersion(BackgroundTask& task, const std::function<void(const wxString&)>& on_answer);
