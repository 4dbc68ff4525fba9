/*
 * Turns the program's events into calls of functions in the scripts' `handlers` module. Hooks
 * without a result go straight through `Ask`, yes-or-no questions through `IsHandled`, and texts
 * that a script may replace through `Rewritten`. With scripts off, or after a script's error, the
 * caller gets false or its own text back.
 */
#include "moxwell/scripts/hooks.h"

#include "moxwell/scripts/interpreter.h"

#include <map>

namespace
{

// A new `ScriptHook` needs its entry here, because `at` throws for a missing one.
const std::map<ScriptHook, const char*> hook_names = {
    {ScriptHook::Load, "load"},
    {ScriptHook::ReloadAll, "reloadall"},
    {ScriptHook::ShowOptions, "showOptions"},
    {ScriptHook::OnLogin, "onLogin"},
    {ScriptHook::OnLoggedIn, "onLoggedIn"},
    {ScriptHook::OnConnected, "onConnected"},
    {ScriptHook::OnDisconnect, "onDisconnect"},
    {ScriptHook::OnClose, "onClose"},
    {ScriptHook::OnGroupsChanged, "onGroupsChanged"},
    {ScriptHook::OnMapsReloaded, "onMapsReloaded"},
    {ScriptHook::OnModsReloaded, "onModsReloaded"},
    {ScriptHook::OnReplaysReloaded, "onReplaysReloaded"},
    {ScriptHook::OnSettingsChanged, "onSettingsChanged"},
};

template <typename... Arguments>
std::optional<ScriptAnswer> Ask(const char* hook, const Arguments&... arguments)
{
    if (!ScriptsRunning)
        return std::nullopt;
    return CallHandler(hook, {ScriptValue(arguments)...});
}

template <typename... Arguments>
bool IsHandled(const char* hook, const Arguments&... arguments)
{
    const auto answer = Ask(hook, arguments...);
    return answer && answer->is_true;
}

wxString Rewritten(const char* hook, const wxString& text)
{
    // An empty answer counts as an answer and is passed on; only a missing one gives back `text`.
    return ScriptsRunning ? RewriteInHandler(hook, text).value_or(text) : text;
}

} // namespace

void CallScriptHook(ScriptHook hook)
{
    Ask(hook_names.at(hook));
}

wxString ScriptHandleIn(const wxString& line)
{
    return Rewritten("handleIn", line);
}

wxString ScriptHandleOut(const wxString& line)
{
    return Rewritten("handleOut", line);
}

bool ScriptHandleCommand(const wxString& command)
{
    return IsHandled("handleCommand", command);
}

bool ScriptOnChatDblClick(const wxString& tab, int column, const wxString& line)
{
    return IsHandled("onChatDblClick", tab, column, line);
}

bool ScriptOnURLClick(const wxString& url)
{
    return IsHandled("onURLClick", url);
}

wxString ScriptOnStartOrvel(const wxString& arguments)
{
    const wxString answer = Rewritten("onStartOrvel", arguments);
    // A handler that returns nothing gives Python's None, whose text is "None"; the arguments then
    // stay as they were.
    return answer == "None" ? arguments : answer;
}
