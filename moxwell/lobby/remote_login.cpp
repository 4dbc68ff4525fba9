// The server's lines from its greeting to the end of the login, and those that concern the connection itself.

#include "moxwell/app/version.h"
#include "moxwell/battle/battle_state.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/downloads/http_get_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/hosting/host_request.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/remote_commands.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/lobby/sent_pings.h"
#include "moxwell/logon/agreement_form.h"
#include "moxwell/logon/login_progress_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"
#include "moxwell/misc/text.h"
#include "moxwell/news/lobby_update_thread.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/windows/perform_form.h"

#include <algorithm>

namespace
{
constexpr int milliseconds_before_update_check = 5000;
constexpr size_t longest_redirect_address = 255;
/// Among the options of an offered file.
constexpr int disconnect_when_refused = 4;

/// Shows a box, during which the connection may end and another begin. False when that has happened.
template <typename Box>
bool StaysConnectedDuring(Box box)
{
    const int serial = MainForm->Connection->Serial();
    box();
    return MainForm->Connection->Serial() == serial;
}

void RejectServer(const wxString& reason)
{
    MainForm->AddMainLog(reason, Colors.Info);
    MainForm->AddMainLog("Requesting update from server ...", Colors.Info);
    StartThread<TLobbyUpdateThread>(/*beta*/ false, /*quiet*/ true, milliseconds_before_update_check, /*force*/ false);
}

void RequestEngineUpdate(const wxString& wanted_version)
{
    MainForm->AddMainLog("Server says our Orvel version (" + TMainForm::OrvelVersion +
                             ") is outdated (server only supports " + wanted_version + ")",
                         Colors.Info);
    MainForm->AddMainLog("Requesting update from server ...", Colors.Info);
    MainForm->TryToSendCommand("REQUESTUPDATEFILE", "Orvel " + TMainForm::OrvelVersion);
}

/// Those whose tabs are left from the last connection.
void RejoinChannels()
{
    std::vector<wxString> channels;
    for (const TMyTabSheet* tab : MainForm->Tabs())
        if (tab->IsChannel() && tab->Caption.Lower() != "#main" && PerformForm->FindJoin(tab->Caption) < 0)
            channels.push_back(tab->Caption);
    for (const wxString& channel : channels)
        MainForm->ProcessCommand("JOIN " + channel, false);
}
} // namespace

bool TMainForm::CheckServerVersion(const wxString& version)
{
    return version == "0.35";
}

void Remote::OnZarnServer(const Line& line)
{
    const bool is_strict = !MainForm->IgnoreServerVersion;
    if (line.Count() != 5 && !is_strict)
        MainForm->AddMainLog("Parsing ZARNSERVER command failed !", Colors.Error);
    if (line.Count() != 5 || (is_strict && !TMainForm::CheckServerVersion(line.Word(1))))
        return RejectServer("Server version (" + (line.Count() > 1 ? line.Word(1) : wxString("[unknown]")) +
                            ") is not supported with this client!");
    if (is_strict && line.Word(2) != "*" && line.Word(2) != TMainForm::OrvelVersion)
        return RequestEngineUpdate(line.Word(2));

    const std::optional<int> udp_port = line.TryInteger(3);
    const std::optional<int> mode = line.TryInteger(4);
    MainForm->ServerUdpPort = udp_port.value_or(0);
    MainForm->ServerMode = mode.value_or(0);
    if (!udp_port || !mode)
        return RejectServer("This server version is not supported with this client!");

    if (const std::optional<TAccount>& account = MainForm->Registering)
        MainForm->TryToRegister(account->Username, account->Password);
    else
        MainForm->LogIn();
}

void Remote::OnRedirect(const Line& line)
{
    Require(line.Count() == 2, 0);
    if (MainForm->IgnoreRedirects)
        return;
    MainForm->AddMainLog("Server is redirecting us to: " + line.Word(1), Colors.Info);
    CurrentPreferences.RedirectAddress = line.Word(1).Left(longest_redirect_address);
    // At once: many servers end the connection right behind this line, and that would end a registration.
    MainForm->OnForceReconnectMessage();
}

void Remote::OnAgreement(const Line& line)
{
    MainForm->AgreementText.push_back(line.Sentence(1));
}

void Remote::OnAgreementEnd(const Line&)
{
    AgreementForm->SetAgreement(JoinStringList(MainForm->AgreementText, "\r\n"));
    ShowModalOnce(*AgreementForm);
}

