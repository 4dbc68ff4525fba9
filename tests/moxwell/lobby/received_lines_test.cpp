/*
 * Sends the client one server line after another and checks for each what it shows, what it sends
 * back and how the users, battles and tabs it holds have changed. `Held()` turns that state into a
 * short text, and `Check()` runs a table of cases against it. The cases of a table share one
 * session, so each starts from what the earlier ones left, and moving or removing one changes what
 * the later ones must expect. The last test uses no table, as there the client is the host and its
 * replies matter most.
 */
#include "moxwell/battle/battle_form.h"
#include "moxwell/lobby/lobby_test.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/desktop_alert.h"
#include "moxwell/windows/ignore_list_form.h"
#include "moxwell/windows/mute_list_form.h"
#include "moxwell/windows/notifications_form.h"

#include <wx/listbox.h>

namespace
{
// Some commands add a number of their own, such as " [#8]" for ADDUSER; those cases append it.
const std::string ambiguous = "Error: Server sent ambiguous command!";

/// "ann*:4 | 1=ann,eve | #main=ann": the users with their status and a star in a battle, the battles, the tabs.
std::string Held()
{
    const auto names = [](const std::vector<ClientPtr>& clients)
    {
        wxString text;
        for (const ClientPtr& client : clients)
            text << (text.empty() ? "" : ",") << client->Name;
        return text;
    };
    wxString text;
    for (const ClientPtr& client : AllClients)
        text << client->Name << (client->InBattle ? "*:" : ":") << client->Status << " ";
    text << "|";
    for (const BattlePtr& battle : Battles)
        text << " " << battle->Id << "=" << names(battle->Clients);
    // Both bars are written even when nothing stands between them: "bob:0 | |" is one user, no
    // battle and no tab.
    text << " |";
    // Private chats count as tabs too, as in "ann=ann". `InOrder()` sorts the names, unlike the
    // user list above, which keeps the order of arrival.
    for (const TMyTabSheet* tab : MainForm->Tabs())
        if (!tab->IsLocal())
            text << " " << tab->Caption << "=" << names(tab->Clients.InOrder());
    return text.utf8_string();
}

class ReceivedLines : public MoxwellLobbyTest
{
protected:
    // What a case leaves out is checked as well: nothing may be shown or sent, and the state must
    // stay the same. A bare {"#7"} thus says that the line has no effect.
    struct Case
    {
        std::string line;
        Strings shown = {};
        /// Empty when it is as before.
        std::string held = {};
        Strings sent = {};
    };

    void Check(const std::vector<Case>& cases)
    {
        TakeShown();
        for (const Case& row : cases)
        {
            SCOPED_TRACE(row.line);
            const std::string before = Held();
            EXPECT_EQ(SentBy([&] { server->Send(row.line); }), row.sent);
            EXPECT_EQ(TakeShown(), row.shown);
            // An empty `held` is free to mean "as before", since the text of `Held()` has its bars
            // at the least.
            EXPECT_EQ(Held(), row.held.empty() ? before : row.held);
        }
    }
};
} // namespace

