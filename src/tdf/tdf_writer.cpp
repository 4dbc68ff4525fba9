#include "tdf/tdf_writer.h"
#include "base/checks.h"

TDFWriter::TDFWriter(wxString& output) : m_output(output) {}
TDFWriter::~TDFWriter() = default;
void TDFWriter::EnterSection(const wxString&)
{
    NotBuilt();
}
void TDFWriter::LeaveSection()
{
    NotBuilt();
}
void TDFWriter::Append(const wxString&, const wxString&)
{
    NotBuilt();
}
void TDFWriter::Append(const wxString&, const wchar_t*)
{
    NotBuilt();
}
void TDFWriter::Append(const wxString&, const char*)
{
    NotBuilt();
}
void TDFWriter::Append(const wxString&, bool)
{
    NotBuilt();
}
void TDFWriter::Append(const wxString&, int)
{
    NotBuilt();
}
void TDFWriter::Append(const wxString&, unsigned int)
{
    NotBuilt();
}
void TDFWriter::AppendLineBreak()
{
    NotBuilt();
}
void TDFWriter::Close()
{
    NotBuilt();
}
void TDFWriter::Indent()
{
    m_depth = 0;
    NotBuilt();
}
