#pragma once

#include "settingseditor/abstract_panel.h"
#include "settingseditor/presets.h"

class ControlGroup;
class settings_frame;

/// The page of the simple mode: each choice sets many of the engine's settings at once.
class tab_simple : public abstract_panel
{
public:
    enum Id
    {
        QualityId = 390,
        DetailId,
        ResolutionId,
        ExpertModeId,
    };

    tab_simple(settings_frame& frame, wxWindow* parent, wxWindowID id);

    /// The choices stay: the values don't tell which level they came from.
    void refresh_from_values(UpdateCode code) override;
    /// Into the program's own settings, for the next time that the page is shown.
    void SaveChoices();

private:
    ControlGroup* MakeOptions();
    void on_choice_changed(wxCommandEvent& event) override;
    void OnSwitchToExpert(wxCommandEvent& event);

    settings_frame& m_frame;
    /// What the last item of the list stands for.
    const Resolution m_current_resolution;
};
