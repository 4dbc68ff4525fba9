#pragma once

// The lines on their way to the script console.

#include <wx/string.h>

#include <functional>

/// Any thread may.
void ConsoleWrite(const wxString& line);

/// Empties the queue, and gives its lines, each ended by CR LF.
wxString TakeConsoleLines();

/// `notify` is called, on the writer's thread, when a line comes while none waits. An empty function ends that.
void WatchConsole(std::function<void()> notify);