void Remote::OnDenied(const Line& line)
{
    const wxString reason = line.Count() > 1 ? line.Sentence(1) : "Unknown reason";
    MainForm->OnLoginAnswered(/*accepted*/ false);
    const bool is_connected =
        StaysConnectedDuring([&] { MessageDlgAndWait("Error logging to server: " + reason, MessageKind::Warning); });
    MainForm->AddMainLog("Login failed: " + reason, Colors.Error);
    if (is_connected)
        MainForm->TryToDisconnect();
}

void Remote::OnAccepted(const Line& line)
{
    MainForm->ShowConnectionPicture(TConnectionState::Connected);
    MainForm->AddMainLog("Login successful!", Colors.Info);
    MainForm->SetTitle(MoxwellTitle + " - " + line.Word(1));
    MainForm->LoggedIn = MainForm->LoginInProgress = true;
    if (line.Count() > 1)
        MainForm->MyUsername = line.Word(1);
    MainForm->OnLoginAnswered(/*accepted*/ true);
    if (!CurrentPreferences.DisableAllSounds)
        PlayResSound("connect");
    if (CurrentPreferences.JoinMainChannel)
        MainForm->ProcessCommand("JOIN #main", false);
    PerformForm->PerformCommands();

    // One of those commands may have waited for a dialog.
    if (!MainForm->LoginInProgress)
        return;
    CenterFormOverAnotherForm(LoginProgressForm, MainForm);
    LoginProgressForm->ShowWithoutActivating();
}

void Remote::OnMotd(const Line& line)
{
    MainForm->AddMainLog(line.Count() > 1 ? "- " + line.Sentence(1) : "-", Colors.MOTD);
    ShowLoginStep("ACCEPTED", "Receiving MOTD ...");
}

void Remote::OnLoginInfoEnd(const Line&)
{
    LoginProgressForm->UpdateCaption("Joining channels ...");
    RejoinChannels();
    MainForm->LoginInProgress = false;
    // The game outlives a cut line, and the server has forgotten it.
    MainForm->ChangeMyStatus(StatusBits::InGame, InGame);
    MainForm->ResortClientsLists();
    MainForm->UpdateClientsListBox();
    MainForm->RefreshBattleList();
    MainForm->CheckNewVersion();
    if (MainForm->IsNewsExpanded())
        MainForm->ArrangeNews(false);
    CallScriptHook(ScriptHook::OnLoggedIn);
    LoginProgressForm->Hide();
}

void Remote::OnRegistrationAccepted(const Line&)
{
    MainForm->AddMainLog("Registration successful!", Colors.Info);
    MainForm->EndRegistration(/*accepted*/ true);
    MainForm->LogIn();
}

void Remote::OnRegistrationDenied(const Line& line)
{
    const bool has_reason = line.Count() > 1;
    const wxString failure = "Registration failed: " + (has_reason ? line.Sentence(1) : "Unknown reason");
    const wxString advice = "Registration failed for unknown reason! Try using different username/password, if it "
                            "still fails then please contact " +
                            SupportAddress();
    MainForm->AddMainLog(failure, Colors.Error);
    MainForm->EndRegistration(/*accepted*/ false);
    if (StaysConnectedDuring([&] { MessageDlgAndWait(has_reason ? failure : advice, MessageKind::Warning); }))
        MainForm->TryToDisconnect();
}

void Remote::OnOfferFile(const Line& line)
{
    const int options = line.Integer(1, 2);
    const std::vector<wxString> fields = line.Fields(2);
    Require(fields.size() == 3, 2);
    const DownloadRequest request{.url = fields[1], .target = fields[0], .options = options};

    const wxString question = "Server is offering you a file. This is what server has to say about it:\n\n" +
                              fields[2] + "\n\nDo you wish to accept it?";
    bool is_accepted = false;
    const bool is_connected = StaysConnectedDuring([&] { is_accepted = ConfirmUnasked(question); });
    if (is_accepted)
        HttpGetForm->OnStartDownloadMessage(request);
    else if (is_connected && (options & disconnect_when_refused))
        MainForm->TryToDisconnect();
}

void Remote::OnPong(const Line& line)
{
    HostRequest.OnPong(SentPings.TakeAnswered(line.MessageId()));
    const auto ping = std::ranges::find(MainForm->PingList, line.MessageId(), &TMainForm::Ping::MessageId);
    if (ping == MainForm->PingList.end())
        return;
    const auto time = std::chrono::floor<std::chrono::milliseconds>(TMainForm::Clock::now() - ping->SendTick);
    MainForm->PingList.erase(ping);
    MainForm->AddMainLog(wxString("Ping reply took ") << time.count() << " ms.", Colors.Info);
}

void Remote::OnAcquireUserId(const Line&)
{
    GenerateAndSaveLobbyUserID();
    MainForm->TryToSendCommand("USERID", wxString::Format("%X", static_cast<uint32_t>(GetLobbyUserID())));
}
