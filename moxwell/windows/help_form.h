#pragma once

#include "moxwell/forms/form.h"

class wxNotebook;

/// Explains the pictures, keys and commands of the lobby.
class THelpForm : public Form<wxDialog>
{
public:
    THelpForm();

    wxNotebook* PageControl1 = nullptr;
};

inline THelpForm* HelpForm = nullptr;
