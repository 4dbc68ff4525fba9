#include "base/http.h"

#include "base/late_library.h"
#include "base/version.h"

#include <curl/curl.h>
#include <wx/file.h>
#include <wx/filefn.h>
#include <wx/log.h>

#include <algorithm>
#include <chrono>
#include <string_view>

namespace
{
struct Curl
{
    const wxDllType library = LoadLate("libcurl.so.4");
    LATE_FUNCTION(library, curl_global_init);
    LATE_FUNCTION(library, curl_easy_init);
    LATE_FUNCTION(library, curl_easy_setopt);
    LATE_FUNCTION(library, curl_easy_getinfo);
    LATE_FUNCTION(library, curl_easy_strerror);
    LATE_FUNCTION(library, curl_easy_cleanup);
    LATE_FUNCTION(library, curl_multi_init);
    LATE_FUNCTION(library, curl_multi_add_handle);
    LATE_FUNCTION(library, curl_multi_perform);
    LATE_FUNCTION(library, curl_multi_poll);
    LATE_FUNCTION(library, curl_multi_wakeup);
    LATE_FUNCTION(library, curl_multi_info_read);
    LATE_FUNCTION(library, curl_multi_remove_handle);
    LATE_FUNCTION(library, curl_multi_cleanup);
    LATE_FUNCTION(library, curl_slist_append);
    LATE_FUNCTION(library, curl_slist_free_all);
    LATE_FUNCTION(library, curl_mime_init);
    LATE_FUNCTION(library, curl_mime_addpart);
    LATE_FUNCTION(library, curl_mime_name);
    LATE_FUNCTION(library, curl_mime_data);
    LATE_FUNCTION(library, curl_mime_filedata);
    LATE_FUNCTION(library, curl_mime_filename);
    LATE_FUNCTION(library, curl_mime_type);
    LATE_FUNCTION(library, curl_mime_free);
    const bool is_ready = library && curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
};

constexpr std::chrono::milliseconds report_interval(50);

/// One request while it runs.
class Transfer
{
public:
    Transfer(const Curl& curl, const HttpRequest& request) : m_curl(curl), m_request(request) {}
    ~Transfer();

    HttpResponse Run(const std::stop_token& stop);

private:
    template <typename Value>
    void Set(CURLoption option, Value value)
    {
        m_curl.curl_easy_setopt(m_handle, option, value);
    }
    void SetText(CURLoption option, const wxString& text) { Set(option, text.utf8_string().c_str()); }
    template <typename Value>
    Value Get(CURLINFO info) const
    {
        Value value{};
        m_curl.curl_easy_getinfo(m_handle, info, &value);
        return value;
    }
    wxString GetAddress() const { return wxString::FromUTF8(Get<char*>(CURLINFO_EFFECTIVE_URL)); }

    void SetOptions();
    void SetProxy(const HttpProxy& proxy);
    CURLcode SetForm();
    CURLcode Perform(const std::stop_token& stop);
    void ReportProgress();

    static std::size_t OnHeader(const char* bytes, std::size_t, std::size_t length, void* transfer);
    static std::size_t OnBody(const char* bytes, std::size_t, std::size_t length, void* transfer);
    bool Store(std::string_view bytes);
    bool WriteToFile(std::string_view bytes);
    bool CompleteFile();

    const Curl& m_curl;
    const HttpRequest& m_request;
    CURL* const m_handle = m_curl.curl_easy_init();
    CURLM* const m_loop = m_curl.curl_multi_init();
    curl_slist* m_headers = nullptr;
    curl_mime* m_form = nullptr;
    char m_error[CURL_ERROR_SIZE] = "";

    wxFile m_file;
    bool m_file_is_partial = false;
    HttpProgress m_progress;
    HttpProgress m_reported;
    HttpResponse m_response;
};

Transfer::~Transfer()
{
    m_curl.curl_multi_remove_handle(m_loop, m_handle);
    m_curl.curl_multi_cleanup(m_loop);
    m_curl.curl_easy_cleanup(m_handle);
    m_curl.curl_mime_free(m_form);
    m_curl.curl_slist_free_all(m_headers);
    if (m_file_is_partial)
        wxRemove(m_request.target_file);
}

HttpResponse Transfer::Run(const std::stop_token& stop)
{
    if (!m_handle || !m_loop)
        return {0, "", "no HTTP client"};
    SetOptions();
    CURLcode result = SetForm();
    if (result == CURLE_OK)
        result = Perform(stop);
    if (result == CURLE_OK && !m_request.target_file.empty() && !CompleteFile())
        result = CURLE_WRITE_ERROR;

    m_response.status = static_cast<int>(Get<long>(CURLINFO_RESPONSE_CODE));
    m_response.was_connected = Get<long>(CURLINFO_REQUEST_SIZE) > 0;
    m_response.address = GetAddress();
    if (result != CURLE_OK)
    {
        m_response.body.clear();
        m_response.error = wxString::FromUTF8(m_error);
        if (m_response.error.empty())
            m_response.error = m_curl.curl_easy_strerror(result);
    }
    return std::move(m_response);
}

void Transfer::SetOptions()
{
    SetText(CURLOPT_URL, m_request.url);
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, 5L);
    Set(CURLOPT_FAILONERROR, 1L);
    SetText(CURLOPT_USERAGENT, m_request.agent.empty() ? "Quennet/" + GetQuennetVersion() : m_request.agent);
    for (const std::string& line : m_request.headers)
        m_headers = m_curl.curl_slist_append(m_headers, line.c_str());
    Set(CURLOPT_HTTPHEADER, m_headers);
    if (m_request.proxy)
        SetProxy(*m_request.proxy);
    Set(CURLOPT_CONNECTTIMEOUT, long(m_request.timeout_seconds));
    Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    Set(CURLOPT_LOW_SPEED_TIME, long(m_request.timeout_seconds));
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L); // doesn't wait for a name look-up that hangs
    Set(CURLOPT_HEADERFUNCTION, OnHeader);
    Set(CURLOPT_HEADERDATA, this);
    Set(CURLOPT_WRITEFUNCTION, OnBody);
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_ERRORBUFFER, m_error);
}

