#pragma once

#include <wx/string.h>

#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <vector>

/// Starts the program `arguments[0]`, looked up in PATH when it has no folder, without a shell between.
/// Returns its process id, to be given to `WaitForProcess`; nothing, with the reason logged, when it can't be started.
std::optional<int> StartProcess(const std::vector<wxString>& arguments, const wxString& folder = "");

/// Waits until the program has ended and returns its exit code; 128 and the signal's number when a signal ended it.
int WaitForProcess(int id);
/// The same without waiting: nothing while the program runs.
std::optional<int> PollProcess(int id);

/// Starts a program that goes its own way, like a browser. False when it can't be started.
bool StartDetachedProcess(const std::vector<wxString>& arguments, const wxString& folder = "");

/// Runs a program and gives what it has printed; nothing when it can't be started. `meanwhile` is called every tenth
/// of a second while it waits. After the time limit the program is killed.
std::string ReadProcessOutput(const std::vector<wxString>& arguments, const wxString& folder,
                              std::chrono::seconds time_limit, const std::function<void()>& meanwhile);
