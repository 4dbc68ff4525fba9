#pragma once

#include <wx/string.h>

#include <string>

/// Unpacks a release into "MoxwellUpdateTemp", and sets the running program aside when the release brings a new one.
/// Gives the text of what went wrong, after which the program is as it was; else nothing.
wxString PrepareUpdate(const std::string& archive);

/// Moves the unpacked files into the program folder. After a failure the old program has its name again.
bool MoveUpdateIntoPlace();

/// For the very end of the program: the new one reads what this one has stored.
void StartAgainIfUpdated();

/// For its start: what an update has set aside goes.
void RemoveLeftoversOfUpdate();
