#pragma once

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

/// Clients over TCP, each known by a number: bytes out, lines in. All of it on the thread that runs the context.
class LineServer
{
public:
    struct Events
    {
        virtual ~Events() = default;
        virtual void OnConnected(int client, const std::string& address) = 0;
        virtual void OnLine(int client, const std::string& line) = 0;
        virtual void OnDisconnected(int client) = 0;

        /// Everything that arrives, as it arrives: before it is cut into lines.
        virtual void OnReceived(int /*client*/, std::string_view /*bytes*/) {}
    };

    /// Port 0 takes a free one. Throws `boost::system::system_error` when it can't listen.
    LineServer(boost::asio::io_context& context, const std::string& address, uint16_t port, Events& events);
    ~LineServer();

    uint16_t Port() const;

    /// Sends after everything that already waits, and so long after it.
    void Send(int client, std::string bytes, std::chrono::milliseconds delay = {});

    /// Ends the connection once everything that waits has been sent.
    void Close(int client);

    /// Ends the connection at once, as a broken line does.
    void Cut(int client);

private:
    class Connection;

    void Accept();
    /// When no more connections fit: they do again once others have gone.
    void AcceptLater();

    boost::asio::ip::tcp::acceptor m_acceptor;
    boost::asio::steady_timer m_pause;
    Events& m_events;
    std::map<int, std::shared_ptr<Connection>> m_connections;
    int m_last_client = 0;
};
