#pragma once

class wxWindow;

/// For the field of a number, which drops a comma: "0,75" would be 75. The number pads of many countries have no point.
void TypePointForComma(wxWindow& field);
