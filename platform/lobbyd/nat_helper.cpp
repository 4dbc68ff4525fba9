/*
 * Hands each UDP datagram, with the address and port it came from, to a callback. One receive is
 * pending at a time, since they share the buffer and the sender.
 */
#include "lobbyd/nat_helper.h"

#include <boost/asio/buffer.hpp>

using boost::asio::ip::udp;

NatHelper::NatHelper(boost::asio::io_context& context, const std::string& address, uint16_t port, OnPing on_ping)
    : m_socket(context, udp::endpoint(boost::asio::ip::make_address(address), port)), m_on_ping(std::move(on_ping))
{
    Receive();
}

void NatHelper::Receive()
{
    m_socket.async_receive_from(
        boost::asio::buffer(m_datagram), m_sender,
        [this](const boost::system::error_code& error, size_t size)
        {
            if (error == boost::asio::error::operation_aborted)
                return;
            // Other errors skip the callback, and receiving goes on.
            if (!error)
                m_on_ping({m_datagram.data(), size}, m_sender.address().to_string(), m_sender.port());
            Receive();
        });
}
