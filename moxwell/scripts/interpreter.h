#pragma once

// The embedded Python, as the main thread sees it. A call holds the interpreter's lock for as long as it takes, and
// an error of the script is printed to the console.

#include "moxwell/scripts/script_value.h"

#include <optional>

/// From the moment that "handlers" has been imported until Python ends.
inline bool ScriptsRunning = false;

struct ScriptAnswer
{
    /// The result as Python's `str` writes it.
    wxString text;
    bool is_true = false;
};

/// Calls a function of the module "handlers"; nothing when that fails.
std::optional<ScriptAnswer> CallHandler(const char* function, const ScriptValue::List& arguments = {});
