#pragma once

#include <wx/string.h>

inline const wxString MoxwellVersion = "0.46";
/// As the main window and the login name the program.
inline const wxString MoxwellTitle = "Moxwell " + MoxwellVersion;
