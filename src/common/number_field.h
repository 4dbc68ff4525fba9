#pragma once

class wxKeyEvent;
class wxWindow;

/// For the field of a number, which drops a comma: "0,75" would be 75. The number pads of many countries have no point.
void TypePointForComma(wxWindow& field);

/// For `wxEVT_CHAR`: a letter in the field of a number, or a digit among words. GTK doesn't take a letter, but deletes
/// the number that is selected.
bool IsLetterInNumber(const wxKeyEvent& key);
