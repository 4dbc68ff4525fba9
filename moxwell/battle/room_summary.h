#pragma once

// What the quick look says of the battle room. A fixed control keeps in its component's tag the value that it had when
// the marks were last cleared; options know by themselves whether they have changed.

#include "moxwell/battle/quick_look.h"

class TBattleForm;

/// None outside battles.
std::vector<QuickLook::Line> SummariseRoom(const TBattleForm& room);
void ClearChangeMarks(TBattleForm& room);
