#include "base/http.h"

#include "base/version.h"

#include <curl/curl.h>
#include <wx/file.h>
#include <wx/filefn.h>
#include <wx/log.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <string_view>
#include <utility>

namespace
{
using Clock = std::chrono::steady_clock;

constexpr std::chrono::milliseconds report_interval(50);
constexpr std::chrono::seconds pause_before_next_try(2);
constexpr long partial_content = 206;
constexpr long range_not_satisfiable = 416;
constexpr long first_server_error = 500;

/// One request while it runs.
class Transfer
{
public:
    explicit Transfer(const HttpRequest& request) : m_request(request) {}
    ~Transfer();

    HttpResponse Run(const std::stop_token& stop);

private:
    template <typename Value>
    void Set(CURLoption option, Value value)
    {
        curl_easy_setopt(m_handle, option, value);
    }
    void SetText(CURLoption option, const wxString& text) { Set(option, text.utf8_string().c_str()); }
    template <typename Value>
    Value Get(CURLINFO info) const
    {
        Value value{};
        curl_easy_getinfo(m_handle, info, &value);
        return value;
    }
    wxString GetAddress() const { return wxString::FromUTF8(Get<char*>(CURLINFO_EFFECTIVE_URL)); }
    long GetStatus() const { return Get<long>(CURLINFO_RESPONSE_CODE); }
    /// Empty when the answer has none.
    std::string GetHeader(const char* name) const;
    std::string GetVersion() const;

    void SetOptions();
    void SetHeaders();
    void SetProxy(const HttpProxy& proxy);
    CURLcode SetForm();
    CURLcode Perform(const std::stop_token& stop);
    CURLcode RunLoop(const std::stop_token& stop);
    bool PrepareNextTry(CURLcode result);
    bool WaitForNextTry(std::stop_token stop);
    void ReportProgress();

    static std::size_t OnHeader(const char* bytes, std::size_t, std::size_t length, void* transfer);
    static std::size_t OnBody(const char* bytes, std::size_t, std::size_t length, void* transfer);
    bool Store(std::string_view bytes);
    bool BeginBody();
    bool BeginAnew();
    bool CompleteFile();

    const HttpRequest& m_request;
    CURL* const m_handle = curl_easy_init();
    CURLM* const m_loop = curl_multi_init();
    curl_slist* m_headers = nullptr;
    curl_mime* m_form = nullptr;
    char m_error[CURL_ERROR_SIZE] = "";

