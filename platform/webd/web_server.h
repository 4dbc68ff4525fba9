#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct WebRequest
{
    std::string method;
    std::string path;                                   ///< decoded, without the query
    std::multimap<std::string, std::string> fields;     ///< of the query and of a form, its files too
    std::string caller;                                 ///< the address that it came from
    std::string match;                                  ///< what the first brackets in the page's pattern caught
    std::string host = {};                              ///< as the caller names this server: "localhost:8080"
    std::map<std::string, std::string> file_names = {}; ///< of the fields that are files

    /// "" when there is none.
    std::string Field(const std::string& name) const;
    /// The values of a field that is given several times, in their order.
    std::vector<std::string> Fields(const std::string& name) const;
    /// 0 when the field is no port number.
    uint16_t PortField(const std::string& name) const;
};

struct WebAnswer
{
    static WebAnswer Text(std::string text, int status = 200);
    static WebAnswer NotFound();
    /// Read while it is sent, also in ranges. "Not found" when it is no file.
    static WebAnswer File(const std::filesystem::path& path);

    /// The same answer, but the connection breaks after so many bytes of it.
    WebAnswer CutAfter(size_t bytes) const;

    int status = 200;
    std::string type = "application/octet-stream";
    std::string body = {};
    std::filesystem::path file = {}; ///< in place of the body
    std::optional<size_t> cut_after = {};
};

/// HTTP on this machine, from construction to destruction. Pages run on the server's threads, several at a time; every
/// method may be called from any thread. A pattern is a regular expression for the whole path.
class WebServer
{
public:
    using Page = std::function<WebAnswer(const WebRequest&)>;

    /// Port 0 takes a free one. Throws when it can't listen.
    explicit WebServer(uint16_t port = 0);
    ~WebServer();

    uint16_t Port() const;
    /// "http://127.0.0.1:8080" and the path.
    std::string Url(const std::string& path) const;

    /// Of the pages that fit a request, the one added last answers: a test can put its own in front of any.
    void AddPage(const std::string& pattern, Page page);
    void AddPage(const std::string& pattern, WebAnswer answer);
    /// A page that shares its path with others: it answers only the requests that have this field.
    void AddPageWithField(const std::string& pattern, const std::string& field, Page page);
    /// Takes away the page that was added last with this pattern.
    void RemovePage(const std::string& pattern);

    /// A slow server: these requests are remembered, but wait for their answer until `Release`.
    void Hold(const std::string& pattern);
    void Release();

    /// In the order of their arrival; the last thousand.
    std::vector<WebRequest> Requests(const std::string& pattern = ".*") const;

    /// Waits for the pages that run, and answers no more: for an owner whose pages use its other members.
    void Stop();

private:
    struct Room;
    std::unique_ptr<Room> m_room;
};
