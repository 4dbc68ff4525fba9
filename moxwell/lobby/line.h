#pragma once

#include <wx/string.h>

#include <optional>
#include <vector>

/// Thrown by the handler of a received line that doesn't fit its command or what is known: the dispatcher writes the
/// failure message, with the number of the check if there is one, and drops the line.
struct Ambiguous
{
    static constexpr int unnumbered = -1;
    int check = unnumbered;
};

/// Throws `Ambiguous` unless the condition holds.
inline void Require(bool condition, int check = Ambiguous::unnumbered)
{
    if (!condition)
        throw Ambiguous{check};
}

/// The pointer itself; throws `Ambiguous` when it points to nothing.
template <typename Pointer>
Pointer Required(Pointer pointer, int check = Ambiguous::unnumbered)
{
    Require(pointer != nullptr, check);
    return pointer;
}

/// A line of the server or a typed command, cut at every blank. Word 0 is the command, in upper case.
class Line
{
public:
    static constexpr int no_message_id = -1;

    explicit Line(const wxString& text, int message_id = no_message_id);

    /// With the command. Two blanks have an empty word between them; one at the end has none behind it.
    int Count() const { return static_cast<int>(m_words.size()); }
    /// Empty when there is none.
    const wxString& Word(int index) const;
    /// The words from this one to the last; empty when there is none.
    wxString Sentence(int first) const;
    /// The same, cut at its tabs.
    std::vector<wxString> Fields(int first) const;
    /// Throws `Ambiguous` when the word is no 32-bit number.
    int Integer(int index, int check = Ambiguous::unnumbered) const;
    std::optional<int> TryInteger(int index) const;
    int MessageId() const { return m_message_id; }

private:
    std::vector<wxString> m_words;
    int m_message_id;
};

/// Nothing unless the whole text is a decimal number of 32 bits.
std::optional<int> WholeInteger(const wxString& text);
/// Changes only the letters a to z.
wxString AsciiUpper(wxString text);
