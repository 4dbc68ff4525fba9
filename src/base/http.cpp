#include "base/http.h"

#include "base/late_library.h"
#include "base/version.h"

#include <curl/curl.h>

#include <memory>

namespace
{
struct Body
{
    std::string bytes;
    std::size_t maximum_size;
};

std::size_t Append(const char* bytes, std::size_t, std::size_t length, void* target)
{
    auto& body = *static_cast<Body*>(target);
    if (body.bytes.size() + length > body.maximum_size)
        return 0;
    body.bytes.append(bytes, length);
    return length;
}
} // namespace

HttpResponse HttpGet(const wxString& url, int timeout_seconds, std::size_t maximum_size)
{
    static const wxDllType curl = LoadLate("libcurl.so.4");
    if (!curl)
        return {0, "", "no HTTP client"};
    LATE_FUNCTION(curl, curl_global_init);
    LATE_FUNCTION(curl, curl_easy_init);
    LATE_FUNCTION(curl, curl_easy_setopt);
    LATE_FUNCTION(curl, curl_easy_perform);
    LATE_FUNCTION(curl, curl_easy_getinfo);
    LATE_FUNCTION(curl, curl_easy_strerror);
    LATE_FUNCTION(curl, curl_easy_cleanup);

    static const CURLcode initialized = curl_global_init(CURL_GLOBAL_DEFAULT);
    const std::unique_ptr<CURL, decltype(&::curl_easy_cleanup)> request(curl_easy_init(), curl_easy_cleanup);
    if (initialized != CURLE_OK || !request)
        return {0, "", "no HTTP client"};

    const std::string address = url.utf8_string();
    const std::string agent = "Quennet/" + GetQuennetVersion().utf8_string();
    Body body{"", maximum_size};
    char reason[CURL_ERROR_SIZE] = "";
    curl_easy_setopt(request.get(), CURLOPT_URL, address.c_str());
    curl_easy_setopt(request.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(request.get(), CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(request.get(), CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(request.get(), CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(request.get(), CURLOPT_USERAGENT, agent.c_str());
    curl_easy_setopt(request.get(), CURLOPT_CONNECTTIMEOUT, long(timeout_seconds));
    curl_easy_setopt(request.get(), CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(request.get(), CURLOPT_LOW_SPEED_TIME, long(timeout_seconds));
    curl_easy_setopt(request.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(request.get(), CURLOPT_WRITEFUNCTION, Append);
    curl_easy_setopt(request.get(), CURLOPT_WRITEDATA, &body);
    curl_easy_setopt(request.get(), CURLOPT_ERRORBUFFER, reason);

    const CURLcode result = curl_easy_perform(request.get());
    HttpResponse response;
    long status = 0;
    curl_easy_getinfo(request.get(), CURLINFO_RESPONSE_CODE, &status);
    response.status = static_cast<int>(status);
    if (result == CURLE_OK)
        response.body = std::move(body.bytes);
    else
        response.error = wxString::FromUTF8(*reason ? reason : curl_easy_strerror(result));
    return response;
}
