#pragma once

#include <wx/string.h>

// How the small functions reach the main log without knowing its window.

/// For any thread, at any time: while there is no main window the line goes to the terminal.
void ReportError(const wxString& line);
/// Written only in debug mode. For the main thread.
void ReportDebug(const wxString& line);
