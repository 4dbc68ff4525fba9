#include "settings/settings.h"

#include "base/global_object_holder.h"
#include "base/replace_file.h"
#include "base/safe_text.h"
#include "base/system_util.h"
#include "settings/qn_win_conf.h"

#include <wx/log.h>
#include <wx/mstream.h>
#include <wx/sstream.h>
#include <wx/stdpaths.h>

#include <algorithm>
#include <fstream>
#include <limits>
#include <optional>
#include <string>

namespace
{
constexpr int only_for_the_user = 0600;

wxString UserFolder()
{
    return wxStandardPaths::Get().GetUserDataDir();
}

wxString FileIn(const wxString& folder, const wxString& name)
{
    return folder + wxFILE_SEP_PATH + name;
}

/// Nothing when the file can't be read, or when a power cut has left zeros in it.
std::optional<std::string> ReadTextFile(const wxString& path)
{
    std::ifstream file(path.utf8_string(), std::ios::binary);
    std::string text;
    std::getline(file, text, '\0');
    return file.eof() && !file.bad() ? std::optional(text) : std::nullopt;
}

int LimitedToInt(long number)
{
    return std::clamp<long>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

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
} // namespace

Settings& settings()
{
    static constinit GlobalObjectHolder<Settings> holder;
    return holder;
}

Settings::Settings() : m_file(FileIn(UserFolder(), "quennet.conf")), m_secrets(FileIn(UserFolder(), "quennet.key"))
{
    const wxString beside_program = FileIn(GetExecutableFolder(), "quennet.conf");
    m_portable = !wxFileExists(m_file) && wxFileExists(beside_program) && wxFileName::IsFileWritable(beside_program);
    if (m_portable)
    {
        m_file = beside_program;
        m_secrets = SecretBox(FileIn(GetExecutableFolder(), "quennet.key"));
    }

    if (!wxFileExists(m_file))
    {
        EnsureDirectoryExists(UserFolder(), 0700);
        ReplaceFile(m_file, "", only_for_the_user);
    }

    const std::optional<std::string> text = ReadTextFile(m_file);
    m_unreadable = !text;
    wxMemoryInputStream stream(text ? text->data() : "", text ? text->size() : 0);
    m_config = std::make_unique<QN_WinConf>(stream);
    m_config->SetRecordDefaults();
}

Settings::~Settings() = default;

bool Settings::SaveSettings()
{
    WriteFlag("/General/firstrun", false);
    SetCacheVersion();
    SetSettingsVersion();

    if (m_unreadable && wxFileExists(m_file))
    {
        wxLogWarning("the settings could not be read: '%s' is kept as '%s.bak'", m_file, m_file);
        if (!wxRenameFile(m_file, m_file + ".bak"))
            return false;
    }
    m_unreadable = false;

    wxStringOutputStream text;
    m_config->Save(text, wxConvUTF8);
    return ReplaceFile(m_file, text.GetString().utf8_string(), only_for_the_user);
}

bool Settings::IsPortableMode() const
{
    return m_portable;
}

wxArrayString Settings::GetEntryList(const wxString& path)
{
    return List(*m_config, path, &wxConfigBase::GetFirstEntry, &wxConfigBase::GetNextEntry);
}

wxArrayString Settings::GetGroupList(const wxString& path)
{
    return List(*m_config, path, &wxConfigBase::GetFirstGroup, &wxConfigBase::GetNextGroup);
}

unsigned int Settings::GetGroupCount(const wxString& path)
{
    return GetGroupList(path).size();
}

wxArrayString Settings::GetNameList(const wxString& path)
{
    wxArrayString names = GetGroupList(path);
    for (wxString& name : names)
        name = SettingsKeyName(name);
    return names;
}

bool Settings::Exists(const wxString& path) const
{
    return m_config->Exists(path);
}

bool Settings::ReadFlag(const wxString& key, bool missing)
{
    return ReadNumber(key, missing) != 0;
}

int Settings::ReadNumber(const wxString& key, int missing)
{
    return LimitedToInt(m_config->ReadLong(key, missing));
}

wxString Settings::ReadText(const wxString& key, const wxString& missing)
{
    return m_config->Read(key, missing);
}

wxString Settings::PeekText(const wxString& key, const wxString& missing)
{
    wxString text = missing;
    m_config->Read(key, &text);
    return text;
}

int Settings::PeekNumber(const wxString& key, int missing)
{
    long number = missing;
    m_config->Read(key, &number);
    return LimitedToInt(number);
}

wxString Settings::ReadSecret(const wxString& key)
{
    return m_secrets.Reveal(ReadText(key));
}

wxColour Settings::ReadColour(const wxString& key, const wxString& missing)
{
    return wxColour(ReadText(key, missing));
}

void Settings::WriteFlag(const wxString& key, bool value)
{
    WriteNumber(key, value);
}

void Settings::WriteNumber(const wxString& key, long value)
{
    m_config->Write(key, value);
}

void Settings::WriteText(const wxString& key, const wxString& value)
{
    m_config->Write(key, value);
}

void Settings::WriteSecret(const wxString& key, const wxString& value)
{
    // Without a key, what is stored is worth more than nothing.
    if (const wxString sealed = m_secrets.Protect(value); !sealed.empty() || value.empty())
        WriteText(key, sealed);
}

void Settings::WriteCssColour(const wxString& key, const wxColour& value)
{
    WriteText(key, value.GetAsString(wxC2S_CSS_SYNTAX));
}

void Settings::WriteHexColour(const wxString& key, const wxColour& value)
{
    WriteText(key, value.GetAsString(wxC2S_HTML_SYNTAX));
}

wxArrayString Settings::ReadList(const wxString& path)
{
    wxArrayString texts;
    const int count = GetEntryList(path).size();
    for (int i = 0; i < count; ++i)
    {
        wxString text;
        if (m_config->Read(path + "/" + std::to_string(i), &text))
            texts.Add(text);
    }
    return texts;
}

void Settings::WriteList(const wxString& path, const wxArrayString& texts)
{
    m_config->DeleteGroup(path);
    for (size_t i = 0; i < texts.size(); ++i)
        WriteText(path + "/" + std::to_string(i), texts[i]);
}
