#pragma once

#include <filesystem>

class Shelf;
class Tracker;
class WebServer;

// The services of the web server, each in a file of its own. What they are given has to last until it has stopped.

/// "/torrents/HASH.torrent" and "/files/NAME": the info files, and the archives that are on the web.
void AddShelfPages(WebServer& web, const Shelf& shelf);

/// "/announce": BitTorrent peers find each other. The tracker hears when an archive's last download is complete.
void AddAnnouncePages(WebServer& web, const Shelf& shelf, Tracker& tracker);

/// "/latest.txt" and "/windows/NAME": these files of the site's folder.
void AddUpdatePages(WebServer& web, const std::filesystem::path& site);

/// "/porttest.php?port=N": connects to that port of the caller before it answers.
void AddPortTestPages(WebServer& web);

/// What the "Help" menu opens in the browser.
void AddHomePages(WebServer& web);

/// "/ladder/lobby/…": accounts, rules, maps, ratings and reports of two ladders. "/ladder/" shows the ratings.
void AddLadderPages(WebServer& web);

/// "/?act=upload": takes replays, which "/replays/N.sdf" gives back. Add it after the home page.
void AddReplayPages(WebServer& web);
