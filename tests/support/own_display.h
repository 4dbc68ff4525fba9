#pragma once

/// Gives a process without a display one of its own, with a window manager: on a shared one, tests that run at once
/// would steal each other's keys. Both end with the process, however that ends.
void NeedDisplay();
