/*
 * Waits, fetches the update file, compares its revision with the known one and passes an accepted
 * offer to the download window. The waiting and the transfer happen on this thread; forms,
 * preferences and leftovers are reached through OnMain.
 */
#include "moxwell/news/lobby_update_thread.h"

#include "moxwell/downloads/http_get_form.h"
#include "moxwell/downloads/update_installer.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/revision.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/text.h"
#include "moxwell/misc/web_request.h"
#include "moxwell/news/update_offer.h"
#include "moxwell/preferences/preferences.h"

namespace
{
constexpr std::uint64_t largest_update_file = 1 << 20;

void Warn(const wxString& line)
{
    OnMain([&] { MainForm->AddMainLog(line, Colors.Normal); });
}
} // namespace

void TLobbyUpdateThread::Execute()
{
    Sleep(Delay);
    // A stop during the wait or an open download window ends the check here, before leftovers are
    // removed or anything is requested.
    if (TestDestroy() || OnMain([] { return HttpGetForm->IsShown(); }))
        return;
    OnMain(RemoveLeftoversOfUpdate);

    HttpRequest request = OnMain([] { return MakeWebRequest(UpdateFileUrl()); });
    request.maximum_size = largest_update_file;
    const HttpResponse response = HttpSend(request, StopToken());
    if (!response.Succeeded())
        return Warn("Warning: Lobby update server unavailable.");
    const std::optional<UpdateOffer> offer = ParseUpdateFile(DecodeText(response.body), Beta);
    if (!offer)
        return Warn("Warning: Auto-update file broken.");

    // An update that has brought an older program than it was offered as would be installed at each login.
    const int known_revision = std::max(GetLobbyRevision(), Quiet ? GetInstalledRevision() : 0);
    // Only a higher number counts: build 586 ignores an offer of 586. A quiet check also ignores
    // 590 when 590 is recorded as installed.
    if (!Force && offer->revision <= known_revision)
    {
        if (!Quiet)
            MessageDlgThread("Your lobby version is up to date.", MessageKind::Information);
        return;
    }
    // A forced update and a quiet beta check skip the question; a quiet release check still asks.
    const bool must_ask = !Force && !(Quiet && Beta);
    if (must_ask && !OnMain([&] { return ConfirmUnasked(offer->message, MessageKind::Information); }))
        return;
    const DownloadRequest download{offer->url, "_AutoUpdateTempFile.7z", DownloadRequest::program_update,
                                   offer->revision};
    OnMain([&] { HttpGetForm->OnStartDownloadMessage(download); });
}
