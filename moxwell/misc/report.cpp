#include "moxwell/misc/report.h"

#include "common/steady_app.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/on_main.h"
#include "moxwell/preferences/preferences.h"

#include <wx/log.h>

void ReportError(const wxString& line)
{
    if (!wxThread::IsMain())
        PostToMain([line] { ReportError(line); });
    else if (MainForm && !SteadyApp::IsAskedToEnd())
        MainForm->AddMainLog(line, Colors.Error);
    else // nobody would see the main log
        wxLogWarning("%s", line);
}

void ReportDebug(const wxString& line)
{
    if (MainForm && MainForm->DebugMode)
        MainForm->AddMainLog(line, Colors.Info);
}
