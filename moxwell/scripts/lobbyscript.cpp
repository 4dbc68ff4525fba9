// The module "lobbyscript": hands each call of a script to `TCallback` or `TGUI`, on the main thread.

#include "moxwell/scripts/callback.h"
#include "moxwell/scripts/gui.h"
#include "moxwell/scripts/python.h"
#include "moxwell/scripts/script_requests.h"

#include <wx/thread.h>

namespace
{

// Brings the result back in a local that the lambda fills by reference. That works because
// `RunForScript` waits until the work is done. The local is made beforehand, so a result type
// needs a default constructor.
template <typename Work>
auto ResultOf(Work work, ScriptRequestKind kind = ScriptRequestKind::Query)
{
    if constexpr (std::is_void_v<decltype(work())>)
        RunForScript(work, kind);
    else
    {
        decltype(work()) result{};
        RunForScript([&] { result = work(); }, kind);
        return result;
    }
}

// The colors are fetched once, when a script makes its `GUI`, and turned into a Python object
// after `ResultOf` has returned, with the interpreter's lock held again. Each `GetColors` of one
// `GUI` gives that same object.
struct PythonGUI : TGUI
{
    py::object colors = ToPython(ResultOf(&TGUI::GetColors));
};

/// A method whose caller waits for it.
template <typename Result, typename... Parameters>
auto Awaited(Result (*method)(Parameters...))
{
    // The handle is the script's `self`, which a static method has no use for. Spelling out
    // `Parameters` gives pybind11 the signature from which it picks its converters.
    return [method](py::handle, Parameters... arguments) { return ResultOf([&] { return method(arguments...); }); };
}

template <typename Result, typename... Parameters>
auto Awaited(Result (TGUI::*method)(Parameters...))
{
    return [method](PythonGUI& gui, Parameters... arguments)
    { return ResultOf([&] { return (gui.*method)(arguments...); }); };
}

/// A method that leads to hooks and has no result. A thread doesn't wait for it: it may hold a lock that they need.
template <typename... Parameters>
auto Action(void (*method)(Parameters...))
{
    return [method](py::handle, Parameters... arguments)
    {
        // Copies the arguments, even those declared as references: posted work runs after this
        // call has returned and its converted arguments are gone.
        const auto work = [=] { method(arguments...); };
        // Waiting while requests pile up holds back a script that calls faster than the main
        // thread can follow. Posted work can't report an error to its caller, who has gone on.
        if (wxIsMainThread() || ScriptRequestsPileUp())
            RunForScript(work, ScriptRequestKind::Action);
        else
            PostScriptRequest(work);
    };
}

/// One that leads to hooks and tells how it went.
template <typename... Parameters>
auto Action(bool (*method)(Parameters...))
{
    // The answer exists once the work is through, so here a thread does wait, and references to
    // the arguments are enough.
    return [method](py::handle, Parameters... arguments)
    { return ResultOf([&] { return method(arguments...); }, ScriptRequestKind::Action); };
}

/// The dictionaries of the lobby with their links: the same object stands in every place.
struct LinkedLobby
{
    LinkedLobby();

