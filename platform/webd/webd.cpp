/*
 * Joins the web server, the shelf and the tracker into one service. The shelf is filled from the
 * site's folders before the tracker starts, and the pages are added once all the objects they use
 * exist.
 */
#include "webd/webd.h"

#include "webd/pages.h"

namespace fs = std::filesystem;

namespace
{
constexpr std::pair<const char*, ArchiveSource> site_folders[] = {{"web/maps", ArchiveSource::Web},
                                                                  {"web/mods", ArchiveSource::Web},
                                                                  {"players/maps", ArchiveSource::Players},
                                                                  {"players/mods", ArchiveSource::Players}};

// Returns the shelf so that it can be filled within the initializer of `tracker`.
const Shelf& Stock(Shelf& shelf, const fs::path& site)
{
    if (site.empty())
        return shelf;
    for (const auto& [folder, source] : site_folders)
    {
        // A folder that doesn't exist is skipped without an exception.
        std::error_code missing;
        for (const fs::directory_entry& file : fs::directory_iterator(site / folder, missing))
            if (file.path().extension() == ".zip")
                shelf.Add(file, source);
    }
    return shelf;
}
} // namespace

Webd::Webd(const WebdOptions& options)
    : web(options.http_port), shelf(web), tracker(Stock(shelf, options.site), options.tracker_port, options.log)
{
    AddShelfPages(web, shelf);
    AddAnnouncePages(web, shelf, tracker);
    AddPortTestPages(web);
    AddHomePages(web);
    AddNewsPages(web, options.site);
    AddLadderPages(web);
    AddReplayPages(web);
    if (options.site.empty())
        return;
    AddUpdatePages(web, options.site);
    AddContentPages(web, options.site / "files");
}

Webd::~Webd()
{
    // `web` is destroyed last of the members, so its pages must end before the tracker and the
    // shelf go.
    web.Stop();
}

OfferedArchive Webd::Offer(const fs::path& file, ArchiveSource source)
{
    // First on the shelf: the tracker ignores requests for a hash that it can't find there.
    OfferedArchive archive = shelf.Add(file, source);
    tracker.Announce(archive);
    return archive;
}
