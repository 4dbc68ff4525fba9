#pragma once

class wxKeyEvent;
class wxWindow;

/// For the field of a number, which drops a comma: "0,75" would be 75. The number pads of many countries have no point.
void TypePointForComma(wxWindow& field);

/// For `wxEVT_CHAR` in the field of a number: a blank or a letter that no number has, or a digit among words. The
/// player is writing to somebody, and hasn't seen where. The field then shows the number again that it holds, selected:
/// what he has typed there right before was the beginning of his line. Before a pause it was a number that he means.
bool BelongsToLine(const wxKeyEvent& key, const char* letters_of_number);

/// Does so in the toolkit's own fields, and says whether it has. GTK would drop the letter, but delete the number that
/// is selected, and keep a digit before it.
bool TakeLineOutOfNumber(const wxKeyEvent& key);
