/*
 * Finds the settings file, loads it into a QN_WinConf and gives typed access to its entries. The
 * constructor picks the place, creates the file if need be and reads it; from then on getters and
 * setters work in memory. SaveSettings has the file read again when the new text is made, and
 * merges this window's changes into it. Reads that miss record their default, whereas the Peek
 * methods and ReadList leave the store as it is.
 */
#include "settings/settings.h"

#include "base/global_object_holder.h"
#include "base/read_file.h"
#include "base/replace_file.h"
#include "base/safe_text.h"
#include "base/system_util.h"
#include "settings/qn_win_conf.h"

#include <wx/log.h>
#include <wx/mstream.h>
#include <wx/stdpaths.h>

#include <algorithm>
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
    std::optional<std::string> text = wxFileExists(path) ? ReadFileBytes(path) : std::nullopt;
    // Some editors save it as UTF-16, which is full of zeros.
    if (text && (text->starts_with("\xFF\xFE") || text->starts_with("\xFE\xFF")))
    {
        // wxConvAuto picks the byte order from the mark. Text that can't be converted comes out
        // empty, and that counts as unreadable.
        text = wxString(text->data(), wxConvAuto(), text->size()).utf8_string();
        if (text->empty())
            return std::nullopt;
    }
    return text && text->find('\0') == text->npos ? text : std::nullopt;
}

int LimitedToInt(long number)
{
    // A long may have 64 bits: 3000000000 becomes 2147483647 instead of wrapping around to a
    // negative number.
    return std::clamp<long>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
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
    // The user's own file wins over one beside the program. This is settled before a missing file
    // is created below, which would otherwise rule out portable mode.
    m_portable = !wxFileExists(m_file) && wxFileExists(beside_program) && wxFileName::IsFileWritable(beside_program);
    if (m_portable)
    {
        m_file = beside_program;
        m_secrets = SecretBox(FileIn(GetExecutableFolder(), "quennet.key"));
    }

    if (!wxFileExists(m_file))
    {
        EnsureDirectoryExists(UserFolder(), 0700);
        // Another window may begin at the same moment.
        const auto empty_unless_there = [this]
        { return wxFileExists(m_file) ? std::nullopt : std::optional<std::string>(""); };
        ChangeFile(m_file, empty_unless_there, only_for_the_user);
    }

    const std::optional<std::string> text = ReadTextFile(m_file);
    // The stream reads from the text without a copy, so the text has to outlive the parsing. An
    // unreadable file gives an empty store.
    wxMemoryInputStream stream(text ? text->data() : "", text ? text->size() : 0);
    m_config = std::make_unique<QN_WinConf>(stream);
}

// Here QN_WinConf is a complete type, as unique_ptr needs for deleting it. Changes that weren't
// saved are dropped.
Settings::~Settings() = default;

bool Settings::SaveSettings()
{
    WriteFlag("/General/firstrun", m_first_run_goes_on);
    SetCacheVersion();
    SetSettingsVersion();

    if (!ChangeFile(
            m_file, [this] { return GetTextToSave(); }, only_for_the_user))
        return false;
    // Only after success: when the write fails, the changes still count as changes and go out with
    // the next saving.
    m_config->ForgetChanges();
    return true;
}

std::optional<std::string> Settings::GetTextToSave()
{
    const std::optional<std::string> text = ReadTextFile(m_file);
    if (!text && wxFileExists(m_file))
    {
        wxLogWarning("the settings could not be read: '%s' is kept as '%s.bak'", m_file, m_file);
        if (!KeepAs(m_file, m_file + ".bak"))
            return std::nullopt;
    }
    // An empty text makes ChangeText return the whole store, so a lost file is rebuilt from
    // memory.
    return m_config->ChangeText(text.value_or(""));
}

bool Settings::IsPortableMode() const
{
    return m_portable;
}

wxArrayString Settings::GetEntryList(const wxString& path)
{
    return m_config->GetEntryList(path);
}

wxArrayString Settings::GetGroupList(const wxString& path)
{
    return m_config->GetGroupList(path);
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
    long number;
    // This fails for text that isn't a number as well, so "abc" with a default of 4 gives 4 and is
    // replaced by it.
    if (m_config->Read(key, &number))
        return LimitedToInt(number);
    m_config->WriteDefault(key, wxString() << missing);
    return missing;
}

wxString Settings::ReadText(const wxString& key, const wxString& missing)
{
    wxString text;
    if (m_config->Read(key, &text))
        return text;
    m_config->WriteDefault(key, missing);
    return missing;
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
    const wxColour colour(ReadText(key, missing));
    // Text that isn't a colour gives the default, but stays in the store.
    return colour.IsOk() ? colour : wxColour(missing);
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
    const wxString sealed = m_secrets.Protect(value);
    // Without a key, what is stored is worth more than nothing.
    const bool can_be_stored = !sealed.empty() || value.empty();
    // The secrets are compared, not the sealed texts, so that storing the same password again
    // isn't taken for a change.
    if (can_be_stored && !m_secrets.HoldSameSecret(sealed, PeekText(key, "")))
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
    // In the order of their numbers, among which one may be missing.
    wxArrayString entries = GetEntryList(path);
    // Natural order puts 2 before 10, where the name order of GetEntryList has them the other way
    // round.
    entries.Sort(wxNaturalStringSortAscending);
    wxArrayString texts;
    for (const wxString& entry : entries)
        texts.Add(PeekText(path + "/" + entry, ""));
    return texts;
}

void Settings::WriteList(const wxString& path, const wxArrayString& texts)
{
    // This removes leftovers when the list gets shorter, and marks the group as one value, so that
    // the saved list is this one and not a mix with another window's.
    m_config->DeleteGroup(path);
    for (size_t i = 0; i < texts.size(); ++i)
        WriteText(path + "/" + std::to_string(i), texts[i]);
}
