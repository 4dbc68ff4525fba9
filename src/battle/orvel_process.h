#pragma once

#include <wx/event.h>
#include <wx/process.h>
#include <wx/thread.h>

#include <chrono>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <vector>

/// An engine has ended. The extra long value is its exit code.
wxDECLARE_EVENT(OrvelProcessExitEvt, wxCommandEvent);
constexpr int orvel_process_exit_id = 5999;

/// Leads from the end of an engine to the launcher, as long as there is one: an engine may outlive the lobby.
class OrvelExitLink
{
public:
    explicit OrvelExitLink(wxEvtHandler* launcher) : m_launcher(launcher) {}

    void Report(int exit_code);

    /// The launcher goes away.
    void Close();
    bool IsClosed();
    /// Waits for so long at most, and says whether the launcher has gone.
    bool WaitUntilClosed(std::chrono::milliseconds time);

private:
    std::mutex m_mutex;
    std::condition_variable m_closed;
    wxEvtHandler* m_launcher;
};

/// Runs an engine on a thread that waits for its end. The thread deletes itself.
class OrvelProcess : public wxThread
{
public:
    explicit OrvelProcess(wxEvtHandler* parent);
    ~OrvelProcess() override;

    void SetCommand(const wxString& command_line) { m_command_line = command_line; }
    std::shared_ptr<OrvelExitLink> GetLink() const { return m_link; }

protected:
    void* Entry() override;
    void OnExit() override;

private:
    std::shared_ptr<OrvelExitLink> m_link;
    wxString m_command_line;
    int m_exit_code = 0;
};

/// Hears of the end of an engine that the toolkit runs.
class wxOrvelProcess : public wxProcess
{
public:
    explicit wxOrvelProcess(wxEvtHandler* parent);
    ~wxOrvelProcess() override;

    std::shared_ptr<OrvelExitLink> GetLink() const { return m_link; }

    void OnTerminate(int pid, int status) override;

private:
    std::shared_ptr<OrvelExitLink> m_link;
};

/// The program and its arguments. Blanks divide them, except between double quotes; nothing else has a meaning.
std::vector<wxString> SplitCommandLine(const wxString& command_line);
