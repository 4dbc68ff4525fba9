#include "settings/settings.h"

#include "base/safe_text.h"
#include "settings/qn_win_conf.h"

namespace
{
const char* const auto_join = "/Channels/AutoJoin";

wxString AutoJoinKey(int index)
{
    return wxString::Format("%s/Channel%d", auto_join, index);
}

wxString JoinLeaveKey(const wxString& channel)
{
    // The battle room's chat, whose key has always had a group of its own.
    const bool battle_room = channel == "game/battle";
    return "/Channels/DisplayJoinLeave/" + (battle_room ? channel : SettingsKeyPart(channel));
}
} // namespace

std::vector<ChannelJoinEntry> Settings::GetChannelsJoin()
{
    std::vector<ChannelJoinEntry> channels;
    const int count = GetNumChannelsJoin();
    for (int i = 0; i < count; ++i)
        channels.push_back({ReadText(AutoJoinKey(i) + "/Name"), ReadSecret(AutoJoinKey(i) + "/Password")});
    return channels;
}

void Settings::AddChannelJoin(const wxString& channel, const wxString& password)
{
    m_config->TakeAsOneValue(auto_join);
    const wxString key = AutoJoinKey(GetNumChannelsJoin());
    WriteText(key + "/Name", channel);
    WriteSecret(key + "/Password", password);
}

void Settings::RemoveChannelJoin(const wxString& channel)
{
    const int index = GetChannelJoinIndex(channel);
    if (index < 0)
        return;
    m_config->TakeAsOneValue(auto_join);
    const wxString gap = AutoJoinKey(index);
    const wxString last = AutoJoinKey(GetNumChannelsJoin() - 1);
    for (const char* entry : {"/Name", "/Password"})
        WriteText(gap + entry, ReadText(last + entry));
    m_config->DeleteGroup(last);
}

int Settings::GetChannelJoinIndex(const wxString& channel)
{
    for (int i = GetNumChannelsJoin() - 1; i >= 0; --i)
    {
        if (ReadText(AutoJoinKey(i) + "/Name") == channel)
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
