/*
 * Splits, joins, checks and converts texts without keeping any state between calls. ParseHex does
 * the digit work for HexToInt and URLDecode, which turn its empty result into an exception, and
 * StringNChar does the work for the functions that repeat one character. URLDecode collects bytes
 * and leaves their reading as text to DecodeText.
 */
#include "moxwell/misc/text.h"

#include <wx/ctrlsub.h>
#include <wx/datetime.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <stdexcept>

namespace
{
constexpr double kilobyte = 1024;
constexpr double megabyte = 1024 * 1024;

std::optional<std::uint32_t> ParseHex(std::string_view digits)
{
    std::uint32_t value = 0;
    const char* const end = digits.data() + digits.size();
    const auto [stop, error] = std::from_chars(digits.data(), end, value, 16);
    // All digits must be used up: "1G" stops at the G and fails. Empty input, a sign, a "0x"
    // prefix and values above 32 bits fail too.
    return error == std::errc() && stop == end ? std::optional(value) : std::nullopt;
}

bool HasAt(const wxString& text, std::size_t position, const wxString& part)
{
    // An empty part never matches, which makes the default second delimiter harmless and keeps the
    // length 0 free to mean "no delimiter here". The position must lie inside the text.
    return !part.empty() && text[position] == part[0] && text.compare(position, part.size(), part) == 0;
}
} // namespace

std::vector<wxString> ParseDelimited(const wxString& text, const wxString& delimiter, const wxString& second_delimiter)
{
    std::vector<wxString> items;
    std::size_t begin = 0;
    for (std::size_t position = 0; position < text.size();)
    {
        // When both delimiters match at one place, the first one wins, even if the second is
        // longer.
        const std::size_t length = HasAt(text, position, delimiter)          ? delimiter.size()
                                   : HasAt(text, position, second_delimiter) ? second_delimiter.size()
                                                                             : 0;
        if (length == 0)
        {
            ++position;
            continue;
        }
        items.push_back(text.substr(begin, position - begin));
        // Both positions jump behind the delimiter, so the parts of a long delimiter are not
        // searched again. With ";" and ",", the text "x;y," gives "x", "y" and "".
        begin = position += length;
    }
    items.push_back(text.substr(begin));
    return items;
}

wxString JoinStringList(const std::vector<wxString>& items, const wxString& separator, std::size_t first)
{
    wxString text;
    for (std::size_t i = first; i < items.size(); ++i)
        text += i == first ? items[i] : separator + items[i];
    // Only what the last item itself brings is cut: "a" and "b," joined by "," give "a,b", while
    // "a" and an empty item give "a,".
    if (first < items.size() && items.back().EndsWith(separator))
        text.RemoveLast(separator.size());
    return text;
}

wxString MakeSentence(const std::vector<wxString>& words, std::size_t first)
{
    wxString sentence;
    for (std::size_t i = first; i < words.size(); ++i)
        sentence += i == first ? words[i] : ' ' + words[i];
    return sentence;
}

wxString StringNChar(wxUniChar character, int count)
{
    // A negative count would turn into a huge unsigned length, so it becomes 0.
    return wxString(character, std::max(count, 0));
}

wxString CreateStrings(int count)
{
    return StringNChar('\r', count);
}

wxString EnumerateSpaces(int count)
{
    return StringNChar(' ', count);
}

int HexToInt(const wxString& digits)
{
    const std::optional<std::uint32_t> value = ParseHex(digits.utf8_string());
    if (!value)
        throw std::invalid_argument("'$" + digits.utf8_string() + "' is not a valid integer value");
    return static_cast<int>(*value);
}

bool VerifyChar(wxUniChar character)
{
    // The ASCII test comes first because wxIsalnum can also accept letters such as "é".
    return (character.IsAscii() && wxIsalnum(character)) || character == '[' || character == ']' || character == '_';
}

bool VerifyName(const wxString& name)
{
    // An empty name passes, as no character fails.
    return std::all_of(name.begin(), name.end(), VerifyChar);
}

bool Contains(const wxString& text, const std::vector<wxString>& items)
{
    return std::ranges::any_of(items, [&](const wxString& item) { return item.IsSameAs(text, false); });
}

int MapColorNameToIndex(const wxString& name, const wxItemContainerImmutable& box)
{
    return box.GetStrings().Index(name, false);
}

int GetColorIndex(const std::vector<int>& colors, int value)
{
    const auto found = std::ranges::find(colors, value);
    return found == colors.end() ? -1 : static_cast<int>(found - colors.begin());
}

