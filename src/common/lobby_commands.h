#pragma once

#include <wx/string.h>

// The command words of the lobby protocol, which both clients speak.

/// Either side of the connection may send a command word as a single character.
/// What has no code, or is none, comes back unchanged.
wxString CommandToCode(const wxString& command);
wxString CodeToCommand(const wxString& code);

/// A line of the protocol, or one that was said, as it may be logged or shown: one with a password or a key shrinks
/// to its command word. Call it with the whole line.
wxString LineForLog(const wxString& line);
