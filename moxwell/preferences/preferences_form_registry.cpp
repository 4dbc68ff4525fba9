#include "moxwell/forms/boxes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/sites.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/preferences/record_keys.h"
#include "moxwell/preferences/stored_place.h"
#include "moxwell/preferences/window_keys.h"

namespace
{
/// Read from the registry, or accepted by its server since.
TLogin proven_login;
std::optional<TLogin> refused_login;

struct ServerOverride
{
    TLogin stored;
    TLogin for_this_run;

    /// But an account that the player has chosen since belongs to the server of this run, and is stored with it. A
    /// mistyped password chooses none.
    bool IsUsedBy(const TPreferences& record) const
    {
        return record.IsSameAccount(for_this_run) &&
               (record.Password == for_this_run.Password || !record.RememberPasswords || refused_login == record);
    }
};

std::optional<ServerOverride> server_override;

TPreferences RecordToStore()
{
    TPreferences record = CurrentPreferences;
    if (server_override && server_override->IsUsedBy(record))
        static_cast<TLogin&>(record) = server_override->stored;
    else if (refused_login == record)
        // Perhaps for another reason than its password, which stays when it has been good before.
        record.Password = record.IsSameAccount(proven_login) ? proven_login.Password : wxString();
    return record;
}
} // namespace

void TPreferencesForm::ReadPreferencesRecordFromRegistry(TPreferences& record)
{
    if (record.BelongsTo(DefaultPreferences.ServerIP, DefaultPreferences.ServerPort))
    {
        const HostAndPort official = FindEndpoint(Endpoints::OfficialServer);
        record.ServerIP = official.host;
        record.ServerPort = wxString() << official.port;
    }
    ReadRecordKeys(record);
}

void TPreferencesForm::ReadPreferencesFromRegistry()
{
    std::ranges::for_each(WindowKeys(), &StoredKey::Read);
    ApplyWindowPlaces();
    TeamColorTable = DefaultTeamColors;
    TeamColorsKey().Read();
    ReadPreferencesRecordFromRegistry(CurrentPreferences);
    proven_login = CurrentPreferences;
}

void TPreferencesForm::ApplyPostInitializationPreferences()
{
    StoredPlace::Of(*MainForm).ApplyState();
}

void TPreferencesForm::WritePreferencesToRegistry()
{
    if (std::ranges::all_of(WindowKeys(), &StoredKey::Write) && TeamColorsKey().Write())
        WriteRecordKeys(RecordToStore());
}

void TPreferencesForm::WriteRecordToRegistry()
{
    if (SavePreferencesOnExit)
        WriteRecordKeys(RecordToStore());
}

void TPreferencesForm::LoadDefaultBattlePreferencesFromRegistry()
{
    BattleDefaultsKey().Read();
}

void TPreferencesForm::SaveDefaultBattlePreferencesToRegistry()
{
    if (!BattleDefaultsKey().WriteAll())
        MessageDlg("Unable to write preferences to windows registry!", MessageKind::Error);
}

void TPreferencesForm::OverrideServer(const wxString& host, const wxString& port)
{
    const TLogin stored = CurrentPreferences;
    CurrentPreferences.ServerIP = host.Left(MaxShortText);
    CurrentPreferences.ServerPort = port;
    if (!stored.BelongsTo(CurrentPreferences.ServerIP, port))
        server_override = {.stored = stored, .for_this_run = CurrentPreferences};
}

void TPreferencesForm::NoteLogin(const TLogin& login, bool is_accepted)
{
    if (is_accepted)
        proven_login = login;
    refused_login = is_accepted ? std::nullopt : std::optional(login);
    WriteRecordToRegistry();
}

bool TPreferencesForm::CanLogInUnasked()
{
    return !CurrentPreferences.Username.empty() && !CurrentPreferences.Password.empty() &&
           refused_login != CurrentPreferences;
}

void TPreferencesForm::ChangeLogin(wxString TLogin::*field, const wxString& value)
{
    if (server_override && server_override->IsUsedBy(CurrentPreferences))
        server_override->for_this_run.*field = value;
    CurrentPreferences.*field = value;
    FollowAccount();
}

void TPreferencesForm::ResetRegistryButtonClick()
{
    if (!ConfirmUnasked("This will remove all Moxwell data from registry. Do you wish to continue?"))
        return;
    RemoveRegistryKey(RegistryRoot::CurrentUser, MoxwellKey);
    SavePreferencesOnExit = false;
}
