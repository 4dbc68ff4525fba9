#pragma once

#include <filesystem>

class Shelf;
class Tracker;
class WebServer;

// The services of the web server, each in a file of its own. What they are given has to last until it has stopped.

/// "/torrents/HASH.torrent" and "/files/NAME": the info files, and the archives that are on the web.
void AddShelfPages(WebServer& web, const Shelf& shelf);

/// "/maplist.html", "/files.php", "/search_result.php", and below "/files/" what the folder's "index.txt" names.
void AddContentPages(WebServer& web, const std::filesystem::path& folder);

/// "/announce": BitTorrent peers find each other. The tracker hears when an archive's last download is complete.
void AddAnnouncePages(WebServer& web, const Shelf& shelf, Tracker& tracker);

/// "/latest.txt", "/windows/NAME" and "/Moxwell_update.7z": these files of the site's folder.
void AddUpdatePages(WebServer& web, const std::filesystem::path& site);

/// "/porttest.php?port=N": connects to that port of the caller before it answers.
void AddPortTestPages(WebServer& web);

/// What the "Help" menus open in the browser.
void AddHomePages(WebServer& web);

/// "/ladder/lobby/…": accounts, rules, maps, ratings and reports of two ladders. "/ladder/" shows the ratings.
void AddLadderPages(WebServer& web);

/// "/?act=upload": takes replays, which "/replays/N.sdf" gives back. Add it after the home page.
void AddReplayPages(WebServer& web);

/// "/moxwell.php/" and "/?feed=rss2": the news. "/Moxwell_update_v3.txt": that file of the site's folder, and without
/// one an offer of the revision that Moxwell already has.
void AddNewsPages(WebServer& web, const std::filesystem::path& site);
