#pragma once

#include "base/locale.h"
#include "common/steady_app.h"
#include "support/own_display.h"

#include <wx/log.h>

/// Starts the toolkit without any of the programs, on a display of its own.
inline void StartBareToolkit()
{
    NeedDisplay();
    UseProgramLocale();
    wxApp::SetInstance(new SteadyApp);
    int count = 0;
    wxEntryStart(count, static_cast<char**>(nullptr));
    wxTheApp->CallOnInit();
    UseProgramLocale();
    delete wxLog::SetActiveTarget(new wxLogStderr);
}
