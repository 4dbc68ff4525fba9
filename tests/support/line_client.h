#pragma once

#include <boost/asio/ip/tcp.hpp>

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// A plain connection to a server on this machine, for tests that speak its protocol by hand.
class LineClient
{
public:
    explicit LineClient(uint16_t port);

    void Send(std::string_view line);
    void SendBytes(std::string_view bytes);

    /// Reads on to the next line with that beginning; nothing when none comes in time or the connection ends.
    std::optional<std::string> WaitForLine(std::string_view beginning,
                                           std::chrono::milliseconds limit = std::chrono::milliseconds(5000));

private:
    boost::asio::io_context m_context;
    boost::asio::ip::tcp::socket m_socket;
    std::string m_received;
};
