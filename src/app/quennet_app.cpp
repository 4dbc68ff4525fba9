#include "app/quennet_app.h"

#include "base/locale.h"

#include <wx/frame.h>

bool QuennetApp::OnInit()
{
    UseProgramLocale();
    (new wxFrame(nullptr, wxID_ANY, "Quennet"))->Show();
    return true;
}
