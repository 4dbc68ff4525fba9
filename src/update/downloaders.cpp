/*
 * Fetches archives over HTTP on a background task and turns the result into an event for the GUI.
 * Each constructor fills an Order and hands it to StartTransfer with a report callback. The
 * worker's Transfer loads the file into memory, checks its signature if a key is given, saves it
 * and unpacks it if asked to. Its Outcome goes to the callback, which chooses the event, if any.
 * No step after a failed one is carried out.
 */
#include "update/downloaders.h"

#include "app/qn_global_evt_handler.h"
#include "base/replace_file.h"
#include "base/signature.h"
#include "base/unzip.h"
#include "update/transfer_error.h"

#include <wx/filefn.h>
#include <wx/intl.h>
#include <wx/log.h>

#include <optional>

namespace
{
constexpr int patience_seconds = 600;
// 256 << 20 is 268435456 bytes, or 256 MiB. The whole body is held in memory, so this also bounds
// what a transfer can take up there.
constexpr size_t largest_file = 256 << 20;
constexpr size_t largest_signature = 1024;

struct Order
{
    wxString url;
    wxString target_file;
    bool unpack;
    /// Whose signature the file needs, if any.
    std::optional<std::string> public_key;
};

// No error together with is_unpacked false means that the file is saved but not unpacked, whether
// unpacking failed or wasn't wanted.
struct Outcome
{
    TransferError error = NoTransferError;
    bool is_unpacked = false;
};

HttpResponse Fetch(const wxString& url, size_t maximum_size, const std::stop_token& stop)
{
    // The scheme is added only here, so callers can append to the bare address, as CheckSignature
    // does with ".sig".
    HttpResponse response =
        HttpSend({.url = "http://" + url, .patience_seconds = patience_seconds, .maximum_size = maximum_size}, stop);
    if (!response.Succeeded())
        wxLogWarning("can't download %s: %s", url, response.error);
    return response;
}

// Needs order.public_key to be set, which Transfer tests before the call. If the signature can't
// be fetched, that transfer's own error is returned, such as FileNotFound for a 404; one that
// doesn't match gives NetworkError.
TransferError CheckSignature(const Order& order, const std::string& bytes, const std::stop_token& stop)
{
    const HttpResponse signature = Fetch(order.url + ".sig", largest_signature, stop);
    if (!signature.Succeeded())
        return GetTransferError(signature);
    if (IsSignedBy(bytes, signature.body, *order.public_key))
        return NoTransferError;
    wxLogError("%s is not signed by its publisher", order.url);
    return NetworkError;
}

/// Runs on the worker thread.
Outcome Transfer(const Order& order, const std::stop_token& stop)
try
{
    const HttpResponse file = Fetch(order.url, largest_file, stop);
    TransferError error = GetTransferError(file);
    if (!error && order.public_key)
        error = CheckSignature(order, file.body, stop);
    // The target file is first touched here, after the checks, so a refused archive leaves an
    // earlier file as it was.
    if (!error && !ReplaceFile(order.target_file, file.body))
        error = NetworkError;
    // From memory: these are the bytes that were checked.
    return {error, !error && order.unpack && Unzip(file.body, wxPathOnly(order.target_file))};
}
catch (const std::exception&)
{
    wxLogMessage("exception on download of%s", order.url);
    // Turned into an ordinary outcome, so that the report still hears of the failure.
    return {NetworkError};
}

template <typename Report>
void StartTransfer(BackgroundTask& task, const Order& order, Report report)
{
    // The order is captured by copy, because the constructor's own is gone before the worker is
    // done.
    task.Start([order](std::stop_token stop) { return Transfer(order, stop); }, report);
}

void Post(wxEventType type, const wxString& text, int number)
{
    wxCommandEvent event(type);
    event.SetString(text);
    event.SetInt(number);
    // The event is cloned into the queue, so the local one may go; its handlers run later, from
    // the event loop.
    globalevents().AddPendingEvent(event);
}

wxString DescribeFailure(const Order& order)
{
    return _("Could not save\n") + order.url + _("\nto:\n") + order.target_file;
}

wxString DescribeSuccess(const Order& order, const Outcome& outcome)
{
    if (outcome.is_unpacked)
        return order.url + _("\nsuccessfully unzipped in:\n") + order.target_file;
    return order.url + _("\nsuccessfully saved to:\n") + order.target_file +
           _("\n unzipping failed, please correct manually");
}
} // namespace

ExeDownloader::ExeDownloader(const wxString& url, const wxString& target_file, const std::string& public_key)
{
    StartTransfer(m_thread, {url, target_file, true, public_key},
                  [](const Outcome& outcome)
                  {
                      // An update that can't be unpacked is of no use, so it counts as a failure:
                      // an outcome of no error and not unpacked is posted as 1, while FileNotFound
                      // stays 6.
                      const bool only_saved = !outcome.error && !outcome.is_unpacked;
                      Post(UpdateDownloadEvt, "", only_saved ? NetworkError : outcome.error);
                  });
}

HttpDownloader::HttpDownloader(const wxString& url, const wxString& target_file, bool unpack_and_notify,
                               const wxString& failure_notice, const wxString& success_notice)
{
    const Order order{url, target_file, unpack_and_notify, std::nullopt};
    // Everything is captured by value, since the report runs after the constructor has returned.
    const auto report = [=](const Outcome& outcome)
    {
        if (!unpack_and_notify)
            return;
        if (!outcome.error)
            return Post(DownloadCompleteEvt, success_notice.empty() ? DescribeSuccess(order, outcome) : success_notice,
                        0);
        const wxString notice = failure_notice.empty() ? DescribeFailure(order) : failure_notice;
        // The number goes into the text, even below a notice of the caller's; the event's own
        // number is 0 for success and failure alike.
        Post(DownloadFailedEvt, notice + _("\nError number: ") + std::to_string(outcome.error), 0);
    };
    StartTransfer(m_thread, order, report);
}
