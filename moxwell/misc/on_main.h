#pragma once

#include <wx/thread.h>

#include <functional>
#include <future>
#include <stdexcept>
#include <type_traits>

/// Thrown by `OnMain` instead of running its step: the program ends, or the calling thread was asked to.
class MainThreadGone : public std::runtime_error
{
public:
    MainThreadGone() : std::runtime_error("the main thread takes no more calls") {}
};

/// The part of `OnMain` that is the same for all steps. This one must not throw.
void WaitForMainThread(std::function<void()> step);

/// Runs the step on the main thread, at once when already there, and gives its result or its exception.
/// It is the only way from another thread to windows, records and preferences.
template <typename Step>
std::invoke_result_t<Step&> OnMain(Step step)
{
    if (wxThread::IsMain())
        return step();
    std::packaged_task<std::invoke_result_t<Step&>()> task(std::ref(step));
    auto result = task.get_future();
    WaitForMainThread(std::ref(task));
    return result.get();
}

/// Has the main thread run the step later, from any thread. Nobody waits; when the program ends, it is dropped.
void PostToMain(std::function<void()> step);

/// For the end of the program: runs the steps that threads are waiting for, and refuses all further ones.
void CloseOnMain();
