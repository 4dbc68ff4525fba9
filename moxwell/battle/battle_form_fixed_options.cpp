/*
 * Keeps the battle options that have fixed controls: start position, game end condition and the
 * metal, energy and unit amounts. Values that come in as text are put into the controls, and a
 * host's own changes go out from them as key=value script tags. Sending passes through
 * MaySendDetails, so that BattleDetailsSendEnabled can be switched off while many controls are
 * filled and the result sent in one go. The lock, the stored defaults and the host button are
 * handled here too.
 */
#include "moxwell/battle/battle_form.h"

#include "moxwell/battle/flag_guard.h"
#include "moxwell/battle/option_numbers.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences_form.h"

#include <wx/settings.h>

namespace
{
constexpr int fewest_units = 10;

// RowOf uses the number of the Resource as index, so the rows must stand in the order of that
// enumeration. Pointers to members let the table exist before the controls do.
constexpr struct ResourceRow
{
    const char* tag;
    const char* prompt;
    int usual_maximum;
    wxSlider* TBattleForm::*tracker;
    wxStaticText* TBattleForm::*label;
} resource_rows[] = {
    {"GAME/modoptions/StartMetal", "Enter value :", 10000, &TBattleForm::MetalTracker, &TBattleForm::lblMetal},
    {"GAME/modoptions/StartEnergy", "Enter value :", 10000, &TBattleForm::EnergyTracker, &TBattleForm::lblEnergy},
    {"GAME/modoptions/MaxUnits", "Enter units :", 5000, &TBattleForm::UnitsTracker, &TBattleForm::lblUnits},
};

const ResourceRow& RowOf(Resource resource)
{
    return resource_rows[static_cast<int>(resource)];
}

bool MaySendDetails()
{
    return TBattleForm::IsHosting() && BattleDetailsSendEnabled;
}

wxString Tag(const wxString& key, int value)
{
    return wxString::Format("%s=%d", key, value);
}

// A hidden control stands for an option the game does not offer, and is not sent. IsShown looks at
// the control alone, so an option on a tab in the background still counts.
void SendTagOf(const wxWindow& control, const wxString& key, int value)
{
    if (MaySendDetails() && control.IsShown())
        SendScriptTags({Tag(key, value)});
}

// SetSelection must not get an index without an item; such a number, as from a stray tag, leaves
// the choice as it was.
void SelectIfThere(wxRadioBox& group, int index)
{
    if (index >= 0 && index < static_cast<int>(group.GetCount()))
        group.SetSelection(index);
}
} // namespace

wxString ResourceTag(Resource resource)
{
    return RowOf(resource).tag;
}

wxSlider& TBattleForm::TrackerOf(Resource resource) const
{
    return *(this->*RowOf(resource).tracker);
}

wxStaticText& TBattleForm::LabelOf(Resource resource) const
{
    return *(this->*RowOf(resource).label);
}

void TBattleForm::HideFixedOptions()
{
    for (const Resource resource : AllResources)
    {
        TrackerOf(resource).Hide();
        LabelOf(resource).Hide();
    }
    GameEndRadioGroup->Hide();
    GameEndPanel->Hide();
    SetVisible(ResourcesGroupBox, false);
    m_game_end_keys.clear();
}

void TBattleForm::ShowResourceOption(Resource resource, const wxString& name, const wxString& description, int minimum,
                                     int maximum, int value)
{
    wxSlider& tracker = TrackerOf(resource);
    // The range goes first, because a slider keeps its value within it. A maximum below the
    // minimum is raised: 100 and 50 give 100 to 100.
    tracker.SetRange(minimum, std::max(minimum, maximum));
    tracker.SetValue(value);
    LabelOf(resource).SetLabelText(name);
    for (wxWindow* control : std::initializer_list<wxWindow*>{&tracker, &LabelOf(resource)})
    {
        control->SetToolTip(description);
        control->Show();
    }
    ResourcesGroupBox->Show();
    Relayout(&tracker);
}

void TBattleForm::ShowGameEndOption(const std::vector<wxString>& names, const std::vector<wxString>& keys,
                                    const std::vector<wxString>& descriptions, const wxString& default_key)
{
    if (names.empty())
        return;
    Texts items;
    wxString hint;
    for (size_t i = 0; i < names.size(); ++i)
    {
        // Without this an ampersand in a name would be taken for the mark of a shortcut key.
        items.push_back(wxControl::EscapeMnemonics(names[i]));
        hint += names[i] + " = " + (i < descriptions.size() ? descriptions[i] : wxString()) + "\n";
    }

    // The toolkit can't give a radio group other items.
    const Handler on_click = ComponentOf(GameEndRadioGroup).OnClick;
    GameEndRadioGroup->Destroy();
    GameEndRadioGroup = NewRadioGroup(GameEndPanel, "GameEndRadioGroup", "Game end condition", items, on_click);
    GameEndRadioGroup->SetToolTip(hint.Trim());
    m_game_end_keys = keys;
    // With as many keys as names, an unknown default key yields an index past the last item, which
    // SelectIfThere ignores.
    SelectIfThere(*GameEndRadioGroup, std::ranges::find(keys, default_key) - keys.begin());

    Dock(GameEndRadioGroup, Align::Client);
    GameEndPanel->Show();
    Relayout(GameEndRadioGroup);
    // A new control starts out enabled, also for those who may not change it.
    UpdateEnabledControls();
}

