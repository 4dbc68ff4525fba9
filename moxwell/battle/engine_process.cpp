/*
 * Writes the script for the engine, runs the engine and reports its end. `Start` keeps the process
 * and the callback and sets off a timer, whose ticks poll the process until it has ended. One
 * object runs one process at a time.
 */
#include "moxwell/battle/engine_process.h"

#include "base/process.h"
#include "base/replace_file.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/misc/files.h"

#include <wx/cmdline.h>

namespace
{
constexpr int poll_interval_ms = 200;
} // namespace

bool WriteStartScript(const wxString& path, const wxString& script)
{
    while (!ReplaceFile(path, script.utf8_string()))
        if (!Confirm("Could'nt write the start script file 'script.txt', try again ?", MessageKind::Error))
            return false;
    return true;
}

EngineProcess::EngineProcess()
{
    m_game_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { GameTimerTimer(); });
}

bool EngineProcess::Start(const wxString& executable, const wxString& arguments, std::function<void()> on_end)
{
    if (IsRunning())
        return false;

    std::vector<wxString> command{ProgramFile(executable)};
    for (const wxString& argument : wxCmdLineParser::ConvertStringToArgs(arguments))
        command.push_back(argument);
    m_process = StartProcess(command, ProgramFolder());
    if (!m_process)
        return false;

    m_on_end = std::move(on_end);
    m_game_timer.Start(poll_interval_ms);
    return true;
}

void EngineProcess::GameTimerTimer()
{
    if (!m_process || !PollProcess(*m_process))
        return;
    // Timer, process and callback are cleared before the call: otherwise a `Start` inside it would
    // see a running engine and return false, or its new timer would be stopped.
    m_game_timer.Stop();
    m_process.reset();
    // It may start the next game.
    if (const auto on_end = std::exchange(m_on_end, {}))
        on_end();
}
