/*
 * Logs a failed check before it throws, so that a trace remains even where a handler swallows the
 * exception, and traces function entries.
 */
#include "base/checks.h"

#include "base/logging.h"

#include <wx/strconv.h>

void FailRuntimeCheck(const char* file, int line, const wxString& message)
{
    wxLogMessage("runtime assertion ( %s:%d ): %s", file, line, message);
    throw assert_exception(message.ToStdString(wxConvLibc));
}

void FailLogicCheck(const char* file, int line, const wxString& message)
{
    wxLogError("logic error ( %s:%d ): %s", file, line, message);
    throw std::logic_error(message.ToStdString(wxConvLibc));
}

void TraceEntry(const char* function, const wxString& arguments)
{
    // Asked first, so that no text is put together when nobody wants it.
    if (wxLog::GetVerbose())
        LogText(wxLOG_Info, wxString::FromAscii(function) + wxS(" ( ") + arguments + wxS(" )"));
}
