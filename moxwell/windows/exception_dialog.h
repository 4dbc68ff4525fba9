#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/windows/crash_report.h"

/// For `OnExceptionInMainLoop` and for threads, which name themselves: the crash dialog will come from the event loop.
/// May be called on any thread.
void ReportCrash(std::exception_ptr error, const wxString& thread = "");

/// A crash dialog is on the screen; further errors get a plain box.
inline bool CrashDialogActive = false;

/// Shows an error that nobody has handled, logs its report and offers to send that. Made for each error.
class TExceptionDialog : public Form<wxDialog>
{
public:
    TExceptionDialog(const Crash& crash, wxWindow* focused);

    wxString GetReportText() const;

    void DetailsBtnClick();
    void SendBtnClick();

    wxTextCtrl* TextLabel = nullptr;
    wxTextCtrl* DetailsMemo = nullptr;
    wxButton* OkBtn = nullptr;
    wxButton* DetailsBtn = nullptr;
    wxButton* SendBtn = nullptr;

private:
    void FormShow() override;
    void CopyReport() const;

    /// With the details while they are hidden, and without them while they are shown.
    wxSize m_other_size;
};

/// Asks how a crash came about.
class TCrashDetailsDialog : public Form<wxDialog>
{
public:
    TCrashDetailsDialog();

    wxTextCtrl* RichEdit1 = nullptr;
};

inline TCrashDetailsDialog* CrashDetailsDialog = nullptr;
