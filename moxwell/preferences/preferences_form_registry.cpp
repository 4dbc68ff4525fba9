#include "moxwell/forms/boxes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/sites.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/preferences/record_keys.h"
#include "moxwell/preferences/stored_place.h"
#include "moxwell/preferences/window_keys.h"

#include <algorithm>

namespace
{
/// One for each account: read from the registry, or accepted by its server since.
std::vector<TLogin> proven_logins;
std::optional<TLogin> refused_login;

struct ServerOverride
{
    TLogin stored;
    /// The same name at the other server, whatever password it has there. With another name the player has chosen an
    /// account of that server, which is stored as any other.
    TLogin for_this_run;
};

std::optional<ServerOverride> server_override;

auto IsSameAccountAs(const TLogin& login)
{
    return [&login](const TLogin& other) { return other.IsSameAccount(login); };
}

void NoteProven(const TLogin& login)
{
    std::erase_if(proven_logins, IsSameAccountAs(login));
    proven_logins.push_back(login);
}

/// With the password that has been good before, if any.
TLogin AsProven(TLogin login)
{
    const auto proven = std::ranges::find_if(proven_logins, IsSameAccountAs(login));
    login.Password = proven == proven_logins.end() ? wxString() : proven->Password;
    return login;
}

TPreferences RecordToStore()
{
    TPreferences record = CurrentPreferences;
    TLogin& login = record;
    if (server_override && login.IsSameAccount(server_override->for_this_run))
        login = AsProven(server_override->stored);
    else if (refused_login == login) // perhaps for another reason than its password
        login = AsProven(login);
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
    NoteProven(CurrentPreferences);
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
        NoteProven(login);
    refused_login = is_accepted ? std::nullopt : std::optional(login);
    WriteRecordToRegistry();
}

bool TPreferencesForm::CanLogInUnasked()
{
    return !CurrentPreferences.Username.empty() && !CurrentPreferences.Password.empty() &&
           refused_login != CurrentPreferences;
}

bool TPreferencesForm::HasAccountAt(const wxString& host, const wxString& port) const
{
    const auto is_own = [](const TServerListItem& server)
    { return CurrentPreferences.BelongsTo(server.Address, server.Port); };
    const auto is_asked_for = [&](const TServerListItem& server)
    { return server.Address.IsSameAs(host, false) && server.Port == port; };
    return CurrentPreferences.BelongsTo(host, port) ||
           (std::ranges::any_of(ServerList, is_own) && std::ranges::any_of(ServerList, is_asked_for));
}

void TPreferencesForm::ChangeLogin(wxString TLogin::*field, const wxString& value)
{
    if (server_override)
        for (TLogin* login : {&server_override->stored, &server_override->for_this_run})
            if (login->IsSameAccount(CurrentPreferences))
                login->*field = value;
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
