#pragma once

#include <functional>

class wxDialog;
class wxKeyEvent;
class wxTopLevelWindow;

/// The one in which the player is working, like the connect window. Null when he is elsewhere.
wxDialog* FindActiveDialog();

/// The desktop refuses it when the player has done something since the given time, and what he does to a title bar only
/// the desktop knows.
void PresentNow(void* gtk_window);

/// Brings a window to the front and gives it the keyboard, in answer to what the player has done. GNOME refuses that
/// while he goes on typing, and Xfce turns to the main window when a box closes: so it is seen to for a second.
void GoOnIn(wxTopLevelWindow& window);

/// The same for one that the desktop has been asked to open: only if it doesn't get the keyboard by itself.
void SeeToKeyboardOf(wxTopLevelWindow& window);

// While the program still works on what he has asked for, the player writes on.

/// For a dialog in which he can only wait: while he does, what he writes there is kept for the window that comes
/// afterwards. Escape is for the dialog.
void KeepForNextWindow(
    wxDialog& dialog, const std::function<bool()>& is_waiting = [] { return true; });
/// Once, for all windows: no key gets lost because its window has just closed.
void LeadKeysFromHiddenWindows();
/// He asks for something new, or for nothing any more.
void ForgetKeptKeys();
/// It has opened: it gets the keyboard and what he has typed since, also what still reaches another window.
void GoOnWritingIn(wxTopLevelWindow& window);

/// For each key that reaches the program, before any window gets it. True while that window is to have it in a moment.
bool TakeForNextWindow(const wxKeyEvent& key);
