/*
 * Writes a tree back as TDF text for `Tokenizer` to read. `DataList::Save` walks its children and
 * calls the writer, which appends to the caller's string and keeps the indent in `m_depth`. The
 * overloads of `Append` end in the one for `wxString`, where names and values lose the letters
 * that would end them early. The string must outlive the writer, as the destructor still closes
 * open sections in it.
 */
#include "tdf/tdf_writer.h"

#include "base/convert.h"
#include "tdf/tdf_tree.h"

#include <wx/log.h>

namespace
{
/// Names and values come from other players, too: none may end its own entry and begin another.
wxString Without(const wchar_t* letters, const wxString& text)
{
    wxString clean = text;
    for (size_t found = clean.find_first_of(letters); found != clean.npos; found = clean.find_first_of(letters, found))
        clean.erase(found, 1);
    return clean;
}

wxString KeyText(const wxString& name)
{
    // These letters go first because removing one can bring others together: "/;/x" becomes "//x"
    // here and "/x" below.
    const wxString key = Without(L"=;{}[]", name).Trim(false);
    // "//" and "/*" would read as a comment.
    size_t first = 0;
    while (first + 1 < key.length() && key[first] == '/' && (key[first + 1] == '/' || key[first + 1] == '*'))
        ++first;
    return key.Mid(first);
}

wxString SectionText(const wxString& name)
{
    wxString text;
    for (const wxUniChar letter : name)
    {
        // `ReadSectionName` takes the letter after a backslash as it is, so "a]b" is written
        // "a\]b" and reads back whole.
        if (letter == ']' || letter == '\\')
            text += '\\';
        text += letter;
    }
    return text;
}
} // namespace

TDFWriter::TDFWriter(wxString& output) : m_output(output) {}

TDFWriter::~TDFWriter()
{
    Close();
}

void TDFWriter::EnterSection(const wxString& name)
{
    Indent();
    m_output << "[" << SectionText(name) << "]\n";
    Indent();
    m_output << "{\n";
    ++m_depth;
}

void TDFWriter::LeaveSection()
{
    --m_depth;
    Indent();
    m_output << "}\n";
}

void TDFWriter::Append(const wxString& name, const wxString& value)
{
    Indent();
    m_output << KeyText(name) << "=" << Without(L";", value) << ";\n";
}

// Without this overload and the one for `char`, a literal would turn into `bool` rather than
// `wxString` and be written as "1".
void TDFWriter::Append(const wxString& name, const wchar_t* value)
{
    Append(name, wxString(value));
}

void TDFWriter::Append(const wxString& name, const char* value)
{
    Append(name, wxString(value));
}

void TDFWriter::Append(const wxString& name, bool value)
{
    Append(name, wxString(value ? "1" : "0"));
}

void TDFWriter::Append(const wxString& name, int value)
{
    Append(name, IntToWxString(value));
}

void TDFWriter::Append(const wxString& name, unsigned int value)
{
    Append(name, UIntToWxString(value));
}

void TDFWriter::AppendLineBreak()
{
    m_output << "\n";
}

void TDFWriter::Close()
{
    while (m_depth > 0)
        LeaveSection();
    if (m_depth < 0)
        wxLogWarning("error in TDFWriter usage: more LeaveSection() calls than EnterSection(). Please contact quennet "
                     "developers");
}

void TDFWriter::Indent()
{
    // A negative depth would turn into a huge count in `append`.
    if (m_depth > 0)
        m_output.append(m_depth, '\t');
}

// Writes the children only; the name and braces of a section come from the list above it, so the
// root gets neither.
void DataList::Save(TDFWriter& writer)
{
    for (RefPtr<Node> child = First(); child != End(); child = Next(child))
    {
        const bool is_section = RefPtr<DataList>(child).ok();
        if (is_section)
            writer.EnterSection(child->Name());
        child->Save(writer);
        if (is_section)
            writer.LeaveSection();
    }
}

void DataLeaf::Save(TDFWriter& writer)
{
    writer.Append(Name(), m_value);
}
