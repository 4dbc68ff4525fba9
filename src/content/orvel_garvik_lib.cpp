/*
 * Keeps one library open with a table of pointers to its functions, and guards both with `m_lock`.
 * A load goes from `_Load`, which opens the file and fills the table, through `_SetConfigFile` to
 * `_Init`. Questions about a game then pass through `_SetCurrentMod`, which adds the archives of
 * that game. `GetOrvelVersionList` and `AskAnother` visit other libraries under the same lock and
 * come back with `_ReturnTo`.
 */
#include "content/garvik_function.h"

#include "base/checks.h"
#include "base/convert.h"
#include "base/global_object_holder.h"

#include <wx/dynlib.h>
#include <wx/filename.h>

namespace
{
/// Collects what the toolkit logs, so that it can be passed on when nobody is kept waiting.
class LogCollector : public wxLog
{
public:
    LogCollector() : m_previous(SetActiveTarget(this)) {}
    ~LogCollector() override { SetActiveTarget(m_previous); }

    wxString text;

protected:
    void DoLogTextAtLevel(wxLogLevel, const wxString& message) override { text += message + "\n"; }

private:
    wxLog* m_previous;
};

std::unique_ptr<wxDynamicLibrary> OpenLibrary(const wxString& path)
{
    wxFileName file(path);
    // Has to precede the change of folder: a relative lib/x.so would afterwards be looked for in
    // lib/lib.
    file.MakeAbsolute();
    wxSetWorkingDirectory(file.GetPath());

    auto library = std::make_unique<wxDynamicLibrary>();
    wxString reason;
    {
        // As an error the reason would open a box, and with it the event loop, while the binding is locked.
        LogCollector log;
        // `wxDL_NOW` resolves the symbols here, so that a missing one fails the load and not a
        // later call; `wxDL_VERBATIM` keeps the file name as given.
        library->Load(file.GetFullPath(), wxDL_NOW | wxDL_VERBATIM);
        reason = log.text;
    }
    if (!reason.empty())
        wxLogMessage("%s", reason);
    ASSERT_EXCEPTION(library->IsLoaded(), "Couldn't load the garvik library");
    return library;
}

template <typename Function>
void FindFunction(const wxDynamicLibrary& library, const wxString& name, Function& function)
{
    // `GetSymbol` logs an error for a missing name, so `HasSymbol` is asked first. A missing
    // function leaves null and doesn't fail the load.
    function = library.HasSymbol(name) ? reinterpret_cast<Function>(library.GetSymbol(name)) : nullptr;
    if (!function)
        wxLogMessage("Couldn't load %s from garvik library", name);
}

GarvikFunctions FindFunctions(const wxDynamicLibrary& library)
{
    GarvikFunctions functions;
// The included list is expanded with these macros: an entry named Init becomes
// `FindFunction(library, "Init", functions.Init)`, and a linked one becomes nothing.
#define GARVIK_FUNCTION(result, name, arguments) FindFunction(library, #name, functions.name);
#define GARVIK_LINKED_FUNCTION(result, name, arguments)
#include "platform/garvik/garvik_exports.inc"
    return functions;
}
} // namespace

void FailGarvikCheck(const wxString& message, const std::source_location& location)
{
    wxLogMessage("garvik runtime assertion ( %s:%d ): %s", location.file_name(), static_cast<int>(location.line()),
                 message);
    throw garvik_assert(message.ToStdString(wxConvLibc));
}

OrvelGarvikLib& garviklib()
{
    static constinit GlobalObjectHolder<OrvelGarvikLib> holder;
    return holder;
}

OrvelGarvikLib::OrvelGarvikLib() : m_garvik(std::make_unique<GarvikFunctions>()) {}

OrvelGarvikLib::~OrvelGarvikLib()
{
    Unload();
}

bool OrvelGarvikLib::IsLoaded() const
{
    return m_loaded;
}

void OrvelGarvikLib::Load(const wxString& path, const wxString& config_file)
{
    wxCriticalSectionLocker locker(m_lock);
    // For a library already loaded from this path `_Load` returns at once, but the steps after it
    // still run, so a repeated load configures and initializes the library anew.
    _Load(path);
    m_config_file = config_file;
    _SetConfigFile();
    _Init();
}

void OrvelGarvikLib::Unload()
{
    if (!IsLoaded())
        return;
    wxCriticalSectionLocker locker(m_lock);
    _Unload();
}

void OrvelGarvikLib::_Load(const wxString& path)
{
    if (m_loaded && path == m_path)
        return;

    // This clears `m_path`, so the new path is stored afterwards, and `path` must not refer to
    // `m_path` itself.
    _Unload();
    m_path = path;
    wxLogMessage("Loading from: %s", path);
    if (!wxFileExists(path))
    {
        wxLogError("File not found: %s", path);
        ASSERT_EXCEPTION(false, "Failed to load Garvik lib.");
    }
    auto library = OpenLibrary(path);
    *m_garvik = FindFunctions(*library);
    m_libhandle = std::move(library);
    m_loaded = true;
}

void OrvelGarvikLib::_Unload()
{
    m_loaded = false;
    m_path.clear();
    m_current_mod.clear();
    // `UnInit` lies in the library, so it has to run before the handle is closed. It and `Init`
    // are then set to null, so that a second `_Unload` or an `_Init` skips the call.
    if (m_garvik->UnInit)
        m_garvik->UnInit();
    m_libhandle.reset();
    // The other pointers stay: `SupportsFeature` goes on answering from them.
    m_garvik->Init = nullptr;
    m_garvik->UnInit = nullptr;
}

