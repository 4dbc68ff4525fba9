#include "moxwell/scripts/interpreter.h"

#include "moxwell/scripts/console.h"
#include "moxwell/scripts/python.h"
#include "moxwell/scripts/script_requests.h"

#include <wx/scopeguard.h>
#include <wx/thread.h>

#include <chrono>
#include <csignal>
#include <pthread.h>

PYBIND11_EMBEDDED_MODULE(lobbyscript, module)
{
    DefineLobbyScript(module);
}

namespace
{

using Clock = std::chrono::steady_clock;
using namespace std::chrono_literals;

// A hook may wait for a script's thread (a lock, `join`) while that thread waits for the main thread. Python runs its
// signal handlers even in the middle of such a wait: a thread that finds a hook stuck sends this signal, whose handler
// carries out the requests that threads wait for.
constexpr int request_signal = SIGURG;
constexpr auto stuck_after = 20ms;
constexpr auto look_again_after = 2ms;

/// How long a hook waits for the interpreter's lock beside a thread that computes. Python's own is 5 ms.
constexpr double switch_interval_seconds = 0.0002;

constexpr int container_levels = 3;
/// A hook that does what calls it again would fill the stack.
constexpr int most_nested_calls = 20;

/// Prepares a fresh interpreter. Output reaches the console in whole lines, so that those of two threads don't mix.
constexpr const char* preparation = R"(
import io, signal, sys, threading

class Console(io.TextIOBase):
    encoding = "utf-8"

    def __init__(self):
        self._begun = threading.local()

    def writable(self):
        return True

    def write(self, text):
        *lines, self._begun.line = (getattr(self._begun, "line", "") + text).split("\n")
        for line in lines:
            console_write(line.removesuffix("\r"))
        return len(text)

    def flush(self):
        if getattr(self._begun, "line", ""):
            self.write("\n")

    def close(self):
        self.flush()

sys.stdout = sys.stderr = Console()
sys.stdin = io.StringIO()
sys.path.insert(0, engine_folder)
sys.setswitchinterval(switch_interval)
signal.signal(request_signal, run_requests)
)";

pthread_t main_thread;
/// The module, with a reference of ours.
py::handle handlers;
/// Since when the main thread runs a script's code; nothing while it runs the program's. Under the interpreter's lock.
std::optional<Clock::time_point> in_script_since;

/// The bracket around every call into the scripts. It nests.
class ScriptLock
{
public:
    ~ScriptLock() { in_script_since = m_outer; }

private:
    py::gil_scoped_acquire m_lock;
    std::optional<Clock::time_point> m_outer = std::exchange(in_script_since, Clock::now());
};

void RunOnMainThread(const std::function<void()>& work)
{
    static int nested_calls = 0;
    if (nested_calls == most_nested_calls)
        throw std::runtime_error("The scripts and the lobby call each other without end.");
    wxON_BLOCK_EXIT_SET(nested_calls, int{nested_calls});
    ++nested_calls;

    const auto since = std::exchange(in_script_since, std::nullopt);
    wxON_BLOCK_EXIT_SET(in_script_since, since);
    const py::gil_scoped_release unlocked;
    work();
}

bool IsDoneSoon(const std::future<void>& done)
{
    const py::gil_scoped_release unlocked;
    return done.wait_for(look_again_after) == std::future_status::ready;
}

void WaitForMainThread(const std::function<void()>& work, ScriptRequestKind kind)
{
    auto done = SendScriptRequest(work, kind);
    do
    {
        if (in_script_since && Clock::now() - *in_script_since > stuck_after)
            pthread_kill(main_thread, request_signal);
    } while (!IsDoneSoon(done));
    done.get();
}

/// Not `PyErr_Print`, which would end the program for a `SystemExit`.
void PrintError(const py::error_already_set& error)
{
    try
    {
        const py::object trace = error.trace() ? error.trace() : py::none();
        py::module_::import("traceback").attr("print_exception")(error.type(), error.value(), trace);
    }
    catch (const py::error_already_set&)
    {
        // Not `what`: that runs Python again, and never returns when Python's stack is full.
        ConsoleWrite(wxString::FromUTF8(PyExceptionClass_Name(error.type().ptr())));
    }
}

/// False when the script has raised an error.
bool RunInScript(const std::function<void()>& call)
{
    if (!ScriptsRunning)
        return false;
    const ScriptLock lock;
    try
    {
        call();
        return true;
    }
    catch (const py::error_already_set& error)
    {
        PrintError(error);
        return false;
    }
}

