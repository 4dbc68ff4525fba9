/*
 * Fills a choice with the names of the stored presets and asks the three questions about them. The
 * names are read from the settings at each refill and each question, so they show what is stored
 * at that moment. The questions return a name or nothing and change no preset themselves; acting
 * on the answer is left to the caller.
 */
#include "battleroom/preset_choice.h"

#include "controls/message_box.h"
#include "settings/settings.h"
#include "ui/ui.h"

namespace
{
std::optional<wxString> AskForStoredPreset(const wxString& caption, const wxString& shown)
{
    // The index that comes back counts in this copy, so the list shown and the list read
    // afterwards are the same.
    const wxArrayString names = settings().GetPresetList();
    const int index = GetSingleChoiceIndex(_("Pick an existing option set from the list"), caption, names,
                                           names.Index(shown), nullptr);
    // An empty list can be answered with OK, too.
    if (index < 0 || index >= static_cast<int>(names.size()))
        return std::nullopt;
    return names[index];
}
} // namespace

PresetChoice::PresetChoice(wxWindow* parent, wxWindowID id, const wxString& game) : DrawnChoice(parent, id)
{
    const wxString name = settings().GetModDefaultPresetName(game);
    // A default name that is not among the stored presets leaves nothing selected here, and is
    // then appended as an entry of its own.
    Refill(name);
    // The control shows only what it holds.
    if (!name.empty() && GetSelection() == wxNOT_FOUND)
        SetSelection(Append(name));
}

void PresetChoice::Refill(const wxString& current)
{
    // The entries must be in place before `FindString` looks among them. A name that isn't there
    // gives `wxNOT_FOUND`, which selects nothing.
    SetEntries(settings().GetPresetList());
    SetSelection(FindString(current));
}

std::optional<wxString> AskForNewPresetName(Ui& ui)
{
    wxString name;
    if (!ui.AskText(_("Enter preset name"),
                    _("Enter a name to save the current set of options\nIf a preset with the same name already exist, "
                      "it will be overwritten"),
                    name))
        return std::nullopt;
    if (!name.empty())
        return name;
    ShowMessageBox(OWNER_LOBBY, _("Cannot save an options set without a name."), _("error"), wxOK | wxICON_EXCLAMATION);
    return std::nullopt;
}

std::optional<wxString> AskForPresetToDelete(const wxString& shown)
{
    return AskForStoredPreset(_("Set delete preset"), shown);
}

std::optional<wxString> AskForDefaultPreset(const wxString& shown)
{
    return AskForStoredPreset(_("Set mod default preset"), shown);
}
