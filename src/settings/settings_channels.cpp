#include "settings/settings.h"

#include "base/safe_text.h"
#include "settings/qn_win_conf.h"

namespace
{
const char* const auto_join = "/Channels/AutoJoin";

wxString JoinLeaveKey(const wxString& channel)
{
    // The battle room's chat, whose key has always had a group of its own.
    const bool battle_room = channel == "game/battle";
    return "/Channels/DisplayJoinLeave/" + (battle_room ? channel : SettingsKeyPart(channel));
}

/// Old lists have channels as people write them, "#main"; the server says "main", and refuses the other.
wxString WithoutMark(wxString channel)
{
    channel.StartsWith("#", &channel);
    return channel;
}
} // namespace

/// The groups of the list, "Channel0" first. One may be missing among them.
wxArrayString Settings::GetChannelJoinKeys()
{
    wxArrayString keys = GetGroupList(auto_join);
    keys.Sort(wxNaturalStringSortAscending);
    for (wxString& key : keys)
        key = wxString(auto_join) + "/" + key;
    return keys;
}

std::vector<ChannelJoinEntry> Settings::GetChannelsJoin()
{
    std::vector<ChannelJoinEntry> channels;
    for (const wxString& key : GetChannelJoinKeys())
        channels.push_back({WithoutMark(ReadText(key + "/Name")), ReadSecret(key + "/Password")});
    return channels;
}

void Settings::AddChannelJoin(const wxString& channel, const wxString& password)
{
    m_config->TakeAsOneValue(auto_join);
    int number = GetNumChannelsJoin();
    const auto key = [&] { return wxString::Format("%s/Channel%d", auto_join, number); };
    while (Exists(key()))
        ++number;
    WriteText(key() + "/Name", channel);
    WriteSecret(key() + "/Password", password);
}

void Settings::RemoveChannelJoin(const wxString& channel)
{
    const int index = GetChannelJoinIndex(channel);
    if (index < 0)
        return;
    m_config->TakeAsOneValue(auto_join);
    const wxArrayString keys = GetChannelJoinKeys();
    for (const char* entry : {"/Name", "/Password"})
        WriteText(keys[index] + entry, ReadText(keys.Last() + entry));
    m_config->DeleteGroup(keys.Last());
}

int Settings::GetChannelJoinIndex(const wxString& channel)
{
    const wxArrayString keys = GetChannelJoinKeys();
    for (int i = static_cast<int>(keys.size()) - 1; i >= 0; --i)
    {
        if (WithoutMark(ReadText(keys[i] + "/Name")) == channel)
            return i;
    }
    return -1;
}

void Settings::RemoveAllChannelsJoin()
{
    m_config->DeleteGroup(auto_join);
}

int Settings::GetNumChannelsJoin()
{
    return GetGroupCount(auto_join);
}

bool Settings::ShouldAddDefaultChannelSettings()
{
    return !Exists("/Channels");
}

bool Settings::GetDisplayJoinLeave(const wxString& channel)
{
    return ReadFlag(JoinLeaveKey(channel), true);
}

void Settings::SetDisplayJoinLeave(bool display, const wxString& channel)
{
    WriteFlag(JoinLeaveKey(channel), display);
}
