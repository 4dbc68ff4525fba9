#pragma once

#include <functional>

/// For a click in the battle room that opens a window. It comes when the click is over, and only once when the player
/// has clicked again by then.
void AfterClick(std::function<void()> open);
