#include "webd/pages.h"
#include "webd/shelf.h"
#include "webd/tracker.h"
#include "webd/web_server.h"

#include <algorithm>

#include <arpa/inet.h>

namespace
{
/// Address and port in six bytes, as peers are told of each other; "" when the request names none.
std::string CompactPeer(const WebRequest& request)
{
    char address[4];
    const uint16_t port = request.PortField("port");
    if (port == 0 || inet_pton(AF_INET, request.caller.c_str(), address) != 1)
        return "";
    return std::string(address, sizeof address) + static_cast<char>(port >> 8) + static_cast<char>(port);
}

/// Who shares which archive.
class Swarms
{
public:
    Swarms(const Shelf& shelf, Tracker& tracker) : m_shelf(shelf), m_tracker(tracker) {}

    WebAnswer Announce(const WebRequest& request)
    {
        const auto archive = m_shelf.Find(&OfferedArchive::info_hash, request.Field("info_hash"));
        const std::string peer = CompactPeer(request);
        if (!archive || peer.empty())
            return {.body = "d14:failure reason23:unknown torrent or peere"};

        std::lock_guard guard(m_lock);
        Swarm& swarm = m_swarms[archive->hash];
        swarm.erase(peer);
        std::string others;
        for (const auto& [other, complete] : swarm)
            others += other;

        const std::string event = request.Field("event");
        // Which of the tracker's clients this peer is can't be told on one machine: the last one ends it for all.
        if (event == "completed" && std::ranges::all_of(swarm, &Swarm::value_type::second))
            m_tracker.EndRequests(archive->hash);
        if (event != "stopped")
            swarm[peer] = request.Field("left") == "0";
        return {.body = "d8:intervali60e5:peers" + std::to_string(others.size()) + ":" + others + "e"};
    }

private:
    /// For each peer, whether it has all of the archive.
    using Swarm = std::map<std::string, bool>;

    const Shelf& m_shelf;
    Tracker& m_tracker;
    std::mutex m_lock;
    std::map<std::string, Swarm> m_swarms;
};
} // namespace

void AddAnnouncePages(WebServer& web, const Shelf& shelf, Tracker& tracker)
{
    web.AddPage("/announce", [swarms = std::make_shared<Swarms>(shelf, tracker)](const WebRequest& request)
                { return swarms->Announce(request); });
}
