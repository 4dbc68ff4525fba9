#pragma once

#include "settingseditor/abstract_panel.h"

/// The expert's page for the sound.
class audio_panel : public abstract_panel
{
public:
    audio_panel(wxWindow* parent, wxWindowID id);

    void refresh_from_values(UpdateCode code) override;
};
