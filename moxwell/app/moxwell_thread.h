#pragma once

#include "base/thread.h"
#include "moxwell/misc/on_main.h"

#include <wx/string.h>

#include <atomic>
#include <memory>
#include <utility>

enum class MessageKind;

/// The base of Moxwell's worker threads. `Execute` reaches windows, records and preferences only through `OnMain`,
/// and looks at `TestDestroy` now and then. An exception that leaves it is reported like one of the main thread.
///
/// Most are started with `StartThread`. One that somebody keeps for himself calls `Stop` in its own destructor.
class TMoxwellThread : public Thread
{
public:
    /// `Execute` has returned.
    bool IsFinished() const { return m_is_finished; }

    /// `MessageDlg` on the main thread.
    static void MessageDlgThread(const wxString& text, MessageKind kind);
    /// `InputBox` on the main thread.
    static wxString InputBoxThread(const wxString& caption, const wxString& prompt, const wxString& default_text);

protected:
    virtual void Execute() = 0;

private:
    ExitCode Entry() final;

    std::atomic<bool> m_is_finished = false;
};

/// Starts the thread and keeps it until it has finished; the end of the program stops it. For the main thread.
void KeepThread(std::shared_ptr<TMoxwellThread> thread);

/// Makes a thread and hands it to `KeepThread`.
template <typename ThreadClass, typename... Arguments>
std::weak_ptr<ThreadClass> StartThread(Arguments&&... arguments)
{
    const auto thread = std::make_shared<ThreadClass>(std::forward<Arguments>(arguments)...);
    KeepThread(thread);
    return thread;
}

/// Asks all kept threads to end, and waits for them. No further one starts.
void StopAllThreads();
