/*
 * Builds a page's address from its query, waits for the service on the calling thread and decodes
 * the body of a successful answer.
 */
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/text.h"
#include "moxwell/misc/web_request.h"

std::optional<wxString> TLadderThread::Fetch(const wxString& page, const Query& query)
{
    // The address may hold the ladder password: it is never logged or shown.
    wxString url = LadderServiceBase() + page;
    // The first pair gets '?', each later one '&': "rules.php" with ladder 7 becomes
    // "rules.php?ladder=7".
    for (char mark = '?'; const auto& [key, value] : query)
        url << std::exchange(mark, '&') << key << '=' << QueryValue(value);

    HttpRequest request = OnMain([&] { return MakeWebRequest(url); });
    request.maximum_size = 1 << 20;
    const HttpResponse response = HttpSend(request, StopToken());
    return response.Succeeded() ? std::optional(DecodeText(response.body)) : std::nullopt;
}
