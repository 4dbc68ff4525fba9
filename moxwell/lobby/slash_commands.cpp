// The commands that the player types behind a "/" or a ".".

#include "moxwell/app/version.h"
#include "moxwell/battle/battle_state.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/logon/agreement_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/on_main.h"
#include "moxwell/misc/revision.h"
#include "moxwell/misc/system.h"
#include "moxwell/misc/text.h"
#include "moxwell/news/lobby_update_thread.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/windows/crash_report.h"
#include "moxwell/windows/help_form.h"
#include "moxwell/windows/ignore_list_form.h"

#include <algorithm>
#include <map>
#include <utility>

namespace
{
const wxString one_argument = "Denied: This command requires exactly 1 argument!";
const wxString missing_arguments = "Denied: Missing arguments!";
const wxString not_enough_arguments = "Error: Not enough arguments specified!";
const wxString too_many_arguments = "Error: Too many arguments!";
const wxString case_note = " (Note: all names are case-sensitive)";

/// Ends a command; the reason goes to the main log.
struct Refusal
{
    wxString reason;
};

void Demand(bool condition, const wxString& reason)
{
    if (!condition)
        throw Refusal{reason};
}

/// The first argument, without the "#" that it must have.
wxString Channel(const Line& line)
{
    Demand(line.Word(1).StartsWith("#"), "Error: Bad syntax!");
    return line.Word(1).Mid(1);
}

/// Whether the first argument names a user. Warns when it doesn't.
bool NamesUser(const Line& line, const wxString& trouble)
{
    if (AllClients.Find(line.Word(1)))
        return true;
    MessageDlg("Invalid " + line.Word(0) + " command. " + trouble + case_note, MessageKind::Warning);
    return false;
}

void Send(const wxString& command, const wxString& params)
{
    MainForm->TryToSendCommand(command, params);
}

void SendWithOptional(const wxString& command, const wxString& params)
{
    MainForm->TryToSendCommand(command, params.empty() ? std::nullopt : std::optional(params));
}

void Inform(const wxString& text)
{
    MainForm->AddMainLog(text, Colors.Info);
}

// The program and its connection

void Quit(const Line& line)
{
    if (line.Count() == 1)
    {
        MainForm->Close();
        return;
    }
    // The server needs a moment to pass the reason on.
    constexpr int milliseconds_for_farewell = 1000;
    static wxTimer farewell;
    Send("EXIT", line.Sentence(1));
    if (farewell.IsRunning())
        return;
    farewell.Bind(wxEVT_TIMER, [](wxTimerEvent&) { MainForm->Close(); });
    farewell.StartOnce(milliseconds_for_farewell);
}

void Uptime(const Line&)
{
    Demand(MainForm->ConnectionState == TConnectionState::Connected,
           "You must be connected and logged on the server for this command to take effect!");
    MainForm->TryToSendCommand("UPTIME");
}

void Ping(const Line& line)
{
    Demand(line.Count() == 1, too_many_arguments);
    const int id = MainForm->TryToSendCommand("PING", WithMessageId);
    MainForm->PingList.push_back({TMainForm::Clock::now(), id});
    Inform("Pinging server ...");
}

void Hook(const Line& line)
{
    Demand(line.Count() <= 2, too_many_arguments);
    SendWithOptional("HOOK", line.Word(1));
}

void Rename(const Line& line)
{
    Demand(line.Count() == 2, one_argument);
    Inform("Requesting account rename from the server ...");
    Send("RENAMEACCOUNT", line.Word(1));
}

void Password(const Line& line)
{
    Demand(line.Count() == 3, "Denied: This command requires exactly 2 arguments (old and new passwords)!");
    Demand(VerifyName(line.Word(2)), "Invalid password! Make sure your password consists only of legal characters.");
    Inform("Trying to change password ...");
    const wxString old_hash = GetMD5Hash(line.Word(1));
    const wxString new_hash = GetMD5Hash(line.Word(2));
    Send("CHANGEPASSWORD", old_hash + " " + new_hash);
    // The answer is meant for people only. But the server has accepted the remembered password before.
    if (MainForm->AreWeLoggedIn() && TMainForm::IsAtAccountsServer() && CurrentPreferences.Password == old_hash)
        PreferencesForm->ChangeLogin(&TLogin::Password, new_hash);
}

// Channels

/// By server and channel, for those that a login joins by itself: after a cut line they need no other key than before.
std::map<std::pair<wxString, wxString>, wxString> channel_keys;

void Join(const Line& line)
{
    Demand(MainForm->AreWeLoggedIn(), "Must be connected and logged on a server to join channel!");
    Demand(line.Word(1).StartsWith("#"),
           "Cannot join - bad or no argument (don't forget to put \"#\" in front of a channel's name!)");
    const wxString channel = line.Word(1).Mid(1);
    wxString key = line.Sentence(2);
    const wxString server = MainForm->Connection->Host() + ":" + MainForm->Connection->Port();
    wxString& last_key = channel_keys[{server, channel}];
    if (!key.empty())
        last_key = key;
    if (MainForm->LoginInProgress)
    {
        key = last_key;
        LoginChannels.insert(channel);
    }
    else
    {
        LoginChannels.erase(channel);
    }
    Send("JOIN", channel + (key.empty() ? "" : " " + key));
}

void JoinFromBattleRoom(const Line& line)
{
    Join(line);
    WantedChannel.Make(*MainForm);
}

void Part(const Line& line)
{
    if (line.Count() > 1)
        MessageDlg("Invalid command - 'PART' requires no arguments", MessageKind::Information);
    else
        PostToMain([index = MainForm->ActiveTabIndex()] { MainForm->OnCloseTabMessage(index); });
}

void Channels(const Line&)
{
    Demand(MainForm->AreWeLoggedIn(), "Must be connected and logged on a server to send command!");
    Inform("Requesting channel list from server ...");
    MainForm->TryToSendCommand("CHANNELS");
}

void Me(const Line& line)
{
    if (const TMyTabSheet& tab = MainForm->ActiveTab(); tab.IsChannel())
        Send("SAYEX", tab.ChannelName() + " " + line.Sentence(1));
}

void SendChannelText(const wxString& command, const Line& line)
{
    Demand(line.Count() > 2, not_enough_arguments);
    Send(command, Channel(line) + " " + line.Sentence(2));
}

void Mute(const Line& line)
{
    Demand(line.Count() > 2, missing_arguments);
    const auto is_ip = [&line](int index) { return AsciiUpper(line.Word(index)) == "IP"; };
    const std::optional<int> duration = line.Count() == 3 || is_ip(3) ? 0 : line.TryInteger(3);
    Demand(duration.has_value(), "Error in MUTE command: Duration must be an integer!");
    Send("MUTE", Channel(line) << ' ' << line.Word(2) << ' ' << *duration << (is_ip(3) || is_ip(4) ? " ip" : ""));
}

void Unmute(const Line& line)
{
    Demand(line.Count() == 3, missing_arguments);
    Send("UNMUTE", Channel(line) + " " + line.Word(2));
}

void MuteList(const Line& line)
{
    Demand(line.Count() == 2, missing_arguments);
    Send("MUTELIST", Channel(line));
}

// Users

void Message(const Line& line)
{
    Demand(line.Count() > 2, "Error: Too few arguments!");
    Demand(AllClients.Find(line.Word(1)) != nullptr, "User <" + line.Word(1) + "> not found!");
    Send("SAYPRIVATE", line.Sentence(1));
}

void Ring(const Line& line)
{
    Demand(line.Count() == 2, "RING command requires exactly 1 parameter!");
    if (!NamesUser(line, "User does not exist!"))
        return;
    Send("RING", line.Word(1));
    Inform("Ringing " + line.Word(1) + " ...");
}

void KickFromServer(const Line& line)
{
    Demand(line.Count() > 1, one_argument);
    if (NamesUser(line, "User does not exist!"))
        Send("KICKUSER", line.Sentence(1));
}

void KickFromBattle(const Line& line)
{
    Demand(BattleState != RoomState::NoBattle && CurrentBattle, "Denied: Battle is not active!");
    Demand(line.Count() == 2, one_argument);
    Demand(BattleState == RoomState::Hosting, "Denied: Only host can kick players from battle!");
    Demand(CurrentBattle->GetClient(line.Word(1)) != nullptr,
           "Denied: Player " + line.Word(1) + " not found in this battle." + case_note);
    Send("KICKFROMBATTLE", line.Word(1));
}

void AskForAddress(const Line& line)
{
    Demand(line.Count() > 1, missing_arguments);
    if (NamesUser(line, "User is not online!"))
        Send("GETIP", line.Word(1));
}

void FindAddress(const Line& line)
{
    Demand(line.Count() > 1, missing_arguments);
    Send("FINDIP", line.Word(1));
}

void SendOneArgument(const wxString& command, const Line& line)
{
    Demand(line.Count() == 2, one_argument);
    Send(command, line.Word(1));
}

void Ignore(const Line& line)
{
    if (line.Count() > 1)
    {
        const wxString name = line.Sentence(1);
        if (!AllClients.Find(name) &&
            !Confirm("User <" + name + "> is not online, do you wish to add him to ignore list anyway?"))
            return;
        IgnoreListForm->AddToIgnoreList(name);
    }
    ShowModalOnce(*IgnoreListForm);
}

// For testers

void ForceUpdate(bool beta)
{
    StartThread<TLobbyUpdateThread>(beta, /*quiet*/ false, /*delay*/ 0, /*force*/ true);
}

void TestUdp(const Line&)
{
    constexpr int port = 5000;
    int local_port = port;
    try
    {
        SendUDPStr("192.168.1.1", port, local_port, "PING");
    }
    catch (const std::runtime_error&)
    {
        throw Refusal{"Error: Unable to send UDP packet. Ignoring ..."};
    }
}

void TestHash(const Line& line)
{
    Demand(line.Count() > 1, not_enough_arguments);
    Inform(GetMD5Hash(line.Sentence(1)));
}

void TestFlood(const Line&)
{
    constexpr int lines = 501;
    for (int sent = 0; sent < lines; ++sent)
        MainForm->TryToSendCommand("bla bla bla bla bla bla bla bla bla bla bla bla");
}

/// Where a command has been typed.
enum class Origin
{
    Anywhere,
    ChatTab,
    BattleRoom,
};

struct Command
{
    const char* word;
    void (*run)(const Line& line);
    Origin origin = Origin::Anywhere;
};

const Command commands[] = {
    {"CONNECT", [](const Line&) { MainForm->TryToConnect(); }},
    {"QUIT", Quit},
    {"EXIT", [](const Line&) { MainForm->Close(); }},
    {"HELP", [](const Line&) { ShowModalOnce(*HelpForm); }},
    {"VERSION", [](const Line&) { Inform("Moxwell version : " + MoxwellVersion << " rev " << GetLobbyRevision()); }},
    {"UPTIME", Uptime},
    {"PING", Ping},
    {"HOOK", Hook},
    {"RENAME", Rename},
    {"PASSWORD", Password},

    {"JOIN", Join, Origin::ChatTab},
    {"JOIN", JoinFromBattleRoom, Origin::BattleRoom},
    {"J", Join, Origin::ChatTab},
    {"J", JoinFromBattleRoom, Origin::BattleRoom},
    {"PART", Part},
    {"P", Part},
    {"CHANNELS", Channels},
    {"LIST", Channels},
    {"ME", Me, Origin::ChatTab},
    {"ME", [](const Line& line) { Send("SAYBATTLEEX", line.Sentence(1)); }, Origin::BattleRoom},
    {"TOPIC", [](const Line& line) { SendChannelText("CHANNELTOPIC", line); }, Origin::ChatTab},
    {"CHANMSG", [](const Line& line) { SendChannelText("CHANNELMESSAGE", line); }},
    {"MUTE", Mute},
    {"UNMUTE", Unmute},
    {"MUTELIST", MuteList},

    {"MSG", Message},
    {"RING", Ring},
    {"KICK", KickFromServer, Origin::ChatTab},
    {"KICK", KickFromBattle, Origin::BattleRoom},
    {"INGAME", [](const Line& line) { SendWithOptional("GETINGAMETIME", line.Sentence(1)); }},
    {"IP", AskForAddress},
    {"FINDIP", FindAddress},
    {"LASTLOGIN", [](const Line& line) { SendOneArgument("GETLASTLOGINTIME", line); }},
    {"LASTIP", [](const Line& line) { SendOneArgument("GETLASTIP", line); }},
    {"IGNORE", Ignore},

    {"FORCEUPDATE", [](const Line&) { ForceUpdate(false); }},
    {"FORCEBETAUPDATE", [](const Line&) { ForceUpdate(true); }},
    {"LOCALIP", [](const Line&)
     { MainForm->AddMainLog("Local IP address: " + MainForm->Connection->GetLocalIP(), Colors.Error); }},
    {"TESTNOTIFY", [](const Line&) { Notify("Test", "This is only a test."); }},
    {"TESTUDP", TestUdp},
    {"TESTMD5", TestHash},
    {"TESTCRASH", [](const Line&) { throw MoxwellError("This is only a test of the crash report."); }},
    {"TESTFLOOD", TestFlood},
    {"TESTAGREEMENT", [](const Line&) { ShowModalOnce(*AgreementForm); }},
};
} // namespace

void TMainForm::ProcessCommand(const wxString& text, bool from_battle_room)
{
    if (text.empty() || ScriptHandleCommand(text))
        return;
    const Line line(text);
    const Origin here = from_battle_room ? Origin::BattleRoom : Origin::ChatTab;
    const auto command = std::ranges::find_if(
        commands, [&](const Command& row)
        { return line.Word(0) == row.word && (row.origin == Origin::Anywhere || row.origin == here); });
    try
    {
        Demand(command != std::end(commands), "Unknown command!");
        command->run(line);
    }
    catch (const Refusal& refusal)
    {
        AddMainLog(refusal.reason, Colors.Error);
    }
}
