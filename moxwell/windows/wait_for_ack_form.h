#pragma once

#include "moxwell/forms/form.h"

#include <wx/timer.h>

/// Shown modally while the server decides whether it opens our battle; ended with `wxID_OK` when it has.
class TWaitForAckForm : public Form<wxDialog>
{
public:
    TWaitForAckForm();

    /// The server has refused.
    void OnCancelHosting(const wxString& reason);
    void Timer1Timer();

    /// The window is shown, and the answer hasn't come.
    bool Waiting = false;

    wxStaticText* StatusLabel = nullptr;
    wxButton* CloseButton = nullptr;

private:
    void FormShow() override;
    void FormHide() override;
    void ShowStatus(const wxString& status, const wxString& button);

    wxTimer Timer1;
};

inline TWaitForAckForm* WaitForAckForm = nullptr;
