#include "base/logging.h"

#include <wx/log.h>

#include <iostream>

void InitializeLoggingTargets()
{
    auto* chain = new wxLogChain(new wxLogStream(&std::cout));
    chain->PassMessages(false);
    wxLog::SetLogLevel(wxLOG_Trace);
    wxLog::SetVerbose(true);
}