py::tuple ToTuple(const ScriptValue::List& values)
{
    py::tuple tuple(values.size());
    for (size_t i = 0; i < values.size(); ++i)
        tuple[i] = ToPython(values[i]);
    return tuple;
}

py::object Call(py::handle function, const py::tuple& arguments)
{
    PyObject* result = PyObject_CallObject(function.ptr(), arguments.ptr());
    if (!result)
        throw py::error_already_set();
    return py::reinterpret_steal<py::object>(result);
}

/// None unless the module has been imported and has the function.
py::object Find(const ScriptFunction& function)
{
    const py::object module = py::module_::import("sys").attr("modules").attr("get")(ToPython(function.module));
    const py::object found = py::getattr(module, ToPython(function.name), py::none());
    return !module.is_none() && PyCallable_Check(found.ptr()) ? found : py::none();
}

/// Started the plain way, Python would take its library from whichever installation comes first on PATH.
bool InitializePython()
{
    PyPreConfig early;
    PyPreConfig_InitIsolatedConfig(&early);
    early.utf8_mode = 1;
    if (PyStatus_Exception(Py_PreInitialize(&early)))
        return false;

    PyConfig config;
    PyConfig_InitIsolatedConfig(&config);
    config.write_bytecode = 0;
    PyConfig_SetBytesString(&config, &config.executable, PYTHON_PROGRAM);
    const PyStatus status = Py_InitializeFromConfig(&config);
    PyConfig_Clear(&config);
    return !PyStatus_Exception(status);
}

void Prepare(const wxString& engine_folder)
{
    py::dict names;
    names["engine_folder"] = ToPython(engine_folder);
    names["switch_interval"] = switch_interval_seconds;
    names["request_signal"] = request_signal;
    names["console_write"] = py::cpp_function(&ConsoleWrite);
    names["run_requests"] = py::cpp_function([](const py::args&) { RunOnMainThread(RunAwaitedScriptRequests); });
    py::exec(preparation, names);
}

bool HasOtherThreads()
{
    return PyThreadState_Next(PyInterpreterState_ThreadHead(PyInterpreterState_Main())) != nullptr;
}

ScriptValue ValueOf(py::handle value, int levels)
{
    if (PyBool_Check(value.ptr()))
        return value.ptr() == Py_True;
    if (PyLong_Check(value.ptr()))
        return static_cast<int64_t>(PyLong_AsUnsignedLongLongMask(value.ptr()));
    if (PyFloat_Check(value.ptr()))
        return PyFloat_AsDouble(value.ptr());
    if (PyUnicode_Check(value.ptr()))
        return TextOf(value);
    if (levels > 0 && PyList_Check(value.ptr()))
    {
        ScriptValue::List list;
        for (const py::handle element : py::tuple(py::reinterpret_borrow<py::list>(value)))
            list.push_back(ValueOf(element, levels - 1));
        return list;
    }
    if (levels > 0 && PyDict_Check(value.ptr()))
    {
        ScriptValue::Dict dict;
        for (const auto& [key, element] : py::reinterpret_borrow<py::dict>(value).attr("copy")().cast<py::dict>())
            dict.emplace_back(ValueOf(key, 0), ValueOf(element, levels - 1));
        return dict;
    }
    return {};
}

struct PythonObjectOf
{
    py::object operator()(std::monostate) const { return py::none(); }
    py::object operator()(bool truth) const { return py::bool_(truth); }
    py::object operator()(int64_t number) const { return py::int_(number); }
    py::object operator()(double number) const { return py::float_(number); }
    py::object operator()(const wxString& text) const { return ToPython(text); }

    py::object operator()(const wxDateTime& moment) const
    {
        if (!moment.IsValid())
            return py::none();
        return py::module_::import("datetime").attr("datetime").attr("fromtimestamp")(moment.GetTicks());
    }

    py::object operator()(const ScriptValue::List& list) const { return py::list(ToTuple(list)); }

    py::object operator()(const ScriptValue::Dict& entries) const
    {
        py::dict dict;
        for (const auto& [key, value] : entries)
            dict[ToPython(key)] = ToPython(value);
        return dict;
    }
};

} // namespace

