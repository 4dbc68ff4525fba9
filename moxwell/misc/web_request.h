#pragma once

#include "base/http.h"

/// A request as Moxwell makes it: with its agent, and through the proxy of the preferences or through none.
/// Call it on the main thread, add what else is needed, and hand the request to the thread that calls `HttpSend`.
HttpRequest MakeWebRequest(const wxString& url);

/// The text as a value in a query: percent-encoded UTF-8, but for letters, digits and "[]_-.~".
wxString QueryValue(const wxString& text);
