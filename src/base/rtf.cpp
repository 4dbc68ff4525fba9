/*
 * Turns an RTF document into plain text in one pass from left to right. `RtfToText` hands over
 * only texts that begin like RTF; `ReadNext` then sorts what comes into braces, controls and plain
 * characters. Braces keep a stack of `Group`s, so that what a control word sets there ends with
 * its group. Bytes given in hexadecimal gather in `m_bytes` and are decoded together; `Write`
 * flushes them before it adds a character, which keeps the text in order.
 */
#include "base/rtf.h"

#include "base/convert.h"

#include <wx/strconv.h>

#include <algorithm>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace
{

/// Groups that begin with one of these say how the text looks, or what it is about.
const std::set<std::wstring> tables = {L"fonttbl", L"colortbl", L"stylesheet", L"info", L"pict"};

/// Control words and symbols that stand for a character.
const std::map<std::wstring, wchar_t> characters = {
    {L"par", L'\n'},
    {L"line", L'\n'},
    {L"\n", L'\n'},
    {L"\r", L'\n'},
    {L"tab", L'\t'},
    {L"\\", L'\\'},
    {L"{", L'{'},
    {L"}", L'}'},
    {L"~", L'\u00a0'},
    {L"_", L'-'},
    {L"endash", L'\u2013'},
    {L"emdash", L'\u2014'},
    {L"lquote", L'\u2018'},
    {L"rquote", L'\u2019'},
    {L"ldblquote", L'\u201c'},
    {L"rdblquote", L'\u201d'},
    {L"bullet", L'\u2022'},
};

bool IsLetter(wchar_t character)
{
    return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
}

bool IsDigit(wchar_t character)
{
    return character >= '0' && character <= '9';
}

/// What holds until the next closing brace.
struct Group
{
    bool is_table = false;
    int substitutes = 1; ///< How many characters follow a `\u` for readers that don't know it.
};

class RtfReader
{
public:
    explicit RtfReader(const wxString& document) : m_rtf(document.ToStdWstring()) {}

    wxString Read()
    {
        while (m_place < m_rtf.size())
            ReadNext(m_rtf[m_place++]);
        // Bytes at the very end have no later `Write` that would flush them.
        WriteBytes();
        return m_text;
    }

private:
    void ReadNext(wchar_t character)
    {
        if (character == '{' || character == '}')
        {
            // Substitutes don't reach across the border of a group.
            m_substitutes_left = 0;
            // The new group starts as a copy, so a group inside a table stays hidden, too. The
            // lowest one is never popped: `back()` stays valid even with too many closing braces.
            if (character == '{')
                m_groups.push_back(m_groups.back());
            else if (m_groups.size() > 1)
                m_groups.pop_back();
        }
        else if (character == '\\')
            ReadControl();
        else if (character != '\r' && character != '\n' && !IsSubstitute())
            Write(character);
    }

    /// A word with its number and the blank that ends it, or a single character.
    void ReadControl()
    {
        const size_t begin = m_place;
        // At the end of the text the index gives the terminating null, which is neither letter nor
        // digit, so these loops stop there.
        while (IsLetter(m_rtf[m_place]))
            ++m_place;
        if (m_place == begin)
        {
            // A backslash may be the last character. The place must not pass the end, as `substr`
            // throws beyond it.
            m_place = std::min(begin + 1, m_rtf.size());
            return Obey(m_rtf.substr(begin, 1), 0);
        }
        const std::wstring word = m_rtf.substr(begin, m_place - begin);

        const size_t number = m_place;
        if (m_rtf[m_place] == '-' && IsDigit(m_rtf[m_place + 1]))
            ++m_place;
        while (IsDigit(m_rtf[m_place]))
            ++m_place;
        const long value = StringToLong(m_rtf.substr(number, m_place - number));
        if (m_rtf[m_place] == ' ')
            ++m_place;
        Obey(word, value);
    }

    void Obey(const std::wstring& word, long number)
    {
        // Comes before the reset below: such a byte may itself be a substitute and has to be
        // counted.
        if (word == L"'")
            return ReadByte();
        m_substitutes_left = 0;
        if (word == L"u")
        {
            // The number is a signed 16-bit value: -10179 becomes 0xd83d.
            WriteUnit(static_cast<uint16_t>(number));
            m_substitutes_left = m_groups.back().substitutes;
        }
        else if (word == L"uc")
            m_groups.back().substitutes = static_cast<int>(number);
        else if (word == L"ansicpg")
            m_code_page = wxString::Format("CP%ld", number);
        else if (word == L"*" || tables.contains(word))
            m_groups.back().is_table = true;
        else if (const auto found = characters.find(word); found != characters.end())
            Write(found->second);
    }

    /// Two hexadecimal digits. A character of some code pages takes several such bytes.
    void ReadByte()
    {
        unsigned long byte = 0;
        const bool is_byte = wxString(m_rtf.substr(m_place, 2)).ToULong(&byte, 16);
        m_place = std::min(m_place + 2, m_rtf.size());
        // `IsSubstitute` counts down, so it is asked before the table test: a byte in a hidden
        // group uses up its place as well.
        if (is_byte && byte >= ' ' && !IsSubstitute() && !m_groups.back().is_table)
            m_bytes += static_cast<char>(byte);
    }

    // Each yes uses one up, so ask only once for a character.
    bool IsSubstitute() { return m_substitutes_left > 0 && m_substitutes_left-- > 0; }

    /// Characters beyond the first 65536 come in two halves.
    void WriteUnit(uint16_t unit)
    {
        // Any unit clears the waiting half, so a second half counts only when no other unit came
        // between; without a first it is dropped. For example, 0xd83d and 0xde00 give 0x10000 +
        // 0xf400 + 0x200 = 0x1f600.
        const uint16_t first_half = std::exchange(m_first_half, 0);
        if (unit >= 0xd800 && unit < 0xdc00)
            m_first_half = unit;
        else if (unit < 0xdc00 || unit >= 0xe000)
            Write(unit);
        else if (first_half != 0)
            Write(0x10000 + ((first_half - 0xd800) << 10) + (unit - 0xdc00));
    }

    void Write(wchar_t character)
    {
        // Even a character that is dropped ends the run of bytes.
        WriteBytes();
        if (character != 0 && !m_groups.back().is_table)
            m_text += character;
    }

    void WriteBytes()
    {
        if (m_bytes.empty())
            return;
        const wxString text(m_bytes.data(), wxCSConv(m_code_page), m_bytes.size());
        // There were bytes, so an empty text means that the conversion failed. Latin-1 has a
        // character for each byte.
        m_text += text.empty() ? wxString(m_bytes.data(), wxConvISO8859_1, m_bytes.size()) : text;
        m_bytes.clear();
    }

    const std::wstring m_rtf;
    size_t m_place = 0;
    // One group from the start, so that `back()` is valid before the first brace.
    std::vector<Group> m_groups = std::vector<Group>(1);
    int m_substitutes_left = 0;
    uint16_t m_first_half = 0;
    wxString m_code_page = "CP1252";
    std::string m_bytes; ///< of characters that aren't written yet
    wxString m_text;
};

} // namespace

wxString RtfToText(const wxString& text)
{
    return text.Strip(wxString::leading).StartsWith("{\\rtf") ? RtfReader(text).Read() : text;
}
