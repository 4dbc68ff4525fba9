/*
 * Shows all of `DO_CBOX` but just the first row of `DO_SLI`, so a further slider row would need
 * its own `AddSlider` call.
 */
#include "settingseditor/debug_panel.h"

#include "settingseditor/control_group.h"

debug_panel::debug_panel(wxWindow* parent, wxWindowID id) : abstract_panel(parent, id)
{
    auto* options = new ControlGroup(this, _("Debug Options"));
    options->AddCheckBoxes(DO_CBOX);
    options->AddSpacer(15);
    options->AddSlider(DO_SLI[0]);
    SetContent(MakeColumns({MakeColumn({options})}));
}

void debug_panel::refresh_from_values(UpdateCode)
{
    ShowCheckBoxes(DO_CBOX);
    ShowSliders(DO_SLI);
}
