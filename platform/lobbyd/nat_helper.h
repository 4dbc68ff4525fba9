#pragma once

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/udp.hpp>

#include <array>
#include <cstdint>
#include <functional>
#include <string>

/// The UDP port that tells players how the world sees them: a datagram with a nick shows the port it came from.
class NatHelper
{
public:
    using OnPing = std::function<void(const std::string& nick, const std::string& address, uint16_t port)>;

    NatHelper(boost::asio::io_context& context, const std::string& address, uint16_t port, OnPing on_ping);

    uint16_t Port() const { return m_socket.local_endpoint().port(); }

private:
    void Receive();

    boost::asio::ip::udp::socket m_socket;
    boost::asio::ip::udp::endpoint m_sender;
    std::array<char, 512> m_datagram;
    OnPing m_on_ping;
};
