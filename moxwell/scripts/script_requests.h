#pragma once

// What scripts have asked of the main thread, in the order in which they asked.

#include <functional>
#include <future>

/// What a thread's request means to a hook that is stuck, perhaps because it waits for that thread.
enum class ScriptRequestKind
{
    /// Nobody waits for it. It stays in the queue: the hooks that it leads to may need a lock that the stuck one holds.
    Posted,
    /// It leads to no hook, and is carried out ahead of those that were posted.
    Query,
    /// It must not come before those that were posted, so they are carried out too.
    Action,
};

/// Any thread may. The future gets what the request throws, and an error if the program ends before its turn.
std::future<void> SendScriptRequest(std::function<void()> request, ScriptRequestKind kind);

/// For a request that nobody waits for: what it throws is the program's own fault.
void PostScriptRequest(std::function<void()> request);

/// So many wait that a thread had better not post more.
bool ScriptRequestsPileUp();

/// For a hook that is stuck: carries out those that a thread waits for. Else the event loop takes all in their order.
void RunAwaitedScriptRequests();

/// Drops those that wait, and all later ones.
void CloseScriptRequests();
