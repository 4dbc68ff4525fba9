#include "base/safe_text.h"

#include <algorithm>
#include <iterator>

namespace
{
bool IsControl(wxUniChar letter)
{
    return letter < 0x20 || letter == 0x7f;
}

/// The codes that a part of a settings key may hold. "%" is only coded where it would look like one of them.
constexpr struct
{
    const char* text;
    const char* code;
} key_codes[] = {{"%", "%25"},  {"/", "%2F"},  {".", "%2E"},  {"!", "%21"}, {" ", "%20"},
                 {"\t", "%09"}, {"\n", "%0A"}, {"\r", "%0D"}, {"", "%00"}};

/// The text behind the code at this position, or null when there is none.
const char* TextOfCodeAt(const wxString& part, std::size_t position)
{
    // A name may be long, and each comparison costs an allocation.
    if (part[position] != '%')
        return nullptr;
    for (const auto& [text, code] : key_codes)
    {
        if (part.compare(position, 3, code) == 0)
            return text;
    }
    return nullptr;
}

/// Whether the letter would change the key's path, or not come back from the settings file: there, "!" marks an
/// entry that can't be changed, and a blank at the end is lost.
bool NeedsCode(const wxString& name, std::size_t position)
{
    switch (name[position].GetValue())
    {
    case '/':
    case '\t':
    case '\n':
    case '\r':
        return true;
    case '.':
        return name == "." || name == "..";
    case '!':
        return position == 0;
    case ' ':
        return position + 1 == name.length();
    default:
        return TextOfCodeAt(name, position) != nullptr;
    }
}

const char* CodeOf(wxUniChar letter)
{
    return std::find_if(std::begin(key_codes), std::end(key_codes),
                        [&](const auto& entry) { return letter == entry.text[0]; })
        ->code;
}
} // namespace

wxString SafeFileName(const wxString& name)
{
    if (name == "." || name == "..")
        return wxString('_', name.length());
    wxString safe;
    for (const wxUniChar letter : name)
        safe += letter == '/' || letter == '\\' || IsControl(letter) ? wxUniChar('_') : letter;
    return safe;
}

wxString SettingsKeyPart(const wxString& name)
{
    if (name.empty())
        return "%00";
    wxString part;
    for (std::size_t i = 0; i < name.length(); ++i)
    {
        if (NeedsCode(name, i))
            part += CodeOf(name[i]);
        else
            part += name[i];
    }
    return part;
}

wxString SettingsKeyName(const wxString& part)
{
    wxString name;
    for (std::size_t i = 0; i < part.length(); ++i)
    {
        if (const char* text = TextOfCodeAt(part, i))
        {
            name += text;
            i += 2;
        }
        else
            name += part[i];
    }
    return name;
}

wxString OneLine(const wxString& text)
{
    wxString line = text;
    for (wxUniCharRef letter : line)
        if (IsControl(letter))
            letter = ' ';
    return line;
}
