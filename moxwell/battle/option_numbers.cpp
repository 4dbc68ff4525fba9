/*
 * Reads option values from text and writes them back, with ReadDecimal as the common parser for
 * integers and truth values.
 */
#include "moxwell/battle/option_numbers.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace
{
[[noreturn]] void Refuse(const wxString& text, const char* kind)
{
    throw std::invalid_argument("'" + text.utf8_string() + "' is not a valid " + kind + " value");
}
} // namespace

std::optional<double> ReadDecimal(const wxString& text)
{
    const std::string digits = text.Strip(wxString::both).utf8_string();
    const char* const end = digits.data() + digits.size();
    double value = 0;
    // from_chars ignores the locale, so the decimal point is always a dot. It stops at the first
    // foreign character, which the test of `last` catches in "12abc"; it also reads "inf" and
    // "nan", hence isfinite.
    const auto [last, error] = std::from_chars(digits.data(), end, value);
    if (error != std::errc() || last != end || !std::isfinite(value))
        return std::nullopt;
    return value;
}

int ReadRounded(const wxString& text)
{
    const std::optional<double> value = ReadDecimal(text);
    // Checked before rounding, because lrint's result must fit an int. Halves go to the even
    // number: "2.5" gives 2.
    if (!value || *value < std::numeric_limits<int>::min() || *value > std::numeric_limits<int>::max())
        Refuse(text, "integer");
    return static_cast<int>(std::lrint(*value));
}

bool ReadTruth(const wxString& text)
{
    // Numbers go first, so "0.0" is false and "-3" true; the words are compared without regard to
    // case.
    if (const std::optional<double> value = ReadDecimal(text))
        return *value != 0;
    if (!text.IsSameAs("true", false) && !text.IsSameAs("false", false))
        Refuse(text, "boolean");
    return text.IsSameAs("true", false);
}

wxString DecimalText(double value)
{
    // Adding 0 takes the sign from -0.
    return wxString::Format("%.15g", value + 0.0);
}

double SnapToStep(double value, double step)
{
    // 7.4 with a step of 0.5 is 14.8 steps, rounded to 15, which gives 7.5.
    return step > 0 ? step * std::nearbyint(value / step) : value;
}
