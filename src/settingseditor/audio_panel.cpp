/*
 * Shows the three settings of `AO_SLI` as sliders in one box, with the overall volume first, and
 * hands the whole table to `ShowSliders` on a refresh.
 */
#include "settingseditor/audio_panel.h"

#include "settingseditor/control_group.h"

#include <wx/slider.h>

audio_panel::audio_panel(wxWindow* parent, wxWindowID id) : abstract_panel(parent, id)
{
    auto* options = new ControlGroup(this, _("Audio Options"));
    options->AddSlider(sound_volume)->SetTickFreq(10);
    options->AddSpacer(20);
    options->AddSlider(max_sounds)->SetTickFreq(12);
    options->AddSpacer(20);
    options->AddSlider(reply_volume)->SetTickFreq(10);
    SetContent(MakeColumns({MakeColumn({options})}));
}

void audio_panel::refresh_from_values(UpdateCode)
{
    ShowSliders(AO_SLI);
}
