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

/// `curl_easy_perform` would notice a request to stop only once a second.
CURLcode Perform(wxDllType curl, CURL* request, const std::stop_token& stop)
{
    LATE_FUNCTION(curl, curl_multi_init);
    LATE_FUNCTION(curl, curl_multi_add_handle);
    LATE_FUNCTION(curl, curl_multi_perform);
    LATE_FUNCTION(curl, curl_multi_poll);
    LATE_FUNCTION(curl, curl_multi_wakeup);
    LATE_FUNCTION(curl, curl_multi_info_read);
    LATE_FUNCTION(curl, curl_multi_remove_handle);
    LATE_FUNCTION(curl, curl_multi_cleanup);

    const std::unique_ptr<CURLM, decltype(&::curl_multi_cleanup)> loop(curl_multi_init(), curl_multi_cleanup);
    if (!loop || curl_multi_add_handle(loop.get(), request) != CURLM_OK)
        return CURLE_FAILED_INIT;
    const std::stop_callback wake_up(stop, [&] { curl_multi_wakeup(loop.get()); });

    int count = 0;
    while (!stop.stop_requested() && curl_multi_perform(loop.get(), &count) == CURLM_OK && count > 0)
        curl_multi_poll(loop.get(), nullptr, 0, 1000, nullptr);
    const CURLMsg* end = curl_multi_info_read(loop.get(), &count);
    const CURLcode result = end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
    curl_multi_remove_handle(loop.get(), request);
    return result;
}
} // namespace

HttpResponse HttpGet(const wxString& url, int timeout_seconds, std::size_t maximum_size, std::stop_token stop,
                     const char* header)
{
    static const wxDllType curl = LoadLate("libcurl.so.4");
    if (!curl)
        return {0, "", "no HTTP client"};
    LATE_FUNCTION(curl, curl_global_init);
    LATE_FUNCTION(curl, curl_easy_init);
    LATE_FUNCTION(curl, curl_easy_setopt);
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
    std::string header_line = header ? header : "";
    curl_slist headers{header_line.data(), nullptr};
    char reason[CURL_ERROR_SIZE] = "";
    curl_easy_setopt(request.get(), CURLOPT_URL, address.c_str());
    curl_easy_setopt(request.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(request.get(), CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(request.get(), CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(request.get(), CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(request.get(), CURLOPT_USERAGENT, agent.c_str());
    curl_easy_setopt(request.get(), CURLOPT_HTTPHEADER, header ? &headers : nullptr);
    curl_easy_setopt(request.get(), CURLOPT_CONNECTTIMEOUT, long(timeout_seconds));
    curl_easy_setopt(request.get(), CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(request.get(), CURLOPT_LOW_SPEED_TIME, long(timeout_seconds));
    curl_easy_setopt(request.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(request.get(), CURLOPT_QUICK_EXIT, 1L); // doesn't wait for a name look-up that hangs
    curl_easy_setopt(request.get(), CURLOPT_WRITEFUNCTION, Append);
    curl_easy_setopt(request.get(), CURLOPT_WRITEDATA, &body);
    curl_easy_setopt(request.get(), CURLOPT_ERRORBUFFER, reason);

    const CURLcode result = Perform(curl, request.get(), stop);
    HttpResponse response;
    long status = 0;
    curl_easy_getinfo(request.get(), CURLINFO_RESPONSE_CODE, &status);
    response.status = static_cast<int>(status);
    long bytes_sent = 0;
    curl_easy_getinfo(request.get(), CURLINFO_REQUEST_SIZE, &bytes_sent);
    response.was_connected = bytes_sent > 0;
    if (result == CURLE_OK)
        response.body = std::move(body.bytes);
    else
        response.error = wxString::FromUTF8(*reason ? reason : curl_easy_strerror(result));
    return response;
}
