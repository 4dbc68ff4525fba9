/*
 * Serves HTTP through httplib, but chooses the page itself: one handler takes every GET and POST
 * path, turns the library's request into a `WebRequest` and lets `Room::Answer` search the routes.
 * The `WebAnswer` that comes back is streamed from memory or from a file, with a version tag for
 * files so that broken downloads can resume. Routes, the held pattern and the remembered requests
 * are shared between threads under `Room::lock`, which is not held while a page runs. `Stop` must
 * end the library's loop and release held requests before it can join the thread.
 */
#include "webd/web_server.h"

#include <httplib.h>

#include <algorithm>
#include <charconv>
#include <condition_variable>
#include <deque>
#include <fstream>
#include <mutex>
#include <regex>
#include <sstream>
#include <thread>

namespace fs = std::filesystem;

namespace
{
constexpr const char* this_machine = "127.0.0.1";
constexpr size_t most_remembered = 1000;
constexpr size_t chunk_size = 64 << 10;

WebRequest ReadRequest(const httplib::Request& from)
{
    WebRequest request{from.method, from.path, {from.params.begin(), from.params.end()}, from.remote_addr, ""};
    request.host = from.get_header_value("Host");
    for (const auto& [name, part] : from.files)
    {
        // Parts of a multipart form arrive here whether they are files or plain fields; only files
        // have a file name.
        request.fields.emplace(name, part.content);
        if (!part.filename.empty())
            request.file_names[name] = part.filename;
    }
    return request;
}

/// Sends a part of the stream for each call, as the library asks for it.
httplib::ContentProvider Provide(std::shared_ptr<std::istream> stream, size_t end)
{
    return [stream, end](size_t offset, size_t length, httplib::DataSink& sink)
    {
        // Returning false breaks the connection. For a body of 100 bytes cut after 20, the first
        // call sends min(100, 20, 65536) = 20 bytes, and the next one, at offset 20, ends here.
        if (offset >= end)
            return false;
        std::string chunk(std::min({length, end - offset, chunk_size}), '\0');
        // The seek is needed because a range may start anywhere. If the file has become shorter,
        // the read fails and the connection breaks instead of sending padding.
        return stream->seekg(offset).read(chunk.data(), chunk.size()) && sink.write(chunk.data(), chunk.size());
    };
}

/// It changes with the file.
std::string GetVersion(const fs::path& file)
{
    // The quotes belong to the value, as HTTP wants them around an ETag. Both calls throw if the
    // file has vanished since `WebAnswer::File` looked.
    return '"' + std::to_string(fs::last_write_time(file).time_since_epoch().count()) + '-' +
           std::to_string(fs::file_size(file)) + '"';
}

/// A part may be asked for on condition that it belongs to the caller's version: else he gets all of the new one.
void NameVersion(const std::string& version, httplib::Request& request, httplib::Response& response)
{
    response.set_header("ETag", version);
    // Someone who has 40 bytes of an older version and asks for the rest gets the whole new file,
    // not a mixture of both. A date in "If-Range" never equals the version, so it also leads to
    // the whole file.
    if (request.has_header("If-Range") && request.get_header_value("If-Range") != version)
        request.ranges.clear();
}

void WriteAnswer(const WebAnswer& answer, httplib::Response& response)
{
    // Left open, the library chooses between "all of it" and "a range".
    if (answer.status != 200)
        response.status = answer.status;
    const size_t size = answer.file.empty() ? answer.body.size() : fs::file_size(answer.file);
    if (size == 0)
        return;
    // The stream must own its data: the library asks for the bytes after the handler has returned
    // and its answer is gone.
    std::shared_ptr<std::istream> stream;
    if (answer.file.empty())
        stream = std::make_shared<std::istringstream>(answer.body);
    else
        stream = std::make_shared<std::ifstream>(answer.file, std::ios::binary);
    // The full size is announced even when the answer is to be cut, so the caller can tell that
    // bytes are missing. A cut beyond the size has no effect.
    response.set_content_provider(size, answer.type, Provide(stream, std::min(size, answer.cut_after.value_or(size))));
}

/// The library's own options would let a second server share the port without an error.
void ReuseAddressOnly(int socket)
{
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
}
} // namespace

std::string WebRequest::Field(const std::string& name) const
{
    const std::vector<std::string> values = Fields(name);
    return values.empty() ? "" : values.front();
}

std::vector<std::string> WebRequest::Fields(const std::string& name) const
{
    std::vector<std::string> values;
    // A multimap keeps equal names in the order of insertion, which is what makes `Field` return
    // the first value given.
    for (auto [field, end] = fields.equal_range(name); field != end; ++field)
        values.push_back(field->second);
    return values;
}

uint16_t WebRequest::PortField(const std::string& name) const
{
    const std::string text = Field(name);
    uint16_t port = 0;
    // The whole text must be a number: "80a" stops at the "a" and gives 0. For "70000" all digits
    // are read, but the value doesn't fit and `port` keeps its 0.
    return std::from_chars(text.data(), text.data() + text.size(), port).ptr == text.data() + text.size() ? port : 0;
}

WebAnswer WebAnswer::Text(std::string text, int status)
{
    return {.status = status, .type = "text/plain; charset=utf-8", .body = std::move(text)};
}

WebAnswer WebAnswer::NotFound()
{
    return Text("There is no such page.\n", 404);
}

WebAnswer WebAnswer::File(const fs::path& path)
{
    // With an error code the check doesn't throw: a missing path or a folder becomes "not found".
    std::error_code unreadable;
    return fs::is_regular_file(path, unreadable) ? WebAnswer{.file = path} : NotFound();
}

