#pragma once

// The looks that the toolkit can take.

#include <wx/string.h>

#include <vector>

/// Stands for the desktop's own theme.
inline const wxString DefaultTheme = "Default";

/// `DefaultTheme`, then the toolkit's own and the installed ones by name.
std::vector<wxString> AvailableThemes();

/// For all windows of the program. A name that is not available means `DefaultTheme`.
void ApplyTheme(const wxString& name);
