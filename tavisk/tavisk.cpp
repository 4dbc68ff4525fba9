#include "base/globals_manager.h"
#include "base/locale.h"
#include "base/logging.h"
#include "common/steady_app.h"
#include "content/orvel_garvik_lib.h"
#include "controls/message_box.h"
#include "settingseditor/settings_frame.h"

/// The editor of the engine's settings as a program of its own. It ends with its one window.
class Tavisk : public SteadyApp
{
public:
    bool OnInit() override;
    int OnExit() override;
};

bool Tavisk::OnInit()
{
    UseProgramLocale();
    InitializeLoggingTargets();
    // Before the window: without the content library it begins with a box.
    ListenForTheEnd();

    auto* frame = new settings_frame(nullptr);
    // A box without a parent would keep the program running.
    SetLobbyMessageBoxParent(frame);
    SetTopWindow(frame);
    frame->Show();
    return true;
}

int Tavisk::OnExit()
{
    // After a signal the window is still there.
    DeleteAllTLWs();
    DeletePendingObjects();
    garviklib().Unload();
    DestroyGlobals();
    return 0;
}

wxIMPLEMENT_APP(Tavisk);
