/*
 * Reads a campaign from Lua files in the game's virtual file system and tracks how far the player
 * has come. The constructor reads the description and picks the current file from the saved
 * progress; LoadReturnFile must then run before FindMission has missions to choose from.
 * PrepareReport tells the game's script where the next results belong. The content library has a
 * single Lua reader, so one LuaFile must be gone before the next is made. Bad files end in a
 * MenuError.
 */
#include "moxwell/singleplayer/campaign.h"

#include "base/safe_text.h"
#include "moxwell/content/garvik_library.h"
#include "moxwell/content/utility.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"
#include "moxwell/singleplayer/menu_error.h"

#include <algorithm>

namespace
{
bool ExistsInGame(const wxString& path)
{
    const int file = garvik().OpenFileVFS(path.utf8_str());
    if (file != 0)
        garvik().CloseFileVFS(file);
    return file != 0;
}

// Names from files become parts of paths, so one that SafeFileName would alter is refused, and so
// is an empty one.
bool IsPlainName(const wxString& name)
{
    return !name.empty() && SafeFileName(name) == name;
}

/// The content library's one Lua reader, open on the table that a file returns.
class LuaFile
{
public:
    explicit LuaFile(const wxString& path) : m_path(path)
    {
        Require(ExistsInGame(path), "Lua file not found");
        garvik().lpOpenSource(ReadVFSBytes(path).c_str(), "r");
        Require(garvik().lpExecute(), "Invalid lua file");
    }

    void Require(bool condition, const wxString& error) const
    {
        if (!condition)
            throw MenuError(error + " : " + m_path);
    }

    bool Has(const char* key) const { return garvik().lpGetKeyExistsStr(key); }
    wxString Text(const char* key) const { return Decode(garvik().lpGetStrKeyStrVal(key, "")); }
    wxString Text(int key) const { return Decode(garvik().lpGetIntKeyStrVal(key, "")); }

    // Reads the table that is open at the moment, so the caller has to enter a subtable first.
    std::vector<Placeholder> Texts() const
    {
        std::vector<Placeholder> texts;
        for (int i = 0; i < garvik().lpGetStrKeyListCount(); ++i)
        {
            const wxString key = Decode(garvik().lpGetStrKeyListEntry(i));
            texts.push_back({key, Text(key.utf8_str())});
        }
        return texts;
    }

private:
    static wxString Decode(const char* bytes) { return DecodeText(bytes ? bytes : ""); }

    /// A member, so that it also closes behind a constructor that throws.
    struct Closer
    {
        ~Closer() { garvik().lpClose(); }
    } m_closer;
    const wxString m_path;
};

// Expects the list of missions to be the open table. Its keys must run from 1 without a gap: with
// keys 1 and 3 the count is 2, and the missing key 2 throws.
std::vector<TCampaign::Mission> ReadMissions(const LuaFile& file)
{
    std::vector<TCampaign::Mission> missions;
    for (int key = 1, count = garvik().lpGetIntKeyListCount(); key <= count; ++key)
    {
        file.Require(garvik().lpGetKeyExistsInt(key) && garvik().lpSubTableInt(key), "Invalid next missions (keys)");
        missions.push_back({file.Text("name"), file.Text("script")});
        file.Require(!missions.back().name.empty(), "Mission name empty");
        file.Require(!missions.back().script.empty(), "Mission script empty");
        // Back to the list, or the next key would be sought inside this mission.
        garvik().lpPopTable();
    }
    return missions;
}
} // namespace

std::vector<wxString> TCampaign::FindLuaFiles()
{
    const wxString game = GetModShortName();
    if (!IsPlainName(game))
        return {};
    const wxString campaigns = "Campaign/" + game + '/';
    std::vector<wxString> files;
    for (const wxString& folder : ListVFSFolders(campaigns))
    {
        // Only its last part counts: what lies loose on the disk is listed with its full path.
        const wxString name = folder.BeforeLast('/').AfterLast('/');
        // For the game "foo" a folder ".../alpha/" gives "Campaign/foo/alpha/foo.lua". Whether
        // that file exists is only found out by the constructor.
        const wxString file = campaigns + name + '/' + game + ".lua";
        // A folder that is listed twice, from the disk and from an archive, is taken once.
        if (IsPlainName(name) && !Contains(file, files))
            files.push_back(file);
    }
    return files;
}

