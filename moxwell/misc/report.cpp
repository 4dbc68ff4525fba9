#include "moxwell/misc/report.h"

#include <wx/log.h>

void ReportError(const wxString& line)
{
    wxLogWarning("%s", line);
}

void ReportDebug(const wxString& line)
{
    wxLogDebug("%s", line);
}
