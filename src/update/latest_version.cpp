/*
 * Asks the version host for its small text file and hands on the body, or no_version if that
 * fails. One function keeps the caller waiting behind a dialog, the other works through a
 * BackgroundTask and a callback. Both build the address before the work begins, so the settings
 * aren't read by the worker, and share Fetch and ReadVersion.
 */
#include "update/latest_version.h"

#include "base/background_task.h"
#include "base/checks.h"
#include "controls/message_box.h"
#include "controls/waiting_dialog.h"
#include "settings/settings.h"
#include "update/transfer_error.h"

namespace
{
constexpr int timeout_seconds = 10;
constexpr size_t longest_answer = 1024;

wxString VersionAddress()
{
    const HostAndPort host = settings().GetEndpoint(Endpoints::Version);
    return wxString::Format("http://%s:%d/latest.txt", host.host, host.port);
}

HttpResponse Fetch(const wxString& address, const std::stop_token& stop)
{
    return HttpGet(address, timeout_seconds, longest_answer, stop, "Content-type: text/html; charset=utf-8");
}

wxString DescribeFailure(const HttpResponse& response)
{
    const wxString start = "Error connecting! Error is: ";
    // A response with status 0 never reached the server and gives the first text; a 404 gives the
    // second.
    switch (GetTransferError(response))
    {
    case ConnectionFailed:
        return start + "Failed to connect to server";
    case FileNotFound:
        return start + "File doesn't exit";
    default:
        return start + "Network Error";
    }
}

wxString ReadVersion(const HttpResponse& response)
{
    // Bytes that aren't valid UTF-8 become an empty text here, not no_version.
    if (response.Succeeded())
        return wxString::FromUTF8(response.body);
    TraceEntry("GetLatestVersion", DescribeFailure(response));
    return no_version;
}
} // namespace

wxString GetLatestVersion()
{
    const wxString address = VersionAddress();
    HttpResponse response;
    // `response` is filled through a reference and read right after, which relies on WaitFor
    // returning only when the work is over.
    WaitFor(_("Looking for a new version..."), [&](const std::stop_token& stop) { response = Fetch(address, stop); });
    if (!response.Succeeded())
        ShowMessageBox(OWNER_LOBBY, DescribeFailure(response), "", wxOK | wxICON_INFORMATION);
    return ReadVersion(response);
}

void RequestLatestVersion(BackgroundTask& task, const std::function<void(const wxString&)>& on_answer)
{
    // on_answer is also called after a failure, with no_version, so the caller has to tell that
    // from a version.
    task.Start([address = VersionAddress()](std::stop_token stop) { return Fetch(address, stop); },
               [on_answer](const HttpResponse& response) { on_answer(ReadVersion(response)); });
}
