#pragma once

#include "moxwell/forms/form.h"

/// Tells what the login is waiting for.
class TLoginProgressForm : public Form<wxDialog>
{
public:
    TLoginProgressForm();

    void UpdateCaption(const wxString& text);

    wxStaticText* ProgressLabel = nullptr;
};

inline TLoginProgressForm* LoginProgressForm = nullptr;
