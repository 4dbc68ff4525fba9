#pragma once

#include "moxwell/forms/form.h"

#include <wx/ffile.h>
#include <wx/timer.h>

class wxStyledTextCtrl;

/// The script console: what the scripts print and what the program has to say about them, with a log file of the run.
class TPythonScriptDebugForm : public Form<wxFrame>
{
public:
    TPythonScriptDebugForm();
    ~TPythonScriptDebugForm() override;

    /// Shows and logs the lines that wait.
    void OnRefreshOutputMessage();
    /// The same within a tenth of a second, so that lines come in batches.
    void RefreshOutputSoon();

    void btClearClick();
    void btReloadScriptsClick();
    void btLoadNewScriptsClick();

    wxStyledTextCtrl* Output = nullptr;

private:
    void StartLog();
    void Log(const wxString& text);

    wxFFile m_log;
    wxTimer m_batch_timer;
};

inline TPythonScriptDebugForm* PythonScriptDebugForm = nullptr;

/// Adds a line to the console; any thread may.
void ConsoleWrite(const wxString& line);
