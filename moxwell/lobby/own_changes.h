#pragma once

#include "common/unanswered_changes.h"

#include <vector>

/// What the player has changed, and the server will repeat to him: his statuses, his bots, and what he sets as host.
/// The subjects are the commands that he sends, or the keys of script tags. A new connection begins without any.
inline UnansweredChanges OwnChanges;

/// For a new battle. The lobby status goes on.
void ForgetOwnBattleChanges();

/// For a line that comes back with the same parameters.
void SendOwnChange(const wxString& command, const wxString& parameters);
/// Each is "KEY=VALUE".
void SendScriptTags(const std::vector<wxString>& tags);
