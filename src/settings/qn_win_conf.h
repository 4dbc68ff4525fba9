#pragma once

#include <wx/fileconf.h>

#include <map>
#include <set>
#include <string>

/// A settings file in memory. Other windows may save the same file meanwhile, so what is saved are the changes alone.
class QN_WinConf : public wxFileConfig
{
public:
    explicit QN_WinConf(wxInputStream& stream);

    /// In name order.
    wxArrayString GetEntryList(const wxString& path);
    wxArrayString GetGroupList(const wxString& path);

    /// For an entry that is missing. It is saved, too, but never over the choice of another window.
    void WriteDefault(const wxString& key, const wxString& value);

    /// Other windows' changes don't mix with those that are made in this group before the next saving: for lists and
    /// accounts. A group that is deleted and written anew is one value by itself.
    void TakeAsOneValue(const wxString& group) { m_single_values.insert(group); }
    bool DeleteGroup(const wxString& group) override;

    /// The text of the file as it is now with the changes made here since the last `ForgetChanges`. A file that has
    /// lost its content gets everything.
    std::string ChangeText(const std::string& text);
    void ForgetChanges();

    /// All entries by their full keys.
    struct IgnoringCase
    {
        bool operator()(const wxString& a, const wxString& b) const { return a.CmpNoCase(b) < 0; }
    };
    using Values = std::map<wxString, wxString, IgnoringCase>;
    Values GetValues();

protected:
    bool DoWriteLong(const wxString& key, long value) override;

private:
    void CollectValues(const wxString& group, Values& values);
    void RepeatChanges(wxFileConfig& file);
    /// What has to be written when this entry has changed: itself, or a group, which ends with a slash.
    wxString PartToWrite(const wxString& key, const wxFileConfig& file) const;

    /// As they were when the changes began.
    Values m_old_values;
    std::set<wxString, IgnoringCase> m_new_defaults;
    std::set<wxString, IgnoringCase> m_single_values;
};
