/*
 * Turns TDF text into a tree of `DataList` and `DataLeaf` nodes. `ParseTDF` reads the stream into
 * memory, hands the text to a `Tokenizer` and lets the root load itself from the tokens.
 * `DataList::Load` builds the sections below it in one loop, while a leaf takes its own value and
 * the closing ";". Errors are counted in the tokenizer and do not stop the parse, so the caller
 * gets a tree in any case.
 */
#include "tdf/tdf_reader.h"

#include "tdf/tokenizer.h"

#include <sstream>
#include <vector>

namespace
{
constexpr size_t deepest_section = 200;
constexpr size_t longest_text = 16 << 20;

/// The text with one byte more than may be, when it is too long.
std::string ReadBounded(std::istream& input)
{
    // The size is tested before each block of 65536 bytes, so the result can pass the limit by up
    // to one block; the caller only needs to see that it did.
    std::string text;
    char block[1 << 16];
    while (text.size() <= longest_text)
    {
        const std::streamsize count = input.rdbuf()->sgetn(block, sizeof(block));
        if (count <= 0)
            break;
        text.append(block, count);
    }
    return text;
}

// Expects the opening "{" to be taken already, hence the count starts at 1. For "[b] { } }" it
// goes 1, 2, 1, 0.
void SkipBody(Tokenizer& tokens)
{
    for (int open = 1; open > 0;)
    {
        const Token token = tokens.GetToken();
        if (token.kind == Token::EndOfInput)
            return;
        open += token.kind == Token::BodyStart ? 1 : token.kind == Token::BodyEnd ? -1 : 0;
    }
}
} // namespace

RefPtr<DataList> ParseTDF(std::istream& input, int* errors)
{
    RefPtr<DataList> root(new DataList);
    Tokenizer tokens;
    const std::string text = ReadBounded(input);
    if (text.size() > longest_text)
    {
        tokens.ReportError({}, "text is longer than 16 MiB");
    }
    else
    {
        std::istringstream stream(text);
        // The tokenizer keeps a pointer to the buffer of `stream`, so all loading must end inside
        // this block.
        tokens.Enter(stream, "");
        root->Load(tokens);
    }
    if (errors)
        *errors = tokens.GetErrorCount();
    return root;
}

void DataList::Load(Tokenizer& tokens)
{
    // The innermost section is the last. A call for each would let a hostile text overflow the stack.
    std::vector<RefPtr<DataList>> open;
    for (;;)
    {
        DataList& section = open.empty() ? *this : *open.back();
        const Token token = tokens.GetToken();
        switch (token.kind)
        {
        case Token::EndOfInput:
            return;
        case Token::BodyEnd:
            if (open.empty())
                return;
            open.pop_back();
            break;
        case Token::SectionName:
            if (tokens.GetToken().kind != Token::BodyStart)
            {
                tokens.ReportError(token, "'{' expected");
            }
            else if (open.size() == deepest_section)
            {
                tokens.ReportError(token, "too many sections inside each other");
                SkipBody(tokens);
            }
            else
            {
                // `open` holds its own reference: when `Insert` refuses a name that is taken, the
                // body is still read into the section, which goes away once it is popped.
                open.push_back(new DataList);
                open.back()->SetName(token.text);
                section.Insert(open.back());
            }
            break;
        case Token::Key:
        {
            const RefPtr<DataLeaf> leaf(new DataLeaf);
            leaf->SetName(token.text);
            leaf->Load(tokens);
            section.Insert(leaf);
            break;
        }
        default:
            tokens.ReportError(token, "[sectionname] or entryname= expected.");
        }
    }
}

void DataLeaf::Load(Tokenizer& tokens)
{
    m_value = tokens.GetToken().text;
    const Token end = tokens.GetToken();
    if (end.text != ";")
        tokens.ReportError(end, "; expected");
}
