// What other users and the server say.

#include "common/lobby_commands.h"
#include "common/player_writing.h"
#include "common/window_utils.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/remote_commands.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/system.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/windows/ignore_list_form.h"
#include "moxwell/windows/notifications_form.h"

#include <wx/app.h>
#include <wx/checkbox.h>

#include <utility>

namespace
{
// Half a second longer than the 2000 ms that Notify gives its alerts.
constexpr int private_alert_milliseconds = 2500;

// Two separate ways to be ignored: the ignore list counts only while its preference is on, whereas
// a group marked Ignore works regardless of that. A name that AllClients doesn't hold can be
// caught by the list alone.
bool IsIgnored(const wxString& name)
{
    if (CurrentPreferences.UseIgnoreList && IgnoreListForm->IgnoringUser(name))
        return true;
    const ClientPtr client = AllClients.Find(name);
    return client && client->GroupHas(&TClientGroup::Ignore);
}

/// The speaker's name is not searched for highlight words.
void ShowSpeech(TMyTabSheet& tab, const wxString& speaker, const wxString& text, int color)
{
    // The 2 stands for the angle brackets: "Bob" gives 5, the length of "<Bob>".
    const int speaker_length = static_cast<int>(speaker.length()) + 2;
    MainForm->AddTextToChatWindow(tab, "<" + speaker + "> " + text, color, speaker_length, false);
}

/// A new one comes to the front, unless the player is busy.
TMyTabSheet& OpenPrivateTab(const wxString& name, bool (*is_busy)(const wxWindow& main_window))
{
    // A tab that is already open is returned as it is and isn't brought to the front.
    if (TMyTabSheet* const tab = FindPrivateTab(name))
        return *tab;
    // The name becomes the tab's caption. With a leading "#" or the main log's caption it would be
    // taken for a channel or the log, and FindPrivateTab would not find it again.
    Require(!name.empty() && !name.StartsWith("#") && name != LocalTabCaption);
    // The caller decides what counts as busy: OnSaidPrivate passes IsPlayerAtWork, OnSayPrivate
    // passes IsPlayerWriting.
    const bool comes_forward = CurrentPreferences.AutoFocusOnPM && !is_busy(*MainForm);
    TMyTabSheet& tab = MainForm->TabAt(MainForm->AddTabWindow(name, comes_forward));
    MainForm->AddClientToTab(tab, name);
    MainForm->UpdateClientsListBox();
    return tab;
}

// Sends the away message once to each sender, until AwayMessageSent is cleared again.
void ReplyWhenAway(const wxString& name)
{
    const ClientPtr sender = AllClients.Find(name);
    // The exchange has to stand last, because it sets the flag. Further left, a message that
    // arrives while the player is present would use up the sender's one reply.
    if (!MyClient || !MyClient->GetAwayStatus() || !sender || std::exchange(sender->AwayMessageSent, true))
        return;
    // Rounds to the nearest minute: 80 seconds become 1, 100 seconds become 2.
    const auto idle_time =
        std::chrono::round<std::chrono::minutes>(TMainForm::Clock::now() - MainForm->LastActivityTick);
    wxString message = MainForm->AwayMessage;
    message.Replace("$t", wxString() << idle_time.count());
    MainForm->TryToSendCommand("SAYPRIVATE", name + " <AUTO-REPLY> : " + message);
}

// Takes the new name from between the angle brackets, so "Your account has been renamed to <Bob>"
// yields "Bob". Without a "<" the name is empty and nothing happens. The stored login changes even
// when there is no ladder password and so no ladder thread.
void FollowRenaming(const wxString& message)
{
    const wxString name = message.AfterFirst('<').BeforeFirst('>');
    if (!message.Contains("Your account has been renamed") || name.empty() || !VerifyName(name) ||
        !TMainForm::IsAtAccountsServer())
        return;
    // It takes the old name from the preferences as soon as it is made.
    if (!CurrentPreferences.LadderPassword.empty())
        StartThread<TLadderRenameAccountThread>(name);
    PreferencesForm->ChangeLogin(&TLogin::Username, name);
}

// Cuts the message around the phrase: in "Bob's IP is X" it is found at 3 and is 9 long, so the
// name is "Bob" and the address is everything from 12 on.
void NoteAddress(const wxString& message)
{
    const wxString phrase = "'s IP is ";
    const size_t position = message.find(phrase);
    if (position == wxString::npos)
        return;
    const wxString name = message.Left(position);
    const wxString address = message.Mid(position + phrase.length());
    if (const ClientPtr client = AllClients.Find(name))
        client->IP = address;
    // Erasing takes the name off the list, so one request leads to one FINDIP, even if the name
    // was entered twice. The user needn't be online any more for this.
    if (std::erase(MainForm->FindIPRequests, name) > 0)
        MainForm->TryToSendCommand("FINDIP", address);
}
} // namespace

