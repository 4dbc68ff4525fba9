#pragma once

#include "base/thread.h"

#include <wx/event.h>
#include <wx/process.h>

#include <vector>

/// An engine has ended. The extra long value is its exit code.
wxDECLARE_EVENT(OrvelProcessExitEvt, wxCommandEvent);
constexpr int orvel_process_exit_id = 5999;

/// Runs an engine on a thread that waits for its end. Deleted sooner, it stops waiting, and the engine goes on.
class OrvelProcess : public Thread
{
public:
    explicit OrvelProcess(wxEvtHandler* parent);
    ~OrvelProcess() override;

    /// It will run in the present working folder, wherever the program goes before the thread has begun.
    void SetCommand(const wxString& command_line);

protected:
    void* Entry() override;
    void OnExit() override;

private:
    wxEvtHandler* m_parent;
    wxString m_command_line;
    wxString m_folder;
    int m_exit_code = 0;
};

/// Hears of the end of an engine that the toolkit runs.
class wxOrvelProcess : public wxProcess
{
public:
    explicit wxOrvelProcess(wxEvtHandler* parent);
    ~wxOrvelProcess() override;

    /// The launcher goes before the engine: this object then deletes itself at the engine's end.
    void ForgetParent() { m_parent = nullptr; }

    void OnTerminate(int pid, int status) override;

private:
    wxEvtHandler* m_parent;
};

/// The program and its arguments. Blanks divide them, except between double quotes; nothing else has a meaning.
std::vector<wxString> SplitCommandLine(const wxString& command_line);
