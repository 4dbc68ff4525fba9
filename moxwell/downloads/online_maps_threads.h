#pragma once

#include "base/http.h"
#include "moxwell/app/moxwell_thread.h"

#include <memory>

struct TOnlineMap;

/// Fills the online map list from the cache.
class TReadCacheThrd : public TMoxwellThread
{
    void Execute() override;
};

/// Makes the online map list the same as the content site's, and fetches the minimaps that are missing.
class TUpdateThrd : public TMoxwellThread
{
    void Execute() override;

    void Update();
    /// Into a work file. Shows how it went: `no_answer` when the site gave none.
    HttpResponse Fetch(const wxString& url, const wxString& file, const wxString& no_answer);
    static void TakeEntries(const std::vector<wxString>& entries);
    /// False when the site can't be reached.
    bool FetchMinimap(const std::shared_ptr<TOnlineMap>& map);
    static void ShowStatus(const wxString& text);
};

wxString OnlineMapsCacheFolder();
