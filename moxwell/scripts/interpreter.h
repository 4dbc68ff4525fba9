#pragma once

// The embedded Python, as the main thread sees it. A call holds the interpreter's lock for as long as it takes, and
// an error of the script is printed to the console.

#include "moxwell/scripts/script_value.h"

#include <atomic>
#include <memory>
#include <optional>

/// From the moment that Python has started until it ends.
inline std::atomic<bool> ScriptsRunning = false;

/// Starts Python, imports "handlers" from this folder and lets it load the scripts. When that fails, Python has ended.
bool StartInterpreter(const wxString& engine_folder);
/// Never waits for a script's thread.
void StopInterpreter();

struct ScriptAnswer
{
    /// The result as Python's `str` writes it.
    wxString text;
    bool is_true = false;
};

/// Calls a function of the module "handlers"; nothing when that fails.
std::optional<ScriptAnswer> CallHandler(const char* function, const ScriptValue::List& arguments = {});

/// The same for a function that takes a text and gives one, without needless copies; nothing when it stays as it is.
std::optional<wxString> RewriteInHandler(const char* function, const wxString& text);

/// A function of a script. It is looked up at each call, so that it outlives a reload.
struct ScriptFunction
{
    wxString module;
    wxString name;
};

/// What came of a call.
enum class ScriptOutcome
{
    Missing,
    Failed,
    AnsweredFalse,
    AnsweredTrue,
};

ScriptOutcome CallScriptFunction(const ScriptFunction& function, const ScriptValue::List& arguments);

/// A script's own list, kept to be given back to it as arguments. Empty when the script passed something else.
struct ScriptArguments
{
    std::shared_ptr<void> list;
};

/// `first`, when it is given, takes the place of the list's first element.
void CallScriptFunction(const ScriptFunction& function, const ScriptArguments& arguments,
                        const std::optional<wxString>& first = std::nullopt);
