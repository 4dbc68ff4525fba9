#pragma once

#include <wx/string.h>

#include <string>

/// Unpacks a release into "MoxwellUpdateTemp", and keeps the running program as ".old" when the release brings a new
/// one. Gives the text of what went wrong; else nothing.
wxString PrepareUpdate(const std::string& archive);

/// Moves the unpacked files into the program folder. After a failure the program is the old one.
bool MoveUpdateIntoPlace();

/// The number under which the update site has offered the last update that was installed; 0 before the first. The
/// program in it may have a lower one.
int GetInstalledRevision();
void NoteInstalledRevision(int revision);

/// For the very end of the program: the new one reads what this one has stored.
void StartAgainIfUpdated();

/// For its start: what an update has kept goes.
void RemoveLeftoversOfUpdate();
