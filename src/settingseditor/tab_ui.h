#pragma once

#include "settingseditor/abstract_panel.h"

/// The page for the game's cameras and interface, in both modes.
class tab_ui : public abstract_panel
{
public:
    tab_ui(wxWindow* parent, wxWindowID id);

    void refresh_from_values(UpdateCode code) override;
};
