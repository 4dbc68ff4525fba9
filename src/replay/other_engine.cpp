#include "replay/other_engine.h"

#include "base/convert.h"
#include "battle/ibattle.h"
#include "content/orvel_garvik_lib.h"
#include "settings/settings.h"
#include "torrent/torrent_files.h"
#include "ui/ui.h"

#include <wx/intl.h>
#include <wx/log.h>

#include <filesystem>

namespace fs = std::filesystem;

namespace
{
/// Never over a file that is there. The engine finds the whole archive or none.
bool CopyArchive(const fs::path& archive, const fs::path& folder)
{
    const fs::path target = folder / archive.filename();
    const fs::path unfinished = target.string() + ".unfinished";
    std::error_code error;
    fs::create_directories(folder, error);
    if (fs::exists(target, error))
        return false;

    fs::remove_all(unfinished, error);
    // The player may keep it elsewhere, and his own link would lead nowhere from this folder.
    const fs::path file = fs::canonical(archive, error);
    // A second name for the file takes neither time nor room, but a folder or another disk has to be copied.
    fs::create_hard_link(file, unfinished, error);
    if (error)
        fs::copy(file, unfinished, fs::copy_options::recursive, error);
    if (!error)
        fs::rename(unfinished, target, error);
    if (!error)
        return true;
    wxLogError("can't copy %s to %s: %s", archive.c_str(), target.c_str(), error.message());
    fs::remove_all(unfinished, error);
    return false;
}
} // namespace

OtherEngine::OtherEngine(const wxString& index) : m_profile{settings().GetOrvelBinary(index), ""}
{
    OrvelGarvikLib& library = garviklib();
    const auto look = [&]
    {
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
    return (HasModOf(battle) || Take(IGarvik::MT_MOD, battle.GetHostModName())) &&
           (HasMapOf(battle) || Take(IGarvik::MT_MAP, battle.GetHostMapName()));
}

bool OtherEngine::Take(IGarvik::MediaType type, const wxString& name)
{
    const bool is_map = type == IGarvik::MT_MAP;
    TorrentTable::Row item;
    item.type = type;
    item.name = name;
    item.hash = is_map ? garvik().GetMap(name).hash : garvik().GetMod(name).hash;

    // With two editions of one name nobody knows which the engine would play.
    const bool is_new = (is_map ? m_maps : m_mods).try_emplace(name, item.hash).second;
    const wxString folder = m_profile.data_folder + wxFILE_SEP_PATH + GetMediaTypeDir(type);
    const std::optional<wxFileName> archive = FindInstalledArchive(item);
    if (!is_new || m_profile.data_folder.empty() || !archive ||
        !CopyArchive(archive->GetFullPath().utf8_string(), folder.utf8_string()))
    {
        Ui::ShowNotice(_("Orvel error"),
                       wxString::Format(_("This replay needs another engine of yours, which lacks \"%s\".\nIt can't be "
                                          "copied to \"%s\". Is there another edition of it, or is the disk full?"),
                                        name, folder),
                       wxICON_EXCLAMATION);
        return false;
    }
    wxLogMessage("copied %s to %s", archive->GetFullPath(), folder);

    for (const wxString& need : GetNeededArchives(item))
        if (garvik().ModExists(need) && !m_mods.contains(need) && !Take(IGarvik::MT_MOD, need))
            return false;
    return true;
}
