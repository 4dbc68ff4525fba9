#pragma once

#include <wx/string.h>

#include <optional>
#include <vector>

/// The command that a typed line gives the program, without its "/" or "."; nothing when the line is to be said.
std::optional<wxString> CommandIn(const wxString& line);

/// The word around a character of a line. Blanks end it, and so do the brackets around a speaker's name.
wxString WordAt(const wxString& line, int column);

/// What is being typed.
struct TypedText
{
    wxString text;
    int caret = 0; ///< the number of characters before it

    bool operator==(const TypedText&) const = default;
};

/// The part of the caret's word that stands before the caret.
wxString WordBeforeCaret(const TypedText& typed);

/// The names that begin with the prefix, then those that have it elsewhere; each group in alphabetical order.
std::vector<wxString> NamesMatching(std::vector<wxString> names, const wxString& prefix);

/// Puts the first of the names in the place of the caret's word. With `cycle`, a word that is one of them gives way to
/// the next one.
TypedText CompleteWord(const TypedText& typed, const std::vector<wxString>& names, bool cycle);
