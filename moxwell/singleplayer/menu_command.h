#pragma once

#include <wx/string.h>

#include <limits>
#include <optional>
#include <vector>

/// What a page asks for with a link like "lobby:changeside:2:1". Whatever is wrong with it throws a `MenuError`.
class MenuCommand
{
public:
    /// Nothing for an address without "lobby:".
    static std::optional<MenuCommand> FromLink(const wxString& url);
    explicit MenuCommand(const wxString& text);

    /// In lower case, with the colon if there is one: "changeside:", "quit".
    const wxString& Word() const { return m_word; }
    /// All behind the word.
    const wxString& Argument() const { return m_argument; }

    // The argument has fields with ":" between them.

    void RequireFields(std::size_t count) const;
    wxString Field(std::size_t index) const;
    /// This field and all that follow, as one text.
    wxString Rest(std::size_t index) const;
    int Integer(std::size_t index, int lowest = std::numeric_limits<int>::min(),
                int highest = std::numeric_limits<int>::max()) const;
    /// A place in a list of so many items.
    int Index(std::size_t index, std::size_t count) const { return Integer(index, 0, static_cast<int>(count) - 1); }
    /// Brought between 0 and 1.
    double Fraction(std::size_t index) const;

    /// Throws the command's usage error; one without such a text is an unknown command.
    [[noreturn]] void Refuse() const;

private:
    wxString m_text;
    wxString m_word;
    wxString m_argument;
    std::vector<wxString> m_fields;
};
