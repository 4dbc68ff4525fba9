#pragma once

#include "moxwell/forms/form.h"

/// The server's terms. Closing it acts on the player's choice: confirm and log in again, or disconnect.
class TAgreementForm : public Form<wxDialog>
{
public:
    TAgreementForm();

    /// Replaces what `RichEdit1` shows by this RTF document.
    void SetAgreement(const wxString& rich_text);

    void Button1Click();

    wxTextCtrl* RichEdit1 = nullptr;
    /// "I have read the agreement and agree to the above terms."
    wxRadioButton* RadioButton1 = nullptr;
    wxRadioButton* RadioButton2 = nullptr;

private:
    void FormShow() override;
    bool FormCloseQuery() override;
    void ActOnChoice();
};

inline TAgreementForm* AgreementForm = nullptr;
