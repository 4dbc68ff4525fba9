#pragma once

#include "base/http.h"
#include "moxwell/app/moxwell_thread.h"
#include "moxwell/downloads/http_get_form.h"

struct DownloadResult
{
    enum class Outcome
    {
        Saved,
        Failed,
        Cancelled,
        NotWritten,
        /// It has no valid signature, and may not lie where it was to go without one.
        Refused,
    };

    Outcome outcome = Outcome::Failed;
    HttpResponse response = {};
    /// Where the file is, or was to go.
    wxString path = {};
    /// The very bytes that the signature was checked against.
    std::shared_ptr<const std::string> signed_bytes = {};
};

/// The path below the program folder that a name from outside stands for; empty when nothing of it is left.
wxString ResolveDownloadTarget(const wxString& name);

/// Maps and games may be replaced. Elsewhere it has to be a new file that none of the programs in this folder would
/// load: Moxwell, the engine, Quennet, Tavisk.
bool MayLieThereUnsigned(const wxString& path);

/// For the start of the program: what one that was killed has left of its download goes.
void RemoveBrokenDownloads();

/// Fetches a file beside its target, checks it, and only then gives it the target's name.
class DownloadThread : public TMoxwellThread
{
public:
    /// Both are called on the main thread.
    struct Listener
    {
        std::function<void(const HttpProgress&, const wxString& path)> progress;
        std::function<void(const DownloadResult&)> done;
    };

    DownloadThread(DownloadRequest request, Listener listener);

    void Cancel() { m_cancelled.request_stop(); }

private:
    void Execute() override;
    DownloadResult Download();
    wxString GetPath(const wxString& address) const;
    std::shared_ptr<const std::string> ReadIfSigned(const wxString& file) const;

    const DownloadRequest m_request;
    const Listener m_listener;
    const HttpRequest m_web_request;
    std::stop_source m_cancelled;
};
