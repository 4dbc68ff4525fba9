#include "app/qn_global_evt_handler.h"

#include "base/checks.h"

wxDEFINE_EVENT(DownloadCompleteEvt, wxCommandEvent);
wxDEFINE_EVENT(DownloadFailedEvt, wxCommandEvent);
wxDEFINE_EVENT(ContentReloadEvt, wxCommandEvent);
wxDEFINE_EVENT(UpdateDownloadEvt, wxCommandEvent);

QN_GlobalEvtHandler::QN_GlobalEvtHandler() {}

wxEvtHandler& globalevents()
{
    NotBuilt();
}
