/*
 * Cuts a line into words at its blanks and gives them back singly, as numbers, or joined again.
 * The other readers go through `Word`, which answers a missing index with an empty text, so
 * handlers may ask beyond the end. `Integer` turns a failed conversion into `Ambiguous`, while
 * `TryInteger` leaves it to the caller.
 */
#include "moxwell/lobby/line.h"

#include <cstdint>
#include <utility>

namespace
{
/// A separator at the very end has no empty part behind it.
std::vector<wxString> Cut(const wxString& text, wchar_t separator)
{
    std::vector<wxString> parts;
    // "a  b" gives "a", "" and "b"; "a b " gives only "a" and "b", because `begin` has then
    // reached the length.
    for (size_t begin = 0, end; begin < text.length(); begin = end + 1)
    {
        end = std::min(text.find(separator, begin), text.length());
        parts.emplace_back(text, begin, end - begin);
    }
    return parts;
}
} // namespace

Line::Line(const wxString& text, int message_id) : m_words(Cut(text, ' ')), m_message_id(message_id)
{
    if (!m_words.empty())
        m_words.front() = AsciiUpper(m_words.front());
}

const wxString& Line::Word(int index) const
{
    static const wxString none;
    return index >= 0 && index < Count() ? m_words[index] : none;
}

wxString Line::Sentence(int first) const
{
    wxString sentence = Word(first);
    for (int index = first + 1; index < Count(); ++index)
        sentence.append(1, L' ').append(m_words[index]);
    return sentence;
}

std::vector<wxString> Line::Fields(int first) const
{
    // Joined first, because a field may hold blanks: "X 5 my game\tmy map" from word 2 gives "my
    // game" and "my map".
    return Cut(Sentence(first), '\t');
}

int Line::Integer(int index, int check) const
{
    const std::optional<int> number = TryInteger(index);
    Require(number.has_value(), check);
    return *number;
}

std::optional<int> Line::TryInteger(int index) const
{
    return WholeInteger(Word(index));
}

std::optional<int> WholeInteger(const wxString& text)
{
    wxLongLong_t number = 0;
    // Parsed with 64 bits, so that 3000000000 is read and then refused rather than cut down to a
    // wrong number.
    if (!text.ToLongLong(&number) || !std::in_range<int32_t>(number))
        return std::nullopt;
    return static_cast<int>(number);
}

wxString AsciiUpper(wxString text)
{
    for (wxUniCharRef character : text)
        if (character >= 'a' && character <= 'z')
            character = static_cast<wchar_t>(character.GetValue() - 'a' + 'A');
    return text;
}
