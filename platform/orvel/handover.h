#pragma once

#include "script.h"

#include <chrono>
#include <functional>
#include <string>

/// How the host's engine gives its script to the engines that join: over UDP, in pieces, to whoever names a player.

/// A UDP port on this machine. It is free again when the object goes.
class UdpPort
{
public:
    /// Port 0 is any free one. Throws when the port is taken.
    UdpPort(const std::string& address, int port);
    ~UdpPort();
    UdpPort(const UdpPort&) = delete;

    int GetHandle() const { return m_handle; }

private:
    int m_handle;
};

/// Answers one question that has arrived at the port. Returns the player who has the whole script now, if one has.
std::string AnswerPlayer(const UdpPort& port, const Section& game);

/// The host's script. Throws after ten seconds without an answer, and when the host refuses.
std::string AskHost(const Section& joined, const std::function<bool()>& is_stopped);
