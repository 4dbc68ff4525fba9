#pragma once

#include "settingseditor/abstract_panel.h"

/// The expert's page for the screen, and for how well the engine draws.
class tab_quality_video : public abstract_panel
{
public:
    tab_quality_video(wxWindow* parent, wxWindowID id);

    void refresh_from_values(UpdateCode code) override;

private:
    void on_choice_changed(wxCommandEvent& event) override;

    void ShowResolution();
    void ShowQuality();
    /// They can be used only with the renderer that they are for.
    void ShowWaterControls();
};
