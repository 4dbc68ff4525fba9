#include "base/logging.h"

#include <wx/datetime.h>
#include <wx/time.h>

#include <cstdio>
#include <string>

namespace
{
const char* Heading(wxLogLevel level)
{
    switch (level)
    {
    case wxLOG_FatalError:
    case wxLOG_Error:
        return "Error: ";
    case wxLOG_Warning:
        return "Warning: ";
    case wxLOG_Debug:
        return "Debug: ";
    default:
        return "";
    }
}

/// A busy channel brings thousands of messages a second: the time is written anew only when the second has changed.
class StandardOutputLog : public wxLog
{
    void DoLogRecord(wxLogLevel level, const wxString& message, const wxLogRecordInfo& info) override
    {
        if (const time_t second = info.timestampMS / 1000; second != m_second)
        {
            m_time = wxDateTime(second).Format("%H:%M:%S: ").utf8_string();
            m_second = second;
        }
        std::fputs(m_time.c_str(), stdout);
        std::fputs(Heading(level), stdout);
        std::fputs(message.utf8_str(), stdout);
        std::fputc('\n', stdout);
        // Traces, the most of all lines, go out with the next message.
        if (level <= wxLOG_Message)
            std::fflush(stdout);
    }

    time_t m_second = -1;
    std::string m_time;
};
} // namespace

void InitializeLoggingTargets()
{
    auto* chain = new wxLogChain(new StandardOutputLog);
    chain->PassMessages(false);
    wxLog::SetLogLevel(wxLOG_Trace);
    wxLog::SetVerbose(true);
}

void LogText(wxLogLevel level, const wxString& text)
{
    if (!wxLog::IsEnabled() || level > wxLog::GetLogLevel())
        return;
    wxLogRecordInfo info;
    info.timestampMS = wxGetUTCTimeMillis().GetValue();
    info.timestamp = info.timestampMS / 1000;
    wxLog::OnLog(level, text, info);
}
