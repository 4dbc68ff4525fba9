/*
 * Keeps the list of engine settings files, lets the player edit it in a dialog, and tells callers
 * which file fits a battle. The two fixed files live only in their text fields, the custom
 * profiles in `m_profiles`, of which the list box is a mere copy that `ShowProfiles` rebuilds
 * after a change. Loading fills both from an INI file, and hiding the dialog writes both back.
 * Renaming or deleting a profile also updates the choice that `BattleForm` holds by name.
 */
#include "moxwell/preferences/orvel_settings_profile_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/windows/crash_report.h"

#include <wx/filedlg.h>

namespace
{
/// Holds the two files that are no custom profile's.
const char* const DefaultSection = "Default";

wxString ProfileFilePath()
{
    return ProgramFile("lobby\\var\\OrvelSettingsProfiles.ini");
}

/// Empty when it is cancelled.
wxString AskForFile(wxWindow* parent, const wxString& preset)
{
    const wxFileName file(preset);
    // The dialog opens in the folder of the present file, with its name filled in, and accepts
    // only a file that exists.
    return wxFileSelector("Open", file.GetPath(), file.GetFullName(), "cfg", "Orvel settings file|*.cfg",
                          wxFD_OPEN | wxFD_FILE_MUST_EXIST, parent);
}

/// Makes a group with a field for a file and its "..." button. The group is the field's parent.
wxTextCtrl* NewFileField(wxWindow* form, const wxString& name, const wxString& title)
{
    wxPanel* group = NewGroupBox(form, name + "GroupBox", title);
    wxTextCtrl* edit = NewEdit(group, name, 45);
    // Captures the pointers by value, because the handler runs long after this function has
    // returned.
    const auto browse = [form, edit]
    {
        // A cancelled dialog gives an empty string, and must not wipe the field.
        if (const wxString file = AskForFile(form, edit->GetValue()); !file.empty())
            SetText(edit, file);
    };
    SetContent(group, Column({Row({Grow(edit), NewButton(group, name + "Button", "...", browse, wxBU_EXACTFIT)}),
                              NewLabel(group, name + "Label", "(leave empty to use the default one )")}));
    return edit;
}
} // namespace

TOrvelSettingsProfileForm::TOrvelSettingsProfileForm() : Form("OrvelSettingsProfileForm", "Orvel settings profiles")
{
    wxStaticText* label = NewLabel(this, "Label1", "Pick a Orvel Settings file to use according to the situation :");
    bePlaying = NewFileField(this, "bePlaying", "Playing profile ");
    beSpectator = NewFileField(this, "beSpectator", "Spectator profile");

    wxPanel* custom = NewGroupBox(this, "CustomGroupBox", "Custom profiles");
    lstCustom = NewListBox(custom, "lstCustom");
    SetContent(custom, Row({Tall(Grow(lstCustom)),
                            Tall(Column({NewButton(custom, "btAdd", "Add", [this] { btAddClick(); }),
                                         NewButton(custom, "btEdit", "Edit", [this] { btEditClick(); }),
                                         NewButton(custom, "btDelete", "Delete", [this] { btDeleteClick(); })}))}));
    btClose = NewButton(this, "btClose", "Close", [this] { Close(); });
    SetContent(this, Column({label, bePlaying->GetParent(), beSpectator->GetParent(), Grow(custom),
                             Row({Spring(), btClose})}));
}

// Without a file, fields and profiles stay as they are. Otherwise the file replaces them all, so
// loading twice doesn't double the list.
void TOrvelSettingsProfileForm::LoadProfileFile()
{
    if (!wxFileExists(ProfileFilePath()))
        return;
    const IniFile file = IniFile::Parse(ReadOwnFile(ProfileFilePath()));
    bePlaying->ChangeValue(file.ReadString(DefaultSection, "Playing"));
    beSpectator->ChangeValue(file.ReadString(DefaultSection, "Spectator"));
    m_profiles.clear();
    for (const wxString& section : file.ReadSections())
    {
        // Compared without regard to case, as in `AskForProfile`, so that a section "default"
        // doesn't turn up as a custom profile.
        if (!section.IsSameAs(DefaultSection, false))
            m_profiles.push_back({section, file.ReadString(section, "File")});
    }
    ShowProfiles();
    // The chosen name may belong to a profile that the file doesn't have; `GetProfileSettingsFile`
    // would throw for it.
    if (!FindProfile(BattleForm->ChosenSettingsProfile))
        BattleForm->ChosenSettingsProfile.clear();
}

// Builds the file from nothing instead of changing the old one. That is how the sections of
// deleted and renamed profiles disappear.
void TOrvelSettingsProfileForm::SaveProfileFile() const
{
    IniFile file;
    file.WriteString(DefaultSection, "Playing", bePlaying->GetValue());
    file.WriteString(DefaultSection, "Spectator", beSpectator->GetValue());
    for (const Profile& profile : m_profiles)
        file.WriteString(profile.name, "File", profile.file);
    SaveOwnFile(ProfileFilePath(), file.Bytes());
}

