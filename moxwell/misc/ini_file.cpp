/*
 * Keeps an INI file in memory on top of the SimpleIni library. Text goes in through StoredName and
 * StoredValue, which make it fit on one line as UTF-8, and comes out through DecodeText. Numbers,
 * bools and quoted strings are built on ReadString and WriteString. Changes reach the disk only
 * when Save passes the result of Bytes to SaveFile.
 */
#include "moxwell/misc/ini_file.h"

#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"

#define SI_NO_CONVERSION
#include <SimpleIni.h>

// Derived here so that the header needs nothing of the library.
struct IniFile::Content : CSimpleIniA
{
};

namespace
{
/// A line has no way to hold these, so they are coded: else a player "[clan]ann" couldn't name a section.
constexpr struct
{
    const char* text;
    const char* code;
} name_codes[] = {{"]", "%5D"}, {"[", "%5B"}, {"=", "%3D"}};

std::string StoredValue(wxString text)
{
    // A line end would begin a new line in the file, and a zero would cut the text off when it is
    // passed as a C string. "a\r\nb" becomes a and b with two blanks between them.
    for (const char line_end : {'\r', '\n', '\0'})
        std::replace(text.begin(), text.end(), line_end, ' ');
    return text.utf8_string();
}

// Reading and writing both bring names into this form, so a lookup finds what was stored: "
// [clan]ann " is "%5Bclan%5Dann" each time.
std::string StoredName(wxString name)
{
    for (const auto& [text, code] : name_codes)
        name.Replace(text, code);
    return StoredValue(name.Trim().Trim(false));
}

std::vector<wxString> NamesInOrder(CSimpleIniA::TNamesDepend& entries)
{
    // The library hands the names out in its own sorted order; this brings back that of the file.
    entries.sort(CSimpleIniA::Entry::LoadOrder());
    std::vector<wxString> names;
    for (const CSimpleIniA::Entry& entry : entries)
    {
        wxString name = DecodeText(entry.pItem);
        for (const auto& [text, code] : name_codes)
            name.Replace(code, text);
        // Keys before the first section belong to one with an empty name, which is left out.
        if (!name.empty())
            names.push_back(name);
    }
    return names;
}
} // namespace

IniFile::IniFile() : m_content(std::make_unique<Content>())
{
    // Bytes are taken and given as UTF-8, without a conversion by the library.
    m_content->SetUnicode();
    m_content->SetSpaces(false);
}

IniFile::IniFile(const wxString& path) : IniFile(Parse(ReadFile2(path))) {}

IniFile IniFile::Parse(std::string bytes)
{
    IniFile file;
    // The parser would take it for the end of the file.
    std::erase(bytes, '\0');
    file.m_content->LoadData(bytes);
    return file;
}

// Defaulted here and not in the header, because unique_ptr can destroy the content only where its
// type is complete.
IniFile::IniFile(IniFile&&) noexcept = default;
IniFile& IniFile::operator=(IniFile&&) noexcept = default;
IniFile::~IniFile() = default;

bool IniFile::Save(const wxString& path) const
{
    return SaveFile(path, Bytes());
}

std::string IniFile::Bytes() const
{
    std::string lines;
    m_content->Save(lines);
    std::string bytes;
    // Puts "\r" before each "\n": "a=1\n" becomes "a=1\r\n".
    for (const char byte : lines)
    {
        if (byte == '\n')
            bytes += '\r';
        bytes += byte;
    }
    return bytes;
}

bool IniFile::SectionExists(const wxString& section) const
{
    return m_content->GetSection(StoredName(section).c_str()) != nullptr;
}

bool IniFile::ValueExists(const wxString& section, const wxString& key) const
{
    return m_content->GetValue(StoredName(section).c_str(), StoredName(key).c_str()) != nullptr;
}

std::vector<wxString> IniFile::ReadSections() const
{
    CSimpleIniA::TNamesDepend sections;
    m_content->GetAllSections(sections);
    return NamesInOrder(sections);
}

std::vector<wxString> IniFile::ReadNumberedSections(const wxString& prefix) const
{
    std::vector<wxString> sections = ReadSections();
    std::erase_if(sections,
                  [&](const wxString& name)
                  {
                      // With the prefix "Bot", the names "Bot10", "bot2", "Bot" and "Botx" give
                      // "bot2" and "Bot10". The bare prefix leaves an empty number and is dropped.
                      const wxString number = name.Mid(prefix.length());
                      return !name.Lower().StartsWith(prefix.Lower()) || number.empty() || !number.IsNumber();
                  });
    // Sorted as numbers, so 2 comes before 10; "2" and "02" stay in the order of the file.
    std::ranges::stable_sort(sections, {}, [&](const wxString& name) { return wxAtol(name.Mid(prefix.length())); });
    return sections;
}

std::vector<wxString> IniFile::ReadKeys(const wxString& section) const
{
    CSimpleIniA::TNamesDepend keys;
    m_content->GetAllKeys(StoredName(section).c_str(), keys);
    return NamesInOrder(keys);
}

wxString IniFile::ReadString(const wxString& section, const wxString& key, const wxString& default_value) const
{
    const char* const value = m_content->GetValue(StoredName(section).c_str(), StoredName(key).c_str());
    // A key with an empty value exists, so it gives an empty string and not the default.
    return value ? DecodeText(value) : default_value;
}

int IniFile::ReadInteger(const wxString& section, const wxString& key, int default_value) const
{
    int value = 0;
    // The whole text must be a number: "12abc" gives the default, as does a missing value.
    return ReadString(section, key).ToInt(&value) ? value : default_value;
}

bool IniFile::ReadBool(const wxString& section, const wxString& key, bool default_value) const
{
    const wxString word = ReadString(section, key).Lower();
    if (word == "true" || word == "false")
        return word == "true";
    // The default passes through as 1 or 0, so "2" is true and "yes" gives the default.
    return ReadInteger(section, key, default_value) != 0;
}

void IniFile::WriteString(const wxString& section, const wxString& key, const wxString& value)
{
    m_content->SetValue(StoredName(section).c_str(), StoredName(key).c_str(), StoredValue(value).c_str());
}

void IniFile::WriteInteger(const wxString& section, const wxString& key, int value)
{
    WriteString(section, key, std::to_string(value));
}

void IniFile::WriteBool(const wxString& section, const wxString& key, bool value)
{
    WriteInteger(section, key, value);
}

wxString IniFile::ReadExactString(const wxString& section, const wxString& key) const
{
    const wxString stored = ReadString(section, key);
    // A lone quote is both beginning and end, so the length is tested as well. Just one pair is
    // taken off.
    const bool has_quotes = stored.length() >= 2 && stored.StartsWith("\"") && stored.EndsWith("\"");
    return has_quotes ? stored.Mid(1, stored.length() - 2) : stored;
}

void IniFile::WriteExactString(const wxString& section, const wxString& key, const wxString& value)
{
    // A value that begins with a quote gets another pair, or reading would take its own for the
    // added ones: "a" with its quotes is stored as ""a"" and comes back whole.
    const bool needs_quotes = value != value.Strip(wxString::both) || value.StartsWith("\"");
    WriteString(section, key, needs_quotes ? '"' + value + '"' : value);
}
