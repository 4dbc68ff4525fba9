#include "battle/orvel_process.h"

#include "base/checks.h"
#include "base/process.h"

#include <wx/log.h>

wxDEFINE_EVENT(OrvelProcessExitEvt, wxCommandEvent);

void OrvelExitLink::Report(int exitCode)
{
    const std::lock_guard lock(m_mutex);
    if (!m_launcher)
        return;
    wxCommandEvent event(OrvelProcessExitEvt, OrvelProcessExitId);
    event.SetExtraLong(exitCode);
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
    LOG_ENTRY("");
}

OrvelProcess::~OrvelProcess()
{
    LOG_ENTRY("");
}

void* OrvelProcess::Entry()
{
    LOG_ENTRY("");
    const std::optional<int> process = StartProcess(SplitCommandLine(m_commandLine));
    std::optional<int> exitCode = process ? std::nullopt : std::optional(-1);
    while (!exitCode)
    {
        exitCode = PollProcess(*process);
        if (!exitCode && m_link->WaitUntilClosed(std::chrono::milliseconds(50)))
            return nullptr;
    }
    m_exitCode = *exitCode;
    wxLogMessage("Orvel closed.");
    return nullptr;
}

void OrvelProcess::OnExit()
{
    LOG_ENTRY("");
    m_link->Report(m_exitCode);
}

wxOrvelProcess::wxOrvelProcess(wxEvtHandler* parent)
    : wxProcess(nullptr, wxID_ANY), m_link(std::make_shared<OrvelExitLink>(parent))
{
    LOG_ENTRY("");
}

wxOrvelProcess::~wxOrvelProcess()
{
    LOG_ENTRY("");
}

void wxOrvelProcess::OnTerminate(int, int status)
{
    if (m_link->IsClosed())
        delete this; // otherwise the launcher does it
    else
        m_link->Report(status);
}

std::vector<wxString> SplitCommandLine(const wxString& commandLine)
{
    std::vector<wxString> words;
    bool isQuoted = false;
    bool isInWord = false;
    for (const wxUniChar character : commandLine)
    {
        if (character == '"')
            isQuoted = !isQuoted;
        if (character == ' ' && !isQuoted)
        {
            isInWord = false;
            continue;
        }
        if (!isInWord)
            words.emplace_back();
        isInWord = true;
        if (character != '"')
            words.back() += character;
    }
    return words;
}
