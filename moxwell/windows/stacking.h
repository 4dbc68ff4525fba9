#pragma once

class wxTopLevelWindow;

/// Keeps a window above another one, but not above other programs, nor above the boxes that it opens itself.
void KeepAbove(wxTopLevelWindow& window, wxTopLevelWindow& below);

/// For a window that isn't modal and is opened from one that is: the toolkit would give it no click and no key.
void KeepUsableBesideQuestions(wxTopLevelWindow& window);
