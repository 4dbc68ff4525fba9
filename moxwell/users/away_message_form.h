#pragma once

#include "moxwell/forms/form.h"

class wxTextCtrl;

/// Asks for the text with which private messages are answered, and sets the player away.
class TAwayMessageForm : public Form<wxDialog>
{
public:
    TAwayMessageForm();

    wxTextCtrl* TitleEdit = nullptr;
    wxTextCtrl* MessageEdit = nullptr;

private:
    void FormShow() override;
    bool HasMessage() const;
    /// As one line.
    wxString Message() const;
    void UseButtonClick();
    void SaveAndUseButtonClick();
};

inline TAwayMessageForm* AwayMessageForm = nullptr;