TEST_F(ReceivedLines, AboutUsersAndChannels)
{
    // Topic times are shown in local time. In UTC, 1231168020999 milliseconds are January 5,
    // 15:07, shown as 03:07 PM.
    wxSetEnv("TZ", "UTC");
    tzset();
    LogIn();
    // A rejected line may have done part of its work: "CLIENTS main bob ann joe eve" stops at the
    // unknown joe, so bob and ann are in while eve, though known, is not. ADDUSER is rejected
    // whole, for a name already present as well as for a number with a \r stuck to it.
    Check({
        {"NONSENSE", {"Error: Server sent unknown or invalid command!"}},
        {"#x MOTD a", {"Error: invalid message ID. Ignoring command ..."}},
        {"#7"},
        {""},
        {"#7 motd two  Blanks", {"- two  Blanks"}},
        {"MOTD", {"-"}},
        {"REDIRECT a b", {ambiguous + " [#0]"}},
        {"OFFERFILE 1 a\tb", {ambiguous + " [#2]"}},

        {"ADDUSER ann DE 3000", {}, "bob:0 ann:0 | |"},
        {"ADDUSER ann DE 3000", {ambiguous + " [#8]"}},
        {"ADDUSER eve DE 3000\r", {ambiguous + " [#8]"}},
        {"ADDUSER eve FR 1", {}, "bob:0 ann:0 eve:0 | |"},
        {"REMOVEUSER joe", {ambiguous + " [#9]"}},

        {"JOINFAILED clan", {"*" + ambiguous + " [#1]"}},
        {"CLIENTS main ann", {ambiguous}},
        {"JOIN main", {"#main: * Now talking in #main"}, "bob:0 ann:0 eve:0 | | #main="},
        {"JOIN main", {"#main: * Now talking in #main"}},
        {"JOINFAILED clan wrong key", {"#main: Unable to join channel #clan (wrong key)"}},
        {"CLIENTS main bob ann joe eve", {ambiguous}, "bob:0 ann:0 eve:0 | | #main=ann,bob"},
        {"JOINED main ann", {ambiguous}},
        {"JOINED main eve", {"#main: * eve has joined #main"}, "bob:0 ann:0 eve:0 | | #main=ann,bob,eve"},
        {"LEFT main eve too late", {"#main: * eve has left #main (too late)"}, "bob:0 ann:0 eve:0 | | #main=ann,bob"},
        {"LEFT main eve", {ambiguous}},
        {"LEFT main ann\nCLIENTS main eve ann\nLEFT main eve",
         {"#main: * ann has left #main", "#main: * eve has left #main"}},
        {"CHANNEL main 12", {"+ #main              12"}},
        {"CHANNEL a_very_long_channel_name 3 Hello", {"+ #a_very_long_channel_name3  (Hello)"}},
        {"ENDOFCHANNELS", {"-- END OF CHANNEL LIST --"}},
        {"CHANNELTOPIC main ann 1231168020999 one\\ntwo",
         {"#main: * Topic is 'one", "#main: two'", "#main: * Set by ann on Jan 5 at 03:07 PM"}},
        {"CHANNELTOPIC main ann 0 x", {"#main: * Topic is 'x'", "#main: * Set by ann on Jan 1 at 12:00 AM"}},
        {"CHANNELTOPIC main ann soon x", {ambiguous}},
        {"FORCELEAVECHANNEL main ann be nice",
         {"#main: * You have been kicked from #main by <ann> (be nice)"},
         "bob:0 ann:0 eve:0 | | #main="},

        {"MUTELIST nobody listens"},
        {"MUTELISTBEGIN main"},
        {"MUTELIST eve, 5 minutes"},
        {"MUTELISTEND"},
    });
    EXPECT_EQ(AllClients.Find("eve")->CountryCode, "fr");
    // The line sent before MUTELISTBEGIN has left no trace in the list.
    EXPECT_EQ(TMuteListForm::Find("main")->MuteListBox->GetStrings(), wxArrayString(1, "eve, 5 minutes"));
}

TEST_F(ReceivedLines, WithWhatIsSaid)
{
    LogIn({"ADDUSER ann DE 1", "ADDUSER eve DE 1", "JOIN main"});
    // One pending request: the first message with ann's IP uses it up and sends FINDIP, so the
    // same message again sends nothing.
    MainForm->FindIPRequests = {"ann"};
    Check({
        {"SAID main ann Gr\xc3\xbc\xc3\x9f  dich", {"#main: <ann> Gr\xc3\xbc\xc3\x9f  dich"}},
        {"SAID main stranger hi", {"#main: <stranger> hi"}},
        {"SAID clan ann hi", {ambiguous}},
        {"SAID main ann", {ambiguous}},
        {"SAIDEX main ann waves", {"#main: * ann waves"}},
        {"CHANNELMESSAGE main be nice", {"#main: * Channel message: be nice"}},
        {"SAIDPRIVATE ann psst", {"ann: <ann> psst"}, "bob:0 ann:0 eve:0 | | #main= ann=ann"},
        {"SAYPRIVATE ann yes?", {"ann: <bob> yes?"}},
        {"SAIDPRIVATE #main forged", {ambiguous}},
        {"RING ann", {"User <ann> rang"}},
        {"BROADCAST bye",
         {"* Broadcast from server: bye", "#main: * Broadcast from server: bye", "ann: * Broadcast from server: bye"}},
        {"SERVERMSG ann's IP is 1.2.3.4", {"* Message from server: ann's IP is 1.2.3.4"}, "", {"FINDIP 1.2.3.4"}},
        {"SERVERMSG ann's IP is 1.2.3.4", {"* Message from server: ann's IP is 1.2.3.4"}},
        {"SERVERMSGBOX Hello\t", {"box: Message from server: \n\nHello"}},
        {"SERVERMSGBOX Hello\thttp://x",
         {"box: Message from server: \n\nHello\n\nDo you want to open http://x in the default browser now?"}},
        {"REMOVEUSER ann", {"ann: ann has left the server."}, "bob:0 eve:0 | | #main= ann="},
        {"ADDUSER ann DE 1", {}, "bob:0 eve:0 ann:0 | | #main= ann=ann"},
        {"CLIENTSTATUS bob 2", {}, "bob:2 eve:0 ann:0 | | #main= ann=ann"},
    });

    // The auto-reply relies on the last case above, which set bob's status to 2, away. The 200
    // seconds of idling become 3 whole minutes in both places of $t, and ann gets the reply only
    // once.
    MainForm->AwayMessage = "$t or $t minutes";
    MainForm->LastActivityTick = TMainForm::Clock::now() - std::chrono::seconds(200);
    // Keeps the timer from acting on the made-up idle time and sending lines of its own.
    MainForm->KeepAliveTimer.Stop();
    CurrentPreferences.UseIgnoreList = true;
    IgnoreListForm->AddToIgnoreList("troll");
    Groups.push_back(std::make_shared<TClientGroup>("Pests", 0));
    Groups.back()->Ignore = true;
    Groups.back()->AddClient("eve");
    Check({
        {"SAIDPRIVATE ann there?", {"ann: <ann> there?"}, "", {"SAYPRIVATE ann <AUTO-REPLY> : 3 or 3 minutes"}},
        {"SAIDPRIVATE ann hello?", {"ann: <ann> hello?"}},
        {"SAID main eve boo"},
        {"SAIDEX main troll boos"},
        {"SAIDPRIVATE eve boo"},
    });
}