void Transfer::SetProxy(const HttpProxy& proxy)
{
    SetText(CURLOPT_PROXY, proxy.host);
    Set(CURLOPT_NOPROXY, "");
    Set(CURLOPT_PROXYPORT, long(proxy.port));
    if (proxy.user.empty())
        return;
    SetText(CURLOPT_PROXYUSERNAME, proxy.user);
    SetText(CURLOPT_PROXYPASSWORD, proxy.password);
}

CURLcode Transfer::SetForm()
{
    if (m_request.form.empty())
        return CURLE_OK;
    m_form = m_curl.curl_mime_init(m_handle);
    for (const HttpFormPart& source : m_request.form)
    {
        curl_mimepart* part = m_curl.curl_mime_addpart(m_form);
        const std::string text = source.text.utf8_string();
        m_curl.curl_mime_name(part, source.name.utf8_str());
        if (source.file.empty())
        {
            m_curl.curl_mime_data(part, text.data(), text.size());
            continue;
        }
        if (m_curl.curl_mime_filedata(part, source.file.fn_str()) != CURLE_OK)
            return CURLE_READ_ERROR;
        m_curl.curl_mime_filename(part, text.c_str());
        m_curl.curl_mime_type(part, "application/octet-stream");
    }
    Set(CURLOPT_MIMEPOST, m_form);
    return CURLE_OK;
}

/// `curl_easy_perform` would notice a request to stop only once a second.
CURLcode Transfer::Perform(const std::stop_token& stop)
{
    if (m_curl.curl_multi_add_handle(m_loop, m_handle) != CURLM_OK)
        return CURLE_FAILED_INIT;
    const std::stop_callback wake_up(stop, [this] { m_curl.curl_multi_wakeup(m_loop); });

    const int longest_wait = m_request.on_progress ? int(report_interval.count()) : 1000;
    auto next_report = std::chrono::steady_clock::now();
    int count = 0;
    while (!stop.stop_requested() && m_curl.curl_multi_perform(m_loop, &count) == CURLM_OK && count > 0)
    {
        if (const auto now = std::chrono::steady_clock::now(); now >= next_report)
        {
            ReportProgress();
            next_report = now + report_interval;
        }
        m_curl.curl_multi_poll(m_loop, nullptr, 0, longest_wait, nullptr);
    }
    ReportProgress();
    const CURLMsg* end = m_curl.curl_multi_info_read(m_loop, &count);
    return end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
}

void Transfer::ReportProgress()
{
    if (!m_request.on_progress)
        return;
    m_progress.sent = Get<curl_off_t>(CURLINFO_SIZE_UPLOAD_T);
    m_progress.to_send = std::max<curl_off_t>(Get<curl_off_t>(CURLINFO_CONTENT_LENGTH_UPLOAD_T), 0);
    if (m_progress == m_reported)
        return;
    m_reported = m_progress;
    m_request.on_progress(m_progress);
}

std::size_t Transfer::OnHeader(const char* bytes, std::size_t, std::size_t length, void* transfer)
{
    auto& self = *static_cast<Transfer*>(transfer);
    const wxString line = wxString::From8BitData(bytes, length).Trim();
    if (line.StartsWith("HTTP/"))
        self.m_response.reason = line.AfterFirst(' ').AfterFirst(' ');
    if (!line.empty())
        ++self.m_progress.header_lines;
    return length;
}

std::size_t Transfer::OnBody(const char* bytes, std::size_t, std::size_t length, void* transfer)
{
    return static_cast<Transfer*>(transfer)->Store({bytes, length}) ? length : 0;
}

bool Transfer::Store(std::string_view bytes)
{
    if (m_progress.received == 0)
    {
        m_progress.address = GetAddress();
        m_progress.to_receive = std::max<curl_off_t>(Get<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T), 0);
    }
    if (m_progress.received + bytes.size() > m_request.maximum_size)
        return false;
    m_progress.received += bytes.size();
    if (!m_request.target_file.empty())
        return WriteToFile(bytes);
    m_response.body += bytes;
    return true;
}

bool Transfer::WriteToFile(std::string_view bytes)
{
    const wxLogNull quiet;
    if (!m_file_is_partial)
        m_file_is_partial = m_file.Create(m_request.target_file, true);
    m_response.file_failed = !m_file_is_partial || m_file.Write(bytes.data(), bytes.size()) != bytes.size();
    return !m_response.file_failed;
}

bool Transfer::CompleteFile()
{
    const wxLogNull quiet;
    // A document without bytes has made no file yet.
    m_response.file_failed = !WriteToFile("") || !m_file.Flush() || !m_file.Close();
    if (!m_response.file_failed)
        m_file_is_partial = false;
    return !m_response.file_failed;
}
} // namespace

HttpResponse HttpSend(const HttpRequest& request, std::stop_token stop)
{
    static const Curl curl;
    if (!curl.is_ready)
        return {0, "", "no HTTP client"};
    return Transfer(curl, request).Run(stop);
}

HttpResponse HttpGet(const wxString& url, int timeout_seconds, std::size_t maximum_size, std::stop_token stop,
                     const char* header)
{
    HttpRequest request{.url = url, .timeout_seconds = timeout_seconds, .maximum_size = maximum_size};
    if (header)
        request.headers.emplace_back(header);
    return HttpSend(request, stop);
}