/// Who only looks, and writes on, names no file.
void TOrvelSettingsProfileForm::FormShow()
{
    btClose->SetFocus();
}

// There is no way to cancel: the buttons have changed `m_profiles` already, and hiding the window
// stores it together with the two fields.
void TOrvelSettingsProfileForm::FormHide()
{
    SaveProfileFile();
}

// `name` counts only when `custom` is set, and its case doesn't matter. The fixed files are read
// straight from the fields, so an edit holds before it is saved.
wxString TOrvelSettingsProfileForm::GetProfileSettingsFile(bool spectator, bool custom, const wxString& name) const
{
    if (!custom)
        return (spectator ? beSpectator : bePlaying)->GetValue();
    if (const Profile* profile = FindProfile(name))
        return profile->file;
    throw MoxwellError("Unknown orvel settings profile name.");
}

wxArrayString TOrvelSettingsProfileForm::GetProfileNames() const
{
    wxArrayString names;
    for (const Profile& profile : m_profiles)
        names.push_back(profile.name);
    return names;
}

void TOrvelSettingsProfileForm::btAddClick()
{
    if (const std::optional<Profile> profile = AskForProfile("Adding profile", {}))
    {
        m_profiles.push_back(*profile);
        ShowProfiles();
    }
}

void TOrvelSettingsProfileForm::btEditClick()
{
    const int row = lstCustom->GetSelection();
    // Without a selection the row is -1. Otherwise it serves as an index into `m_profiles`, which
    // `ShowProfiles` appends in the same order.
    if (row < 0 || row >= std::ssize(m_profiles))
        return;
    const std::optional<Profile> edited = AskForProfile("Editing profile", m_profiles[row]);
    if (!edited)
        return;
    // Has to come before the profile is overwritten, while its old name is still there to compare
    // with.
    if (BattleForm->ChosenSettingsProfile == m_profiles[row].name)
        BattleForm->ChosenSettingsProfile = edited->name;
    m_profiles[row] = *edited;
    ShowProfiles();
    // Filling the list anew has dropped the selection.
    lstCustom->SetSelection(row);
}

void TOrvelSettingsProfileForm::btDeleteClick()
{
    const int row = lstCustom->GetSelection();
    if (row < 0 || row >= std::ssize(m_profiles))
        return;
    // Must precede the erasing, after which `row` means the next profile or none.
    if (BattleForm->ChosenSettingsProfile == m_profiles[row].name)
        BattleForm->ChosenSettingsProfile.clear();
    m_profiles.erase(m_profiles.begin() + row);
    ShowProfiles();
}

// The pointer leads into `m_profiles`, so it holds only until that vector is changed. Null when
// there is no such profile.
const TOrvelSettingsProfileForm::Profile* TOrvelSettingsProfileForm::FindProfile(const wxString& name) const
{
    const auto found =
        std::ranges::find_if(m_profiles, [&](const Profile& profile) { return profile.name.IsSameAs(name, false); });
    return found == m_profiles.end() ? nullptr : &*found;
}

std::optional<TOrvelSettingsProfileForm::Profile> TOrvelSettingsProfileForm::AskForProfile(const wxString& title,
                                                                                           const Profile& old)
{
    wxString name = old.name;
    if (!InputQuery(title, "Profile name :", name))
        return std::nullopt;
    // The name is that of a section, and has to come back from the file as it went in.
    name.Trim().Trim(false);
    // Square brackets mark a section's name in the file: "Rush [2v2]" becomes "Rush (2v2)".
    name.Replace("[", "(");
    name.Replace("]", ")");
    // Such a profile would share its section with the two fixed files.
    if (name.IsSameAs(DefaultSection, false))
    {
        ShowMessage("Reserved profile name.");
        return std::nullopt;
    }
    // A profile may keep its own name or change only its case: "Rush" can become "rush", though
    // `FindProfile` finds it. When adding, the old name is empty, so any match is a duplicate.
    if (FindProfile(name) && !name.IsSameAs(old.name, false))
    {
        ShowMessage("There is a profile of that name already.");
        return std::nullopt;
    }
    // An empty name skips the file dialog, and ends like a cancelled one: with nothing.
    const wxString file = name.empty() ? wxString() : AskForFile(this, old.file);
    return file.empty() ? std::nullopt : std::optional(Profile{name, file});
}

void TOrvelSettingsProfileForm::ShowProfiles()
{
    lstCustom->Clear();
    for (const Profile& profile : m_profiles)
        lstCustom->Append(profile.name + " => " + profile.file);
}