TEST_F(ReceivedLines, AboutBattles)
{
    LogIn({"ADDUSER ann DE 1", "ADDUSER eve DE 1"});
    Groups.push_back(std::make_shared<TClientGroup>("Friends", 0));
    Groups.back()->NotifyOnHost = Groups.back()->NotifyOnBattleEnd = true;
    Groups.back()->AddClient("ann");
    NotificationsForm->AddNotification(NotificationKind::EntersBattle, {"eve"});
    Strings alerts;
    const auto note_alerts = [&alerts]
    {
        // Loops over a copy, so that dismissing an alert may change `OpenAlerts` meanwhile.
        for (TDesktopAlert* alert : std::deque(MainForm->OpenAlerts))
        {
            alerts.push_back((alert->HeaderText + ": " + alert->MessageText).utf8_string());
            alert->Dismiss();
        }
    };
    // Collects the alerts while the server waits within `Check`, in the order they come up.
    server->while_waiting = [&] { LetEventsRun(5), note_alerts(); };

    // A battle needs a NAT type that exists (2 passes, 3 does not), a game name, a known founder
    // and an unused id. Each rejected line must leave no battle behind.
    Check({
        {"BATTLEOPENED 1 0 3 ann 10.0.0.1 8452 8 0 0 -5 Map\tTitle\tGame", {ambiguous}},
        {"BATTLEOPENED 1 0 0 ann 10.0.0.1 8452 8 0 0 -5 Map\tTitle", {ambiguous}},
        {"BATTLEOPENED 1 0 0 joe 10.0.0.1 8452 8 0 0 -5 Map\tTitle\tGame", {ambiguous}},
        {"BATTLEOPENED 1 1 2 ann 10.0.0.1 8452 8 7 3 -5 A Map\tA title\tA Game", {}, "bob:0 ann*:0 eve:0 | 1=ann |"},
        {"BATTLEOPENED 1 0 0 eve 10.0.0.1 8452 8 0 0 -5 Map\tTitle\tGame", {ambiguous}},
        {"JOINEDBATTLE 2 eve", {ambiguous}},
        {"JOINEDBATTLE 1 eve", {}, "bob:0 ann*:0 eve*:0 | 1=ann,eve |"},
        {"JOINEDBATTLE 1 eve", {ambiguous}},
        {"UPDATEBATTLEINFO 1 2 1 77 Other Map"},
        {"UPDATEBATTLEINFO 1 0 0 x Third Map", {ambiguous}},
        {"CLIENTSTATUS ann 1", {}, "bob:0 ann*:1 eve*:0 | 1=ann,eve |"},
        {"CLIENTSTATUS ann 0", {}, "bob:0 ann*:0 eve*:0 | 1=ann,eve |"},
        {"CLIENTSTATUS bob 12", {}, "bob:12 ann*:0 eve*:0 | 1=ann,eve |"},
        {"CLIENTSTATUS joe 1", {ambiguous}},
    });
    // Map, hash, lock and spectators come from the valid UPDATEBATTLEINFO; the one with "x" as its
    // hash must not have changed even the fields before it. A password field of 7 counts as true.
    const TBattle battle = *MainForm->ShownBattles().at(0);
    EXPECT_EQ(std::tie(battle.BattleType, battle.NATType, battle.Port, battle.MaxPlayers, battle.RankLimit,
                       battle.SpectatorCount, battle.MapHash, battle.Password, battle.Locked),
              std::tuple(1, 2, 8452, 8, 3, 2, 77, true, true));
    EXPECT_EQ(battle.IP + "|" + battle.Map + "|" + battle.Description + "|" + battle.ModName,
              "10.0.0.1|Other Map|A title|A Game");
    // From bob's status 12: the rank starts at bit 2, and 12 >> 2 is 3.
    EXPECT_EQ(MainForm->MyRank, 3);

    Check({
        {"LEFTBATTLE 1 ann", {}, "bob:12 ann:0 eve*:0 | 1=eve |"},
        {"BATTLECLOSED 1", {}, "bob:12 ann:0 eve:0 | |"},
        {"BATTLECLOSED 1", {ambiguous}},
    });
    EXPECT_EQ(alerts, (Strings{"Player host: <ann> is hosting a new battle.",
                               "Player joined battle: <eve> has joined ann's battle.",
                               "Player battle end: <ann> has end his battle."}));
}