void OrvelGarvikLib::_SetConfigFile()
{
    if (!m_config_file.empty() && m_garvik->SetOrvelConfigFile)
        m_garvik->SetOrvelConfigFile(InLocale(m_config_file));
}

void OrvelGarvikLib::_Init()
{
    if (!m_loaded || !m_garvik->Init)
        return;
    m_current_mod.clear();
    m_garvik->Init(true, 1);
}

std::map<wxString, wxString> OrvelGarvikLib::GetOrvelVersionList(const std::map<wxString, wxString>& libraries)
{
    wxCriticalSectionLocker locker(m_lock);
    LOG_ENTRY();
    const wxString path = m_path;

    std::map<wxString, wxString> versions;
    for (const auto& [name, library] : libraries)
    {
        try
        {
            _Load(library);
            // The right side is evaluated first, so a call that throws leaves no empty entry under
            // the name.
            versions[name] = GetOrvelVersion();
        }
        catch (const std::exception&)
        {
            // It is logged, and left out.
        }
    }
    _ReturnTo(path);
    return versions;
}

void OrvelGarvikLib::AskAnother(const wxString& library, const std::function<void()>& ask)
{
    // The methods that `ask` calls take this lock again, which works because a `wxCriticalSection`
    // lets the thread that holds it enter once more.
    wxCriticalSectionLocker locker(m_lock);
    LOG_ENTRY(library);
    const wxString path = m_path;
    try
    {
        _Load(library);
        _Init();
        ask();
    }
    catch (const std::exception&)
    {
        // It is logged.
    }
    _ReturnTo(path);
}

/// To the library that was loaded before others were asked, if there was one.
void OrvelGarvikLib::_ReturnTo(const wxString& path)
{
    if (path.empty())
        return _Unload();
    try
    {
        _Load(path);
        _SetConfigFile();
        _Init();
    }
    catch (const std::exception&)
    {
        // It is logged. There is no library from now on, as after any other load that failed.
    }
}

bool OrvelGarvikLib::SupportsFeature(GarvikFeature feature)
{
    wxCriticalSectionLocker locker(m_lock);
    switch (feature)
    {
    case GF_SET_CONFIG_STRING:
        return m_garvik->SetOrvelConfigString;
    case GF_INFO_MAPS:
        return m_garvik->GetInfoMapSize;
    case GF_WRITABLE_DATA_DIR:
        return m_garvik->GetWritableDataDirectory;
    case GF_SKIRMISH_AIS:
        return m_garvik->GetSkirmishAICount;
    }
    return false;
}

void OrvelGarvikLib::ClearCurrentMod()
{
    wxCriticalSectionLocker locker(m_lock);
    m_current_mod.clear();
}

void OrvelGarvikLib::SetCurrentMod(const wxString& modname)
{
    // Bound but not called: it throws when there is no library, which `_SetCurrentMod` alone would
    // miss for an empty name, equal to the cleared `m_current_mod`.
    const auto init = Bound(m_garvik->Init);
    _SetCurrentMod(modname);
}

void OrvelGarvikLib::_SetCurrentMod(const wxString& modname)
{
    if (modname == m_current_mod)
        return;
    const auto index = Bound(m_garvik->GetPrimaryModIndex);
    const auto archive = Bound(m_garvik->GetPrimaryModArchive);
    const auto add_archives = Bound(m_garvik->AddAllArchives);

    LOG_ENTRY(modname);
    // `_Init` also clears `m_current_mod`, and the new name is stored last, so when a step in
    // between fails, the next call prepares the game again. The functions are bound earlier, so
    // that a missing one is noticed before the library is disturbed.
    _Init();
    add_archives(archive.Call(index(modname)));
    m_current_mod = modname;
}

int OrvelGarvikLib::GetSkirmishAICount(const wxString& modname)
{
    const auto count = Bound(m_garvik->GetSkirmishAICount);
    _SetCurrentMod(modname);
    return count();
}

int OrvelGarvikLib::GetModOptionCount(const wxString& modname)
{
    const auto count = Bound(m_garvik->GetModOptionCount);
    // After `_Init` the current game is empty, so `_SetCurrentMod` would take an empty name as
    // already prepared, and the options would be counted without a game.
    ASSERT_EXCEPTION(!modname.empty(), "passing void modname to garvik");
    _SetCurrentMod(modname);
    return count();
}

int OrvelGarvikLib::GetModValidMapCount(const wxString& modname)
{
    const auto count = Bound(m_garvik->GetModValidMapCount);
    _SetCurrentMod(modname);
    return count();
}

int OrvelGarvikLib::GetLuaAICount(const wxString& modname)
{
    const auto count = Bound(m_garvik->GetLuaAICount);
    _SetCurrentMod(modname);
    return count();
}

wxArrayString OrvelGarvikLib::GetSides(const wxString& modname)
{
    const auto count = Bound(m_garvik->GetSideCount);
    const auto name = Bound(m_garvik->GetSideName);
    _SetCurrentMod(modname);

    wxArrayString sides;
    for (int side = 0, sides_count = count(); side < sides_count; ++side)
        sides.push_back(name(side));
    return sides;
}
