#pragma once

#include "moxwell/forms/form.h"

#include <optional>
#include <vector>

/// Names the files from which the engine takes its settings: one for playing, one for spectating, and the player's own
/// profiles.
class TOrvelSettingsProfileForm : public Form<wxDialog>
{
public:
    TOrvelSettingsProfileForm();

    void LoadProfileFile();
    void SaveProfileFile() const;

    /// Empty for the engine's own file. Throws for a custom profile that doesn't exist.
    wxString GetProfileSettingsFile(bool spectator, bool custom, const wxString& name) const;
    /// Those of the custom profiles, in their order.
    wxArrayString GetProfileNames() const;

    void btAddClick();
    void btEditClick();
    void btDeleteClick();

    wxTextCtrl* bePlaying = nullptr;
    wxTextCtrl* beSpectator = nullptr;
    wxListBox* lstCustom = nullptr;
    wxButton* btClose = nullptr;

private:
    struct Profile
    {
        wxString name;
        wxString file;
    };

    void FormShow() override;
    void FormHide() override;
    const Profile* FindProfile(const wxString& name) const;
    std::optional<Profile> AskForProfile(const wxString& title, const Profile& old);
    void ShowProfiles();

    std::vector<Profile> m_profiles;
};

inline TOrvelSettingsProfileForm* OrvelSettingsProfileForm = nullptr;
