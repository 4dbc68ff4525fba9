#pragma once

#include "moxwell/forms/form.h"

/// The power user's window: changes any control of the program, and saves the changes as a script.
class TCustomizeGUIForm : public Form<wxFrame>
{
public:
    TCustomizeGUIForm();
};

inline TCustomizeGUIForm* CustomizeGUIForm = nullptr;
