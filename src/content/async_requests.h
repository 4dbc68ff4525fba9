#pragma once

#include <wx/event.h>

/// A request to the content layer is done. The event's id is the kind of the request, its string the name of the map,
/// or empty when the request failed.
wxDECLARE_EVENT(GarvikAsyncOperationCompletedEvt, wxCommandEvent);

enum GarvikRequestKind
{
    REQ_MAP_IMAGE = 1,
    REQ_SCALED_MAP_IMAGE = 2,
    REQ_MAP_EX = 3
};
