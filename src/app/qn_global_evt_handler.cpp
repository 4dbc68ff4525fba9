/*
 * Turns posted events into message boxes, a content reload or a call to the updater. The
 * constructor binds one handler to each of the four event types, and `globalevents()` gives access
 * to the shared instance that events must be posted to.
 */
#include "app/qn_global_evt_handler.h"

#include "base/global_object_holder.h"
#include "controls/message_box.h"
#include "ui/ui.h"
#include "update/updater.h"

#include <wx/intl.h>

wxDEFINE_EVENT(DownloadCompleteEvt, wxCommandEvent);
wxDEFINE_EVENT(DownloadFailedEvt, wxCommandEvent);
wxDEFINE_EVENT(ContentReloadEvt, wxCommandEvent);
wxDEFINE_EVENT(UpdateDownloadEvt, wxCommandEvent);

namespace
{
void ShowNotice(const wxString& text, const wxString& caption)
{
    ShowMessageBox(OWNER_LOBBY, text, caption, wxOK | wxICON_INFORMATION);
}
} // namespace

QN_GlobalEvtHandler::QN_GlobalEvtHandler()
{
    Bind(DownloadCompleteEvt,
         [](const wxCommandEvent& event) { ShowNotice(event.GetString(), _("Download complete")); });
    Bind(DownloadFailedEvt, [](const wxCommandEvent& event) { ShowNotice(event.GetString(), _("Download failed")); });
    Bind(ContentReloadEvt, [](const wxCommandEvent&) { ui().ReloadGarvik(); });
    Bind(UpdateDownloadEvt, [](const wxCommandEvent& event) { updater().OnUpdateDownloaded(event.GetInt()); });
}

wxEvtHandler& globalevents()
{
    // `constinit` makes the compiler reject a holder that would need initialization at run time.
    static constinit GlobalObjectHolder<QN_GlobalEvtHandler> holder;
    return holder.GetInstance();
}
