#include "base/logging.h"

#include <wx/time.h>

#include <cstdio>

namespace
{
/// Writes the time anew only when the second has changed.
class SecondsFormatter : public wxLogFormatter
{
    wxString FormatTimeMS(wxLongLong_t milliseconds) const override
    {
        if (const wxLongLong_t second = milliseconds / 1000; second != m_second)
        {
            m_text = wxLogFormatter::FormatTimeMS(milliseconds);
            m_second = second;
        }
        return m_text;
    }

    mutable wxLongLong_t m_second = -1;
    mutable wxString m_text;
};

class StandardOutputLog : public wxLog
{
public:
    StandardOutputLog() { delete SetFormatter(new SecondsFormatter); }

private:
    void DoLogTextAtLevel(wxLogLevel level, const wxString& line) override
    {
        const wxScopedCharBuffer bytes = line.utf8_str();
        std::fwrite(bytes.data(), 1, bytes.length(), stdout);
        std::fputc('\n', stdout);
        // Traces, the most of all lines, go out with the next message.
        if (level <= wxLOG_Message)
            std::fflush(stdout);
    }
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
