#pragma once

#include <wx/string.h>

#include <cstdint>
#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

struct HttpProxy
{
    /// Empty: no proxy at all, whatever the environment says.
    wxString host;
    int port = 0;
    wxString user;
    wxString password;
};

/// One part of a "multipart/form-data" body.
struct HttpFormPart
{
    wxString name;
    /// The field's value, or the name under which the file is sent.
    wxString text;
    /// The path of a file whose bytes are the part's content; empty for a plain field.
    wxString file = {};
};

/// How far a request has come. A size that isn't known is 0.
struct HttpProgress
{
    std::int64_t sent = 0;
    std::int64_t to_send = 0;
    int header_lines = 0;
    std::int64_t received = 0;
    std::int64_t to_receive = 0;
    /// Where the document comes from, after all redirections. Empty until its first byte is here.
    wxString address;
    /// It has broken off, and the rest will be asked for.
    bool is_interrupted = false;

    bool operator==(const HttpProgress&) const = default;
};

struct HttpRequest
{
    wxString url;
    /// Empty: Quennet's.
    wxString agent = {};
    /// More lines of the request, like "Accept: text/html".
    std::vector<std::string> headers = {};
    /// Nothing: the one that the environment names.
    std::optional<HttpProxy> proxy = {};
    /// With parts the request is a POST, without them a GET.
    std::vector<HttpFormPart> form = {};
    /// Takes the body instead of the response. It is made anew, and removed again when the request fails.
    wxString target_file = {};
    /// So many seconds may pass without a byte moving.
    int timeout_seconds = 10;
    /// A document that breaks off is continued where it stopped, until so many seconds have brought nothing more. Only
    /// one whose version the server names: a part must never meet the rest of another file.
    int patience_seconds = 0;
    std::uint64_t maximum_size = 256 << 20;
    /// Hears of changes, at most twenty times a second and once at the end, on the thread that makes the request.
    /// What it throws ends the request and reaches the caller.
    std::function<void(const HttpProgress&)> on_progress = {};
};

struct HttpResponse
{
    /// The server's answer code, 0 when there was no answer.
    int status = 0;
    std::string body;
    /// Why there is no usable answer; empty after a success.
    wxString error;
    /// Whether there was a connection to the server, whatever came of it.
    bool was_connected = false;
    /// What stands behind the code: "Not Found".
    wxString reason = {};
    /// The address that answered, after all redirections.
    wxString address = {};
    /// The request failed because its target file could not be made or written.
    bool file_failed = false;

    bool Succeeded() const { return error.empty(); }
};

/// Makes the request, over at most five redirections. It blocks until done, so call it on a worker thread.
/// An answer code of 400 or more is an error, and so is a body above the maximum size. A request to stop ends it
/// at once, with an error.
HttpResponse HttpSend(const HttpRequest& request, std::stop_token stop = {});

/// Fetches a page or file into memory, by `HttpSend`. `header` is one more line of the request.
HttpResponse HttpGet(const wxString& url, int timeout_seconds = 10, std::size_t maximum_size = 256 << 20,
                     std::stop_token stop = {}, const char* header = nullptr);
