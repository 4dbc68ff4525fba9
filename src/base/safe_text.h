#pragma once

#include <wx/string.h>

// What other people's texts pass through before they become part of something that has rules.

/// The name as one part of a file path: separators and control characters become "_", ".." can't climb.
wxString SafeFileName(const wxString& name);

/// The name as one part of a settings key. Only names that would change the key's path are altered.
wxString SettingsKeyPart(const wxString& name);
/// The name behind a part that `SettingsKeyPart` made.
wxString SettingsKeyName(const wxString& part);

/// The text as one line: control characters become blanks.
wxString OneLine(const wxString& text);

/// A protocol line or a typed chat command as it may be logged or shown: one with a password or a key shrinks
/// to its command word. Call it with the whole line.
wxString LineForLog(const wxString& line);