WebAnswer WebAnswer::CutAfter(size_t bytes) const
{
    WebAnswer answer = *this;
    answer.cut_after = bytes;
    return answer;
}

/// What the owner's thread and the server's threads share.
struct WebServer::Room
{
    struct Route
    {
        std::string pattern;
        std::regex expression;
        std::string field; ///< that a request must have, if any
        Page page;
    };

    WebAnswer Answer(WebRequest request)
    {
        std::unique_lock guard(lock);
        // Remembered before the wait, so that `Requests` shows a held request while it still
        // waits. This copy has no `match` yet.
        requests.push_back(request);
        if (requests.size() > most_remembered)
            requests.pop_front();
        // The wait gives up the lock while it sleeps, so other requests and `Release` can go on.
        released.wait(guard, [&] { return !held || !std::regex_match(request.path, *held); });

        for (const Route& route : routes)
            if (std::smatch match; std::regex_match(request.path, match, route.expression) &&
                                   (route.field.empty() || request.fields.contains(route.field)))
            {
                // Empty if the pattern has no brackets.
                request.match = match[1];
                // Copied, because `RemovePage` may erase the route once the lock is open. Without
                // the lock, pages can run side by side and may themselves call methods of the
                // server that take it.
                const Page page = route.page;
                guard.unlock();
                return page(request);
            }
        return WebAnswer::NotFound();
    }

    httplib::Server server;
    uint16_t port = 0;
    std::thread thread;

    std::mutex lock;
    std::condition_variable released;
    std::deque<Route> routes; ///< the newest first
    std::optional<std::regex> held;
    std::deque<WebRequest> requests;
};

WebServer::WebServer(uint16_t port) : m_room(std::make_unique<Room>())
{
    httplib::Server& server = m_room->server;
    server.set_socket_options(ReuseAddressOnly);
    // libtorrent sends its next request before it has the answer, which this server would leave unread for 30 s.
    server.set_keep_alive_max_count(1);
    const auto answer = [room = m_room.get()](const httplib::Request& request, httplib::Response& response)
    {
        const WebAnswer page = room->Answer(ReadRequest(request));
        // The library gives its own request, which it goes on with, as a constant.
        if (!page.file.empty())
            NameVersion(GetVersion(page.file), const_cast<httplib::Request&>(request), response);
        WriteAnswer(page, response);
    };
    server.Get(".*", answer).Post(".*", answer);

    // A failure is reported as a negative number, which becomes 0 and throws below. No thread runs
    // at that point, so there is nothing to join.
    if (port == 0)
        m_room->port = std::max(0, server.bind_to_any_port(this_machine));
    else if (server.bind_to_port(this_machine, port))
        m_room->port = port;
    if (m_room->port == 0)
        throw std::runtime_error("can't listen on port " + std::to_string(port));

    m_room->thread = std::thread([&server] { server.listen_after_bind(); });
    // A `stop` that comes before this is lost.
    while (!server.is_running())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

WebServer::~WebServer()
{
    Stop();
}

void WebServer::Stop()
{
    // Makes a second call harmless, such as the destructor's after an explicit `Stop`.
    if (!m_room->thread.joinable())
        return;
    m_room->server.stop();
    // A request that is still held would keep its thread waiting, and the join below would never
    // return.
    Release();
    m_room->thread.join();
}

uint16_t WebServer::Port() const
{
    return m_room->port;
}

std::string WebServer::Url(const std::string& path) const
{
    return std::string("http://") + this_machine + ":" + std::to_string(Port()) + path;
}

void WebServer::AddPageWithField(const std::string& pattern, const std::string& field, Page page)
{
    std::lock_guard guard(m_room->lock);
    // At the front, so that `Answer` meets the newest page first. A malformed pattern throws
    // before the list changes.
    m_room->routes.push_front({pattern, std::regex(pattern), field, std::move(page)});
}

void WebServer::AddPage(const std::string& pattern, Page page)
{
    AddPageWithField(pattern, "", std::move(page));
}

void WebServer::AddPage(const std::string& pattern, WebAnswer answer)
{
    AddPage(pattern, [answer = std::move(answer)](const WebRequest&) { return answer; });
}

void WebServer::RemovePage(const std::string& pattern)
{
    std::lock_guard guard(m_room->lock);
    // Compares the text of the pattern, whatever field the page needs. The first match is the
    // newest, so an older page with the same pattern answers again.
    const auto found = std::ranges::find(m_room->routes, pattern, &Room::Route::pattern);
    if (found != m_room->routes.end())
        m_room->routes.erase(found);
}

void WebServer::Hold(const std::string& pattern)
{
    std::lock_guard guard(m_room->lock);
    // One pattern is held at a time: a second call replaces the first.
    m_room->held.emplace(pattern);
}

void WebServer::Release()
{
    std::lock_guard guard(m_room->lock);
    // Cleared before the threads wake, since each checks `held` again and would otherwise go back
    // to sleep.
    m_room->held.reset();
    m_room->released.notify_all();
}

std::vector<WebRequest> WebServer::Requests(const std::string& pattern) const
{
    const std::regex expression(pattern);
    std::vector<WebRequest> found;
    std::lock_guard guard(m_room->lock);
    std::ranges::copy_if(m_room->requests, std::back_inserter(found),
                         [&](const WebRequest& request) { return std::regex_match(request.path, expression); });
    return found;
}
