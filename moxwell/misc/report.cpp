/*
 * Routes lines to the main log through the WriteMainLog hook; an error from another thread is
 * posted to the main thread, which calls ReportError again.
 */
#include "moxwell/misc/report.h"

#include "common/steady_app.h"
#include "moxwell/misc/on_main.h"

#include <wx/log.h>

void ReportError(const wxString& line)
{
    if (!wxThread::IsMain())
        PostToMain([line] { ReportError(line); });
    else if (WriteMainLog && !SteadyApp::IsAskedToEnd())
        WriteMainLog(line, Colors.Error, false);
    else // nobody would see the main log
        wxLogWarning("%s", line);
}

void ReportDebug(const wxString& line, int color)
{
    if (WriteMainLog)
        WriteMainLog(line, color, true);
}
