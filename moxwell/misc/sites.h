#pragma once

#include "base/endpoints.h"

// Where Moxwell finds the world, and the other settings that no window shows. All can be changed in "Moxwell.ini",
// which is read at each call; any thread may ask.

/// The endpoint, or what the section "Endpoints" has under its name: "ContentSite=maps.example:443".
HostAndPort FindEndpoint(const Endpoint& endpoint);
/// `SiteUrl(Endpoints::Website, "/wiki/FAQ")` is "http://localhost/wiki/FAQ". Port 443 means https.
wxString SiteUrl(const Endpoint& site, const wxString& path = "/");

/// Ends in "/ladder/lobby/".
wxString LadderServiceBase();
wxString UpdateFileUrl();
wxString NewsPageUrl();
wxString NewsFeedUrl();

/// Where players write when something is wrong.
wxString SupportAddress();
wxString CrashReportAddress();

/// A value of the section "Settings": a token, a public key.
wxString ProgramSetting(const wxString& name, const wxString& default_value = "");
