#include "webd/pages.h"
#include "webd/web_server.h"

void AddUpdatePages(WebServer& web, const std::filesystem::path& site)
{
    // A name without a separator leads to no file outside the folder.
    web.AddPage(R"(/(latest\.txt|windows/[\w.+-]+|Moxwell_update\.7z(\.sig)?))",
                [site](const WebRequest& request) { return WebAnswer::File(site / request.match); });
}
