#pragma once

#include "common/steady_app.h"

#include <wx/timer.h>

#include <memory>

class wxTranslationHelper;

/// Quennet's application object: starts everything in its order, drives the periodic work, and ends it.
class QuennetApp : public SteadyApp
{
public:
    QuennetApp();
    ~QuennetApp() override;

    bool OnInit() override;
    int OnExit() override;
    void OnFatalException() override;

    /// False when the player keeps the language. A new one shows at the next start.
    bool SelectLanguage();

private:
    void OnMainWindowPainted(wxPaintEvent& event);
    /// Connects, or leads through the first start. What opens before the main window is on the screen would end up
    /// behind it, and in the corner.
    void Greet();
    void OnTimer(wxTimerEvent& event);

    std::unique_ptr<wxTimer> m_timer;
    std::unique_ptr<wxTranslationHelper> m_translations;
    unsigned int m_ticks = 0;
    bool m_has_greeted = false;
};

wxDECLARE_APP(QuennetApp);
