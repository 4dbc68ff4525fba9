#pragma once

#include <wx/string.h>

#include <functional>
#include <stop_token>

/// Does work that waits for the network on a thread of its own, and returns when it is done. Meanwhile a small dialog
/// says what the player waits for, and the windows behind it are painted. When the program has to end, the work is
/// asked to stop.
void WaitFor(const wxString& message, const std::function<void(const std::stop_token&)>& work);
