#pragma once

#include <wx/string.h>

#include <stop_token>
#include <string>

struct HttpResponse
{
    /// The server's answer code, 0 when there was no answer.
    int status = 0;
    std::string body;
    /// Why there is no usable answer; empty after a success.
    wxString error;
    /// Whether there was a connection to the server, whatever came of it.
    bool was_connected = false;

    bool Succeeded() const { return error.empty(); }
};

/// Fetches a page or file. It blocks until done, so call it on a worker thread: at most `timeout_seconds` pass
/// without a byte arriving. An answer code of 400 or more is an error, and so is a body above `maximum_size`.
/// A request to stop ends it at once, with an error. `header` is one more line of the request.
HttpResponse HttpGet(const wxString& url, int timeout_seconds = 10, std::size_t maximum_size = 256 << 20,
                     std::stop_token stop = {}, const char* header = nullptr);
