#pragma once

#include <wx/string.h>

class RegKey;

// What a player of Moxwell, the older lobby client, can take over at his first start.

bool HasMoxwellSettings();

/// Copies the login, two preferences and the channels into the settings, and saves them. What Moxwell hasn't stored
/// stays as it is. Returns what `ImportMoxwellPerform` does.
bool ImportMoxwellSettings(const wxString& former_data_folder = {});

/// Adds the channels of Moxwell's login commands to those that are joined at each login. False without that file. It
/// stays in the engine's former data folder when the player has just chosen another.
bool ImportMoxwellPerform(const wxString& former_data_folder = {});

/// The channel in a login command: "main" for "/join #main key". Empty when there is none.
wxString ParsePerformLine(const wxString& line);

long QueryRegLong(const RegKey& key, const wxString& name, long missing);
wxString QueryRegString(const RegKey& key, const wxString& name, const wxString& missing);
