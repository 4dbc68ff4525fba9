/*
 * Brings the stored settings and the cache folder up to the layout that the running program
 * expects. Settings go through a table that pairs version limits with steps: a step runs when the
 * stored version lies below its limit, and the steps run in the order of the table, not of their
 * limits. The cache has a version of its own and isn't converted but deleted.
 */
#include "app/startup_migrations.h"

#include "content/igarvik.h"
#include "platform/registry/reg_key.h"
#include "settings/settings.h"

#include <wx/dir.h>
#include <wx/log.h>

namespace
{
constexpr int old_torrent_port = 8452;
constexpr int torrent_port = 8453;

void MoveTorrentPort()
{
    // Only the exact old default is replaced, 8452 by 8453. Another port was chosen by the player
    // and stays.
    if (settings().GetTorrentPort() == old_torrent_port)
        settings().SetTorrentPort(torrent_port);
}

void HighlightOwnNicks()
{
    wxString words = settings().GetHighlightedWords();
    for (const wxString& server : settings().GetServers())
    {
        // An empty nick adds nothing, because every text contains the empty one.
        const wxString nick = settings().GetServerAccountNick(server);
        if (words.Contains(nick))
            continue;
        // Adds a separator only where one is missing: "Foo" and "Foo;" both become "Foo;Bar", and
        // an empty list becomes "Bar".
        if (!words.empty() && !words.EndsWith(";"))
            words += ";";
        words += nick;
    }
    settings().SetHighlightedWords(words);
}

void AddHomeChannel()
{
    settings().AddChannelJoin("quennet", "");
}

void RenewBackupServers()
{
    settings().DeleteServer("Backup server");
    const std::pair<const char*, const Endpoint&> servers[] = {{"Backup server 1", Endpoints::BackupServer1},
                                                               {"Backup server 2", Endpoints::BackupServer2},
                                                               {"Test server", Endpoints::TestServer}};
    for (const auto& [name, endpoint] : servers)
    {
        // Looked up in the settings, so that an address which the player has set there wins over
        // the built-in one.
        const HostAndPort address = settings().GetEndpoint(endpoint);
        settings().SetServer(name, address.host, address.port);
    }
}

/// Where the system guards its folders, the engine chooses its data folder itself.
void LetEngineChooseDataFolder()
{
    const RegKey policies("HKEY_LOCAL_MACHINE\\Software\\Microsoft\\Windows\\CurrentVersion\\Policies\\System");
    long guarded = 0;
    if (policies.QueryValue("EnableLUA", &guarded) && guarded && garvik().ReloadGarvikLib())
        garvik().SetOrvelDataPath("");
}

struct Migration
{
    // The step runs for stored versions smaller than this: version 5 skips the limits 3, 4 and 5
    // and runs all the others.
    unsigned int below;
    void (*run)();
};

const Migration migrations[] = {
    {3, [] { settings().ConvertOldOrvelDirsOptions(); }},
    {4, MoveTorrentPort},
    {6, [] { settings().ConvertOldServerSettings(); }},
    // Their accounts have only just come.
    {5, HighlightOwnNicks},
    {7, AddHomeChannel},
    {8, RenewBackupServers},
    {10, [] { settings().ConvertOldColourSettings(); }},
    {11, LetEngineChooseDataFolder},
    {12, [] { settings().ConvertOldChannelSettings(); }},
};
} // namespace

void MigrateSettings()
{
    // Read once before the loop, so that no step can change which of the later ones run.
    const unsigned int version = settings().GetSettingsVersion();
    for (const Migration& migration : migrations)
    {
        if (version < migration.below)
            migration.run();
    }
}

void ResetOutdatedCache()
{
    const int version = settings().GetCacheVersion();
    if (version >= Settings::cache_version)
        return;
    // Reset before the folder is looked up, so that it also happens when there is no folder and
    // the function returns early.
    settings().SetLastMapCachingThreadIndex(0);
    settings().SetLastModCachingThreadIndex(0);

    // The library knows the data folder, and the cache lies in it.
    garvik().ReloadGarvikLib();
    const wxString folder = settings().GetCacheDir();
    if (folder.empty())
        return;
    wxLogWarning("erasing old cache ver %d (app cache ver %d)", version, Settings::cache_version);
    wxArrayString files;
    // Without wxDIR_DIRS the search doesn't descend, so subfolders keep their files. The list is
    // complete before the first file is removed, so the folder doesn't change while it is being
    // read.
    wxDir::GetAllFiles(folder, &files, "", wxDIR_FILES | wxDIR_HIDDEN);
    for (const wxString& file : files)
        wxRemoveFile(file);
}