wxString FormatFileSize(std::int64_t bytes)
{
    return wxString::FromCDouble(bytes / kilobyte, 2);
}

wxString FormatFileSize2(std::int64_t bytes)
{
    // The unit changes at decimal limits while the division is by 1024: 999999 bytes are "976.56
    // KB" and 1000000 are "0.95 MB". The kilobyte figure therefore never has four digits before
    // the point.
    if (bytes < 1000)
        return std::to_string(bytes) + " bytes";
    if (bytes < 1'000'000)
        return FormatFileSize(bytes) + " KB";
    return wxString::FromCDouble(bytes / megabyte, 2) + " MB";
}

wxString ExtractAfterLastSlash(const wxString& text)
{
    // AfterLast returns the whole text when there is no slash, unlike BeforeLast, which returns an
    // empty one.
    return text.Contains("/") ? text.AfterLast('/') : wxString();
}

wxString ExtractBeforeLastSlash(const wxString& text)
{
    return text.BeforeLast('/');
}

wxString FixURL(const wxString& url)
{
    const wxString scheme_end = "://";
    const std::size_t found = url.find(scheme_end);
    const std::size_t begin = found == wxString::npos ? 0 : found + scheme_end.size();

    wxString fixed = url.substr(0, begin);
    for (const wxUniChar character : url.substr(begin))
    {
        if (character == ' ')
            fixed += "%20";
        else if (character != '/' || !fixed.EndsWith("/"))
            fixed += character;
    }
    return fixed;
}

wxString URLDecode(const wxString& text)
{
    const std::string coded = text.utf8_string();
    std::string bytes;
    for (std::size_t i = 0; i < coded.size(); ++i)
    {
        if (coded[i] != '%')
        {
            bytes += coded[i] == '+' ? ' ' : coded[i];
            continue;
        }
        // The start is at most the size of the text, so substr doesn't throw even for a "%" at the
        // very end.
        const std::optional<std::uint32_t> code = ParseHex(std::string_view(coded).substr(i + 1, 2));
        // The second test catches a code cut short at the end: "%4" parses as a number but has
        // only one digit.
        if (!code || i + 2 >= coded.size())
            throw std::invalid_argument("Invalid hex digit in URL");
        bytes += static_cast<char>(*code);
        i += 2;
    }
    return DecodeText(bytes);
}

wxString DecodeText(std::string_view bytes)
{
    if (bytes.empty())
        return {};
    const wxString text(bytes.data(), wxConvUTF8, bytes.size());
    // A failed UTF-8 conversion gives an empty text. Latin-1 has a character for each byte, so the
    // second attempt succeeds.
    return text.empty() ? wxString(bytes.data(), wxConvISO8859_1, bytes.size()) : text;
}

wxString ReplaceIgnoringCase(const wxString& text, const wxString& pattern, const wxString& replacement)
{
    if (pattern.empty())
        return text;
    // Lower works character by character, so positions found in the lowered copy also hold in the
    // original, from which the kept pieces are taken.
    const wxString haystack = text.Lower();
    const wxString needle = pattern.Lower();
    wxString result;
    std::size_t begin = 0;
    for (std::size_t found; (found = haystack.find(needle, begin)) != wxString::npos; begin = found + needle.size())
        result.append(text, begin, found - begin).append(replacement);
    return result.append(text, begin, wxString::npos);
}

wxString EscapeHtml(const wxString& text)
{
    constexpr std::wstring_view special = L"&<>\"'[";
    wxString escaped;
    for (const wchar_t character : text.ToStdWstring())
    {
        // Each source character is looked at once, so the "&" of a code that was just written is
        // not coded again: "<" becomes "&#60;".
        if (special.find(character) == std::wstring_view::npos)
            escaped += character;
        else
            escaped << "&#" << static_cast<int>(character) << ';';
    }
    return escaped;
}

wxDateTime UTCTimeToLocalTime(const wxDateTime& utc)
{
    const wxDateTime::Tm shown = utc.GetTm();
    std::tm fields{};
    fields.tm_year = shown.year - 1900;
    fields.tm_mon = shown.mon;
    fields.tm_mday = shown.mday;
    fields.tm_hour = shown.hour;
    fields.tm_min = shown.min;
    fields.tm_sec = shown.sec;
    // timegm reads the shown fields as universal time. Where clocks are two hours ahead, a shown
    // 10:00 becomes the moment that displays as 12:00.
    return wxDateTime(timegm(&fields));
}
