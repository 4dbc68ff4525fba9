// The server's lines about users, channels and mute lists.

#include "common/player_writing.h"
#include "common/shorten.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/lobby/remote_commands.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/split.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/mute_list_form.h"
#include "moxwell/windows/notifications_form.h"

#include <wx/datetime.h>
#include <wx/listbox.h>

#include <ctime>

namespace
{
/// The width of name and user count together in the list of channels.
constexpr int channel_columns = 20;

/// The reason that may end a line, ready to be appended.
wxString InBrackets(const Line& line, int first)
{
    return line.Count() > first ? " (" + line.Sentence(first) + ")" : "";
}

void ShowJoinOrLeave(TMyTabSheet& tab, const wxString& text, int color)
{
    if (!CurrentPreferences.FilterJoinLeftMessages)
        MainForm->AddTextToChatWindow(tab, text, color, true);
}

/// "Jan 5 at 03:07 PM". By hand: many locales have no words for the halves of the day.
wxString TopicTime(const wxString& milliseconds)
{
    wxLongLong_t count = 0;
    Require(milliseconds.ToLongLong(&count));
    const std::time_t seconds = count / 1000;
    std::tm time{};
    Require(localtime_r(&seconds, &time));
    const wxString month = wxDateTime::GetEnglishMonthName(wxDateTime::Month(time.tm_mon), wxDateTime::Name_Abbr);
    return wxString::Format("%s %d at %02d:%02d %s", month, time.tm_mday, (time.tm_hour + 11) % 12 + 1, time.tm_min,
                            time.tm_hour < 12 ? "AM" : "PM");
}
} // namespace

void Remote::OnAddUser(const Line& line)
{
    constexpr int check = 8;
    Require(line.Count() == 4, check);
    const wxString& name = line.Word(1);
    const ClientPtr client =
        Required(MainForm->AddClientToAllClientsList(name, 0, line.Word(2).Lower(), line.Integer(3, check)), check);
    if (name == MainForm->MyUsername)
        MyClient = client;
    if (TMyTabSheet* const tab = FindPrivateTab(name))
        MainForm->AddClientToTab(*tab, name);

    if (MainForm->LoginInProgress)
        return ShowLoginStep("MOTD", "Receiving user list ...");
    MainForm->UpdateClientsListBox();
    if (client->GroupHas(&TClientGroup::NotifyOnConnect))
        Notify("Player connection", "<" + name + "> has joined the server.");
}

void Remote::OnRemoveUser(const Line& line)
{
    constexpr int check = 9;
    Require(line.Count() == 2, check);
    const wxString& name = line.Word(1);
    if (TMyTabSheet* const tab = FindPrivateTab(name))
    {
        MainForm->RemoveClientFromTab(*tab, name);
        MainForm->AddTextToChatWindow(*tab, name + " has left the server.", Colors.ChanLeft);
    }
    if (!MainForm->RemoveClientFromAllClientsList(name))
        ReportAmbiguous(check);
    if (name == MainForm->MyUsername)
        MyClient = nullptr;
    MainForm->UpdateClientsListBox();
}

void Remote::OnJoin(const Line& line)
{
    Require(line.Count() > 1);
    const wxString caption = "#" + line.Word(1);
    const bool is_wanted = WantedChannel.Fulfil(*MainForm);
    // A login takes the player out of no chat.
    const bool is_in_the_way = LoginChannels.erase(line.Word(1)) > 0 && !MainForm->ActiveTab().IsLocal();
    const bool comes_forward = is_wanted || (!is_in_the_way && !IsPlayerWriting(*MainForm));
    if (const int index = MainForm->GetTabWindowPageIndex(caption); index < 0)
        MainForm->AddTabWindow(caption, comes_forward);
    else if (comes_forward)
        MainForm->ChangeActivePageAndUpdate(index);
    MainForm->AddTextToChatWindow(ChannelTabAt(line, 1), "* Now talking in " + caption, Colors.ChanJoin);
    if (is_wanted)
        MainForm->Present();
}

void Remote::OnJoinFailed(const Line& line)
{
    WantedChannel = {};
    if (line.Count() > 2)
        MainForm->AddTextToChatWindow(MainForm->ActiveTab(),
                                      "Unable to join channel #" + line.Word(1) + InBrackets(line, 2), Colors.Info);
    else
        MainForm->AddMainLog("*Error: Server sent ambiguous command!", Colors.Error, 1);
}

