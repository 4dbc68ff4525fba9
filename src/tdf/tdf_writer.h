#pragma once

#include <wx/string.h>

#include <type_traits>

/// Appends TDF text to a string: `[section] { key=value; }`, one tab for each open section.
class TDFWriter
{
public:
    explicit TDFWriter(wxString& output);
    ~TDFWriter();
    TDFWriter(const TDFWriter&) = delete;
    TDFWriter& operator=(const TDFWriter&) = delete;

    void EnterSection(const wxString& name);
    void LeaveSection();

    void Append(const wxString& name, const wxString& value);
    void Append(const wxString& name, const wchar_t* value);
    void Append(const wxString& name, const char* value);
    void Append(const wxString& name, bool value);
    void Append(const wxString& name, int value);
    void Append(const wxString& name, unsigned int value);
    template <typename Enumeration, typename = std::enable_if_t<std::is_enum_v<Enumeration>>>
    void Append(const wxString& name, Enumeration value)
    {
        Append(name, static_cast<int>(value));
    }

    void AppendLineBreak();

    /// Leaves every open section. The destructor does it, too.
    void Close();

private:
    void Indent();

    wxString& m_output;
    int m_depth = 0;
};
