/*
 * Finds out what another installed engine has, and copies to it what a battle needs from the
 * engine in use. The constructor lists the maps and mods of the other one by name and hash;
 * HasMapOf and HasModOf only search these lists. TakeContentOf works through Take, which also
 * follows the archives that an item needs and adds to the lists what it handles.
 */
#include "replay/other_engine.h"

#include "base/convert.h"
#include "base/copy_whole.h"
#include "battle/ibattle.h"
#include "content/orvel_garvik_lib.h"
#include "settings/settings.h"
#include "torrent/torrent_files.h"
#include "ui/ui.h"

#include <wx/intl.h>
#include <wx/log.h>

OtherEngine::OtherEngine(const wxString& index) : m_profile{settings().GetOrvelBinary(index), ""}
{
    OrvelGarvikLib& library = garviklib();
    const auto look = [&]
    {
        // Read inside the callback, while the other library answers. If it never runs, the folder
        // stays empty, and Take refuses to copy.
        m_profile.data_folder = settings().GetCurrentUsedDataDir();
        for (int map = 0, count = library.GetMapCount(); map < count; ++map)
            m_maps[library.GetMapName(map)] = library.GetMapChecksum(map);
        for (int mod = 0, count = library.GetPrimaryModCount(); mod < count; ++mod)
            m_mods[library.GetPrimaryModName(mod)] = IntToWxString(library.GetPrimaryModChecksum(mod));
    };
    library.AskAnother(settings().GetGarvik(index), look);
}

bool OtherEngine::Has(const Hashes& content, const wxString& name, const wxString& hash)
{
    const auto item = content.find(name);
    // An empty hash accepts any edition of that name.
    return item != content.end() && (hash.empty() || item->second == hash);
}

bool OtherEngine::HasMapOf(const IBattle& battle) const
{
    return Has(m_maps, battle.GetHostMapName(), battle.GetHostMapHash());
}

bool OtherEngine::HasModOf(const IBattle& battle) const
{
    return Has(m_mods, battle.GetHostModName(), battle.GetHostModHash());
}

bool OtherEngine::TakeContentOf(const IBattle& battle)
{
    // The game goes first, and if it fails the map isn't tried, so the player gets one notice, not
    // two.
    return Take(IGarvik::MT_MOD, battle.GetHostModName(), HasModOf(battle)) &&
           Take(IGarvik::MT_MAP, battle.GetHostMapName(), HasMapOf(battle));
}

bool OtherEngine::Take(IGarvik::MediaType type, const wxString& name, bool is_there)
{
    const bool is_map = type == IGarvik::MT_MAP;
    TorrentTable::Row item;
    item.type = type;
    item.name = name;
    item.hash = is_map ? garvik().GetMap(name).hash : garvik().GetMod(name).hash;

    // With two editions of one name nobody knows which the engine would play.
    Hashes& content = is_map ? m_maps : m_mods;
    // An entry that exists keeps its hash. If the other engine has this name with another hash,
    // is_new is false and nothing is copied over it.
    const bool is_new = content.try_emplace(name, item.hash).second;
    // Another edition has needs of its own.
    for (const wxString& need : Has(content, name, item.hash) ? GetNeededArchives(item) : wxArrayString())
        if (garvik().ModExists(need) && m_checked_needs.insert(need).second &&
            !Take(IGarvik::MT_MOD, need, m_mods.contains(need)))
            return false;
    if (is_there)
        return true;

    const wxString folder = m_profile.data_folder + wxFILE_SEP_PATH + GetMediaTypeDir(type);
    const std::optional<wxFileName> archive = FindInstalledArchive(item);
    // The copy comes last in the condition, so it starts only with a new name, a known folder and
    // an archive that was found.
    if (!is_new || m_profile.data_folder.empty() || !archive ||
        !CopyWhole(archive->GetFullPath(), folder + wxFILE_SEP_PATH + archive->GetFullName()))
    {
        Ui::ShowNotice(_("Orvel error"),
                       wxString::Format(_("This replay needs another engine of yours, which lacks \"%s\".\nIt can't be "
                                          "copied to \"%s\". Is there another edition of it, or is the disk full?"),
                                        name, folder),
                       wxICON_EXCLAMATION);
        return false;
    }
    wxLogMessage("copied %s to %s", archive->GetFullPath(), folder);
    return true;
}
