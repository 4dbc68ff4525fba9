#pragma once

class wxTextCtrl;

/// From now on, what is pasted or dropped into a field of one line loses its line ends: the player doesn't see them,
/// and nobody could type a password that has one. What the program itself shows there stays as it is.
void PasteIntoOneLine();

/// For a field whose lines are used one by one. To be called when it has its place.
void AcceptPastedLines(const wxTextCtrl& field);
