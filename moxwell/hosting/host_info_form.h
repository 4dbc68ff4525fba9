#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

/// Advice for those who host for the first time.
class THostInfoForm : public Form<wxDialog>
{
public:
    THostInfoForm();
};

inline THostInfoForm* HostInfoForm = nullptr;
