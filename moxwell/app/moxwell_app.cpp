#include "moxwell/app/moxwell_app.h"

MoxwellApp::MoxwellApp(const wxString&) {}

bool MoxwellApp::OnInit()
{
    return false;
}
