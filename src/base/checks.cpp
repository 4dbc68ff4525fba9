#include "base/checks.h"

#include <wx/strconv.h>

namespace
{
std::string ToLibc(const wxString& message)
{
    return std::string(message.mb_str(wxConvLibc));
}
} // namespace

void FailRuntimeCheck(const char* file, int line, const wxString& message)
{
    wxLogMessage("runtime assertion ( %s:%d ): %s", file, line, message);
    throw assert_exception(ToLibc(message));
}

void FailLogicCheck(const char* file, int line, const wxString& message)
{
    wxLogError("logic error ( %s:%d ): %s", file, line, message);
    throw std::logic_error(ToLibc(message));
}

void NotBuilt()
{
    throw std::logic_error("not built yet");
}
