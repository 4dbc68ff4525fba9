/*
 * Takes typed and shown chat lines apart: tells commands from speech, finds the word at a place,
 * and completes names. For a completion, WordBeforeCaret gives the prefix, NamesMatching the
 * sorted candidates, and CompleteWord the new text and caret. Nothing is remembered between calls,
 * so the caller keeps the prefix.
 */
#include "moxwell/chat/chat_words.h"

#include <algorithm>

namespace
{

struct Stretch
{
    size_t start;
    size_t length;
};

/// A caret right behind a word's blank still belongs to that word.
Stretch WordOfCaret(const TypedText& typed)
{
    const size_t caret = std::min<size_t>(typed.caret, typed.text.length());
    // Starting at caret - 2 passes over the character right before the caret. In "hi bob " with
    // the caret at 7, the search starts at 5 and finds the blank at 2, so the word starts at 3.
    // Below 2 the subtraction would wrap around.
    const size_t blank_before = caret < 2 ? wxString::npos : typed.text.find_last_of(" \n", caret - 2);
    const size_t start = blank_before == wxString::npos ? 0 : blank_before + 1;
    return {start, std::min(typed.text.find_first_of(" \n", start), typed.text.length()) - start};
}

/// "...and then we won" is none.
bool IsCommand(const wxString& line)
{
    return line.StartsWith("/") || (line.StartsWith(".") && line.length() > 1 && wxIsalpha(line[1]));
}

} // namespace

std::optional<wxString> CommandIn(const wxString& line)
{
    if (IsCommand(line))
        return line.Mid(1);
    // A blank before the slash makes text of a command. But whoever pastes his passwords with one doesn't mean to say
    // them.
    const wxString pasted = wxString(line).Trim(false);
    const wxString command = pasted.Mid(1);
    if (IsCommand(pasted) && command.substr(0, command.find_first_of(" \t")).IsSameAs("password", false))
        return command;
    return {};
}

wxString WordAt(const wxString& line, int column)
{
    if (column < 0 || column >= std::ssize(line))
        return {};
    // The character at the column counts too, so a click on "<" gives the name behind it. In
    // "<bob> hi", column 2 finds the bracket at 0 and the word "bob" from 1 up to 4.
    const size_t before = line.find_last_of(" <", column);
    const size_t start = before == wxString::npos ? 0 : before + 1;
    return line.substr(start, line.find_first_of(" >", column + 1) - start);
}

wxString WordBeforeCaret(const TypedText& typed)
{
    const Stretch word = WordOfCaret(typed);
    // With the caret behind the word's blank, the length is the smaller number, and the blank
    // stays out.
    return typed.text.substr(word.start, std::min(word.length, typed.caret - word.start));
}

std::vector<wxString> NamesMatching(std::vector<wxString> names, const wxString& prefix)
{
    const wxString wanted = prefix.Lower();
    std::erase_if(names, [&](const wxString& name) { return name.Lower().find(wanted) == wxString::npos; });
    // False sorts before true, which puts names that begin with the prefix first. The name itself
    // comes last in the key, so that equal ones stand side by side for `unique`; names that differ
    // in case both stay.
    std::ranges::sort(names, {},
                      [&](const wxString& name)
                      { return std::tuple(!name.Lower().StartsWith(wanted), name.Lower(), name); });
    names.erase(std::ranges::unique(names).begin(), names.end());
    return names;
}

// The names must not be empty, since the first one is the fallback. After the last name the cycle
// returns to the first.
TypedText CompleteWord(const TypedText& typed, const std::vector<wxString>& names, bool cycle)
{
    const Stretch word = WordOfCaret(typed);
    const auto current = cycle ? std::ranges::find(names, typed.text.substr(word.start, word.length)) : names.end();
    const wxString& name = current == names.end() || current + 1 == names.end() ? names.front() : *(current + 1);

    wxString text = typed.text;
    text.replace(word.start, word.length, name);
    return {text, static_cast<int>(word.start + name.length())};
}
