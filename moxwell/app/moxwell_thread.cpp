/*
 * Runs workers and brings their questions, errors and clean-up to the main thread. KeepThread
 * starts a thread and holds it in a list; when Execute is over, Entry posts
 * ReleaseFinishedThreads, which lets it go. List and stop flag have no lock, so only the main
 * thread may touch them.
 */
#include "moxwell/app/moxwell_thread.h"

#include "base/checks.h"
#include "moxwell/app/moxwell_app.h"
#include "moxwell/forms/boxes.h"

#include <exception>
#include <vector>

namespace
{
std::vector<std::shared_ptr<TMoxwellThread>> kept_threads;
bool are_threads_stopped = false;

void ReleaseFinishedThreads()
{
    std::erase_if(kept_threads,
                  [](const std::shared_ptr<TMoxwellThread>& thread)
                  {
                      if (!thread->IsFinished())
                          return false;
                      // The flag is set inside Entry, so the thread may still be on its way out
                      // when it is found finished.
                      thread->Stop();
                      return true;
                  });
}

/// Hands the exception that is being handled to the main thread.
void ReportFailure()
{
    // Both captures are evaluated on the worker; inside the posted function they would describe
    // the main thread.
    PostToMain(
        [error = std::current_exception(), thread = wxString::Format("worker thread %lu", wxThread::GetCurrentId())]
        {
            try
            {
                std::rethrow_exception(error);
            }
            catch (...)
            {
                dynamic_cast<MoxwellApp&>(*wxTheApp).ReportException(thread);
            }
        });
}
} // namespace

void TMoxwellThread::MessageDlgThread(const wxString& text, MessageKind kind)
{
    OnMain([&] { MessageDlg(text, kind); });
}

wxString TMoxwellThread::InputBoxThread(const wxString& caption, const wxString& prompt, const wxString& default_text)
{
    return OnMain([&] { return InputBox(caption, prompt, default_text); });
}

wxThread::ExitCode TMoxwellThread::Entry()
{
    try
    {
        Execute();
    }
    catch (const MainThreadGone&)
    {
        // Nobody waits for the result any more.
    }
    catch (...)
    {
        ReportFailure();
    }
    // Set before posting, or the clean-up could find the thread unfinished and keep it.
    m_is_finished = true;
    PostToMain(ReleaseFinishedThreads);
    return nullptr;
}

void KeepThread(std::shared_ptr<TMoxwellThread> thread)
{
    if (are_threads_stopped)
        return;
    ASSERT_EXCEPTION(thread->Start(), "no thread can be started");
    kept_threads.push_back(std::move(thread));
}

void StopAllThreads()
{
    are_threads_stopped = true;
    for (const std::shared_ptr<TMoxwellThread>& thread : kept_threads)
        thread->Stop();
    kept_threads.clear();
}
