#pragma once

#include <wx/event.h>

wxDECLARE_EVENT(DownloadCompleteEvt, wxCommandEvent); ///< text: what the player is told
wxDECLARE_EVENT(DownloadFailedEvt, wxCommandEvent);   ///< text: what the player is told
wxDECLARE_EVENT(ContentReloadEvt, wxCommandEvent);
wxDECLARE_EVENT(UpdateDownloadEvt, wxCommandEvent); ///< int: 0 for success

/// Takes events from code that has no window, above all worker threads, and handles them on the GUI thread.
class QN_GlobalEvtHandler : public wxEvtHandler
{
public:
    QN_GlobalEvtHandler();
};

/// Post to it with `QueueEvent` or `AddPendingEvent`, from any thread.
wxEvtHandler& globalevents();
