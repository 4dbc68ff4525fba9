#pragma once

#include "moxwell/preferences/preferences.h"

#include <functional>

// How the small functions reach the main log without knowing its window.

/// For any thread, at any time: while there is no main window the line goes to the terminal.
void ReportError(const wxString& line);
/// Written only in debug mode. For the main thread.
void ReportDebug(const wxString& line, int color = Colors.Info);

/// Set by the main window while there is one.
inline std::function<void(const wxString& line, int color, bool only_in_debug_mode)> WriteMainLog;
