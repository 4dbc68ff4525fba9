/*
 * Splits a stack of inputs into TDF tokens on demand, with look-ahead and a short look back.
 * `PeekToken` fills a queue through `ReadToken`, and `Step` moves the position in it and drops
 * what lies too far behind. Characters come from the input entered last; `HasMore` drops it when
 * it is used up, and reading goes on in the one below. The inputs are raw pointers to stream
 * buffers, so a stream must live until it has been read.
 */
#include "tdf/tokenizer.h"

#include "base/safe_text.h"

#include <wx/log.h>
#include <wx/strconv.h>
#include <wx/translation.h>

namespace
{
constexpr int logged_errors = 100;
constexpr size_t logged_letters = 80;
constexpr int remembered_tokens = 16;

bool IsLineBreak(char letter)
{
    return letter == '\n' || letter == '\r';
}

bool IsBlank(char letter)
{
    return IsLineBreak(letter) || letter == ' ' || letter == '\t';
}

/// Scripts are written in UTF-8; very old ones are not.
wxString Decode(const std::string& bytes)
{
    // `FromUTF8` gives an empty string for invalid bytes; Latin-1 has a letter for each byte and
    // so can take them.
    const wxString text = wxString::FromUTF8(bytes);
    return text.empty() ? wxString(bytes.data(), wxConvISO8859_1, bytes.size()) : text;
}
} // namespace

wxString Token::Position() const
{
    if (kind == EndOfInput)
        return "EOF";
    const wxString place = _("line ") + std::to_string(line) + _(" , column ") + std::to_string(column);
    return input.empty() ? place : input + " , " + place;
}

void Tokenizer::Enter(std::istream& input, const wxString& name)
{
    m_inputs.push_back({input.rdbuf(), name});
    m_inside_line_break = false;
}

Token Tokenizer::GetToken()
{
    Token token = PeekToken();
    Step();
    return token;
}

Token Tokenizer::PeekToken(int places)
{
    const int index = m_position + places;
    if (index < 0)
        return {};
    while (static_cast<int>(m_tokens.size()) <= index)
    {
        Token token = ReadToken();
        if (token.kind == Token::EndOfInput)
            return token;
        m_tokens.push_back(std::move(token));
    }
    return m_tokens[index];
}

void Tokenizer::Step(int places)
{
    m_position += places;
    // At position 17 the oldest token goes and the position falls to 16, so it still means the
    // same token, and 16 earlier ones stay within reach of negative places.
    while (m_position > remembered_tokens && !m_tokens.empty())
    {
        m_tokens.pop_front();
        --m_position;
    }
}

void Tokenizer::ReportError(const Token& token, const wxString& message)
{
    // Later errors are counted but not logged, so a badly broken text cannot flood the log.
    if (++m_errors <= logged_errors)
        wxLogMessage("TDF parsing error at (%s), on token \"%s\" : %s", token.Position(),
                     OneLine(token.text.Left(logged_letters)), message);
}

bool Tokenizer::HasMore()
{
    while (!m_inputs.empty() && m_inputs.back().bytes->sgetc() == EOF)
        m_inputs.pop_back();
    return !m_inputs.empty();
}

char Tokenizer::PeekChar()
{
    // A zero byte in the text looks like the end here, so loops ask `HasMore` as well.
    return HasMore() ? m_inputs.back().bytes->sgetc() : '\0';
}

char Tokenizer::GetChar()
{
    if (!HasMore())
        return '\0';
    Input& input = m_inputs.back();
    const char letter = input.bytes->sbumpc();
    if (IsLineBreak(letter) && !m_inside_line_break)
    {
        ++input.line;
        input.column = 1;
        const int next = input.bytes->sgetc();
        // Marks the second half of a pair: "\r\n" counts as one line break, "\n\n" as two.
        m_inside_line_break = next != EOF && IsLineBreak(next) && next != letter;
    }
    else
    {
        input.column += m_inside_line_break ? 0 : 1;
        m_inside_line_break = false;
    }
    return letter;
}

void Tokenizer::SkipBlanks()
{
    while (HasMore() && IsBlank(PeekChar()))
        GetChar();
}

// Leaves `end` unread: "=" then starts the value token, and ";" becomes a token of its own.
std::string Tokenizer::TakeUntil(char end)
{
    std::string text;
    while (HasMore() && PeekChar() != end)
        text += GetChar();
    return text;
}

Token Tokenizer::ReadToken()
{
    for (;;)
    {
        SkipBlanks();
        if (!HasMore())
            return {};
        // The place is noted before `GetChar` moves on, so it is that of the token's first letter.
        const Input& input = m_inputs.back();
        Token token{Token::Key, "", input.name, input.line, input.column};
        const char first = GetChar();
        // A "/" that opens no comment is the first letter of a key.
        if (first == '/' && SkipComment())
            continue;
        ReadText(token, first);
        return token;
    }
}

bool Tokenizer::SkipComment()
{
    const char second = PeekChar();
    if (second == '/')
    {
        Input& input = m_inputs.back();
        // This reads the buffer directly, past the counting in `GetChar`, so the line is counted
        // by hand below.
        for (int letter = 0; letter != '\n' && letter != EOF;)
            letter = input.bytes->sbumpc();
        ++input.line;
        input.column = 1;
    }
    else if (second == '*')
    {
        while (HasMore() && !(GetChar() == '*' && PeekChar() == '/'))
            ;
        GetChar();
    }
    return second == '/' || second == '*';
}

void Tokenizer::ReadText(Token& token, char first)
{
    switch (first)
    {
    case '=':
        token.kind = Token::Value;
        token.text = Decode(TakeUntil(';'));
        break;
    case '[':
        token.kind = Token::SectionName;
        ReadSectionName(token);
        break;
    case '{':
    case '}':
    case ';':
        token.kind = first == '{' ? Token::BodyStart : first == '}' ? Token::BodyEnd : Token::EntryEnd;
        token.text = first;
        break;
    default:
        token.text = Decode(first + TakeUntil('='));
    }
}

void Tokenizer::ReadSectionName(Token& token)
{
    std::string name;
    while (HasMore() && PeekChar() != ']')
    {
        char letter = GetChar();
        if (letter == '\\' && HasMore())
            letter = GetChar();
        else if (letter == '\0')
            letter = ' ';
        name += letter;
    }
    token.text = Decode(name);
    // At the end of the input the error is reported, yet the token keeps the name read so far.
    if (HasMore())
        GetChar();
    else
        ReportError(token, "Quotes not closed before end of file");
}
