#pragma once

#include <wx/string.h>

/// Either side of the connection may send a command word as a single character.
/// What has no code, or is none, comes back unchanged.

wxString CommandToCode(const wxString& command);
wxString CodeToCommand(const wxString& code);
