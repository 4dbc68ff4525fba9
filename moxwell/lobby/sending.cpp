// The one way of a line to the server, and the two lines with which a connection begins.

#include "common/lobby_commands.h"
#include "moxwell/app/version.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/line.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/lobby/records.h"
#include "moxwell/lobby/sent_pings.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"

#include <climits>
#include <map>

namespace
{
constexpr int message_id_count = 65535;
/// Such a server knows no accounts.
constexpr int lan_server_mode = 1;

wxString OrAsterisk(const wxString& field)
{
    return field.empty() ? "*" : field;
}

/// Empty while the player has none.
wxString UserIdText()
{
    const auto id = static_cast<uint32_t>(GetLobbyUserID());
    return id == 0 ? wxString() : wxString::Format("%X", id);
}

/// The words of a line that are a password or a key.
struct SecretWords
{
    int first;
    int last;
};

constexpr int end_of_line = INT_MAX;

const std::map<wxString, SecretWords> secret_words = {
    {"LOGIN", {2, 2}},          {"REGISTER", {2, end_of_line}},   {"CHANGEPASSWORD", {1, end_of_line}},
    {"JOIN", {2, end_of_line}}, {"JOINBATTLE", {2, end_of_line}}, {"OPENBATTLE", {3, 3}},
};

wxString WithoutSecrets(const wxString& text)
{
    const Line line(text);
    const auto secret = secret_words.find(line.Word(0));
    // Typed or sent by a script with other blanks, the password may stand anywhere.
    if (secret == secret_words.end() || text.Contains("  ") || (line.Word(1) + line.Word(2)).Contains("\t"))
        return LineForLog(text);
    wxString shown = line.Word(0);
    for (int index = 1; index < line.Count(); ++index)
    {
        const bool is_secret = index >= secret->second.first && index <= secret->second.last;
        shown << ' ' << (is_secret ? "*" : line.Word(index));
    }
    return shown;
}

void Echo(const wxString& line)
{
    const wxString user_id = UserIdText();
    const bool shows_user_id = line.Contains("USERID ") || (!user_id.empty() && line.Contains(user_id));
    if (!shows_user_id || (MyClient && MyClient->GetAccess()))
        MainForm->AddMainLog("Client: \"" + WithoutSecrets(line) + "\"", Colors.Data);
}

void SendLine(int message_id, const wxString& command, const std::optional<wxString>& params)
{
    if (MainForm->ConnectionState != TConnectionState::Connected)
        return MainForm->AddMainLog("Error: Must be connected to send data!", Colors.Error);

    const wxString prefix = message_id == Line::no_message_id ? wxString() : wxString::Format("#%d ", message_id);
    const wxString word = AsciiUpper(command);
    wxString line = ScriptHandleOut(prefix + word + (params ? " " + *params : ""));
    // Whatever follows would be a command of its own.
    line = line.substr(0, line.find_first_of("\r\n"));
    if (line.empty())
        return;

    if (!MainForm->Connection->Send(line + "\r\n"))
        return MainForm->AddMainLog("Error: cannot send data: \"" + LineForLog(line) + "\"", Colors.Error);
    MainForm->SentTotal += line.length();
    MainForm->LastSendTick = TMainForm::Clock::now();
    if (word == "PING")
        SentPings.Add(message_id);
    if (MainForm->DebugMode && !(MainForm->FilterPingPong && word == "PING"))
        Echo(line);
}
} // namespace

void TMainForm::TryToSendCommand(const wxString& command, const std::optional<wxString>& params)
{
    SendLine(Line::no_message_id, command, params);
}

int TMainForm::TryToSendCommand(const wxString& command, TWithMessageId, const std::optional<wxString>& params)
{
    const int id = LastMessageId = (LastMessageId + 1) % message_id_count;
    SendLine(id, command, params);
    return id;
}

void TMainForm::ChangeMyStatus(const BitField& field, bool value)
{
    if (!MyClient || field.Read(MyClient->Status) == static_cast<int>(value))
        return;
    MyClient->SetStatus(field.With(MyClient->Status, value));
    UpdateClientsListBox();
    SendOwnChange("MYSTATUS", std::to_string(MyClient->Status));
}

void TMainForm::TryToLogin(const wxString& user_name, const wxString& password)
{
    CallScriptHook(ScriptHook::OnLogin);
    AgreementText.clear();

    const bool needs_password = ServerMode != lan_server_mode || LoginWithPasswordOnLan;
    wxString params;
    params << user_name << ' ' << (needs_password ? OrAsterisk(password) : "*") << ' ' << CPU << ' '
           << OrAsterisk(Connection->GetLocalIP()) << ' ' << MoxwellTitle;
    if (const wxString user_id = UserIdText(); !user_id.empty())
        params << '\t' << user_id;
    TryToSendCommand("LOGIN", params);
}

void TMainForm::TryToRegister(const wxString& user_name, const wxString& password)
{
    TryToSendCommand("REGISTER", user_name + " " + OrAsterisk(password));
}