void TBattleForm::ResetTrackerRanges()
{
    for (const Resource resource : AllResources)
        TrackerOf(resource).SetRange(0, RowOf(resource).usual_maximum);
}

void TBattleForm::ApplyResourceValue(Resource resource, const wxString& value)
{
    const int amount = ReadRounded(value);
    wxSlider& tracker = TrackerOf(resource);
    // A value outside the range widens it rather than being cut: 25000 in a range of 0 to 10000
    // makes it 0 to 25000.
    tracker.SetRange(std::min(tracker.GetMin(), amount), std::max(tracker.GetMax(), amount));
    tracker.SetValue(amount);
}

void TBattleForm::ApplyStartPosValue(const wxString& value)
{
    SelectIfThere(*StartPosRadioGroup, ReadRounded(value));
}

// The value is either a key, in any case of letters, or an index. With the keys "1" and "0", a
// host who picks the first item sends 0; read as a key, it would select the second.
void TBattleForm::ApplyGameEndValue(const wxString& value)
{
    const auto key =
        std::ranges::find_if(m_game_end_keys, [&](const wxString& it) { return it.IsSameAs(value, false); });
    // A host hears his own index again, which may also be the key of another item.
    const bool is_own_index = IsHosting() && !IsReplayBattle() && ReadDecimal(value);
    const bool is_key = key != m_game_end_keys.end() && !is_own_index;
    SelectIfThere(*GameEndRadioGroup, is_key ? key - m_game_end_keys.begin() : ReadRounded(value));
}

void TBattleForm::TrackerMouseUpAfterChange(Resource resource)
{
    wxSlider& tracker = TrackerOf(resource);
    // Only a host who may send is held to the least number: 3 units become 10, both on the slider
    // and in the tag.
    if (resource == Resource::Units && MaySendDetails() && tracker.GetValue() < fewest_units)
        tracker.SetValue(fewest_units);
    SendTagOf(tracker, ResourceTag(resource), tracker.GetValue());
}

void TBattleForm::ResourceLabelClick(Resource resource)
{
    wxSlider& tracker = TrackerOf(resource);
    const int value =
        InputBoxInteger("Custom value", RowOf(resource).prompt, tracker.GetValue(), tracker.GetMin(), tracker.GetMax());
    // The slider may have been disabled while the box was open; the number is then dropped.
    if (!tracker.IsEnabled())
        return;
    tracker.SetValue(value);
    TrackerMouseUpAfterChange(resource);
}

void TBattleForm::StartPosRadioGroupClick()
{
    m_own_start_position = StartPosRadioGroup->GetSelection();
    SendTagOf(*StartPosRadioGroup, StartPosTag, StartPosRadioGroup->GetSelection());
}

void TBattleForm::GameEndRadioGroupClick()
{
    SendTagOf(*GameEndRadioGroup, GameEndTag, GameEndRadioGroup->GetSelection());
}

void TBattleForm::SendBattleDetailsToServer()
{
    if (!MaySendDetails())
        return;
    std::vector<wxString> tags = {Tag(StartPosTag, StartPosRadioGroup->GetSelection())};
    if (GameEndRadioGroup->IsShown())
        tags.push_back(Tag(GameEndTag, GameEndRadioGroup->GetSelection()));
    for (const Resource resource : AllResources)
        if (TrackerOf(resource).IsShown())
            tags.push_back(Tag(ResourceTag(resource), TrackerOf(resource).GetValue()));
    SendScriptTags(tags);
}

void TBattleForm::LockedCheckBoxClick()
{
    ShowLockState();
    SendBattleInfoToServer();
}

void TBattleForm::ShowLockState()
{
    const bool locked = LockedCheckBox->GetValue();
    const wxColour colour = locked ? wxColour(200, 0, 0) : wxColour(0, 128, 0);
    LockedCheckBox->SetForegroundColour(colour.ChangeLightness(wxSystemSettings::GetAppearance().IsDark() ? 145 : 100));
    LockImage->SetBitmap(MainForm->MiscImageList.Get(locked ? MiscPictureLocked : MiscPictureUnlocked));
    SetCaption(LockedCheckBox, locked ? "Locked" : "Unlocked");
}

void TBattleForm::SetDefaultButtonClick()
{
    if (Confirm("Do you wish to save current battle settings as default?"))
        TPreferencesForm::SaveDefaultBattlePreferencesToRegistry();
}

void TBattleForm::LoadDefaultButtonClick()
{
    if (IsReplayBattle())
        return;
    {
        // Filling the controls could otherwise send tags one by one. The guard must end with this
        // block, for SendBattleDetailsToServer sends nothing while the flag is off.
        const FlagGuard quiet(BattleDetailsSendEnabled, false);
        TPreferencesForm::LoadDefaultBattlePreferencesFromRegistry();
    }
    SendBattleDetailsToServer();
}

void TBattleForm::HostButtonClick()
{
    if (!MainForm->AreWeLoggedIn())
    {
        MessageDlg("You must first log on to the server!", MessageKind::Warning);
        return;
    }
    if (CurrentMapIndex < 0)
        ChangeMap(0);
    if (!HostBattleForm->IsShown())
        HostBattleForm->ShowModal();
}
