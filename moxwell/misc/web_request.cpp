/*
 * Prepares requests from the current preferences and encodes values for queries. The proxy stays
 * in its default state unless UseProxy is set.
 */
#include "moxwell/misc/web_request.h"

#include "moxwell/preferences/preferences.h"

#include <string_view>

HttpRequest MakeWebRequest(const wxString& url)
{
    const TPreferences& preferences = CurrentPreferences;
    HttpProxy proxy;
    if (preferences.UseProxy)
        proxy = {preferences.ProxyAddress, preferences.ProxyPort, preferences.ProxyUsername, preferences.ProxyPassword};
    return {.url = url,
            .agent = "Mozilla/4.0 (compatible; ICS)",
            .headers = {"Accept: image/gif, image/x-xbitmap, image/jpeg, image/pjpeg, */*"},
            .proxy = proxy,
            .timeout_seconds = 20};
}

wxString QueryValue(const wxString& text)
{
    constexpr std::string_view plain_marks = "[]_-.~";
    wxString value;
    for (const unsigned char byte : text.utf8_string())
        if (byte < 0x80 && (wxIsalnum(byte) || plain_marks.find(byte) != std::string_view::npos))
            value += char(byte);
        else
            value += wxString::Format("%%%02X", byte);
    return value;
}
