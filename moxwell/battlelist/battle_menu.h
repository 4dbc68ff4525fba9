#pragma once

#include "moxwell/lobby/records.h"

class TMainForm;

/// Makes `BattleListPopupMenu`, whose items are about the battle `MenuBattleId`.
void MakeBattleMenu(TMainForm& form);
/// With the user menu for the host at its top. Without a battle it has only the items about the list.
void ShowBattleMenu(TMainForm& form, BattlePtr battle);
