/*
 * Accepts TCP clients, numbers them from 1 upwards, and cuts what they send into lines for the
 * Events object, while each client's outgoing text waits in a queue of his own. A connection keeps
 * one read pending and has at most one delay or write in progress; their handlers hold a
 * shared_ptr to it, so it may outlive its place in the map. Every end of a connection goes through
 * Connection::Cut, which reports OnDisconnected once. There are no locks, so calls must come from
 * the thread that runs the context.
 */
#include "lobbyd/line_server.h"

#include <boost/asio/buffer.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>

#include <netinet/tcp.h>

#include <array>
#include <deque>

using boost::asio::ip::tcp;
using boost::system::error_code;

namespace
{
// A client that never ends its line, or never reads what it is sent, is cut off before it fills the memory.
constexpr size_t longest_line = 1 << 20;
// 16 MiB for each connection. The text being written still counts, since the sum falls when a
// write completes.
constexpr size_t most_waiting = 16 << 20;

/// One whose line has vanished says no goodbye, and his name would be taken for a quarter of an hour. He himself
/// notices it after half a minute, and comes back.
void EndWithItsLine(tcp::socket& socket)
{
    // After 10 s of silence a probe goes out, then one every 5 s. Data that stays unacknowledged
    // for 20 s also ends the connection.
    constexpr std::pair<int, int> options[] = {
        {TCP_KEEPIDLE, 10}, {TCP_KEEPINTVL, 5}, {TCP_USER_TIMEOUT, 20'000 /* ms */}};
    error_code gone_already;
    socket.set_option(tcp::socket::keep_alive(true), gone_already);
    for (const auto& [option, value] : options)
        setsockopt(socket.native_handle(), IPPROTO_TCP, option, &value, sizeof value);
}
} // namespace

class LineServer::Connection : public std::enable_shared_from_this<Connection>
{
public:
    Connection(LineServer& server, int client, tcp::socket socket)
        : m_server(server), m_client(client), m_socket(std::move(socket)), m_timer(m_socket.get_executor())
    {
        // With an error_code the call doesn't throw. If the client has already gone, the first
        // read finds out.
        error_code gone_already;
        m_socket.set_option(tcp::no_delay(true), gone_already);
        EndWithItsLine(m_socket);
    }

    void Read()
    {
        m_socket.async_read_some(boost::asio::buffer(m_chunk),
                                 [this, self = shared_from_this()](error_code error, size_t count)
                                 {
                                     // A read may have succeeded just before Cut ran. Without this
                                     // test its lines would reach the events after OnDisconnected.
                                     if (!m_open)
                                         return;
                                     if (error)
                                         return Cut();
                                     Take({m_chunk.data(), count});
                                     // While the connection is closing it still reads, so that the
                                     // client's own end is noticed, but Take makes no more lines
                                     // of it.
                                     if (m_open)
                                         Read();
                                 });
    }

    void Send(std::string bytes, std::chrono::milliseconds delay)
    {
        if (!m_open || m_closing)
            return;
        m_waiting_bytes += bytes.size();
        // The text that exceeds the limit isn't queued: the whole client goes, because a gap in
        // the stream would be worse than an end.
        if (m_waiting_bytes > most_waiting)
            return CutSoon();
        m_waiting.push_back({std::move(bytes), delay});
        // A size of 1 means that nothing was in progress. Otherwise the handler in Write gets to
        // this text later; a second async_write now could mix the bytes of both.
        if (m_waiting.size() == 1)
            WriteNext();
    }

    void Close()
    {
        m_closing = true;
        // If something still waits, the handler of the last write does the cut instead.
        if (m_waiting.empty())
            CutSoon();
    }

    void Cut()
    {
        if (!m_open)
            return;
        // Set before anything else, so that a Cut from within OnDisconnected, or one that was
        // posted earlier, does nothing.
        m_open = false;
        m_timer.cancel();
        error_code ignored;
        m_socket.close(ignored);
        // The map may hold the last reference. Without this one, the erase could destroy the
        // object whose members the next line uses.
        auto self = shared_from_this();
        m_server.m_connections.erase(m_client);
        m_server.m_events.OnDisconnected(m_client);
    }

private:
    /// Whoever sends may be in the middle of a list that the end of a client changes.
    void CutSoon()
    {
        // Takes effect at once, although the cut comes later: Send accepts nothing in between.
        m_closing = true;
        boost::asio::post(m_socket.get_executor(), [self = shared_from_this()] { self->Cut(); });
    }

    struct Waiting
    {
        std::string bytes;
        std::chrono::milliseconds delay;
    };

    void Take(std::string_view bytes)
    {
        // The receiver may call Close or Cut in here, as OnLine may below, so the state is tested
        // again after each call.
        m_server.m_events.OnReceived(m_client, bytes);
        if (m_closing)
            return;
        m_unfinished += bytes;
        size_t start = 0;
        // From "ab\r\ncd" the line "ab" is reported, and "cd" stays until the rest of it arrives.
        for (size_t end; m_open && !m_closing && (end = m_unfinished.find('\n', start)) != std::string::npos;
             start = end + 1)
        {
            std::string line = m_unfinished.substr(start, end - start);
            if (line.ends_with('\r'))
                line.pop_back();
            m_server.m_events.OnLine(m_client, line);
        }
        m_unfinished.erase(0, start);
        // Whole lines have been erased by now, so this measures just the line that has no end yet.
        if (m_unfinished.size() > longest_line)
            Cut();
    }

    void WriteNext()
    {
        if (m_waiting.front().delay.count() == 0)
            return Write();
        // The delay runs from the end of the previous write, or from Send if the queue was empty.
        m_timer.expires_after(m_waiting.front().delay);
        m_timer.async_wait(
            [this, self = shared_from_this()](error_code error)
            {
                // Cut cancels the timer, but a wait that had already expired arrives without an
                // error, hence the test of m_open.
                if (!error && m_open)
                    Write();
            });
    }

    void Write()
    {
        // The buffer points into the front element, which must stay until the handler runs.
        // Appending to a deque doesn't move its elements, so Send may go on meanwhile.
        boost::asio::async_write(m_socket, boost::asio::buffer(m_waiting.front().bytes),
                                 [this, self = shared_from_this()](error_code error, size_t count)
                                 {
                                     if (!m_open)
                                         return;
                                     if (error)
                                         return Cut();
                                     m_waiting_bytes -= count;
                                     m_waiting.pop_front();
                                     if (!m_waiting.empty())
                                         WriteNext();
                                     else if (m_closing)
                                         Cut();
                                 });
    }

    LineServer& m_server;
    const int m_client;
    tcp::socket m_socket;
    boost::asio::steady_timer m_timer;
    std::array<char, 16384> m_chunk;
    std::string m_unfinished;
    std::deque<Waiting> m_waiting;
    size_t m_waiting_bytes = 0;
    bool m_open = true;
    bool m_closing = false;
};

LineServer::LineServer(boost::asio::io_context& context, const std::string& address, uint16_t port, Events& events)
    : m_acceptor(context, tcp::endpoint(boost::asio::ip::make_address(address), port)),
      m_pause(context),
      m_events(events)
{
    // Merely starts to wait: no event is raised before the context runs.
    Accept();
}

LineServer::~LineServer() = default;

uint16_t LineServer::Port() const
{
    return m_acceptor.local_endpoint().port();
}

void LineServer::Accept()
{
    m_acceptor.async_accept(
        [this](error_code error, tcp::socket socket)
        {
            // The acceptor has been closed, perhaps by the destructor, so `this` must not be
            // touched any more.
            if (error == boost::asio::error::operation_aborted)
                return;
            if (error)
                return AcceptLater();
            error_code gone;
            // Fails for a client who has gone again already. He gets no number, and the events
            // don't hear of him.
            const auto peer = socket.remote_endpoint(gone);
            if (!gone)
            {
                const int client = ++m_last_client;
                auto connection = std::make_shared<Connection>(*this, client, std::move(socket));
                // He is in the map before OnConnected, which may thus answer him at once. Reading
                // starts after it, so that no line comes before the greeting.
                m_connections[client] = connection;
                m_events.OnConnected(client, peer.address().to_string());
                connection->Read();
            }
            Accept();
        });
}

void LineServer::AcceptLater()
{
    // Without a pause, an error that lasts would make the accept fail again and again in a busy
    // loop.
    m_pause.expires_after(std::chrono::milliseconds(100));
    m_pause.async_wait(
        [this](error_code error)
        {
            if (!error)
                Accept();
        });
}

void LineServer::Send(int client, std::string bytes, std::chrono::milliseconds delay)
{
    // An unknown number is ignored. The copy of the shared_ptr keeps the connection alive during
    // the call, even if the map lets go of it.
    if (auto found = m_connections.find(client); found != m_connections.end())
        std::shared_ptr(found->second)->Send(std::move(bytes), delay);
}

void LineServer::Close(int client)
{
    if (auto found = m_connections.find(client); found != m_connections.end())
        std::shared_ptr(found->second)->Close();
}

void LineServer::Cut(int client)
{
    if (auto found = m_connections.find(client); found != m_connections.end())
        std::shared_ptr(found->second)->Cut();
}
