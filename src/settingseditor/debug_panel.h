#pragma once

#include "settingseditor/abstract_panel.h"

/// The expert's page for finding faults.
class debug_panel : public abstract_panel
{
public:
    debug_panel(wxWindow* parent, wxWindowID id);

    void refresh_from_values(UpdateCode code) override;
};
