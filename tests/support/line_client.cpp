/*
 * Talks to a loopback server over a blocking socket, line by line. Received bytes gather in
 * m_received, which outlives each call, so lines behind a match wait for the next one.
 */
#include "support/line_client.h"

#include <boost/asio/buffer.hpp>
#include <boost/asio/write.hpp>

#include <poll.h>

#include <array>

using boost::asio::ip::tcp;

LineClient::LineClient(uint16_t port) : m_socket(m_context)
{
    m_socket.connect(tcp::endpoint(boost::asio::ip::address_v4::loopback(), port));
}

void LineClient::Send(std::string_view line)
{
    SendBytes(std::string(line) + "\n");
}

void LineClient::SendBytes(std::string_view bytes)
{
    boost::asio::write(m_socket, boost::asio::buffer(bytes));
}

std::optional<std::string> LineClient::WaitForLine(std::string_view beginning, std::chrono::milliseconds limit)
{
    const auto deadline = std::chrono::steady_clock::now() + limit;
    std::array<char, 4096> chunk;
    while (true)
    {
        // Lines that don't match are dropped for good: waiting for "B" with "A\nB\nC\n" buffered
        // discards A, returns B and keeps C.
        for (size_t end; (end = m_received.find('\n')) != std::string::npos;)
        {
            std::string line = m_received.substr(0, end);
            m_received.erase(0, end + 1);
            if (line.starts_with(beginning))
                return line;
        }

        // Rounded up, since 0.4 ms cut down to 0 would end the wait before the deadline.
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(deadline - std::chrono::steady_clock::now());
        pollfd readable{m_socket.native_handle(), POLLIN, 0};
        if (left.count() <= 0 || poll(&readable, 1, static_cast<int>(left.count())) != 1)
            return {};
        boost::system::error_code ended;
        const size_t count = m_socket.read_some(boost::asio::buffer(chunk), ended);
        if (ended)
            return {};
        m_received.append(chunk.data(), count);
    }
}
