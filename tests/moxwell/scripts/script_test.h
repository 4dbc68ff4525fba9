#pragma once

#include "moxwell/moxwell_test.h"
#include "moxwell/scripts/interpreter.h"
#include "moxwell/scripts/python_script_debug_form.h"

#include <wx/textctrl.h>

/// Moxwell with scripts, and among them "probe", in which a test runs its Python. There it finds `api` and `gui`, and
/// `note`, a function that adds its arguments to the list `notes`.
class ScriptTest : public MoxwellTest
{
protected:
    explicit ScriptTest(std::unique_ptr<LobbyPeer> peer = std::make_unique<LobbyPeer>()) : MoxwellTest(std::move(peer))
    {
        Configure("ScriptsEnabled2", 1);
        Install("probe", R"(
import lobbyscript, sys, textwrap, threading, time
api, gui, notes = lobbyscript.Callback(), lobbyscript.GUI(), []

def note(*arguments):
    notes.append(arguments)

def same(got, wanted):
    assert got == wanted, f"{got!r} instead of {wanted!r}"

def raises(kind, function, *arguments):
    try:
        function(*arguments)
    except kind as error:
        return str(error)
    assert False, f"{function} raised nothing"

def run(code):
    exec(textwrap.dedent(code), globals())
    return True

def holds(condition):
    return eval(condition)
)");
    }

    void Install(const std::string& name, const std::string& code)
    {
        content.Write("lobby/Python/scripts/" + name + ".py", code);
    }

    static wxString Console()
    {
        PythonScriptDebugForm->OnRefreshOutputMessage();
        return PythonScriptDebugForm->Output->GetValue();
    }

    /// Fails when the code raises an error.
    static void Python(const char* code)
    {
        EXPECT_EQ(CallScriptFunction({"probe", "run"}, {code}), ScriptOutcome::AnsweredTrue)
            << code << "\n"
            << Console().Right(600).utf8_string();
    }

    static bool Holds(const char* condition)
    {
        return CallScriptFunction({"probe", "holds"}, {condition}) == ScriptOutcome::AnsweredTrue;
    }

    static testing::AssertionResult ConsoleHas(const wxString& text)
    {
        return testing::AssertionResult(Console().Contains(text)) << Console().utf8_string();
    }
};
