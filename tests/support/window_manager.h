#pragma once

class wxRect;
class wxWindow;

/// Returns when the display and its window manager have dealt with all that has reached them: the windows that were
/// shown, moved or focused, the clicks and keys that were simulated. What they answer is then waiting for the toolkit.
/// Both are processes of their own, and on a busy machine no time is long enough for them.
void WaitForWindowManager();

/// The player clicks into a window of another program: that has the keyboard now.
void GoToAnotherProgram();

/// Whether the window manager keeps the one window above the other.
bool IsAbove(const wxWindow& upper, const wxWindow& lower);

/// Where the window lies on the screen, with the frame that the window manager has drawn around it.
wxRect GetRectWithFrame(const wxWindow& window);
