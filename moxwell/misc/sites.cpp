/*
 * Builds service addresses from settings, with built-in defaults behind them. Each lookup ends in
 * ReadSetting; addresses of sites go through FindEndpoint first and then SiteUrl, which adds
 * scheme, port and path.
 */
#include "moxwell/misc/sites.h"

#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"

namespace
{
constexpr int http_port = 80;
constexpr int https_port = 443;

wxString ReadSetting(const wxString& section, const wxString& name, const wxString& default_value)
{
    return IniFile(ProgramFile("Moxwell.ini")).ReadString(section, name, default_value);
}
} // namespace

HostAndPort FindEndpoint(const Endpoint& endpoint)
{
    return ParseEndpoint(endpoint, ReadSetting("Endpoints", endpoint.name, ""));
}

wxString SiteUrl(const Endpoint& site, const wxString& path)
{
    const auto [host, port] = FindEndpoint(site);
    wxString url = (port == https_port ? "https://" : "http://") + host;
    if (port != http_port && port != https_port)
        url << ':' << port;
    return url + (path.StartsWith("/") ? path : '/' + path);
}

wxString LadderServiceBase()
{
    return SiteUrl(Endpoints::LadderSite, "/ladder/lobby/");
}

wxString UpdateFileUrl()
{
    return SiteUrl(Endpoints::Updates, "/Moxwell_update_v3.txt");
}

wxString NewsPageUrl()
{
    // A value under this name replaces the whole address, so the host and port of NewsSite then
    // have no effect.
    return ReadSetting("News", "NewsURL", SiteUrl(Endpoints::NewsSite, "/moxwell.php/"));
}

wxString NewsFeedUrl()
{
    return ReadSetting("News", "ScrollingNewsRSSFeed", SiteUrl(Endpoints::NewsSite, "/?feed=rss2"));
}

wxString SupportAddress()
{
    return ProgramSetting("SupportAddress", "support@moxwell.invalid");
}

wxString CrashReportAddress()
{
    return ProgramSetting("CrashReportAddress", "crashes@moxwell.invalid");
}

wxString ProgramSetting(const wxString& name, const wxString& default_value)
{
    return ReadSetting("Settings", name, default_value);
}
