#pragma once

/// Sends all messages, down to traces, to standard output and nowhere else. Called before the first message:
/// the toolkit's own log would open a box for each.
void InitializeLoggingTargets();
