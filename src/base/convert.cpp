/*
 * Turns numbers into text and back, and cuts fields off the front of a text, so that repeated
 * calls read a line from left to right.
 */
#include "base/convert.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cwchar>
#include <limits>

wxString IntToWxString(int value)
{
    return std::to_wstring(value);
}

wxString UIntToWxString(unsigned int value)
{
    return std::to_wstring(value);
}

wxString FloatToWxString(float value)
{
    return ConvertToWxString(value);
}

wxString ExactFloatToWxString(float value)
{
    // Neither is -0 a number that anybody would write.
    const bool is_plain = std::isfinite(value) && value != 0;
    // Long enough for any float without an exponent: the largest has 39 digits before the point,
    // the smallest 45 places after it.
    char text[64];
    const auto end = std::to_chars(text, std::end(text), is_plain ? value : 0, std::chars_format::fixed).ptr;
    return wxString::FromAscii(text, end - text);
}

wxString StdStringToWxString(const std::string& text)
{
    return wxString::FromUTF8(text);
}

long StringToLong(const wxString& text)
{
    // Reads as far as the digits go: "12abc" gives 12. The limits also hold where long has 64
    // bits: "3000000000" gives 2147483647.
    return std::clamp<long>(std::wcstol(text.wc_str(), nullptr, 10), std::numeric_limits<std::int32_t>::min(),
                            std::numeric_limits<std::int32_t>::max());
}

double StringToDouble(const wxString& text)
{
    double value = 0;
    text.ToCDouble(&value);
    return value;
}

wxString TakeToken(wxString& text, wxUniChar separator)
{
    const std::size_t end = text.find(separator);
    const wxString token = text.substr(0, end);
    // Without a separator the count is npos, which empties the text. Separators in a row aren't
    // merged: "a  b" gives "a", then an empty token, then "b".
    text.erase(0, end == wxString::npos ? end : end + 1);
    return token;
}

wxString TakeWord(wxString& text)
{
    return TakeToken(text, ' ');
}

wxString TakeTabField(wxString& text)
{
    return TakeToken(text, '\t');
}

long TakeIntWord(wxString& text)
{
    // When the text is used up the word is empty and gives 0, so missing fields at the end read as
    // 0 or false.
    return StringToLong(TakeWord(text));
}

bool TakeBoolWord(wxString& text)
{
    return TakeIntWord(text) != 0;
}
