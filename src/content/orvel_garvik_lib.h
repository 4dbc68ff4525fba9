#pragma once

#include "content/garvik_feature.h"
#include "content/map_info.h"

#include <wx/arrstr.h>
#include <wx/image.h>
#include <wx/string.h>
#include <wx/thread.h>

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <source_location>
#include <stdexcept>
#include <string>

class wxDynamicLibrary;
struct GarvikFunctions;
template <typename Result, typename... Parameters>
class GarvikFunction;

/// No content library is loaded, it lacks a function, or it was asked for something that it doesn't have.
class garvik_assert : public std::runtime_error
{
public:
    explicit garvik_assert(const std::string& message) : std::runtime_error(message) {}
};

/// The content library Garvik, loaded at run time: one method for each of its functions.
///
/// Every call holds one lock, so that any thread may call. The library remembers things between calls (a count call
/// builds the list that the calls with an index read), and such a sequence is not protected as a whole.
/// Windows ask `garvik()` instead, which remembers the answers.
class OrvelGarvikLib
{
public:
    OrvelGarvikLib();
    ~OrvelGarvikLib();
    OrvelGarvikLib(const OrvelGarvikLib&) = delete;
    OrvelGarvikLib& operator=(const OrvelGarvikLib&) = delete;

    bool IsLoaded() const;
    /// Throws `assert_exception` when the library can't be used. The working folder becomes that of the library.
    void Load(const wxString& path, const wxString& config_file);
    void Unload();
    /// Asks each library for the version of its engine and returns to the one that was loaded.
    /// Libraries that fail are left out.
    std::map<wxString, wxString> GetOrvelVersionList(const std::map<wxString, wxString>& libraries);
    /// Asks another engine's library, and returns to the one that was loaded. Until then every other thread waits, so
    /// `ask` only calls this binding.
    void AskAnother(const wxString& library, const std::function<void()>& ask);
    /// Never fails. After an unload it still answers for the library that was loaded.
    bool SupportsFeature(GarvikFeature feature);

    /// The next call that depends on a game prepares the library anew.
    void ClearCurrentMod();
    void SetCurrentMod(const wxString& modname);

    /// \name What depends on a game: the library is prepared for it first
    ///@{
    int GetSkirmishAICount(const wxString& modname);
    int GetModOptionCount(const wxString& modname);
    int GetModValidMapCount(const wxString& modname);
    int GetLuaAICount(const wxString& modname);
    wxArrayString GetSides(const wxString& modname);
    ///@}

    /// \name Maps
    ///@{
    int GetMapCount();
    wxString GetMapName(int index);
    wxString GetMapChecksum(int index);
    int GetMapArchiveCount(int index);
    wxString GetMapArchiveName(int archive);
    wxArrayString GetMapArchiveList(int index);
    MapInfo GetMapInfoEx(const wxString& mapname, int version);
    wxImage GetMinimap(const wxString& mapname);
    wxImage GetMetalmap(const wxString& mapname);
    wxImage GetHeightmap(const wxString& mapname);
    ///@}

    /// \name Games
    ///@{
    int GetPrimaryModCount();
    wxString GetPrimaryModName(int index);
    int GetPrimaryModIndex(const wxString& modname);
    int GetPrimaryModChecksum(int index);
    int GetPrimaryModChecksumFromName(const wxString& modname);
    wxString GetPrimaryModArchive(int index);
    int GetPrimaryModArchiveCount(int index);
    wxString GetPrimaryModArchiveList(int archive);
    wxArrayString GetModArchiveList(int index);
    wxString GetPrimaryModDescription(int index);
    wxString GetPrimaryModShortGame(int index);
    wxString GetPrimaryModGame(int index);
    wxString GetPrimaryModMutator(int index);
    wxString GetPrimaryModVersion(int index);
    wxString GetPrimaryModShortName(int index);
    wxString GetModValidMap(int index);
    ///@}

    /// \name Units
    ///@{
    int ProcessUnitsNoChecksum();
    int GetUnitCount();
    wxString GetUnitName(int index);
    wxString GetFullUnitName(int index);
    ///@}

    /// \name AIs
    ///@{
    wxArrayString GetAIInfo(int ai_index);
    wxString GetLuaAIName(int index);
    wxString GetLuaAIDesc(int index);
    ///@}

    /// \name Options: those of the last count call
    ///@{
    int GetMapOptionCount(const wxString& mapname);
    int GetSkirmishAIOptionCount(int ai_index);
    wxString GetOptionKey(int option);
    wxString GetOptionName(int option);
    wxString GetOptionDesc(int option);
    int GetOptionType(int option);
    wxString GetOptionSection(int option);
    wxString GetOptionStyle(int option);
    int GetOptionBoolDef(int option);
    float GetOptionNumberDef(int option);
    float GetOptionNumberMin(int option);
    float GetOptionNumberMax(int option);
    float GetOptionNumberStep(int option);
    wxString GetOptionStringDef(int option);
    int GetOptionStringMaxLen(int option);
    int GetOptionListCount(int option);
    wxString GetOptionListDef(int option);
    wxString GetOptionListItemKey(int option, int item);
    wxString GetOptionListItemName(int option, int item);
    wxString GetOptionListItemDesc(int option, int item);
    ///@}

