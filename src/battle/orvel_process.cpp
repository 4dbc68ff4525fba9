#include "battle/orvel_process.h"

#include "base/checks.h"
#include "base/process.h"

#include <wx/log.h>

wxDEFINE_EVENT(OrvelProcessExitEvt, wxCommandEvent);

void OrvelExitLink::Report(int exit_code)
{
    const std::lock_guard lock(m_mutex);
    if (!m_launcher)
        return;
    wxCommandEvent event(OrvelProcessExitEvt, orvel_process_exit_id);
    event.SetExtraLong(exit_code);
    m_launcher->AddPendingEvent(event);
}

void OrvelExitLink::Close()
{
    const std::lock_guard lock(m_mutex);
    m_launcher = nullptr;
    m_closed.notify_all();
}

bool OrvelExitLink::IsClosed()
{
    return WaitUntilClosed(std::chrono::milliseconds(0));
}

bool OrvelExitLink::WaitUntilClosed(std::chrono::milliseconds time)
{
    std::unique_lock lock(m_mutex);
    return m_closed.wait_for(lock, time, [&] { return !m_launcher; });
}

OrvelProcess::OrvelProcess(wxEvtHandler* parent) : m_link(std::make_shared<OrvelExitLink>(parent))
{
    LOG_ENTRY();
}

OrvelProcess::~OrvelProcess()
{
    LOG_ENTRY();
}

void* OrvelProcess::Entry()
{
    LOG_ENTRY();
    const std::optional<int> process = StartProcess(SplitCommandLine(m_command_line));
    std::optional<int> exit_code = process ? std::nullopt : std::optional(-1);
    while (!exit_code)
    {
        exit_code = PollProcess(*process);
        if (!exit_code && m_link->WaitUntilClosed(std::chrono::milliseconds(50)))
            return nullptr;
    }
    m_exit_code = *exit_code;
    wxLogMessage("Orvel closed.");
    return nullptr;
}

void OrvelProcess::OnExit()
{
    LOG_ENTRY();
    m_link->Report(m_exit_code);
}

wxOrvelProcess::wxOrvelProcess(wxEvtHandler* parent)
    : wxProcess(nullptr, wxID_ANY), m_link(std::make_shared<OrvelExitLink>(parent))
{
    LOG_ENTRY();
}

wxOrvelProcess::~wxOrvelProcess()
{
    LOG_ENTRY();
}

void wxOrvelProcess::OnTerminate(int, int status)
{
    if (m_link->IsClosed())
        delete this; // otherwise the launcher does it
    else
        m_link->Report(status);
}

std::vector<wxString> SplitCommandLine(const wxString& command_line)
{
    std::vector<wxString> words;
    bool is_quoted = false;
    bool is_in_word = false;
    for (const wxUniChar character : command_line)
    {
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
