#include "base/safe_text.h"

#include <algorithm>
#include <iterator>
#include <set>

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

/// The commands whose parameters hold a password or a key: as words and one-character codes of the lobby protocol,
/// as typed, and as sent to a bot in private.
const std::set<wxString> secret_commands = {"LOGIN",
                                            "REGISTER",
                                            "CHANGEPASSWORD",
                                            "TESTLOGIN",
                                            "JOIN",
                                            "OPENBATTLE",
                                            "JOINBATTLE",
                                            "SETCHANNELKEY",
                                            "CHANGEACCOUNTPASS",
                                            ",",
                                            "'",
                                            "+",
                                            "|",
                                            "<",
                                            "Q",
                                            "T",
                                            "/CHANGEPASSWORD",
                                            "/JOIN",
                                            "/J",
                                            "/TESTMD5",
                                            "!OPENBATTLE",
                                            "!JOINBATTLE",
                                            "!LOCK"};

/// Those that carry a nick and a text, which may itself be a command for a bot.
const std::set<wxString> private_messages = {"SAYPRIVATE", "SAIDPRIVATE", "O", "P", "/MSG"};

/// Words in any case, codes exactly.
bool IsOneOf(const std::set<wxString>& commands, const wxString& word)
{
    return commands.contains(word.length() == 1 ? word : word.Upper());
}

/// Where the word that begins at or after this position ends, and where it begins.
struct WordPlace
{
    WordPlace(const wxString& line, std::size_t from)
        : begin(std::min(line.find_first_not_of(" \t", from), line.length())),
          end(std::min(line.find_first_of(" \t", begin), line.length()))
    {
    }

    wxString In(const wxString& line) const { return line.substr(begin, end - begin); }

    std::size_t begin;
    std::size_t end;
};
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

wxString LineForLog(const wxString& line)
{
    WordPlace word(line, 0);
    // A reply id.
    if (word.In(line).StartsWith("#"))
        word = WordPlace(line, word.end);
    if (IsOneOf(private_messages, word.In(line)))
    {
        const WordPlace nick(line, word.end);
        word = WordPlace(line, nick.end);
        if (!word.In(line).StartsWith("!"))
            return line;
    }
    return IsOneOf(secret_commands, word.In(line)) ? line.substr(0, word.end) : line;
}
