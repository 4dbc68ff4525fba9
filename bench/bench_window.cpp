#include "bench_window.h"

#include "base/locale.h"
#include "common/steady_app.h"
#include "support/own_display.h"

#include <wx/log.h>

wxFrame& OpenWindow()
{
    static wxFrame* window = nullptr;
    if (window)
        return *window;
    NeedDisplay();
    UseProgramLocale();
    wxApp::SetInstance(new SteadyApp);
    int count = 0;
    wxEntryStart(count, static_cast<char**>(nullptr));
    wxTheApp->CallOnInit();
    delete wxLog::SetActiveTarget(new wxLogStderr);
    window = new wxFrame(nullptr, wxID_ANY, "bench", wxDefaultPosition, wxSize(500, 700));
    window->Show();
    return *window;
}
