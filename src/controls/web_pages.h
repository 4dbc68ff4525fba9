#pragma once

#include <wx/string.h>

/// The address of a page of the project's web site: `WebsiteAddress("/newticket")`.
wxString WebsiteAddress(const wxString& path);

/// In the desktop's default browser. When that fails, a box shows the address.
void openUrl(const wxString& url);
