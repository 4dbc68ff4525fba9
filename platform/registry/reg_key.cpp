/*
 * Stores typed values by name below the user's configuration folder. A RegKey holds nothing but
 * the path of its folder, worked out once by the constructor; its methods go to the disk at each
 * call, so they see what other programs have written since. SetValue puts the mark of the type in
 * front, and Read checks it. Writing a value also makes the folder of its key.
 */
#include "platform/registry/reg_key.h"

#include "base/replace_file.h"

#include <wx/dir.h>
#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/tokenzr.h>
#include <wx/utils.h>

// A key is a folder, a value is a file in it whose first line is its type. So programs that write at the same time
// never undo each other's changes.

namespace
{
// In bytes. File systems commonly allow 255 for a name, and the ending has to fit as well.
constexpr size_t longest_file_name = 200;

const wxString number_mark = "number\n";
// The line break is part of the mark: without it, a list would pass for a text that begins with an
// s.
const wxString text_mark = "text\n";
const wxString list_mark = "texts\n";
const wxString value_ending = ".value";

wxString RegistryFolder()
{
    wxString folder;
    if (!wxGetEnv("XDG_CONFIG_HOME", &folder) || folder.empty())
        folder = wxGetHomeDir() + "/.config";
    return folder + "/registry";
}

/// Names have no case, and may hold what a file name can't.
wxString FileName(const wxString& name)
{
    // Lower case comes first, since Unescaped looks for codes in capitals, and the percent sign is
    // escaped before other codes bring in their own: a/B% becomes a%2Fb%25.
    wxString file = name.Lower();
    file.Replace("%", "%25");
    file.Replace("/", "%2F");
    // A hash takes the place of a name that is too long, which can't be got back from it.
    if (const std::string bytes = file.utf8_string(); bytes.size() > longest_file_name)
        return wxString::Format("%016zx", std::hash<std::string>()(bytes));
    // As a part of a key, two dots would otherwise mean the folder above.
    return file.StartsWith(".") ? "%2E" + file.substr(1) : file;
}

wxString Unescaped(wxString text)
{
    // The percent sign comes last: %252F has to become %2F, and not a slash.
    for (const auto& [code, character] : {std::pair{"%2F", "/"}, {"%2E", "."}, {"%0A", "\n"}, {"%25", "%"}})
        text.Replace(code, character);
    return text;
}

wxString FolderOfKey(const wxString& full_name)
{
    wxString folder = RegistryFolder();
    wxStringTokenizer parts(full_name, "\\");
    while (parts.HasMoreTokens())
        folder += "/" + FileName(parts.GetNextToken());
    return folder;
}

wxString FileOfValue(const wxString& folder, const wxString& name)
{
    // The ending keeps a value apart from a subkey of the same name.
    return folder + "/" + FileName(name) + value_ending;
}

/// False when the value is missing or of another type.
bool Read(const wxString& file, const wxString& mark, wxString& content)
{
    // Another program may delete it at any moment.
    const wxLogNull no_box;
    wxString all;
    wxFFile reader;
    return reader.Open(file) && reader.ReadAll(&all, wxConvUTF8) && all.StartsWith(mark, &content);
}

bool Write(const wxString& folder, const wxString& name, const wxString& content)
{
    return wxFileName::Mkdir(folder, 0700, wxPATH_MKDIR_FULL) &&
           ReplaceFile(FileOfValue(folder, name), content.utf8_string());
}
} // namespace

RegKey::RegKey(const wxString& full_name) : m_folder(FolderOfKey(full_name)) {}

bool RegKey::Exists() const
{
    return wxDirExists(m_folder);
}

bool RegKey::Create()
{
    return wxFileName::Mkdir(m_folder, 0700, wxPATH_MKDIR_FULL);
}

bool RegKey::DeleteSelf()
{
    // A missing key counts as deleted, while DeleteValue returns false for a missing value.
    return !Exists() || wxFileName::Rmdir(m_folder, wxPATH_RMDIR_RECURSIVE);
}

bool RegKey::HasValue(const wxString& name) const
{
    return wxFileExists(FileOfValue(m_folder, name));
}

bool RegKey::QueryValue(const wxString& name, long* value) const
{
    wxString content;
    return Read(FileOfValue(m_folder, name), number_mark, content) && content.ToLong(value);
}

bool RegKey::QueryValue(const wxString& name, wxString& value) const
{
    return Read(FileOfValue(m_folder, name), text_mark, value);
}

bool RegKey::QueryValue(const wxString& name, std::vector<wxString>& value) const
{
    wxString content;
    if (!Read(FileOfValue(m_folder, name), list_mark, content))
        return false;
    // Cleared only after a successful read, so a failed query leaves the caller's list as it was.
    value.clear();
    for (const wxString& line : wxStringTokenize(content, "\n", wxTOKEN_RET_EMPTY))
        value.push_back(Unescaped(line));
    return true;
}

std::vector<wxString> RegKey::GetValueNames() const
{
    wxArrayString files;
    if (Exists())
        wxDir::GetAllFiles(m_folder, &files, "*" + value_ending, wxDIR_FILES);
    std::vector<wxString> names;
    // Names come back in lower case, as FileName has stored them.
    for (const wxString& file : files)
        names.push_back(Unescaped(file.AfterLast('/').BeforeLast('.')));
    return names;
}

bool RegKey::SetValue(const wxString& name, long value)
{
    return Write(m_folder, name, number_mark + wxString::Format("%ld", value));
}

bool RegKey::SetValue(const wxString& name, const wxString& value)
{
    return Write(m_folder, name, text_mark + value);
}

bool RegKey::SetValue(const wxString& name, const std::vector<wxString>& value)
{
    wxString content = list_mark;
    for (wxString text : value)
    {
        // The percent sign goes first, or the one in %0A would be escaped too. Line breaks need a
        // code because they separate the texts.
        text.Replace("%", "%25");
        text.Replace("\n", "%0A");
        content += text + "\n";
    }
    return Write(m_folder, name, content);
}

bool RegKey::DeleteValue(const wxString& name)
{
    return HasValue(name) && wxRemoveFile(FileOfValue(m_folder, name));
}
