#pragma once

#include <wx/log.h>

/// Sends all messages, down to traces, to standard output and nowhere else. Called before the first message:
/// the toolkit's own log would open a box for each.
void InitializeLoggingTargets();

/// Logs a text as it is. For what comes by the thousand: the toolkit's own calls work through a format first.
void LogText(wxLogLevel level, const wxString& text);
