#pragma once

/// From now on a button that is pressed by a key acts at once. GTK shows it as pressed for a quarter of a second first,
/// and whoever writes on after Return would still change the fields that it uses.
///
/// A blank or Return within a text presses none, unless it ends that of a field: a box has opened while the player was
/// writing, and he hasn't seen it yet.
void LetKeysPressButtons();

/// Whether the key that is being handled has come right behind a letter; where nothing takes his letters, however long
/// behind it, until he presses another key or clicks.
bool IsKeyWithinText();
/// The same when the text is more than a number.
bool IsKeyAfterWord();

/// For a pressed key that is about to be handled: it belongs to a text that the player has begun elsewhere.
void CountAsWithinText(void* event);
