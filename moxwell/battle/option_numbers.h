#pragma once

#include <wx/string.h>

#include <optional>

// Numbers as script tags and the start script have them.

/// Nothing unless the whole text is a finite decimal number.
std::optional<double> ReadDecimal(const wxString& text);
/// The same, rounded: other programs send "1000.0". Throws `std::invalid_argument` for what is no 32-bit number.
int ReadRounded(const wxString& text);
/// Any number but 0, and "true". Throws `std::invalid_argument` for what is neither true nor false.
bool ReadTruth(const wxString& text);

/// The shortest form with up to 15 digits.
wxString DecimalText(double value);
/// The nearest multiple; of two the even one. A step that isn't positive leaves the value alone.
double SnapToStep(double value, double step);
