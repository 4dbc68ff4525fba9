/*
 * Takes over what Moxwell left in the registry and in its file of login commands.
 * ImportMoxwellSettings copies the registry values into the settings, lets ImportMoxwellPerform
 * add the channels and then saves once; called alone, ImportMoxwellPerform changes the settings
 * without saving them. A value missing in the registry falls back on the present setting, so
 * writing it back changes nothing.
 */
#include "preferences/moxwell_import.h"

#include "base/system_util.h"
#include "platform/registry/reg_key.h"
#include "settings/settings.h"

#include <wx/log.h>
#include <wx/textfile.h>

namespace
{
const char* const preferences_key = "HKEY_CURRENT_USER\\Software\\Moxwell\\Preferences";

void ImportPreferences(const RegKey& key)
{
    Settings& store = settings();
    const wxString server = store.GetDefaultServer();
    store.SetAutoconnect(QueryRegLong(key, "ConnectOnStartup", store.GetAutoconnect()) != 0);
    // The registry value means the opposite of the setting, so both the fallback and the result
    // are turned round: with the sound on and no value stored, the fallback is 0, and 0 == 0
    // leaves it on.
    store.SetChatPMSound(QueryRegLong(key, "DisableAllSounds", !store.GetChatPMSound()) == 0);
    // Another server could log in with it.
    const wxString host = store.GetServerHost(server);
    // A missing address counts as a match, because the fallback is the host itself. Case doesn't
    // matter.
    if (QueryRegString(key, "ServerIP", host).IsSameAs(host, false))
        store.SetServerAccountPass(server, QueryRegString(key, "Password", store.GetServerAccountPass(server)));
    store.SetServerAccountSavePass(server,
                                   QueryRegLong(key, "RememberPasswords", store.GetServerAccountSavePass(server)) != 0);
    store.SetServerAccountNick(server, QueryRegString(key, "Username", store.GetServerAccountNick(server)));
}

/// Moxwell writes it below its own folder, which is the engine's data folder or ours.
wxString PerformFilePath(const wxString& former_data_folder)
{
    const wxString data_folder = settings().GetCurrentUsedDataDir();
    const wxString below = "lobby/var/perform.dat";
    for (const wxString& folder : {data_folder, former_data_folder, GetExecutableFolder()})
        if (!folder.empty() && wxFileExists(WithSeparator(folder) + below))
            return WithSeparator(folder) + below;
    // None of the folders has it. The path is still returned, so that the caller can name it in
    // its error.
    return WithSeparator(data_folder) + below;
}
} // namespace

bool HasMoxwellSettings()
{
    return RegKey(preferences_key).Exists();
}

bool ImportMoxwellSettings(const wxString& former_data_folder)
{
    ImportPreferences(RegKey(preferences_key));
    const bool has_perform_file = ImportMoxwellPerform(former_data_folder);
    settings().SaveSettings();
    return has_perform_file;
}

bool ImportMoxwellPerform(const wxString& former_data_folder)
{
    const wxString path = PerformFilePath(former_data_folder);
    if (!wxFileExists(path))
    {
        wxLogError("Not found: %s", path);
        return false;
    }
    wxTextFile file;
    file.Open(path);
    wxLogWarning("parsing file: %s", path);
    for (size_t i = 0; i < file.GetLineCount(); ++i)
    {
        const wxString channel = ParsePerformLine(file[i]);
        // The server would refuse the second of two entries, at every login.
        if (!channel.empty() && settings().GetChannelJoinIndex(channel) < 0)
            settings().AddChannelJoin(channel, "");
    }
    return true;
}

// Without a '#' AfterFirst gives an empty string, and without a space BeforeFirst keeps the whole
// rest: "/join #main" also gives "main".
wxString ParsePerformLine(const wxString& line)
{
    const bool is_comment = line.StartsWith("#");
    return is_comment ? wxString() : line.AfterFirst('#').BeforeFirst(' ');
}

long QueryRegLong(const RegKey& key, const wxString& name, long missing)
{
    long value = 0;
    return key.QueryValue(name, &value) ? value : missing;
}

wxString QueryRegString(const RegKey& key, const wxString& name, const wxString& missing)
{
    wxString value;
    return key.QueryValue(name, value) ? value : missing;
}
