/*
 * Builds web page addresses from the endpoint in the settings, and hands addresses to the
 * desktop's browser.
 */
#include "controls/web_pages.h"

#include "base/endpoints.h"
#include "controls/message_box.h"
#include "settings/settings.h"

#include <wx/log.h>
#include <wx/utils.h>

wxString WebsiteAddress(const wxString& path)
{
    const HostAndPort website = settings().GetEndpoint(Endpoints::Website);
    // Nothing is put between port and path, so `path` brings its own slash: port 80 and
    // "/newticket" give ":80/newticket".
    return wxString::Format("http://%s:%d%s", website.host, website.port, path);
}

void openUrl(const wxString& url)
{
    if (wxLaunchDefaultBrowser(url))
        return;
    wxLogWarning("can't launch default browser");
    ShowMessageBox(OWNER_LOBBY, _("Couldn't launch browser. URL is: ") + url, _("Couldn't launch browser."),
                   wxOK | wxICON_INFORMATION);
}
