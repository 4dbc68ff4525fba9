#pragma once

#include "webd/shelf.h"
#include "webd/tracker.h"
#include "webd/web_server.h"

struct WebdOptions
{
    /// The update site's files. Below it, the zip files in "web/maps" and "web/mods" are offered from the web, those in
    /// "players/maps" and "players/mods" only from players. May be left out.
    std::filesystem::path site = {};
    uint16_t http_port = 0; ///< 0 takes a free one
    uint16_t tracker_port = 0;
    std::ostream* log = nullptr;
};

/// The tracker and all web pages, on this machine, from construction to destruction. In a test:
///
///     Webd webd;
///     const OfferedArchive map = webd.Offer(folder / "maps/delta.zip", ArchiveSource::Web);
///     webd.web.AddPage("/torrents/.*", WebAnswer{.body = map.info_file}.CutAfter(20));
///     ... the program connects to webd.tracker.Port() and webd.web.Port() ...
///     WaitUntil([&] { return !webd.tracker.Lines("N+|" + map.hash).empty(); });
class Webd
{
public:
    /// Throws when a port is taken, or an archive of the site can't be read.
    explicit Webd(const WebdOptions& options = {});
    ~Webd();

    /// Puts an archive on the shelf, and tells those who are connected already.
    OfferedArchive Offer(const std::filesystem::path& file, ArchiveSource source);

    WebServer web;
    Shelf shelf;
    Tracker tracker;
};
