#pragma once

class wxTopLevelWindow;

/// Keeps a window above another one, but not above other programs, nor above the boxes that it opens itself. When the
/// other one opens later, this gets the keyboard back, unless it has opened without.
void KeepAbove(wxTopLevelWindow& window, wxTopLevelWindow& below, bool has_keyboard = true);

/// For a window that isn't modal and is opened from one that is: the toolkit would give it no click and no key.
void KeepUsableBesideQuestions(wxTopLevelWindow& window);
