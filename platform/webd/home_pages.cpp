/*
 * Answers the addresses that Moxwell opens in a browser with a line of plain text each.
 */
#include "webd/pages.h"
#include "webd/web_server.h"

namespace
{
/// Patterns of what Moxwell links to.
constexpr const char* named_pages[] = {
    "/wiki/(FAQ|Using_Orvel|Glossary|Strategy_and_Tactics)",
    R"(/phpbb/index\.php)",
    "/mantis/",
    "/quennet/",
    R"(/websvn/log\.php)",
    "/(mods|maps|downloads)/",
};
} // namespace

void AddHomePages(WebServer& web)
{
    // One pattern can stand for several paths, so the text is made at each request, from the path
    // that was asked for.
    for (const char* page : named_pages)
        web.AddPage(page, [](const WebRequest& request)
                    { return WebAnswer::Text("Here you would read the page " + request.path + "\n"); });
    web.AddPage("/", WebAnswer::Text("The home page of the practice world.\n"));
    web.AddPage("/newticket", WebAnswer::Text("Here you would report a fault.\n"));
    web.AddPage("/wiki/Contact", WebAnswer::Text("Here you would read how to reach the developers.\n"));
}
