#pragma once

// What scripts have asked of the main thread, in the order in which they asked.

#include <functional>
#include <future>

/// Any thread may. The future gets what the request throws, and an error if the program ends before its turn.
std::future<void> SendScriptRequest(std::function<void()> request);

/// For a request that nobody waits for: what it throws is the program's own fault.
void PostScriptRequest(std::function<void()> request);

/// So many wait that a thread had better not post more.
bool ScriptRequestsPileUp();

/// Carries out those that wait. The event loop does so by itself.
void RunScriptRequests();

/// Drops those that wait, and all later ones.
void CloseScriptRequests();
