#pragma once

#include <wx/string.h>

/// A network service that the program knows by itself.
struct Endpoint
{
    /// Its name in the settings: "/Endpoints/" and this holds another "host:port", if the player wants one.
    const char* name;
    const char* host;
    int port;
};

namespace Endpoints
{
inline constexpr Endpoint OfficialServer{"OfficialServer", "localhost", 8200};
inline constexpr Endpoint BackupServer1{"BackupServer1", "localhost", 8200};
inline constexpr Endpoint BackupServer2{"BackupServer2", "localhost", 8200};
inline constexpr Endpoint TestServer{"TestServer", "localhost", 8300};
/// Tells whether a host's game port can be reached from outside.
inline constexpr Endpoint PortTest{"PortTest", "localhost", 80};
inline constexpr Endpoint Trackers[] = {
    {"Tracker1", "localhost", 8202}, {"Tracker2", "localhost", 8202}, {"Tracker3", "localhost", 8202}};
/// Has the info files of the torrents. Without a host of its own it is on that of the tracker.
inline constexpr Endpoint TrackerWeb{"TrackerWeb", "", 80};
/// Names the newest published version.
inline constexpr Endpoint Version{"Version", "localhost", 80};
/// Holds the files of new versions.
inline constexpr Endpoint Updates{"Updates", "localhost", 80};
/// The project's home page with its wiki, forum and bug tracker.
inline constexpr Endpoint Website{"Website", "localhost", 80};
/// The news page and its feed.
inline constexpr Endpoint NewsSite{"NewsSite", "localhost", 80};
/// Maps, games and scripts to download.
inline constexpr Endpoint ContentSite{"ContentSite", "localhost", 80};
/// Takes and offers recorded games.
inline constexpr Endpoint ReplaySite{"ReplaySite", "localhost", 80};
/// The ladders: accounts, rules, ratings and reports.
inline constexpr Endpoint LadderSite{"LadderSite", "localhost", 80};
/// Further sites with downloads, which are only linked to.
inline constexpr Endpoint PortalSite{"PortalSite", "localhost", 80};
inline constexpr Endpoint GameSite{"GameSite", "localhost", 80};
inline constexpr Endpoint OtherGameSite{"OtherGameSite", "localhost", 80};
} // namespace Endpoints

/// A host and a port as text: "localhost:8200".
struct HostAndPort
{
    wxString host;
    int port;
};

/// Reads "host:port" or "host"; what the text leaves out comes from the endpoint.
HostAndPort ParseEndpoint(const Endpoint& endpoint, const wxString& text);