    std::vector<py::object> users;
    std::vector<py::object> battles;
    std::vector<py::object> groups;
    // None while there is no current battle.
    py::object room = py::none();
};

// Keeps the order of the records, so that their indexes count in the result too.
template <typename Record>
std::vector<py::object> DictsOf(const std::vector<Record>& records)
{
    std::vector<py::object> dicts;
    for (const Record& record : records)
        dicts.push_back(ToPython(record.dict));
    return dicts;
}

// Every user, battle and group has its dictionary before the first link is set, as links run both
// ways. With user 4 in battle 1, `users[4]["Battle"]` is the object `battles[1]` itself.
LinkedLobby::LinkedLobby()
{
    // One request for everything, so that all indexes speak of the same moment.
    const LobbyDicts lobby = ResultOf(&TCallback::BuildLobbyDicts);
    users = DictsOf(lobby.users);
    battles = DictsOf(lobby.battles);
    groups = DictsOf(lobby.groups);

    for (size_t i = 0; i < users.size(); ++i)
    {
        // The optional is tested, not the index: 0 is a battle like the others.
        if (const auto battle = lobby.users[i].battle)
            users[i]["Battle"] = battles[*battle];
        if (const auto group = lobby.users[i].group)
            users[i]["Group"] = groups[*group];
    }
    for (size_t i = 0; i < battles.size(); ++i)
    {
        // Indexes into `users`. The first member is linked as the host, so their order matters; a
        // battle without members gets an empty `Users` and no such link.
        const auto& members = lobby.battles[i].members;
        const py::dict by_name;
        for (const size_t member : members)
            by_name[users[member]["Name"]] = users[member];
        battles[i]["Users"] = by_name;
        if (!members.empty())
            battles[i]["Hoster"] = users[members.front()];
    }
    for (size_t i = 0; i < groups.size(); ++i)
    {
        const py::dict by_name;
        // A member without an index gets a text where the others have a dictionary, so a script
        // must tell the two apart.
        for (const auto& [name, user] : lobby.groups[i].members)
            by_name[ToPython(name)] = user ? users[*user] : py::str("Not connected");
        groups[i]["Users"] = by_name;
    }
    if (lobby.current_battle)
    {
        // The link goes in first, then the room's own entries, which win where a key is the same.
        room = py::dict(py::arg("Battle") = battles[*lobby.current_battle]);
        room.attr("update")(ToPython(lobby.room));
    }
}

// Throws when a dictionary lacks the key. Of two with the same key the later one stays.
py::dict KeyedBy(const char* key, const std::vector<py::object>& dicts)
{
    const py::dict result;
    for (const py::object& dict : dicts)
        result[dict[key]] = dict;
    return result;
}

// The list is kept before the request, as touching Python needs the lock that `RunForScript` gives
// up during the work. The script's own list changes after the item exists: `[7]` becomes `["",
// 7]`, and an id of 0 leaves it as it was.
int AddItemToMenu(PythonGUI& gui, const wxString& menu, const wxString& caption, py::handle list,
                  const wxString& module, const wxString& function)
{
    const ScriptArguments arguments = KeepArguments(list);
    const int id = ResultOf([&] { return gui.AddItemToMenu(menu, caption, arguments, {module, function}); });
    // The place of what the menu was opened on.
    if (id != 0)
        list.attr("insert")(0, "");
    return id;
}

void DisplayNotification(py::handle, const wxString& title, const wxString& message, const py::list& list,
                         const wxString& module, const wxString& function, int display_time)
{
    const ScriptArguments arguments = KeepArguments(list);
    RunForScript([&] { TGUI::DisplayNotification(title, message, arguments, {module, function}, display_time); });
}

// `Action` is for what leads to hooks, `Awaited` for what doesn't. `GetUsers`, `GetBattles`,
// `GetGroups` and `GetCurrentBattle` each build the whole linked lobby anew, so two calls give
// different objects.
void DefineCallback(py::module_& module)
{
    py::class_<TCallback>(module, "Callback")
        .def(py::init())
        .def("__repr__", [](py::handle) { return "Lobby script API"; })
        .def("GetUsers", [](py::handle) { return KeyedBy("Name", LinkedLobby().users); })
        .def("GetMyUser", Awaited(&TCallback::GetMyUser))
        .def("GetBattles", [](py::handle) { return KeyedBy("Id", LinkedLobby().battles); })
        .def("GetReplays", Awaited(&TCallback::GetReplays))
        .def("GetGroups", [](py::handle) { return KeyedBy("Name", LinkedLobby().groups); })
        .def("GetMaps", Awaited(&TCallback::GetMaps))
        .def("GetMods", Awaited(&TCallback::GetMods))
        .def("GetCurrentBattle", [](py::handle) { return LinkedLobby().room; })
        .def("GetServers", Awaited(&TCallback::GetServers))
        .def("ShowDebugWindow", Awaited(&TCallback::ShowDebugWindow))
        .def("ExitLobby", Awaited(&TCallback::ExitLobby))
        .def("SocketConnect", Action(&TCallback::SocketConnect))
        .def("PerformConnected", Action(&TCallback::PerformConnected))
        .def("PerformDisconnected", Action(&TCallback::PerformDisconnected))
        .def("Disconnect", Action(&TCallback::Disconnect))
        .def("LoadScripts", Action(&TCallback::LoadScripts))
        .def("ReloadScripts", Action(&TCallback::ReloadScripts))
        .def("ReloadScript", Action(&TCallback::ReloadScript))
        .def("SendProtocol", Action(&TCallback::SendProtocol))
        .def("HandleProtocol", Action(&TCallback::HandleProtocol))
        .def("SetGroups", Awaited(&TCallback::SetGroups))
        .def("HostBattle", Action(&TCallback::HostBattle))
        .def("HostReplay", Action(&TCallback::HostReplay))
        .def("JoinBattle", Action(&TCallback::JoinBattle))
        .def("LeaveBattle", Action(&TCallback::LeaveBattle))
        .def("StartBattle", Action(&TCallback::StartBattle))
        .def("SetMyReadyStatus", Action(&TCallback::SetMyReadyStatus))
        .def("SetMyBattleStatus", Action(&TCallback::SetMyBattleStatus))
        .def("SetServers", Awaited(&TCallback::SetServers))
        .def("ChangeMap", Action(&TCallback::ChangeMap));
}

// `Awaited` picks its overload by whether the `TGUI` method is static. `GetColors` answers from
// the object, without a request to the main thread.
void DefineGUI(py::module_& module)
{
    py::class_<PythonGUI>(module, "GUI")
        .def(py::init())
        .def("__repr__", [](py::handle) { return "Lobby GUI API"; })
        .def("AddItemToMenu", &AddItemToMenu)
        .def("AddSubmenuToMenu", Awaited(&TGUI::AddSubmenuToMenu))
        .def("AddSeparatorToMenu", Awaited(&TGUI::AddSeparatorToMenu))
        .def("SetMenuItemState", Awaited(&TGUI::SetMenuItemState))
        .def("RemoveFromMenu", Awaited(&TGUI::RemoveFromMenu))
        .def("DisplaySimpleNotification", Awaited(&TGUI::DisplaySimpleNotification))
        .def("DisplayNotification", &DisplayNotification)
        .def("GetControlProperties", Awaited(&TGUI::GetControlProperties))
        .def("SetControlProperties", Awaited(&TGUI::SetControlProperties))
        .def("AddTab", Awaited(&TGUI::AddTab))
        .def("AddForm", Awaited(&TGUI::AddForm))
        .def("AddControl", Awaited(&TGUI::AddControl))
        .def("AddToRichEdit", Awaited(&TGUI::AddToRichEdit))
        .def("GetRichEditList", Awaited(&TGUI::GetRichEditList))
        .def("GetColors", [](const PythonGUI& gui) { return gui.colors; })
        .def("AddDropDownButton", Awaited(&TGUI::AddDropDownButton))
        .def("DeleteControl", Awaited(&TGUI::DeleteControl))
        .def("StackLayoutChanges", Awaited(&TGUI::StackLayoutChanges))
        .def("AddPlayerIconType", Awaited(&TGUI::AddPlayerIconType))
        .def("SetPlayerIconId", Awaited(&TGUI::SetPlayerIconId))
        .def("AddEvent", Awaited(&TGUI::AddEvent))
        .def("SetBattleVisible", Awaited(&TGUI::SetBattleVisible));
}

} // namespace

void DefineLobbyScript(py::module_& module)
{
    DefineCallback(module);
    DefineGUI(module);
}
