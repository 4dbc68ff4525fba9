/*
 * Keeps players' line connections on one thread and passes on who wants which archive. Public
 * methods that change or send something post an action to `Room`, so `m_clients` and `m_askers`
 * need no lock; the getters read a constant, an atomic or a locked list instead. A client that
 * connects gets the shelf's archives and the open requests. After that, "N+|" and "N-|" lines open
 * and drop requests, and a disconnection drops all that the client still had.
 */
#include "webd/tracker.h"

#include "lobbyd/line_server.h"
#include "webd/shelf.h"

#include <boost/asio/post.hpp>

#include <algorithm>
#include <atomic>
#include <set>
#include <thread>

namespace
{
constexpr std::chrono::seconds ping_interval(30);

std::string Describe(const OfferedArchive& archive)
{
    // Two lines in one string: a map "Delta" with hash "ab12" gives "T+|ab12|Delta|MAP", a line
    // break, then "IH|ab12|" and the info hash. `Send` adds the last line end.
    return "T+|" + archive.hash + "|" + archive.name + (archive.is_game ? "|MOD" : "|MAP") + "\nIH|" + archive.hash +
           "|" + archive.InfoHashText();
}
} // namespace

/// Runs on the tracker's thread, but for `Post` and the getters.
class Tracker::Room : LineServer::Events
{
public:
    Room(const Shelf& shelf, uint16_t port, std::ostream* log)
        : m_shelf(shelf), m_log(log), m_server(m_context, "127.0.0.1", port, *this), m_port(m_server.Port())
    {
        PingLater();
        // Started last, when every member exists that a handler may use.
        m_thread = std::thread([this] { m_context.run(); });
    }

    ~Room() override
    {
        // Actions still queued are dropped. The join must come before the members go, since the
        // thread works on them.
        m_context.stop();
        m_thread.join();
    }

    void Post(std::function<void()> action) { boost::asio::post(m_context, std::move(action)); }

    uint16_t Port() const { return m_port; }
    size_t CountClients() const { return m_client_count; }

    std::vector<std::string> Lines() const
    {
        std::lock_guard guard(m_lines_lock);
        return m_lines;
    }

    void SendToAll(const std::string& line, int but_client = 0)
    {
        for (const int client : m_clients)
            if (client != but_client)
                Send(client, line);
    }

    void CutAll()
    {
        // Loops over a copy, so that `OnDisconnected` may erase from `m_clients` meanwhile.
        for (const int client : std::set(m_clients))
            m_server.Cut(client);
    }

    void EndRequests(const std::string& hash)
    {
        // Tells the clients only if the request was open, so ending it twice sends one "S-|".
        if (m_askers.erase(hash))
            SendToAll("S-|" + hash);
    }

private:
    void OnConnected(int client, const std::string& /*address*/) override
    {
        m_clients.insert(client);
        m_client_count = m_clients.size();
        for (const OfferedArchive& archive : m_shelf.List())
            Send(client, Describe(archive));
        for (const auto& [hash, askers] : m_askers)
            Send(client, "S+|" + hash);
    }

    void OnLine(int client, const std::string& line) override
    {
        if (line.starts_with("N+|"))
            AddRequest(client, line.substr(3));
        else if (line.starts_with("N-|"))
            DropRequest(client, line.substr(3));
        if (m_log && line != "PING")
            *m_log << "player " << client << ": " << line << std::endl;
        // Recorded after it was handled: whoever finds an "N+|" line in `Lines` knows that the
        // request has been dealt with.
        std::lock_guard guard(m_lines_lock);
        m_lines.push_back(line);
    }

    void OnDisconnected(int client) override
    {
        // Erased first, so that an "S-|" from the loop below isn't sent to the client that left.
        // The loop needs a copy because `DropRequest` may erase from `m_askers`.
        m_clients.erase(client);
        for (const auto& [hash, askers] : std::map(m_askers))
            DropRequest(client, hash);
        m_client_count = m_clients.size();
    }

    /// Seeds are asked for no sooner: a client that has seeded to nobody for long refuses from then on.
    void AddRequest(int client, const std::string& hash)
    {
        // A hash that isn't on the shelf is ignored, so `m_askers` gets no entry for it.
        const std::optional<OfferedArchive> archive = m_shelf.Find(&OfferedArchive::hash, hash);
        if (!archive)
            return;
        m_askers[hash].insert(client);
        SendToAll("S+|" + hash, client);
        if (!archive->web_seed.empty())
            Send(client, "M+|" + hash + "|" + archive->web_seed);
    }

    void DropRequest(int client, const std::string& hash)
    {
        const auto askers = m_askers.find(hash);
        // With askers 3 and 5, the first to leave changes nothing for the others; the second
        // empties the set and ends the request. A client that never asked ends nothing.
        if (askers != m_askers.end() && askers->second.erase(client) && askers->second.empty())
            EndRequests(hash);
    }

    void Send(int client, const std::string& line) { m_server.Send(client, line + "\n"); }

    void PingLater()
    {
        m_ping_timer.expires_after(ping_interval);
        m_ping_timer.async_wait(
            [this](boost::system::error_code cancelled)
            {
                // A cancelled wait ends the chain; otherwise each ping sets the timer for the
                // next.
                if (cancelled)
                    return;
                SendToAll("PING");
                PingLater();
            });
    }

    const Shelf& m_shelf;
    std::ostream* const m_log;
    boost::asio::io_context m_context{1};
    boost::asio::steady_timer m_ping_timer{m_context};
    LineServer m_server;
    const uint16_t m_port;
    std::set<int> m_clients;
    std::map<std::string, std::set<int>> m_askers; ///< by hash; no set is empty
    std::thread m_thread;

    // A copy of the size of `m_clients` for other threads, which must not touch the set itself.
    std::atomic<size_t> m_client_count = 0;
    mutable std::mutex m_lines_lock;
    std::vector<std::string> m_lines;
};

Tracker::Tracker(const Shelf& shelf, uint16_t port, std::ostream* log)
    : m_room(std::make_unique<Room>(shelf, port, log))
{
}

Tracker::~Tracker() = default;

uint16_t Tracker::Port() const
{
    return m_room->Port();
}

void Tracker::Announce(const OfferedArchive& archive)
{
    Send(Describe(archive));
}

void Tracker::EndRequests(const std::string& hash)
{
    // The plain pointer holds because `~Room` joins the thread that runs the action. The hash is
    // copied, as the caller's may be gone by then.
    m_room->Post([room = m_room.get(), hash] { room->EndRequests(hash); });
}

void Tracker::Send(const std::string& line)
{
    m_room->Post([room = m_room.get(), line] { room->SendToAll(line); });
}

void Tracker::CutAll()
{
    m_room->Post([room = m_room.get()] { room->CutAll(); });
}

size_t Tracker::CountClients() const
{
    return m_room->CountClients();
}

std::vector<std::string> Tracker::Lines(const std::string& beginning) const
{
    std::vector<std::string> lines = m_room->Lines();
    std::erase_if(lines, [&](const std::string& line) { return !line.starts_with(beginning); });
    return lines;
}
