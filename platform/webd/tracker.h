#pragma once

#include <cstdint>
#include <memory>
#include <ostream>
#include <string>
#include <vector>

class Shelf;
struct OfferedArchive;

/// The service that players stay connected to: it tells them what is on the shelf, and asks the others to seed for as
/// long as somebody downloads. It has a thread of its own, and any thread may use it.
class Tracker
{
public:
    /// Port 0 takes a free one. Throws when it can't listen. What players send is written to `log`, if there is one.
    Tracker(const Shelf& shelf, uint16_t port, std::ostream* log);
    ~Tracker();

    uint16_t Port() const;

    /// Tells those who are connected of an archive that is new on the shelf.
    void Announce(const OfferedArchive& archive);
    /// Nobody needs seeds for it any more.
    void EndRequests(const std::string& hash);

    /// Sends a line to everybody who is connected; its end is added.
    void Send(const std::string& line);
    /// Ends every connection at once, as a broken line does.
    void CutAll();

    size_t CountClients() const;
    /// What has arrived with that beginning, from anybody, in the order of arrival.
    std::vector<std::string> Lines(const std::string& beginning = "") const;

private:
    class Room;
    std::unique_ptr<Room> m_room;
};
