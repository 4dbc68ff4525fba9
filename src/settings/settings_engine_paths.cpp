#include "settings/settings.h"

#include "base/checks.h"
#include "base/safe_text.h"
#include "base/system_util.h"
#include "content/orvel_garvik_lib.h"
#include "settings/qn_win_conf.h"

#include <wx/stdpaths.h>
#include <wx/utils.h>

namespace
{
const char* const installations = "/Orvel/Paths";

/// Names of the engine's program, the most likely first.
const std::vector<wxString> engine_names = {"orvel.exe", "orvel"};

const char* const library_folders[] = {"/usr/local/lib64", "/usr/local/games", "/usr/local/games/lib",
                                       "/usr/local/lib",   "/usr/lib64",       "/usr/lib",
                                       "/usr/games",       "/usr/games/lib64", "/usr/games/lib"};

wxString InstallationKey(const wxString& index)
{
    return wxString(installations) + "/" + SettingsKeyPart(index);
}

wxString FirstFound(const wxPathList& folders, const std::vector<wxString>& names)
{
    for (const wxString& name : names)
    {
        const wxString path = folders.FindValidPath(name);
        if (!path.empty())
            return path;
    }
    return {};
}

/// Where the engine's file is when the program is portable: in the data folder, or still beside the program when the
/// player keeps his data elsewhere.
wxString PortableFile(const wxString& data_folder, const std::vector<wxString>& names)
{
    wxPathList folders;
    folders.Add(data_folder);
    folders.Add(GetExecutableFolder());
    const wxString found = FirstFound(folders, names);
    return found.empty() ? data_folder + wxFILE_SEP_PATH + names[0] : found;
}

wxString ParentFolder(const wxString& folder)
{
    return folder.BeforeLast(wxFILE_SEP_PATH);
}

void AddStandardFolders(wxPathList& folders)
{
    const wxStandardPaths& standard = wxStandardPaths::Get();
    for (const wxString& folder :
         {GetExecutableFolder(), wxGetHomeDir(), ParentFolder(standard.GetUserDataDir()),
          ParentFolder(standard.GetDataDir()), ParentFolder(standard.GetResourcesDir()), wxGetOSDirectory()})
        folders.Add(folder);
}

/// Each folder is followed by those below it where an engine usually lies.
wxPathList WithEngineFolders(const wxPathList& folders)
{
    wxPathList all;
    for (const wxString& folder : folders)
        for (const char* below : {"", "Orvel/", "orvel/", "games/Orvel/", "games/orvel/"})
            all.Add(WithSeparator(folder) + below);
    return all;
}

/// For what is loaded or run. The program may have been started in a folder that others write to: that one counts only
/// when no other has any of the names.
wxString FindCode(wxPathList folders, const std::vector<wxString>& names)
{
    AddStandardFolders(folders);
    const wxString found = FirstFound(WithEngineFolders(folders), names);
    return found.empty() ? FirstFound(WithEngineFolders(wxArrayString(1, wxGetCwd())), names) : found;
}
} // namespace

wxString Settings::GetCurrentUsedDataDir()
{
    wxString folder;
    try
    {
        if (garviklib().IsLoaded())
        {
            folder = garviklib().SupportsFeature(GF_WRITABLE_DATA_DIR)
                         ? garviklib().GetWritableDataDirectory()
                         : garviklib().GetOrvelConfigString("OrvelData", "");
        }
    }
    catch (const garvik_assert&)
    {
        // An old library that knows neither: as if it named no folder.
    }
    return folder.empty() ? GetExecutableFolder() : folder;
}

wxString Settings::GetOrvelBinary(const wxString& index)
{
    if (m_portable)
        return PortableFile(GetCurrentUsedDataDir(), engine_names);
    const wxString key = InstallationKey(index) + "/OrvelBinPath";
    return Exists(key) ? ReadText(key) : ReadText(key, AutoFindOrvelBin());
}

void Settings::SetOrvelBinary(const wxString& index, const wxString& path)
{
    WriteText(InstallationKey(index) + "/OrvelBinPath", path);
}

wxString Settings::GetGarvik(const wxString& index)
{
    if (m_portable)
        return PortableFile(GetCurrentUsedDataDir(), {"garvik" + GetLibExtension()});
    const wxString key = InstallationKey(index) + "/GarvikPath";
    return Exists(key) ? ReadText(key) : ReadText(key, AutoFindGarvik());
}

void Settings::SetGarvikLib(const wxString& index, const wxString& path)
{
    WriteText(InstallationKey(index) + "/GarvikPath", path);
}

wxString Settings::GetCurrentUsedOrvelBinary()
{
    return GetOrvelBinary(GetOrvelCurrentIndex());
}

wxString Settings::GetCurrentUsedGarvik()
{
    return GetGarvik(GetOrvelCurrentIndex());
}

void Settings::DeleteOrvelVersion(const wxString& index)
{
    m_config->DeleteGroup(InstallationKey(index));
    if (GetOrvelCurrentIndex() == index)
        SetOrvelCurrentIndex("");
}

std::map<wxString, wxString> Settings::GetOrvelVersionList()
{
    LOG_ENTRY();
    std::map<wxString, wxString> libraries;
    if (m_portable)
        libraries[GetOrvelCurrentIndex()] = GetCurrentUsedGarvik();
    else
        for (const wxString& index : GetNameList(installations))
            libraries[index] = ReadText(InstallationKey(index) + "/GarvikPath");
    return garviklib().GetOrvelVersionList(libraries);
}

wxString Settings::GetCurrentUsedTaviskConfigFilename()
{
    return m_portable ? PortableFile(GetCurrentUsedDataDir(), {"tavisk.cfg"}) : wxString();
}

wxString Settings::GetOrvelConfigFilePath()
{
    try
    {
        return garviklib().GetOrvelConfigFile();
    }
    catch (const garvik_assert&)
    {
        return {};
    }
}

wxPathList Settings::GetDataPathCandidates(wxPathList& folders)
{
    folders.Add(wxGetCwd());
    AddStandardFolders(folders);
    return WithEngineFolders(folders);
}

wxString Settings::AutoFindGarvik()
{
    wxPathList folders;
    for (const char* variable : {"ProgramFiles", "LDPATH", "LD_LIBRARY_PATH"})
        folders.AddEnvList(variable);
    for (const char* folder : library_folders)
        folders.Add(folder);
    return FindCode(folders, {"garvik" + GetLibExtension(), "libgarvik" + GetLibExtension()});
}

wxString Settings::AutoFindOrvelBin()
{
    wxPathList folders;
    for (const char* variable : {"ProgramFiles", "PATH"})
        folders.AddEnvList(variable);
    return FindCode(folders, engine_names);
}
