#pragma once

#include <wx/string.h>

struct TReplay;

/// Starts the engine on it: the one in "OldOrvel" that has its version, else the installed one. It asks first when the
/// player is ready in a battle, and when the versions differ.
void WatchReplay(const TReplay& replay);

/// Whether the installed engine can be expected to play a replay: the versions agree, or their first three parts do.
bool VersionsMatch(const wxString& installed, const wxString& recorded);
