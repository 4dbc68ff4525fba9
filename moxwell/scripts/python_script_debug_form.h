#pragma once

#include "moxwell/forms/form.h"

#include <wx/ffile.h>
#include <wx/timer.h>

class wxTextCtrl;

/// The script console: what the scripts print and what the program has to say about them, with a log file of the run.
class TPythonScriptDebugForm : public Form<wxFrame>
{
public:
    TPythonScriptDebugForm();
    ~TPythonScriptDebugForm() override;

    /// Shows and logs the lines that wait. That happens by itself, at most ten times a second.
    void OnRefreshOutputMessage();

    void btClearClick();
    void btReloadScriptsClick();
    void btLoadNewScriptsClick();

    wxTextCtrl* Output = nullptr;

private:
    void StartLog();
    void Log(const wxString& text);

    wxFFile m_log;
    wxTimer m_batch_timer;
};

inline TPythonScriptDebugForm* PythonScriptDebugForm = nullptr;
