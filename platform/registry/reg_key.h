#pragma once

#include <wx/string.h>

#include <vector>

/// A key of the registry: typed values by name, without regard to case, shared by all programs of the user.
/// It has the operations of wxRegKey that the programs use, over files in the user's configuration folder.
class RegKey
{
public:
    /// Takes the full name: "HKEY_CURRENT_USER\\Software\\Moxwell\\Preferences".
    explicit RegKey(const wxString& full_name);

    bool Exists() const;
    bool Create();
    bool DeleteSelf();

    bool HasValue(const wxString& name) const;
    /// False, with the variable unchanged, when the value is missing or of another type.
    bool QueryValue(const wxString& name, long* value) const;
    bool QueryValue(const wxString& name, wxString& value) const;
    bool QueryValue(const wxString& name, std::vector<wxString>& value) const;
    /// In lower case. A very long name is given in a short form, which serves as well.
    std::vector<wxString> GetValueNames() const;

    /// Sets the value and creates the key when it's missing.
    bool SetValue(const wxString& name, long value);
    bool SetValue(const wxString& name, const wxString& value);
    bool SetValue(const wxString& name, const std::vector<wxString>& value);
    bool DeleteValue(const wxString& name);

private:
    wxString m_folder;
};
