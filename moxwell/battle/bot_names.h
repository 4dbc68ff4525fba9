#pragma once

#include "moxwell/lobby/records.h"

bool FindDuplicate(const wxString& name, const std::vector<BotPtr>& bots);
/// The number that the text's last digits make; 0 without any, or with too many.
int GetNumFromEnd(const wxString& text);
/// The name itself when no bot has it; else "Bot2" for "Bot", "Bot10" for "Bot9", or the next that is free.
wxString FindFreeBotName(const wxString& name, const std::vector<BotPtr>& bots);
