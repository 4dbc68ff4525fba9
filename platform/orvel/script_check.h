#pragma once

#include "script.h"

#include <functional>

/// Checks a host's start script as the engine does before it loads anything, also against what is installed. The first
/// fault throws; what a game survives goes to `warn`.
void CheckScript(const Section& game, const std::function<void(const std::string&)>& warn);