    wxFile m_file;
    bool m_file_is_partial = false;
    /// Of the answer to this try.
    bool m_has_body = false;
    /// As the server names it. Empty when the rest can't be asked for.
    std::string m_version;
    Clock::time_point m_last_byte;
    HttpProgress m_progress;
    HttpProgress m_reported;
    HttpResponse m_response;
};

Transfer::~Transfer()
{
    curl_multi_remove_handle(m_loop, m_handle);
    curl_multi_cleanup(m_loop);
    curl_easy_cleanup(m_handle);
    curl_mime_free(m_form);
    curl_slist_free_all(m_headers);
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
    while (PrepareNextTry(result) && WaitForNextTry(stop))
        result = Perform(stop);
    if (result == CURLE_OK && !m_request.target_file.empty() && !CompleteFile())
        result = CURLE_WRITE_ERROR;

    m_response.status = static_cast<int>(GetStatus());
    m_response.was_connected = Get<long>(CURLINFO_REQUEST_SIZE) > 0;
    m_response.address = GetAddress();
    if (result != CURLE_OK)
    {
        m_response.body.clear();
        m_response.error = wxString::FromUTF8(m_error);
        if (m_response.error.empty())
            m_response.error = curl_easy_strerror(result);
    }
    return std::move(m_response);
}

std::string Transfer::GetHeader(const char* name) const
{
    curl_header* header = nullptr;
    return curl_easy_header(m_handle, name, 0, CURLH_HEADER, -1, &header) == CURLHE_OK ? header->value : "";
}

/// For "If-Range", where a weak tag (W/"...") has no place.
std::string Transfer::GetVersion() const
{
    const std::string tag = GetHeader("ETag");
    return tag.starts_with('"') ? tag : GetHeader("Last-Modified");
}

void Transfer::SetOptions()
{
    SetText(CURLOPT_URL, m_request.url);
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, 5L);
    Set(CURLOPT_FAILONERROR, 1L);
    SetText(CURLOPT_USERAGENT, m_request.agent.empty() ? "Quennet/" + GetQuennetVersion() : m_request.agent);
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

/// For each try. A server that has another version by now sends all of it.
void Transfer::SetHeaders()
{
    curl_slist_free_all(std::exchange(m_headers, nullptr));
    for (const std::string& line : m_request.headers)
        m_headers = curl_slist_append(m_headers, line.c_str());
    std::string range;
    if (m_progress.received > 0)
    {
        range = std::to_string(m_progress.received) + "-";
        m_headers = curl_slist_append(m_headers, ("If-Range: " + m_version).c_str());
    }
    Set(CURLOPT_RANGE, range.empty() ? nullptr : range.c_str());
    Set(CURLOPT_HTTPHEADER, m_headers);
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
    m_form = curl_mime_init(m_handle);
    for (const HttpFormPart& source : m_request.form)
    {
        curl_mimepart* part = curl_mime_addpart(m_form);
        const std::string text = source.text.utf8_string();
        curl_mime_name(part, source.name.utf8_str());
        if (source.file.empty())
        {
            curl_mime_data(part, text.data(), text.size());
            continue;
        }
        if (curl_mime_filedata(part, source.file.fn_str()) != CURLE_OK)
            return CURLE_READ_ERROR;
        curl_mime_filename(part, text.c_str());
        curl_mime_type(part, "application/octet-stream");
    }
    Set(CURLOPT_MIMEPOST, m_form);
    return CURLE_OK;
}

CURLcode Transfer::Perform(const std::stop_token& stop)
{
    SetHeaders();
    m_has_body = false;
    if (curl_multi_add_handle(m_loop, m_handle) != CURLM_OK)
        return CURLE_FAILED_INIT;
    const CURLcode result = RunLoop(stop);
    curl_multi_remove_handle(m_loop, m_handle);
    // A document without bytes has begun nothing yet.
    return result == CURLE_OK && !m_has_body && !BeginBody() ? CURLE_WRITE_ERROR : result;
}

/// `curl_easy_perform` would notice a request to stop only once a second.
CURLcode Transfer::RunLoop(const std::stop_token& stop)
{
    const std::stop_callback wake_up(stop, [this] { curl_multi_wakeup(m_loop); });

    const int longest_wait = m_request.on_progress ? int(report_interval.count()) : 1000;
    auto next_report = Clock::now();
    int count = 0;
    while (!stop.stop_requested() && curl_multi_perform(m_loop, &count) == CURLM_OK && count > 0)
    {
        if (const auto now = Clock::now(); now >= next_report)
        {
            ReportProgress();
            next_report = now + report_interval;
        }
        curl_multi_poll(m_loop, nullptr, 0, longest_wait, nullptr);
    }
    ReportProgress();
    const CURLMsg* end = curl_multi_info_read(m_loop, &count);
    return end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
}

/// False when there is no use in one.
bool Transfer::PrepareNextTry(CURLcode result)
{
    if (result == CURLE_OK || m_request.patience_seconds == 0 || m_version.empty())
        return false;
    const long refusal = result == CURLE_HTTP_RETURNED_ERROR ? GetStatus() : 0;
    const bool has_no_fitting_rest = refusal == range_not_satisfiable || (result == CURLE_WRITE_ERROR && !m_has_body);
    if (has_no_fitting_rest)
    {
        m_progress.received = 0;
        m_version.clear();
        return true;
    }
    const bool is_final = result == CURLE_WRITE_ERROR || result == CURLE_ABORTED_BY_CALLBACK ||
                          (refusal > 0 && refusal < first_server_error);
    return !is_final && Clock::now() - m_last_byte < std::chrono::seconds(m_request.patience_seconds);
}

/// False when the request shall end instead.
bool Transfer::WaitForNextTry(std::stop_token stop)
{
    m_progress.is_interrupted = true;
    ReportProgress();
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any().wait_for(lock, stop, pause_before_next_try, [] { return false; });
    return !stop.stop_requested();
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
    if ((!m_has_body && !BeginBody()) || m_progress.received + bytes.size() > m_request.maximum_size)
        return false;
    m_last_byte = Clock::now();
    m_progress.received += bytes.size();
    if (m_request.target_file.empty())
    {
        m_response.body += bytes;
        return true;
    }
    const wxLogNull quiet;
    m_response.file_failed = m_file.Write(bytes.data(), bytes.size()) != bytes.size();
    return !m_response.file_failed;
}

/// Comes with the first byte of each answer. False when it doesn't fit what is here already.
bool Transfer::BeginBody()
{
    const std::string version = GetVersion();
    if (m_progress.received > 0 && GetStatus() == partial_content)
    {
        const std::string range = "bytes " + std::to_string(m_progress.received) + "-";
        if (!GetHeader("Content-Range").starts_with(range) || (!version.empty() && version != m_version))
            return false;
    }
    else
    {
        // Who sends all of it again may do so each time.
        const bool is_second = m_progress.received > 0;
        if (!BeginAnew())
            return false;
        m_version = is_second ? "" : version;
    }

    m_has_body = true;
    m_progress.is_interrupted = false;
    m_progress.address = GetAddress();
    const auto length = Get<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
    m_progress.to_receive = length > 0 ? m_progress.received + length : 0;
    return true;
}

bool Transfer::BeginAnew()
{
    m_progress.received = 0;
    m_response.body.clear();
    if (m_request.target_file.empty())
        return true;
    const wxLogNull quiet;
    m_response.file_failed = !m_file.Create(m_request.target_file, true);
    m_file_is_partial |= !m_response.file_failed;
    return !m_response.file_failed;
}

bool Transfer::CompleteFile()
{
    const wxLogNull quiet;
    m_response.file_failed = !m_file.Flush() || !m_file.Close();
    m_file_is_partial = m_response.file_failed;
    return !m_response.file_failed;
}
} // namespace

HttpResponse HttpSend(const HttpRequest& request, std::stop_token stop)
{
    return Transfer(request).Run(stop);
}

HttpResponse HttpGet(const wxString& url, int timeout_seconds, std::size_t maximum_size, std::stop_token stop,
                     const char* header)
{
    HttpRequest request{.url = url, .timeout_seconds = timeout_seconds, .maximum_size = maximum_size};
    if (header)
        request.headers.emplace_back(header);
    return HttpSend(request, stop);
}
