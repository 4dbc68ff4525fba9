#pragma once

#include <wx/string.h>

#include <sstream>
#include <string>

/// The value as the standard streams write it, whatever the locale: 0.1 gives "0.1", true gives "1".
template <typename T>
wxString ConvertToWxString(const T& value)
{
    std::stringstream stream;
    stream.imbue(std::locale::classic());
    stream << value;
    return wxString::FromUTF8(stream.str());
}

wxString IntToWxString(int value);
wxString UIntToWxString(unsigned int value);
wxString FloatToWxString(float value);
/// The shortest text that gives the number back, without an exponent: "1234567", "0.1". "0" for what is no number.
wxString ExactFloatToWxString(float value);
wxString StdStringToWxString(const std::string& text);

/// 0 when the text is no number; limited to 32 bits, as the protocol and the stored files mean it.
long StringToLong(const wxString& text);

/// Reads a number with a decimal point; 0 when the text is none.
double StringToDouble(const wxString& text);

/// Cuts the part before the first separator off the text and returns it; the separator goes too.
wxString TakeToken(wxString& text, wxUniChar separator);
wxString TakeWord(wxString& text);
wxString TakeTabField(wxString& text);
long TakeIntWord(wxString& text);
bool TakeBoolWord(wxString& text);
