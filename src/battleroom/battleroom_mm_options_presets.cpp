// The box of the presets, at the top of the options page.

#include "battleroom/battleroom_mm_options_tab.h"

#include "battle/ibattle.h"
#include "battleroom/preset_choice.h"
#include "controls/message_box.h"
#include "settings/settings.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/statbox.h>

// The controls are children of the static box, not of the page itself. Whether the player is the
// host is asked while the box is built, and decides whether they are enabled.
wxSizer* BattleroomMMOptionsTab::BuildPresetBox()
{
    auto* box = new wxStaticBoxSizer(wxHORIZONTAL, this, _("Manage Presets"));
    const auto add = [&](wxWindow* control, const wxString& tip)
    {
        control->SetToolTip(TooltipIfEnabled(tip.wc_str()));
        control->Enable(m_battle.IsFounderMe());
        box->Add(control, wxSizerFlags().Expand().Border(wxALL, 5));
    };
    // A click rises from the button through its parents to the page, which is why the handler can
    // be bound there by the id.
    const auto add_button = [&](Id id, const wxString& label, const wxString& tip, auto handler)
    {
        add(new wxButton(box->GetStaticBox(), id, label), tip);
        Bind(wxEVT_BUTTON, handler, this, id);
    };

    m_preset_choice = new PresetChoice(box->GetStaticBox(), PresetChoiceId, m_battle.GetHostModName());
    m_preset_choice->SetMinSize(FromDIP(wxSize(200, -1)));
    add(m_preset_choice, _("Set name."));
    using Tab = BattleroomMMOptionsTab;
    add_button(LoadPresetId, _("Load..."), _("Load a saved set of options."), &Tab::LoadSelectedPreset);
    add_button(SavePresetId, _("Save..."), _("Save a set of options."), &Tab::SaveAsPreset);
    add_button(DeletePresetId, _("Delete..."), _("Delete a set of options."), &Tab::DeleteChosenPreset);
    add_button(DefaultPresetId, _("Set default..."), _("Use the current set of options as mod's default."),
               &Tab::ChooseModDefaultPreset);
    return box;
}

void BattleroomMMOptionsTab::UpdatePresetList()
{
    m_preset_choice->Refill(m_battle.GetPresetName());
}

// The battle takes the preset first, then the options are sent, and the controls come last because
// they are built from the battle's options. Without a name nothing is loaded or sent.
void BattleroomMMOptionsTab::LoadSelectedPreset(wxCommandEvent&)
{
    const wxString name = m_preset_choice->GetValue();
    if (name.empty())
    {
        ShowMessageBox(OWNER_LOBBY,
                       _("Cannot load an options set without a name\nPlease select one from the list and try again."),
                       _("error"), wxOK | wxICON_EXCLAMATION);
        return;
    }
    m_battle.LoadPreset(name);
    m_battle.SendHostInfo(HI_AllOptions);
    ReloadAllControls();
}

// `IsCutOff` is asked after the name: the battle may end while the question is open, and then it
// must not be touched. Without a name nothing is saved.
void BattleroomMMOptionsTab::SaveAsPreset(wxCommandEvent&)
{
    if (const std::optional<wxString> name = AskForNewPresetName(ui()); name && !IsCutOff())
        m_battle.SavePreset(*name);
}

// What is deleted is the answer, which needn't be the preset that was passed to the question.
void BattleroomMMOptionsTab::DeleteChosenPreset(wxCommandEvent&)
{
    if (const std::optional<wxString> name = AskForPresetToDelete(m_preset_choice->GetValue()); name && !IsCutOff())
        m_battle.DeletePreset(*name);
}

// The choice goes into the player's own settings under the game's name; the battle isn't changed
// and nothing is sent.
void BattleroomMMOptionsTab::ChooseModDefaultPreset(wxCommandEvent&)
{
    if (const std::optional<wxString> name = AskForDefaultPreset(m_preset_choice->GetValue()); name && !IsCutOff())
        settings().SetModDefaultPresetName(m_battle.GetHostModName(), *name);
}
