#pragma once

#include "moxwell/forms/form.h"

/// The three texts from which the customizer writes its scripts.
class TTemplateEditorForm : public Form<wxDialog>
{
public:
    TTemplateEditorForm();

    wxTextCtrl* ProfileTemplate = nullptr;
    wxTextCtrl* LayoutPropertyChange = nullptr;
    wxTextCtrl* RecordPropertyChange = nullptr;
};

inline TTemplateEditorForm* TemplateEditorForm = nullptr;
