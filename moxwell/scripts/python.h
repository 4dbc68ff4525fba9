#pragma once

// What the sources that speak to Python share. pybind11 is slow to compile: only `interpreter.cpp` and
// `lobbyscript.cpp` include this, and they include nothing that knows a window of the program.

#include "moxwell/scripts/interpreter.h"
#include "moxwell/scripts/script_requests.h"

#include <pybind11/embed.h>

#include <functional>

namespace py = pybind11;

py::str ToPython(const wxString& text);
py::object ToPython(const ScriptValue& value);
wxString TextOf(py::handle value);
/// Reads three levels of lists and dictionaries: no method needs more, and those of the lobby link in circles.
ScriptValue ValueOf(py::handle value);
ScriptArguments KeepArguments(py::handle list);

/// The one way from a script into the program: does the work on the main thread, without the interpreter's lock, and
/// waits for it. What it throws is thrown to the script.
void RunForScript(const std::function<void()>& work, ScriptRequestKind kind = ScriptRequestKind::Query);

/// Adds `Callback` and `GUI`.
void DefineLobbyScript(py::module_& module);

template <>
struct py::detail::type_caster<wxString>
{
    PYBIND11_TYPE_CASTER(wxString, const_name("str"));

    bool load(handle source, bool)
    {
        if (!PyUnicode_Check(source.ptr()))
            return false;
        value = TextOf(source);
        return true;
    }
};

template <>
struct py::detail::type_caster<ScriptValue>
{
    PYBIND11_TYPE_CASTER(ScriptValue, const_name("object"));

    bool load(handle source, bool)
    {
        value = ValueOf(source);
        return true;
    }

    static handle cast(const ScriptValue& source, return_value_policy, handle) { return ToPython(source).release(); }
};
