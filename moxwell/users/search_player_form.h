#pragma once

#include "moxwell/forms/form.h"

class wxTextCtrl;

/// Drops down from the list of users, and selects the first one whose name has a keyword in it.
class TSearchPlayerForm : public Form<wxDialog>
{
public:
    TSearchPlayerForm();

    wxTextCtrl* KeywordsEdit = nullptr;

private:
    void FormShow() override;
    void GoButtonClick();
};

inline TSearchPlayerForm* SearchPlayerForm = nullptr;
