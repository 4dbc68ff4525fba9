/*
 * Each operation ends in `NotBuilt`; those with a result have no `return` and rely on it not
 * coming back.
 */
#include "chat/channel_list.h"

#include "base/checks.h"

void ChannelList::AddChannel(Channel&)
{
    NotBuilt();
}

void ChannelList::RemoveChannel(const wxString&)
{
    NotBuilt();
}

bool ChannelList::ChannelExists(const wxString&) const
{
    NotBuilt();
}

Channel& ChannelList::GetChannel(const wxString&) const
{
    NotBuilt();
}

Channel& ChannelList::GetChannelByIndex(unsigned)
{
    NotBuilt();
}
