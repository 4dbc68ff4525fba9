#pragma once

/// From now on a button that is pressed by a key acts at once. GTK shows it as pressed for a quarter of a second first,
/// and whoever writes on after Return would still change the fields that it uses.
///
/// A blank or Return right behind a letter presses none, unless it ends the text of a field: a box has opened while the
/// player was writing, and he hasn't seen it yet.
void LetKeysPressButtons();

/// Whether the key that is being handled has come right behind a letter.
bool IsKeyWithinText();
/// The same when that was no digit.
bool IsKeyAfterWord();
