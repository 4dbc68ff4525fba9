/*
 * Shows the console's lines in a window and writes them to a log file. The watcher given to the
 * console starts a one-shot timer; when it fires, the waiting lines are taken, logged in full and
 * then appended to the view, which is kept to a limited length. The buttons clear the view or call
 * the script hooks for reloading and loading.
 */
#include "moxwell/scripts/python_script_debug_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/files.h"
#include "moxwell/scripts/console.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/scripts/script_controls.h"
#include "moxwell/windows/stacking.h"

namespace
{

constexpr int batch_milliseconds = 100;
/// The view drops what is older, so that a script that never stops printing can't stop the program.
constexpr long most_characters = 200'000;
/// More than a chatty script prints in an evening. One that never stops must not fill the disk: the log begins anew.
constexpr wxFileOffset most_log_bytes = 100'000'000;

} // namespace

TPythonScriptDebugForm::TPythonScriptDebugForm() : Form("PythonScriptDebugForm", "PythonScriptDebug", {720, 380})
{
    GiveTaskbarButton(*this);
    KeepUsableBesideQuestions(*this);
    wxPanel* buttons = NewPanel(this, "Panel1");
    SetContent(buttons,
               Row({NewButton(buttons, "btClear", "Clear", [this] { btClearClick(); }),
                    NewButton(buttons, "btReloadScripts", "Reload", [this] { btReloadScriptsClick(); }),
                    NewButton(buttons, "btLoadNewScripts", "Load new scripts", [this] { btLoadNewScriptsClick(); })}),
               layout_gap);
    Dock(buttons, Align::Top);

    Output = NewMemo(this, "Output", 5, {}, wxTE_READONLY | wxTE_DONTWRAP);
    Output->SetFont(wxFontInfo(GetFont().GetPointSize() - 1).Family(wxFONTFAMILY_TELETYPE));
    Dock(Output, Align::Client);

    StartLog();
    m_batch_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { OnRefreshOutputMessage(); });
    // `CallAfter` leaves the timer to the main thread's event loop, whichever thread has written
    // to the console; a `wxTimer` may not be started from another one.
    WatchConsole([this] { CallAfter([this] { m_batch_timer.StartOnce(batch_milliseconds); }); });
    // Shows what was written before this window existed. The log must be open by now, or those
    // lines would be missing from it.
    OnRefreshOutputMessage();
}

TPythonScriptDebugForm::~TPythonScriptDebugForm()
{
    // The watcher holds `this`, so it goes first. What still waits goes to the log alone.
    WatchConsole({});
    if (const wxString lines = TakeConsoleLines(); !lines.empty())
        Log(lines);
}

void TPythonScriptDebugForm::OnRefreshOutputMessage()
{
    const wxString lines = TakeConsoleLines();
    if (lines.empty())
        return;
    Log(lines);

    wxString shown = lines.Right(most_characters);
    shown.Replace("\r\n", "\n");
    // The toolkit's texts end at a zero.
    std::replace(shown.begin(), shown.end(), L'\0', L' ');
    Output->AppendText(shown);
    // With 200,500 characters in the view, the oldest 500 go.
    if (const long surplus = Output->GetLastPosition() - most_characters; surplus > 0)
        Output->Remove(0, surplus);
    Output->SetInsertionPointEnd();
    Output->ShowPosition(Output->GetLastPosition());
}

void TPythonScriptDebugForm::btClearClick()
{
    Output->Clear();
}

void TPythonScriptDebugForm::btReloadScriptsClick()
{
    CallScriptHook(ScriptHook::ReloadAll);
}

void TPythonScriptDebugForm::btLoadNewScriptsClick()
{
    CallScriptHook(ScriptHook::Load);
}

// Mode "w" empties an existing file, and "b" keeps the line ends as they are given. When the file
// can't be opened, `Log` does nothing and the view works on.
void TPythonScriptDebugForm::StartLog()
{
    {
        const wxLogNull quiet;
        m_log.Open(ProgramFile("Moxwell_script_log.txt"), "wbe");
    }
    const wxString dashes('-', 20);
    const wxDateTime now = wxDateTime::Now();
    Log("\r\n" + dashes);
    Log(now.FormatDate() + " - " + now.FormatTime());
    Log(dashes + "\r\n");
}

void TPythonScriptDebugForm::Log(const wxString& text)
{
    if (!m_log.IsOpened())
        return;
    const wxLogNull quiet;
    const std::string bytes = (text + "\r\n").utf8_string();
    m_log.Write(bytes.data(), bytes.size());
    m_log.Flush();
    // Checked after the write, so the file can pass the limit by one batch. `StartLog` calls `Log`
    // again, which ends there because the new file is almost empty.
    if (m_log.Tell() > most_log_bytes)
    {
        m_log.Close();
        StartLog();
    }
}
