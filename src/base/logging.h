#pragma once

#include <wx/log.h>

/// Sends all messages, down to traces, to standard output and nowhere else. Called before the first message:
/// wxWidgets' own log would open a box for each.
void InitializeLoggingTargets();

/// Logs a text as it is. For what comes by the thousand: wxWidgets' own calls work through a format first.
void LogText(wxLogLevel level, const wxString& text);
