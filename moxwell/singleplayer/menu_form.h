#pragma once

#include "moxwell/forms/form.h"

class TMenuForm : public Form<wxFrame>
{
public:
    TMenuForm();

    /// Unpacks "lobby/SPThemes/" + `file_name`.
    void LoadSkin(const wxString& file_name);
    void SaveSettings();
};

inline TMenuForm* MenuForm = nullptr;
