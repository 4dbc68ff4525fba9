/*
 * Watches a started engine until it ends and reports the exit code to the launcher. `OrvelProcess`
 * starts the engine on its own thread and polls it, while `wxOrvelProcess` is called by the
 * toolkit. Both go through `ReportExit`, so the launcher handles one kind of event.
 */
#include "battle/orvel_process.h"

#include "base/checks.h"
#include "base/process.h"

#include <wx/filefn.h>
#include <wx/log.h>

wxDEFINE_EVENT(OrvelProcessExitEvt, wxCommandEvent);

namespace
{
constexpr int milliseconds_between_looks = 50;

void ReportExit(wxEvtHandler& launcher, int exit_code)
{
    wxCommandEvent event(OrvelProcessExitEvt, orvel_process_exit_id);
    event.SetExtraLong(exit_code);
    // The event is queued, not handled at once. The launcher can therefore delete the watcher in
    // its handler without doing so from inside the watcher's own call.
    launcher.AddPendingEvent(event);
}
} // namespace

OrvelProcess::OrvelProcess(wxEvtHandler* parent) : m_parent(parent)
{
    LOG_ENTRY();
}

OrvelProcess::~OrvelProcess()
{
    LOG_ENTRY();
    // The wait must end here, while the command line and folder that `Entry` reads still exist.
    Stop();
}

void OrvelProcess::SetCommand(const wxString& command_line)
{
    m_command_line = command_line;
    m_folder = wxGetCwd();
}

void* OrvelProcess::Entry()
{
    LOG_ENTRY();
    const std::optional<int> process = StartProcess(SplitCommandLine(m_command_line), m_folder);
    // An engine that can't be started skips the loop and is reported like one that ended with -1.
    std::optional<int> exit_code = process ? std::nullopt : std::optional(-1);
    while (!exit_code)
    {
        exit_code = PollProcess(*process);
        if (!exit_code && !Sleep(milliseconds_between_looks))
            return nullptr;
    }
    m_exit_code = *exit_code;
    wxLogMessage("Orvel closed.");
    return nullptr;
}

void OrvelProcess::OnExit()
{
    LOG_ENTRY();
    ReportExit(*m_parent, m_exit_code);
}

wxOrvelProcess::wxOrvelProcess(wxEvtHandler* parent) : wxProcess(nullptr, wxID_ANY), m_parent(parent)
{
    LOG_ENTRY();
}

wxOrvelProcess::~wxOrvelProcess()
{
    LOG_ENTRY();
}

void wxOrvelProcess::OnTerminate(int, int status)
{
    // With a parent, `Orvel::OnTerminated` deletes this object; without one, nobody else is left
    // to do it.
    if (m_parent)
        ReportExit(*m_parent, status);
    else
        delete this;
}

std::vector<wxString> SplitCommandLine(const wxString& command_line)
{
    std::vector<wxString> words;
    bool is_quoted = false;
    bool is_in_word = false;
    for (const wxUniChar character : command_line)
    {
        // A quote switches the state and is dropped, but it does begin a word: `"a b" c` gives `a
        // b` and `c`, and `""` gives an empty word. Several blanks in a row add nothing.
        if (character == '"')
            is_quoted = !is_quoted;
        if (character == ' ' && !is_quoted)
        {
            is_in_word = false;
            continue;
        }
        if (!is_in_word)
            words.emplace_back();
        is_in_word = true;
        if (character != '"')
            words.back() += character;
    }
    return words;
}
