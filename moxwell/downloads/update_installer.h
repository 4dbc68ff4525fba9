#pragma once

#include <wx/string.h>

#include <string>

/// Unpacks a release into "MoxwellUpdateTemp", and keeps the running program as ".old" when the release brings a new
/// one. Gives the text of what went wrong; else nothing.
wxString PrepareUpdate(const std::string& archive);

/// Moves the unpacked files into the program folder. After a failure the program is the old one.
bool MoveUpdateIntoPlace();

/// For the very end of the program: the new one reads what this one has stored.
void StartAgainIfUpdated();

/// For its start: what an update has kept goes.
void RemoveLeftoversOfUpdate();
