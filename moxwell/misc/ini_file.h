#pragma once

#include <wx/string.h>

#include <memory>
#include <string>
#include <vector>

/// A file of "[section]" and "key=value" lines, held in memory until `Save`. Names have no case, the order stays, and
/// a damaged line costs only itself.
class IniFile
{
public:
    /// Empty, for a file that is written anew.
    IniFile();
    /// A missing file is an empty one.
    explicit IniFile(const wxString& path);
    static IniFile Parse(std::string bytes);
    IniFile(IniFile&&) noexcept;
    IniFile& operator=(IniFile&&) noexcept;
    ~IniFile();

    /// A failure gives false and a line in the main log, and leaves the old file.
    bool Save(const wxString& path) const;
    std::string Bytes() const;

    bool SectionExists(const wxString& section) const;
    bool ValueExists(const wxString& section, const wxString& key) const;
    std::vector<wxString> ReadSections() const;
    /// Those whose name is the prefix and a number, by that number. A section that is lost hides none behind it.
    std::vector<wxString> ReadNumberedSections(const wxString& prefix = "") const;
    std::vector<wxString> ReadKeys(const wxString& section) const;

    // The default stands in for a value that is missing, or no number.
    wxString ReadString(const wxString& section, const wxString& key, const wxString& default_value = "") const;
    int ReadInteger(const wxString& section, const wxString& key, int default_value) const;
    /// Any number but 0 is true; "True" and "False" are understood, too.
    bool ReadBool(const wxString& section, const wxString& key, bool default_value) const;

    /// Line ends in names and values become blanks.
    void WriteString(const wxString& section, const wxString& key, const wxString& value);
    void WriteInteger(const wxString& section, const wxString& key, int value);
    /// "1" or "0".
    void WriteBool(const wxString& section, const wxString& key, bool value);

    // A file's reader drops the blanks around a value. Where they count, quotes keep them.
    wxString ReadExactString(const wxString& section, const wxString& key) const;
    void WriteExactString(const wxString& section, const wxString& key, const wxString& value);

private:
    struct Content;
    std::unique_ptr<Content> m_content;
};
