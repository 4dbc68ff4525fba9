/*
 * Shows one table of news both as a web page and as an RSS feed, and answers the lobby's request
 * for update details. The feed and the update line build full addresses from the host that the
 * request names.
 */
#include "moxwell/misc/revision.h"
#include "webd/pages.h"
#include "webd/web_server.h"

namespace
{
constexpr struct
{
    // These texts go into HTML and XML unchanged, so a "&" or "<" would have to be written as an
    // entity.
    const char* title;
    // Has to begin with a slash, since the feed puts it right behind the host.
    const char* path;
    const char* description;
} news[] = {
    {"Two new maps", "/files.php?subcategory_id=2", "Reed Delta and Ash Steps wait in the list of online maps."},
    {"The Dawn Duel is open", "/", "One against one in Iron Dawn. Register for the ladder, and host a ladder game."},
};

constexpr const char* page_beginning = R"(<!DOCTYPE html><meta charset="utf-8"><title>Moxwell news</title>
<style>
:root { color-scheme: light dark }
body { max-width: 40em; margin: 3em auto; font: 16px/1.5 system-ui, sans-serif }
h2 { margin: 1.5em 0 0; font-size: 1.2em }
a { color: #3584e4; text-decoration: none }
p { margin: .25em 0 }
</style>
<h1>News of the practice world</h1>
)";

WebAnswer NewsPage(const WebRequest&)
{
    std::string page = page_beginning;
    for (const auto& [title, path, description] : news)
        page += std::string("<h2><a href=\"") + path + "\">" + title + "</a></h2><p>" + description + "</p>\n";
    return {.type = "text/html", .body = page};
}

WebAnswer Feed(const WebRequest& request)
{
    std::string feed = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<rss version=\"2.0\"><channel>\n"
                       "<title>Moxwell news</title>\n";
    for (const auto& [title, path, description] : news)
    {
        feed += std::string("<item><title>") + title + "</title><link>http://" + request.host + path +
                "</link><description>" + description + "</description></item>\n";
    }
    return {.type = "application/rss+xml", .body = feed + "</channel></rss>\n"};
}

WebAnswer UpdateFile(const WebRequest& request, const std::filesystem::path& site)
{
    // Looked for at each request, so the file can be added while the server runs. An empty site
    // has to be ruled out, or the name would be sought in the current folder.
    const std::filesystem::path published = site / "Moxwell_update_v3.txt";
    if (!site.empty() && std::filesystem::exists(published))
        return WebAnswer::File(published);
    // The line holds revision, address and message. The "\\n" goes out as a backslash and an "n",
    // which keeps the message on one line.
    const std::string line = std::to_string(GetLobbyRevision()) + " http://" + request.host +
                             "/Moxwell_update.7z A new Moxwell is there.\\nDo you want to install it now?\n";
    return WebAnswer::Text(line + line);
}
} // namespace

void AddNewsPages(WebServer& web, const std::filesystem::path& site)
{
    // The star belongs to the slash: the address may end with none, one or several.
    web.AddPage("/moxwell\\.php/*", NewsPage);
    // Shares "/" with the home page; the field "feed" makes the difference, and Feed doesn't look
    // at its value.
    web.AddPageWithField("/", "feed", Feed);
    web.AddPage("/Moxwell_update_v3\\.txt", [site](const WebRequest& request) { return UpdateFile(request, site); });
}
