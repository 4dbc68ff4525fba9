/*
 * Collects log lines in text as the active wxLog target, then gives the previous target back on
 * destruction.
 */
#pragma once

#include <wx/log.h>

/// Everything that is logged meanwhile.
class LogText : public wxLog
{
public:
    LogText() : m_previous(SetActiveTarget(this)) { SetVerbose(true); }
    ~LogText() override { SetActiveTarget(m_previous); }

    wxString text;

private:
    void DoLogText(const wxString& line) override { text << line << "\n"; }

    wxLog* m_previous;
};
