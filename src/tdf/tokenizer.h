#pragma once

#include <wx/string.h>

#include <deque>
#include <istream>
#include <string>
#include <vector>

/// One item of TDF text.
struct Token
{
    enum Kind
    {
        SectionName = 1,
        BodyStart,
        BodyEnd,
        Key,
        Value,
        EntryEnd,
        EndOfInput
    };

    /// Where the token begins, as the player reads it.
    wxString Position() const;

    Kind kind = EndOfInput;
    wxString text;
    wxString input;
    int line = 0;
    int column = 0;
};

/// Cuts TDF text into tokens, knows where each one stands, and counts the errors that its reader finds.
class Tokenizer
{
public:
    /// The stream stays the caller's. When it ends, reading goes on with the one entered before.
    void Enter(std::istream& input, const wxString& name);

    Token GetToken();
    /// The token so many places ahead, or a few places back.
    Token PeekToken(int places = 0);
    void Step(int places = 1);

    /// Logs the first hundred errors and counts all.
    void ReportError(const Token& token, const wxString& message);
    int GetErrorCount() const { return m_errors; }

    bool HasMore();
    char GetChar();
    char PeekChar();
    void SkipBlanks();
    Token ReadToken();

private:
    struct Input
    {
        std::streambuf* bytes;
        wxString name;
        int line = 1;
        int column = 1;
    };

    std::string TakeUntil(char end);
    /// Takes the rest of a comment whose "/" was taken; false when it is none.
    bool SkipComment();
    void ReadText(Token& token, char first);
    void ReadSectionName(Token& token);

    std::vector<Input> m_inputs;
    /// The next character is the second half of a line break of two.
    bool m_inside_line_break = false;
    std::deque<Token> m_tokens;
    int m_position = 0;
    int m_errors = 0;
};
