#include "platform/registry/reg_key.h"

#include <wx/ffile.h>
#include <wx/file.h>
#include <wx/filename.h>
#include <wx/tokenzr.h>
#include <wx/utils.h>

// A key is a folder, a value is a file in it whose first line is its type. So programs that write at the same time
// never undo each other's changes.

namespace
{
const wxString number_mark = "number\n";
const wxString text_mark = "text\n";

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
    wxString file = name.Lower();
    file.Replace("%", "%25");
    file.Replace("/", "%2F");
    return file.StartsWith(".") ? "%2E" + file.substr(1) : file;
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
    return folder + "/" + FileName(name) + ".value";
}

/// False when the value is missing or of another type.
bool Read(const wxString& file, const wxString& mark, wxString& content)
{
    wxString all;
    return wxFileExists(file) && wxFFile(file).ReadAll(&all, wxConvUTF8) && all.StartsWith(mark, &content);
}

bool Write(const wxString& folder, const wxString& name, const wxString& content)
{
    wxTempFile file;
    return wxFileName::Mkdir(folder, 0700, wxPATH_MKDIR_FULL) && file.Open(FileOfValue(folder, name)) &&
           file.Write(content, wxConvUTF8) && file.Commit();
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

bool RegKey::SetValue(const wxString& name, long value)
{
    return Write(m_folder, name, number_mark + wxString::Format("%ld", value));
}

bool RegKey::SetValue(const wxString& name, const wxString& value)
{
    return Write(m_folder, name, text_mark + value);
}

bool RegKey::DeleteValue(const wxString& name)
{
    return HasValue(name) && wxRemoveFile(FileOfValue(m_folder, name));
}