    /// \name The engine and its configuration
    ///@{
    wxString GetOrvelVersion();
    wxString GetOrvelConfigFile();
    wxString GetWritableDataDirectory();
    wxString GetOrvelConfigString(const wxString& key, const wxString& default_value);
    int GetOrvelConfigInt(const wxString& key, int default_value);
    float GetOrvelConfigFloat(const wxString& key, float default_value);
    void SetOrvelConfigString(const wxString& key, const wxString& value);
    void SetOrvelConfigInt(const wxString& key, int value);
    void SetOrvelConfigFloat(const wxString& key, float value);
    ///@}

    /// \name Archives
    ///@{
    void AddAllArchives(const wxString& archive);
    wxString GetArchivePath(const wxString& archive);
    int OpenArchive(const wxString& name);
    void CloseArchive(int archive);
    bool FindFilesArchive(int archive, int file, wxString& name);
    int OpenArchiveFile(int archive, const wxString& name);
    int SizeArchiveFile(int archive, int file);
    int ReadArchiveFile(int archive, int file, void* buffer, int size);
    void CloseArchiveFile(int archive, int file);
    ///@}

    /// \name Files of the archives that were added, and of the data folder
    ///@{
    int OpenFileVFS(const wxString& name);
    int FileSizeVFS(int file);
    int ReadFileVFS(int file, void* buffer, int size);
    void CloseFileVFS(int file);
    int InitFindVFS(const wxString& pattern);
    /// Gives the handle for the next call. The name counts only when that is not 0.
    int FindFilesVFS(int search, wxString& name);
    ///@}

    /// \name Errors of the library itself
    ///@{
    [[noreturn]] void RaiseNextError();
    wxArrayString GetGarvikErrors();
    ///@}

    /// \name Lua scripts: open, execute, then read the current table
    ///@{
    bool OpenFile(const wxString& name, const wxString& file_modes, const wxString& access_modes);
    bool OpenSource(const wxString& source, const wxString& access_modes);
    bool Execute();
    wxString ErrorLog();
    void Close();
    bool RootTable();
    bool RootTableExpr(const wxString& expression);
    bool SubTableStr(const wxString& key);
    bool SubTableInt(int key);
    bool SubTableExpr(const wxString& expression);
    void PopTable();
    bool GetKeyExistsStr(const wxString& key);
    bool GetKeyExistsInt(int key);
    int GetStrKeyType(const wxString& key);
    int GetIntKeyType(int key);
    int GetStrKeyListCount();
    wxString GetStrKeyListEntry(int index);
    int GetIntKeyListCount();
    int GetIntKeyListEntry(int index);
    int GetStrKeyIntVal(const wxString& key, int default_value);
    int GetIntKeyIntVal(int key, int default_value);
    bool GetStrKeyBoolVal(const wxString& key, bool default_value);
    bool GetIntKeyBoolVal(int key, bool default_value);
    float GetStrKeyFloatVal(const wxString& key, float default_value);
    float GetIntKeyFloatVal(int key, float default_value);
    wxString GetStrKeyStrVal(const wxString& key, const wxString& default_value);
    wxString GetIntKeyStrVal(int key, const wxString& default_value);
    void AddTableStr(const wxString& key, bool flag);
    void AddTableInt(int key, bool flag);
    void EndTable();
    void AddStrKeyIntVal(const wxString& key, int value);
    void AddIntKeyIntVal(int key, int value);
    void AddStrKeyBoolVal(const wxString& key, bool value);
    void AddIntKeyBoolVal(int key, bool value);
    void AddStrKeyFloatVal(const wxString& key, float value);
    void AddIntKeyFloatVal(int key, float value);
    void AddStrKeyStrVal(const wxString& key, const wxString& value);
    void AddIntKeyStrVal(int key, const wxString& value);
    ///@}

private:
    // Called with the lock held.
    void _Load(const wxString& path);
    void _Unload();
    void _ReturnTo(const wxString& path);
    void _Init();
    void _SetConfigFile();
    /// Prepares the library for the game, unless it was the last one.
    void _SetCurrentMod(const wxString& modname);

    /// A function of the library; throws when there is no library or it lacks the function.
    template <typename Result, typename... Parameters>
    GarvikFunction<Result, Parameters...> Bound(Result (*const& function)(Parameters...),
                                                const std::source_location& location = std::source_location::current());

    std::atomic<bool> m_loaded = false;
    std::unique_ptr<wxDynamicLibrary> m_libhandle;
    wxCriticalSection m_lock;
    wxString m_path;
    wxString m_config_file;
    wxString m_current_mod;
    std::unique_ptr<GarvikFunctions> m_garvik;
};

OrvelGarvikLib& garviklib();
