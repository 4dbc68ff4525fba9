#include "content/async_requests.h"

wxDEFINE_EVENT(GarvikAsyncOperationCompletedEvt, wxCommandEvent);
