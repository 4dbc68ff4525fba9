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
