#pragma once

#include "moxwell/misc/html_template.h"

#include <map>
#include <optional>

/// Values that pages store under a name, and get back through placeholders. Each is a list of fields with ":" between.
class MenuValues
{
public:
    struct WithoutCase
    {
        bool operator()(const wxString& a, const wxString& b) const { return a.CmpNoCase(b) < 0; }
    };
    using Map = std::map<wxString, wxString, WithoutCase>;

    const Map& All() const { return m_values; }
    void Set(const wxString& name, const wxString& value) { m_values[name] = value; }
    /// Missing fields before it become empty ones.
    void SetField(const wxString& name, std::size_t index, const wxString& field);
    void Clear() { m_values.clear(); }

    /// Fills each "[PREFIX:name:index:default]" of the page. A broken one stays, with all behind it, and gives the text
    /// of an error that names the page.
    std::optional<wxString> FillInto(wxString& page, const wxString& prefix, const wxString& page_name) const;

private:
    wxString FieldOf(const wxString& name, int index, const wxString& default_value) const;

    Map m_values;
};

/// The files of one folder for the making of one page: each is read once.
class PageTemplates
{
public:
    explicit PageTemplates(const wxString& folder) : m_folder(folder) {}

    /// Throws a `MenuError` when the file is missing.
    wxString Fill(const wxString& file, const std::vector<Placeholder>& placeholders = {});

private:
    const wxString m_folder;
    std::map<wxString, wxString> m_files;
};

/// The file that a page or a game names, whatever its case. Empty when the name would lead out of the folder.
wxString SkinFile(const wxString& folder, const wxString& name);

/// "[clRed]" is "FF0000"; "[clBtnFace]" and its kind are the desktop's colours.
std::vector<Placeholder> ColorPlaceholders();

/// The same page, but nothing in it reaches the network.
wxString WithoutNetwork(const wxString& page);
