/*
 * Hands out the shelf's info files and archives. Both pages ask the shelf at each request, so an
 * archive added later is found as well.
 */
#include "webd/pages.h"
#include "webd/shelf.h"
#include "webd/web_server.h"

void AddShelfPages(WebServer& web, const Shelf& shelf)
{
    web.AddPage(R"(/torrents/(.*)\.torrent)",
                [&shelf](const WebRequest& request)
                {
                    const auto archive = shelf.Find(&OfferedArchive::hash, request.match);
                    return archive ? WebAnswer{.type = "application/x-bittorrent", .body = archive->info_file}
                                   : WebAnswer::NotFound();
                });
    web.AddPage("/files/(.*)",
                [&shelf](const WebRequest& request)
                {
                    // An archive that only players have is treated as not found. If two share a
                    // file name, the one added first is sent.
                    for (const OfferedArchive& archive : shelf.List())
                        if (!archive.web_seed.empty() && archive.file.filename() == request.match)
                            return WebAnswer::File(archive.file);
                    return WebAnswer::NotFound();
                });
}
