/*
 * Keeps channels in a map sorted by name and also serves them by index, from a remembered
 * iterator. Adding or removing resets it, since indexes shift and an erased entry's iterator is
 * invalid.
 */
#include "lobby/channel_list.h"

#include "base/checks.h"
#include "lobby/channel.h"

#include <iterator>

void ChannelList::AddChannel(Channel& channel)
{
    m_chans[channel.GetName()] = &channel;
    m_seekpos = -1;
}

void ChannelList::RemoveChannel(const wxString& name)
{
    m_chans.erase(name);
    m_seekpos = -1;
}

bool ChannelList::ChannelExists(const wxString& name) const
{
    return m_chans.count(name) > 0;
}

Channel& ChannelList::GetChannel(const wxString& name) const
{
    const auto channel = m_chans.find(name);
    ASSERT_LOGIC(channel != m_chans.end(), "ChannelList::GetChannel(\"" + name + "\"): no such channel");
    return *channel->second;
}

Channel& ChannelList::GetChannelByIndex(unsigned index)
{
    // From index 2 to 5 takes three steps; back to 1 starts again at the beginning.
    if (m_seekpos < 0 || index < static_cast<unsigned>(m_seekpos))
    {
        m_seek = m_chans.begin();
        m_seekpos = 0;
    }
    std::advance(m_seek, index - m_seekpos);
    m_seekpos = static_cast<int>(index);
    return *m_seek->second;
}
