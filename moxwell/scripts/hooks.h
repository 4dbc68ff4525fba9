#pragma once

// What the program tells and asks the player's Python scripts. All of it is for the main thread, never throws, and
// does nothing while scripts are off: no caller tests `ScriptsDisabled` or takes a lock. A script may do anything that
// the player could, so treat a hook like a modal question: users, battles and tabs may be gone afterwards.

#include <wx/bitmap.h>
#include <wx/string.h>

#include <vector>

class wxMenu;

/// The hooks that have neither arguments nor a result.
enum class ScriptHook
{
    Load,
    ReloadAll,
    ShowOptions,
    OnLogin,
    OnLoggedIn,
    OnConnected,
    OnDisconnect,
    OnClose,
    OnGroupsChanged,
    OnMapsReloaded,
    OnModsReloaded,
    OnReplaysReloaded,
    OnSettingsChanged,
};

void CallScriptHook(ScriptHook hook);

/// The line to handle, or to send, instead of this one; an empty text drops it.
wxString ScriptHandleIn(const wxString& line);
wxString ScriptHandleOut(const wxString& line);

/// True when a script has dealt with it. The command comes without its "/"; the battle room's tab is "$battle".
bool ScriptHandleCommand(const wxString& command);
bool ScriptOnChatDblClick(const wxString& tab, int column, const wxString& line);
bool ScriptOnURLClick(const wxString& url);

/// The arguments that the engine gets instead of these.
wxString ScriptOnStartOrvel(const wxString& arguments);

/// Ends Python at exit: after the threads were stopped, before the windows are deleted.
void StopLobbyScripts();

// While one of these marks is set a script waits for its request, and nobody is there to answer a message box.
// The mark of the start button, `ScriptStarting`, belongs to the battle room's state.

inline bool ScriptHosting = false;
inline bool ScriptReplayHosting = false;
inline bool ScriptJoining = false;

// Scripts append items to the program's menus. They find a menu by its component name, so it is one `wxMenu` for the
// whole run, and is filled anew only by `ClearUnnamedItems`.

/// Says what a menu is about to be opened on: a battle's id, a user's name, a replay's index. The scripts' items in
/// it and in its submenus pass that on.
void SetScriptMenuContext(const wxMenu& menu, const wxString& context);

/// A picture that a script has given a user.
struct ScriptPlayerIcon
{
    wxBitmap picture;
    /// "type=icon", for the user's hint.
    wxString description;
};

/// What to draw behind the name of a user with these `CustomIconIds`; an id that is missing or -1 gives nothing.
std::vector<ScriptPlayerIcon> ScriptPlayerIcons(const std::vector<int>& custom_icon_ids);
