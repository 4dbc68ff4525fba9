/*
 * Keeps a settings file in memory next to a snapshot of what it held, and merges only the
 * differences into a newer text of the same file. The constructor takes the snapshot through
 * ForgetChanges; writes and deletions then touch memory alone. ChangeText parses the newer text,
 * has RepeatChanges compare the snapshot with the present values, and returns the merged text.
 * ForgetChanges has to follow once that text is stored, or the same changes are repeated over
 * later ones of other windows.
 */
#include "settings/qn_win_conf.h"

#include <wx/mstream.h>
#include <wx/sstream.h>

namespace
{
/// While it exists, keys are relative to the given path.
class CurrentPath
{
public:
    CurrentPath(wxConfigBase& config, const wxString& path) : m_config(config), m_before(config.GetPath())
    {
        m_config.SetPath(path);
    }
    ~CurrentPath() { m_config.SetPath(m_before); }

private:
    wxConfigBase& m_config;
    wxString m_before;
};

using NextName = bool (wxConfigBase::*)(wxString&, long&) const;

// SetPath of wxFileConfig creates a group that is missing, hence the test before it. The names are
// gathered first, so a caller may delete entries while it walks through them.
wxArrayString List(wxConfigBase& config, const wxString& path, NextName first, NextName next)
{
    wxArrayString names;
    if (!config.HasGroup(path))
        return names;
    const CurrentPath current(config, path);
    wxString name;
    long position;
    for (bool more = (config.*first)(name, position); more; more = (config.*next)(name, position))
        names.Add(name);
    return names;
}

/// The part is an entry, or a group with a slash at its end.
bool IsIn(const wxString& part, const wxString& key)
{
    // The slash keeps neighbours apart: /Chat/ takes in /chat/PMSound but not
    // /ChatLog/chatlog_enable. Case is ignored, as in the order of the maps.
    return part.EndsWith("/") ? key.Left(part.length()).IsSameAs(part, false) : key.IsSameAs(part, false);
}

std::string TextOf(wxFileConfig& config)
{
    wxStringOutputStream text;
    config.Save(text, wxConvUTF8);
    return text.GetString().utf8_string();
}
} // namespace

QN_WinConf::QN_WinConf(wxInputStream& stream) : wxFileConfig(stream)
{
    // What looks like a variable is part of a nick or of a description.
    SetExpandEnvVars(false);
    DisableAutoSave();
    ForgetChanges();
}

wxArrayString QN_WinConf::GetEntryList(const wxString& path)
{
    return List(*this, path, &wxConfigBase::GetFirstEntry, &wxConfigBase::GetNextEntry);
}

wxArrayString QN_WinConf::GetGroupList(const wxString& path)
{
    return List(*this, path, &wxConfigBase::GetFirstGroup, &wxConfigBase::GetNextGroup);
}

QN_WinConf::Values QN_WinConf::GetValues()
{
    Values values;
    CollectValues("/", values);
    return values;
}

void QN_WinConf::CollectValues(const wxString& group, Values& values)
{
    for (const wxString& entry : GetEntryList(group))
        values[group + entry] = Read(group + entry);
    for (const wxString& below : GetGroupList(group))
        CollectValues(group + below + "/", values);
}

void QN_WinConf::WriteDefault(const wxString& key, const wxString& value)
{
    // A default also goes into the snapshot and so doesn't count as a change: a missing 4 is both
    // old and new, and only a later 6 is written over the file's entry.
    const wxString full_key = key.StartsWith("/") ? key : "/" + key;
    // An entry that is there but makes no sense is replaced like any other.
    if (m_old_values.try_emplace(full_key, value).second)
        m_new_defaults.insert(full_key);
    Write(full_key, value);
}

bool QN_WinConf::DeleteGroup(const wxString& group)
{
    TakeAsOneValue(group);
    return wxFileConfig::DeleteGroup(group);
}

std::string QN_WinConf::ChangeText(const std::string& text)
{
    wxMemoryInputStream stream(text.data(), text.size());
    wxFileConfig file(stream);
    if (file.GetNumberOfEntries(true) == 0)
        return TextOf(*this);
    RepeatChanges(file);
    return TextOf(file);
}

void QN_WinConf::ForgetChanges()
{
    m_old_values = GetValues();
    m_new_defaults.clear();
    m_single_values.clear();
}

void QN_WinConf::RepeatChanges(wxFileConfig& file)
{
    const Values values = GetValues();
    std::set<wxString, IgnoringCase> changed;
    for (const auto& [key, value] : values)
    {
        const auto old = m_old_values.find(key);
        if (old == m_old_values.end() || old->second != value)
            changed.insert(PartToWrite(key, file));
    }
    // Entries that were deleted here turn up in the snapshot alone.
    for (const auto& [key, value] : m_old_values)
    {
        if (!values.contains(key))
            changed.insert(PartToWrite(key, file));
    }

    for (const wxString& part : changed)
    {
        if (part.EndsWith("/"))
            file.DeleteGroup(part);
        else if (!values.contains(part))
            file.DeleteEntry(part);
        // The order of the map puts a group's entries next to each other from lower_bound on; for
        // a single entry the loop ends after one.
        for (auto entry = values.lower_bound(part); entry != values.end() && IsIn(part, entry->first); ++entry)
            file.Write(entry->first, entry->second);
    }
    // Last, so that HasEntry also sees what the groups above have just brought.
    for (const wxString& key : m_new_defaults)
    {
        if (const auto value = values.find(key); value != values.end() && !file.HasEntry(key))
            file.Write(key, value->second);
    }
}

wxString QN_WinConf::PartToWrite(const wxString& key, const wxFileConfig& file) const
{
    // With /Torrent/ResumeList marked, a change of /Torrent/ResumeList/3 gives
    // /Torrent/ResumeList/, so the whole list is replaced. The outermost marked group wins.
    for (size_t end = key.find('/', 1); end != wxString::npos; end = key.find('/', end + 1))
    {
        if (m_single_values.contains(key.Left(end)))
            return key.Left(end + 1);
    }
    // Alone it would be half an account, when another window has deleted that.
    const wxString group = key.BeforeLast('/');
    return group.empty() || file.HasGroup(group) ? key : group + "/";
}

bool QN_WinConf::DoWriteLong(const wxString& key, long value)
{
    return DoWriteString(key, wxString() << value);
}
