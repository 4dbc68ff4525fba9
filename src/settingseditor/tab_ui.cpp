/*
 * Builds the page for scroll speeds, interface switches, camera mode and zoom from shared tables
 * of controls, and fills it from the values of `abstract_panel`. A refresh ignores its code and
 * fills all of them.
 */
#include "settingseditor/tab_ui.h"

#include "settingseditor/control_group.h"

#include <wx/spinctrl.h>

tab_ui::tab_ui(wxWindow* parent, wxWindowID id) : abstract_panel(parent, id)
{
    auto* speeds = new ControlGroup(this, _("Scroll Speeds (mouse + keyboard)"));
    speeds->AddText(_("Setting a slider to 0 will exclude that\nmode from being cycled through ingame."));
    for (const Control& control : MO_SLI)
        speeds->AddSlider(control);

    auto* options = new ControlGroup(this, _("Misc. UI Options"));
    options->AddCheckBoxes(UI_CBOX);

    auto* camera = new ControlGroup(this, _("Default Camera Mode"));
    camera->AddRadioButtons(MO_RBUT);

    auto* zoom = new ControlGroup(this, _("Zoom"));
    // The range has to be given: the default of wxSpinCtrl is 0 to 100, which would cut off
    // negative values and those above 100.
    auto* wheel =
        new wxSpinCtrl(zoom->Inside(), UI_ZOOM[0].id, "", wxDefaultPosition, wxDefaultSize, wxSP_ARROW_KEYS, -255, 255);
    SetTooltip(*wheel, UI_ZOOM[0]);
    zoom->AddWithLabel(wxGetTranslation(UI_ZOOM[0].label), wheel);

    SetContent(MakeColumns({MakeColumn({speeds}), MakeColumn({options}), MakeColumn({camera, zoom})}));
}

void tab_ui::refresh_from_values(UpdateCode)
{
    ShowCheckBoxes(UI_CBOX);
    ShowRadioButtons(MO_RBUT, camera_values);
    ShowSliders(MO_SLI);
    GetControl<wxSpinCtrl>(UI_ZOOM[0].id).SetValue(int_values[UI_ZOOM[0].key]);
}
