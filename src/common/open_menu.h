#pragma once

/// From now on a letter or blank that is written while a menu is open belongs to what had the keyboard before, and
/// closes the menu: the player has clicked there and looked, and writes on. So it is with the open list of a choice,
/// and in a menu that GTK brings along. Who has opened it with a key chooses by letters as always, and who has moved in
/// it with one by a blank or Return.
void LetWriterLeaveMenus();

/// Whether he has opened the menu or list with a key, or has moved in it with one. Then Return chooses there.
bool IsLedByKeys();

/// The innermost one. A popup menu waits in a loop of its own, which the toolkit has no way to end.
void CloseOpenMenu();