void Remote::OnSaid(const Line& line)
{
    Require(line.Count() > 3);
    // Comes before the tab is looked up, so an ignored user's line is dropped without an error
    // even if the channel has no tab.
    if (IsIgnored(line.Word(2)))
        return;
    const ClientPtr sender = AllClients.Find(line.Word(2));
    // In "SAID main Bob hello there" word 1 is the channel, word 2 the speaker, and the text runs
    // from word 3 to the end. A speaker who isn't in AllClients gets the normal colour.
    ShowSpeech(ChannelTabAt(line, 1), line.Word(2), line.Sentence(3),
               sender ? sender->GetChatTextColor() : Colors.Normal);
}

// The sentence starts at the name itself, so "SAIDEX main Bob waves" is shown as "* Bob waves".
void Remote::OnSaidEx(const Line& line)
{
    Require(line.Count() > 3);
    if (!IsIgnored(line.Word(2)))
        MainForm->AddTextToChatWindow(ChannelTabAt(line, 1), "* " + line.Sentence(2), Colors.SayEx);
}

void Remote::OnChannelMessage(const Line& line)
{
    Require(line.Count() > 2);
    MainForm->AddTextToChatWindow(ChannelTabAt(line, 1), "* Channel message: " + line.Sentence(2), Colors.Info);
}

void Remote::OnSaidPrivate(const Line& line)
{
    Require(line.Count() > 2);
    const wxString& name = line.Word(1);
    if (IsIgnored(name))
        return;
    // The tab comes first, since a name that can't have one throws here, before any reply or alert
    // goes out.
    ShowSpeech(OpenPrivateTab(name, IsPlayerAtWork), name, line.Sentence(2), Colors.Normal);
    ReplyWhenAway(name);
    AskForAttention(*MainForm);
    if (!wxTheApp->IsActive() && NotificationsForm->CheckBox1->IsChecked())
        MainForm->AddNotification("Private message", "<" + name + "> " + line.Sentence(2), -1, false,
                                  private_alert_milliseconds);
}

// Word 1 is the addressee, not the speaker: these are the player's own words, which the server
// repeats. They open a tab for the addressee if there is none yet.
void Remote::OnSayPrivate(const Line& line)
{
    Require(line.Count() > 2);
    // A command for a bot may hold a key, and what is shown here may be kept in a file.
    const wxString text = line.Sentence(2);
    const wxString shown = text.StartsWith("!") ? LineForLog(text) : text;
    ShowSpeech(OpenPrivateTab(line.Word(1), IsPlayerWriting), MainForm->MyUsername, shown, Colors.MyText);
}

void Remote::OnRing(const Line& line)
{
    Require(line.Count() == 2);
    if (!CurrentPreferences.DisableAllSounds)
        PlayResSound("ring");
    MainForm->AddMainLog("User <" + line.Word(1) + "> rang", Colors.Info);
}

void Remote::OnBroadcast(const Line& line)
{
    Require(line.Count() > 1);
    // Private tabs and the channels get it alike, so it is seen whichever tab is in front.
    for (TMyTabSheet* tab : MainForm->Tabs())
        MainForm->AddTextToChatWindow(*tab, "* Broadcast from server: " + line.Sentence(1), Colors.Info);
}

void Remote::OnServerMsg(const Line& line)
{
    Require(line.Count() > 1);
    const wxString message = line.Sentence(1);
    MainForm->AddMainLog("* Message from server: " + message, Colors.Info);
    // Renamings and addresses arrive as plain text in this command. Both functions search for
    // their own phrase and leave other messages alone.
    FollowRenaming(message);
    NoteAddress(message);
}

void Remote::OnServerMsgBox(const Line& line)
{
    Require(line.Count() > 1);
    std::vector<wxString> fields = line.Fields(1);
    // The address is optional. Resizing adds an empty one where it is absent, so that fields[1]
    // exists, and cuts off further fields.
    fields.resize(2);
    const wxString message = "Message from server: \n\n" + fields[0];
    const wxString& url = fields[1];
    if (url.empty())
        MessageDlg(message, MessageKind::Information);
    else if (ConfirmUnasked(message + "\n\nDo you want to open " + url + " in the default browser now?",
                            MessageKind::Information))
        OpenURLInDefaultBrowser(url);
}
