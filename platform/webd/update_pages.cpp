#include "webd/pages.h"
#include "webd/web_server.h"

void AddUpdatePages(WebServer& web, const std::filesystem::path& site)
{
    // A name without a separator leads to no file outside the folder.
    web.AddPage(R"(/(latest\.txt|windows/[\w.+-]+))",
                [site](const WebRequest& request) { return WebAnswer::File(site / request.match); });
}