py::str ToPython(const wxString& text)
{
    PyObject* result = PyUnicode_FromWideChar(text.wc_str(), static_cast<Py_ssize_t>(text.length()));
    if (!result)
        throw py::error_already_set();
    return py::reinterpret_steal<py::str>(result);
}

py::object ToPython(const ScriptValue& value)
{
    return std::visit(PythonObjectOf(), value.Get());
}

wxString TextOf(py::handle value)
{
    const py::str text(value);
    std::wstring characters(static_cast<size_t>(PyUnicode_GetLength(text.ptr())), L'\0');
    PyUnicode_AsWideChar(text.ptr(), characters.data(), static_cast<Py_ssize_t>(characters.size()));
    // Python allows halves of surrogate pairs, which have no UTF-8.
    std::ranges::replace_if(
        characters, [](wchar_t character) { return Py_UNICODE_IS_SURROGATE(character); }, L'\uFFFD');
    return characters;
}

ScriptValue ValueOf(py::handle value)
{
    return ValueOf(value, container_levels);
}

ScriptArguments KeepArguments(py::handle list)
{
    if (!PyList_Check(list.ptr()))
        return {};
    const auto release = [](PyObject* kept)
    {
        if (!ScriptsRunning)
            return;
        const py::gil_scoped_acquire lock;
        Py_DECREF(kept);
    };
    return {std::shared_ptr<PyObject>(list.inc_ref().ptr(), release)};
}

void RunForScript(const std::function<void()>& work, ScriptRequestKind kind)
{
    if (!ScriptsRunning)
        throw std::runtime_error("The lobby has closed.");
    if (wxIsMainThread())
        RunOnMainThread(work);
    else
        WaitForMainThread(work, kind);
}

bool StartInterpreter(const wxString& engine_folder)
{
    if (!InitializePython())
        return false;
    main_thread = pthread_self();
    py::detail::get_internals();
    PyEval_SaveThread();
    ScriptsRunning = true;

    const bool loaded = RunInScript(
        [&]
        {
            Prepare(engine_folder);
            handlers = py::module_::import("handlers").release();
            handlers.attr("load")();
        });
    if (!loaded)
        StopInterpreter();
    return loaded;
}

void StopInterpreter()
{
    if (!ScriptsRunning)
        return;
    // The lock is never given back: threads that scripts have left running stand still from here on.
    PyGILState_Ensure();
    ScriptsRunning = false;
    CloseScriptRequests();
    // Python would wait for them, perhaps for ever.
    if (!HasOtherThreads())
        Py_FinalizeEx();
}

std::optional<wxString> RewriteInHandler(const char* function, const wxString& text)
{
    std::optional<wxString> rewritten;
    if (!handlers)
        return rewritten;
    const auto call = [&]
    {
        const py::str given = ToPython(text);
        const py::object result = Call(handlers.attr(function), py::make_tuple(given));
        if (!result.is(given))
            rewritten = TextOf(result);
    };
    RunInScript(std::ref(call));
    return rewritten;
}

std::optional<ScriptAnswer> CallHandler(const char* function, const ScriptValue::List& arguments)
{
    std::optional<ScriptAnswer> answer;
    // While "handlers" is being imported there is nobody to ask.
    if (!handlers)
        return answer;
    RunInScript(
        [&]
        {
            const py::object result = Call(handlers.attr(function), ToTuple(arguments));
            answer = {TextOf(result), py::bool_(result)};
        });
    return answer;
}

ScriptOutcome CallScriptFunction(const ScriptFunction& function, const ScriptValue::List& arguments)
{
    auto outcome = ScriptOutcome::Failed;
    RunInScript(
        [&]
        {
            const py::object found = Find(function);
            if (found.is_none())
                outcome = ScriptOutcome::Missing;
            else if (py::bool_(Call(found, ToTuple(arguments))))
                outcome = ScriptOutcome::AnsweredTrue;
            else
                outcome = ScriptOutcome::AnsweredFalse;
        });
    return outcome;
}

void CallScriptFunction(const ScriptFunction& function, const ScriptArguments& arguments,
                        const std::optional<wxString>& first)
{
    RunInScript(
        [&]
        {
            const py::object found = Find(function);
            if (found.is_none())
                return;
            const auto list = arguments.list
                                  ? py::reinterpret_borrow<py::list>(static_cast<PyObject*>(arguments.list.get()))
                                  : py::list();
            if (first)
                list[0] = ToPython(*first);
            Call(found, py::tuple(list));
        });
}