void Remote::OnClients(const Line& line)
{
    Require(line.Count() > 2);
    TMyTabSheet& tab = ChannelTabAt(line, 1);
    // First: those before a wrong name stay, and are shown too.
    MainForm->UpdateClientsListBox();
    for (int index = 2; index < line.Count(); ++index)
        Require(MainForm->AddClientToTab(tab, line.Word(index)));
}

void Remote::OnChannel(const Line& line)
{
    Require(line.Count() > 2);
    const int blanks = channel_columns - static_cast<int>(line.Word(1).length() + line.Word(2).length());
    const wxString topic = line.Count() > 3 ? " " + InBrackets(line, 3) : "";
    MainForm->AddMainLog("+ #" + line.Word(1) + wxString(' ', std::max(0, blanks)) + line.Word(2) + topic,
                         Colors.Normal);
}

void Remote::OnEndOfChannels(const Line&)
{
    MainForm->AddMainLog("-- END OF CHANNEL LIST --", Colors.Normal);
}

void Remote::OnJoined(const Line& line)
{
    Require(line.Count() == 3);
    TMyTabSheet& tab = ChannelTabAt(line, 1);
    const wxString& name = line.Word(2);
    Require(MainForm->AddClientToTab(tab, name));
    MainForm->UpdateClientsListBox();
    ShowJoinOrLeave(tab, "* " + name + " has joined " + tab.Caption, Colors.ChanJoin);
    if (NotificationsForm->FindNotification(NotificationKind::JoinsChannel, {name, tab.Caption}))
        Notify("Player joined", "<" + name + "> has joined " + tab.Caption);
}

void Remote::OnLeft(const Line& line)
{
    Require(line.Count() > 2);
    TMyTabSheet& tab = ChannelTabAt(line, 1);
    Require(MainForm->RemoveClientFromTab(tab, line.Word(2)));
    MainForm->UpdateClientsListBox();
    ShowJoinOrLeave(tab, "* " + line.Word(2) + " has left " + tab.Caption + InBrackets(line, 3), Colors.ChanLeft);
}

void Remote::OnForceLeaveChannel(const Line& line)
{
    Require(line.Count() > 2);
    TMyTabSheet& tab = ChannelTabAt(line, 1);
    MainForm->AddTextToChatWindow(
        tab, "* You have been kicked from " + tab.Caption + " by <" + line.Word(2) + ">" + InBrackets(line, 3),
        Colors.Info);
    tab.Clients.Clear();
    MainForm->UpdateClientsListBox();
}

void Remote::OnChannelTopic(const Line& line)
{
    Require(line.Count() > 4);
    const wxString time = TopicTime(line.Word(3));
    TMyTabSheet& tab = ChannelTabAt(line, 1);

    std::vector<wxString> texts = SplitAtText(line.Sentence(4), "\\n");
    if (texts.empty())
        texts.emplace_back();
    texts.front().Prepend("* Topic is '");
    texts.back().Append("'");
    texts.push_back("* Set by " + line.Word(2) + " on " + time);
    for (const wxString& text : texts)
        MainForm->AddTextToChatWindow(tab, text, Colors.Topic);
}

void Remote::OnMuteListBegin(const Line& line)
{
    Require(line.Count() == 2);
    MainForm->MuteListChannel = line.Word(1);
    TMuteListForm* form = TMuteListForm::Find(line.Word(1));
    if (!form)
        form = new TMuteListForm(line.Word(1));
    form->Reset();
    if (IsPlayerWriting(*MainForm))
        form->ShowWithoutActivating();
    else
        form->Present();
}

void Remote::OnMuteList(const Line& line)
{
    Require(line.Count() > 1);
    if (TMuteListForm* const form = TMuteListForm::Find(MainForm->MuteListChannel))
        form->MuteListBox->Append(Shorten(line.Sentence(1)));
}

void Remote::OnMuteListEnd(const Line&)
{
    if (TMuteListForm* const form = TMuteListForm::Find(MainForm->MuteListChannel))
        form->Finish();
}
