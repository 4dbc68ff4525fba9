#include "moxwell/misc/report.h"

#include "moxwell/app/on_main.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

#include <wx/log.h>

void ReportError(const wxString& line)
{
    if (!wxThread::IsMain())
        PostToMain([line] { ReportError(line); });
    else if (MainForm)
        MainForm->AddMainLog(line, Colors.Error);
    else
        wxLogWarning("%s", line);
}

void ReportDebug(const wxString& line)
{
    if (MainForm && MainForm->DebugMode)
        MainForm->AddMainLog(line, Colors.Info);
}