TEST_F(ReceivedLines, MakeTheHostKickWhomHeDoesNotWant)
{
    // The battle's rank limit is 2. Joe's status 12 gives him rank 3, so he may stay, while ann
    // has rank 0 and must go.
    LogIn({"ADDUSER ann DE 1", "ADDUSER eve DE 1", "ADDUSER joe DE 1", "CLIENTSTATUS joe 12",
           "BATTLEOPENED 1 0 0 bob 10.0.0.1 8452 8 0 2 5 Twin_Rivers.smf\tNo rush\tGame"});
    ASSERT_TRUE(BattleForm->HostBattle(1));
    // Bans ignore case: this one has to catch "eve".
    BannedList.Add("EVE");
    AutoKickByRank = AutoSendDescription = true;
    const auto answers_to_visit = [this](const std::string& name)
    {
        Strings sent = SentBy([&] { server->Send("JOINEDBATTLE 1 " + name); });
        for (std::string& line : sent)
            if (line.starts_with("UPDATEBATTLEINFO "))
                line = std::string("spectators ") + line[17];
        Receive({"LEFTBATTLE 1 " + name});
        return sent;
    };
    // With the host as a player, the visitor is the only spectator, hence "spectators 1"
    // throughout.
    MyClient->SetMode(PlayerMode);

    const std::string description = "SAYBATTLEEX *** Description : No rush ***";
    const std::string banned = "SAYBATTLEEX *** Banned player auto-kick ***";
    EXPECT_EQ(answers_to_visit("joe"), (Strings{"spectators 1", description}));
    EXPECT_EQ(answers_to_visit("ann"),
              (Strings{"SAYBATTLEEX *** Rank limit auto-kick ***", "KICKFROMBATTLE ann", "spectators 1", description}));
    EXPECT_EQ(answers_to_visit("eve"), (Strings{banned, "KICKFROMBATTLE eve", "spectators 1", description}));
    // The description goes to each visitor once. The ban is announced on the first two visits;
    // from the third on the kick comes without a word.
    EXPECT_EQ(answers_to_visit("eve"), (Strings{banned, "KICKFROMBATTLE eve", "spectators 1"}));
    EXPECT_EQ(answers_to_visit("eve"), (Strings{"KICKFROMBATTLE eve", "spectators 1"}));

    // What the host hears of his own battle is older than who has just come.
    Receive({"JOINEDBATTLE 1 joe", "UPDATEBATTLEINFO 1 4 0 5 Twin_Rivers.smf"});
    // Joe and ann make 2, whatever the 4 in the server's line says.
    EXPECT_EQ(answers_to_visit("ann").back(), "spectators 2");

    TakeShown();
    // The same unknown map comes twice but is reported once.
    Receive({"UPDATEBATTLEINFO 1 0 0 7 Nowhere.smf", "UPDATEBATTLEINFO 1 1 0 7 Nowhere.smf"});
    EXPECT_EQ(TakeShown(), Strings{"box: Error: Map changed to unknown map! Please report this error!"});
    Receive({"BATTLECLOSED 1"});
    EXPECT_FALSE(TBattleForm::IsBattleActive());
}
