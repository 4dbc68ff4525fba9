#pragma once

// What GTK can do and wxWidgets doesn't offer.

class wxMenuItem;
class wxTextCtrl;
class wxTopLevelWindow;

/// For an item that is in its menu, and whose caption stays.
void MakeBold(wxMenuItem& item);
void SetHint(wxMenuItem& item, const char* hint);

/// Gives a multi-line box room around its text, and lets it scroll without bars, which don't fit beside one line.
void MakeInputLine(wxTextCtrl& box, int padding);

void NeverTakeTheKeyboard(wxTopLevelWindow& window);
