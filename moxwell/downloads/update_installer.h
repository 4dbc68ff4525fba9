#pragma once

#include <wx/string.h>

#include <string>

/// Unpacks a release into "MoxwellUpdateTemp", and sets the running program aside when the release brings a new one.
/// Gives the text of what went wrong, after which the program is as it was; else nothing.
wxString PrepareUpdate(const std::string& archive);

/// Moves the unpacked files into the program folder. After a failure the old program has its name again.
bool MoveUpdateIntoPlace();

/// The program's file in its folder.
wxString ProgramExecutable();