TCampaign::TCampaign(const wxString& lua_file) : m_lua_file(lua_file)
{
    {
        // The block closes this reader before GetCurrentLuaFile opens another.
        const LuaFile file(lua_file);
        file.Require(file.Has("name"), "Campaign doesn''t have a name");
        Name = file.Text("name");
        Description = file.Text("shortdesc");
        Incrusted = garvik().lpGetStrKeyBoolVal("incrustedhtml", true);
        IsCampaign = garvik().lpGetStrKeyBoolVal("iscampaign", true);
    }
    const wxString folder = ExtractBeforeLastSlash(lua_file);
    // "Campaign/foo/alpha" becomes "Campaign/default/foo/alpha".
    m_progress_folder = folder.BeforeFirst('/') + "/default/" + folder.AfterFirst('/');
    GetCurrentLuaFile();
}

// Without a progress file, or with an empty one, the campaign starts at its own Lua file.
// Otherwise the last mission listed counts: after "a" and "b" it is the return.lua in the folder
// of "b". The earlier entries are still checked.
void TCampaign::GetCurrentLuaFile()
{
    m_current_file = m_lua_file;
    if (!ExistsInGame(ProgressFile()))
        return;
    const LuaFile file(ProgressFile());
    for (int key = 1, count = garvik().lpGetIntKeyListCount(); key <= count; ++key)
    {
        file.Require(garvik().lpGetKeyExistsInt(key), "Invalid progress.lua file (keys)");
        const wxString mission = file.Text(key);
        file.Require(IsPlainName(mission), "Invalid progress.lua file (values)");
        m_current_file = m_progress_folder + '/' + mission + "/return.lua";
    }
}

void TCampaign::LoadReturnFile()
{
    // Cleared first, so that a file that fails to load doesn't leave the missions of the previous
    // one.
    m_missions.clear();
    Templates.clear();

    const LuaFile file(m_current_file);
    file.Require(file.Has("nextmissionlist") && garvik().lpSubTableStr("nextmissionlist"),
                 "Campaign doesn''t have a nextmissionlist");
    // The war map is read while nextmissionlist is open, so it lies beside the numbered missions.
    file.Require(file.Has("warmap"), "Campaign doesn''t have a warmap");
    WarMap = file.Text("warmap");
    file.Require(!WarMap.empty(), "Campaign doesn''t have a valid warmap");
    m_missions = ReadMissions(file);
    // Leaves nextmissionlist, as the optional template is a key of the outer table.
    garvik().lpPopTable();

    if (file.Has("template") && garvik().lpSubTableStr("template"))
        Templates = file.Texts();
}

// Case is ignored. If this is no campaign, an empty name means the first mission. The name must be
// plain because PrepareReport makes a folder of it. The reference holds until LoadReturnFile runs
// again.
const TCampaign::Mission& TCampaign::FindMission(const wxString& name) const
{
    const auto is_meant = [&](const Mission& mission)
    { return (name.empty() && !IsCampaign) || mission.name.IsSameAs(name, false); };
    const auto found = std::ranges::find_if(m_missions, is_meant);
    if (found == m_missions.end() || !IsPlainName(found->name))
        throw MenuError("Mission name incorrect.");
    return *found;
}

void TCampaign::PrepareReport(const Mission& mission, TScript& script) const
{
    const wxString folder = m_progress_folder + '/' + mission.name;
    // The folder is made under the program's own, while the script gets the relative path. It is
    // the one where GetCurrentLuaFile looks for return.lua once the progress names this mission.
    MakePath(ProgramFolder() + folder);
    script.AddOrChangeKeyValue("GAME/ReturnPath", folder);
    script.AddOrChangeKeyValue("GAME/ProgressPath", ProgressFile());
}
