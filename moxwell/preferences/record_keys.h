#pragma once

// The registry keys that need no window.

#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/stored_values.h"

/// The record, `ChatFont` and `Colors`. What is missing or can't be read stays as it is.
void ReadRecordKeys(TPreferences& record);
/// Without `RememberPasswords` the two passwords are written empty. False at the first value that can't be written.
bool WriteRecordKeys(TPreferences record);

StoredKey TeamColorsKey();

/// Server, port, name and password are cut to this many characters.
inline constexpr size_t MaxShortText = 255;
