#pragma once

#include "settingseditor/abstract_panel.h"

/// The expert's page for how much the engine draws.
class tab_render_detail : public abstract_panel
{
public:
    tab_render_detail(wxWindow* parent, wxWindowID id);

    void refresh_from_values(UpdateCode code) override;
};
