#pragma once

#include <wx/string.h>

#include <optional>

/// The player's request to open a battle. The server also answers one that he has given up, perhaps when he has made
/// the next one already. A new connection begins without any.
class THostRequest
{
public:
    void Send(const wxString& parameters);
    /// For each answer. False when it is for an earlier request: the player has left that battle already.
    bool TakeAnswer();
    void OnPong(int message_id);

private:
    /// The last request, and those before it.
    int m_unanswered = 0;
    /// Sent between those and the last one.
    std::optional<int> m_ping;
};

inline THostRequest HostRequest;
