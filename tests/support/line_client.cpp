#include "support/line_client.h"

#include <boost/asio/buffer.hpp>
#include <boost/asio/write.hpp>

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
        for (size_t end; (end = m_received.find('\n')) != std::string::npos;)
        {
            std::string line = m_received.substr(0, end);
            m_received.erase(0, end + 1);
            if (line.starts_with(beginning))
                return line;
        }

        bool ended = false;
        size_t count = 0;
        m_socket.async_read_some(boost::asio::buffer(chunk),
                                 [&](const boost::system::error_code& error, size_t read)
                                 {
                                     ended = bool(error);
                                     count = read;
                                 });
        m_context.restart();
        if (m_context.run_one_until(deadline) == 0)
        {
            m_socket.cancel();
            m_context.run();
            return {};
        }
        if (ended)
            return {};
        m_received.append(chunk.data(), count);
    }
}
