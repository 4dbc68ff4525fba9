#pragma once

#include <wx/string.h>

#include <map>

class Channel;

/// The joined channels by name. It refers to them only: the server makes and deletes them.
class ChannelList
{
public:
    void AddChannel(Channel& channel);
    void RemoveChannel(const wxString& name);

    bool ChannelExists(const wxString& name) const;

    /// Throws `std::logic_error` for a name that is not in the list.
    Channel& GetChannel(const wxString& name) const;

    /// In the order of the names; the index must be below `GetNumChannels`.
    Channel& GetChannelByIndex(unsigned index);
    unsigned GetNumChannels() const { return static_cast<unsigned>(m_chans.size()); }

private:
    std::map<wxString, Channel*> m_chans;

    // The place that was asked for last: walking the list costs one step for each channel.
    std::map<wxString, Channel*>::const_iterator m_seek;
    int m_seekpos = -1;
};
