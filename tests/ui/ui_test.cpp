/*
 * The tests drive the real main window through ui() while a LobbyPeer on this machine plays the
 * lobby server. A command or call goes in at one end, and the test waits for the protocol line at
 * the peer; in the other direction a sent line has to show up in a chat panel, a box or the state
 * of a battle. Nearly everything happens in the event loop, so tests wait for a sign that a step
 * is done before they take the next. UiTest gives the connection, and UiBattleTest adds content,
 * an engine and a battle with number 7.
 */
#include "support/content_folder.h"
#include "support/lobby_peer.h"
#include "support/shown_text.h"

#include "battle/battle.h"
#include "chat/chat_panel.h"
#include "chat/main_chat_tab.h"
#include "common/window_utils.h"
#include "content/igarvik.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_options_tab.h"
#include "mainwindow/main_window.h"
#include "settings/engine_profile.h"
#include "settings/settings.h"
#include "support/answers.h"
#include "ui/ui.h"

#include <wx/dialog.h>
#include <wx/filename.h>
#include <wx/stc/stc.h>
#include <wx/stdpaths.h>
#include <wx/weakref.h>

namespace
{
// Walks the panel's children depth first and joins the text of each styled text control, so a test
// needn't know how the panel is built. The lambda is kept in a std::function because it has to
// call itself by name.
wxString TextOf(const ChatPanel* panel)
{
    wxString text;
    std::function<void(const wxWindow*)> look = [&](const wxWindow* window)
    {
        if (const auto* output = dynamic_cast<const wxStyledTextCtrl*>(window))
            text += output->GetText();
        for (const wxWindow* child : window->GetChildren())
            look(child);
    };
    look(panel);
    return text;
}

struct UiTest : WindowTest
{
    UiTest()
    {
        frame->Hide();
        ui().ShowMainWindow();
    }

    // Starts a connection and returns without waiting for the login. The port is the peer's own,
    // so a later call reaches the same peer again after Cut.
    void Connect() { ui().DoConnect({"Practice", {"127.0.0.1", server.Port()}, "Bob", "secret"}); }

    // A failed ASSERT_TRUE leaves only this method, and the calling test runs on. Eve is awaited
    // as well as Bob because her line comes after his: once she exists, the user list has been
    // read.
    void LogIn()
    {
        Connect();
        ASSERT_TRUE(server.WaitForLine("LOGIN Bob"));
        for (const char* line : {"ACCEPTED Bob", "ADDUSER Bob DE 2400", "ADDUSER Eve FR 2400", "LOGININFOEND"})
            server.Send(line);
        ASSERT_TRUE(WaitUntil([] { return ui().IsOwnNick("Bob") && ui().GetServer().UserExists("Eve"); }));
    }

    // Looks for the text as a part of the panel's whole contents, again and again until it appears
    // or the wait gives up.
    bool Shows(const ChatPanel* panel, const wxString& text)
    {
        return WaitUntil([&] { return TextOf(panel).Contains(text); });
    }

    LobbyPeer server;
};
} // namespace

TEST_F(UiTest, CommandsReachTheServerFromEveryChat)
{
    // There is no connection yet, so even a well-formed command is refused.
    EXPECT_FALSE(ui().ExecuteSayCommand("/join main"));
    LogIn();
    // One leading # is taken off a channel name and no more: "#main" is sent as "main", but
    // "##main" as "#main". What follows the name is the key, spaces included. "/J" shows that the
    // case of a command doesn't matter.
    const std::pair<const char*, const char*> cases[] = {
        {"/J #main secret key", "JOIN main secret key"},
        {"/join ##main", "JOIN #main"},
        {"/msg Eve hello you", "SAYPRIVATE Eve hello you"},
        {"/ingame Eve", "GETINGAMETIME Eve"},
        {"/away", "MYSTATUS 2"},
        {"/back", "MYSTATUS 0"},
        {"/channels", "CHANNELS"},
    };
    for (const auto& [typed, sent] : cases)
    {
        EXPECT_TRUE(ui().ExecuteSayCommand(typed)) << typed;
        EXPECT_TRUE(server.WaitForLine(sent)) << typed;
    }
    // It starts with "/join", but only a whole word counts as a command.
    EXPECT_FALSE(ui().ExecuteSayCommand("/joint venture"));
    ui().JoinChannel("#clan", "");
    EXPECT_TRUE(server.WaitForLine("JOIN clan")) << "as it is typed into the menu's question";

    ChatPanel* panel = ui().GetActiveChatPanel();
    // Help is written into the active panel. Its topics are a list apart from the commands, so
    // "join" is not found although "/join" works, and the word "topics" may be typed in capitals.
    ui().ExecuteSayCommand("/help");
    EXPECT_TRUE(Shows(panel, "\"/away\" - Sets your status to away."));
    ui().ExecuteSayCommand("/help TOPICS");
    EXPECT_TRUE(Shows(panel, "No topics written yet."));
    ui().ExecuteSayCommand("/help join");
    EXPECT_TRUE(Shows(panel, "The topic \"join\" was not found."));
}

TEST_F(UiTest, APrivateChatSurvivesItsConnection)
{
    LogIn();
    ChatPanel* server_panel = ui().GetActiveChatPanel();
    server.Send("SAIDPRIVATE Eve psst");
    MainChatTab& chats = ui().GetMainWindow().GetChatTab();
    // The message opens the chat from the event loop, hence the wait. Asking for "eve" finds the
    // chat of Eve, so the case of a nick is ignored.
    ASSERT_TRUE(WaitUntil([&] { return chats.GetUserChatPanel("eve"); }));
    ChatPanel* eve = chats.GetUserChatPanel("eve");
    EXPECT_TRUE(Shows(eve, "<Eve> psst"));
    // A message that comes in must not pull the player away from the panel he is reading.
    EXPECT_EQ(ui().GetActiveChatPanel(), server_panel);

    server.Cut();
    EXPECT_TRUE(Shows(server_panel, "Disconnected from server."));
    // The users go with the connection, but the panel stays. It has to let go of its user, or it
    // would point to one that is gone.
    EXPECT_FALSE(eve->GetUser());
    EXPECT_FALSE(ui().IsOwnNick("Bob"));

    LogIn();
    // The old panel takes up the new Eve when she is added at the second login. Opening a chat
    // with her then has to select this panel and not make a second one.
    EXPECT_TRUE(WaitUntil([&] { return eve->GetUser(); }));
    ui().GetMainWindow().OpenPrivateChat(ui().GetServer().GetUser("Eve"), true);
    EXPECT_EQ(ui().GetActiveChatPanel(), eve);
}

TEST_F(UiTest, ALostBattleLeavesThePlayerOnHisPage)
{
    LogIn();
    // Set only after the login, so it bears on the loss of the connection and not on how the test
    // connects.
    settings().SetAutoconnect(true);
    server.Send("BATTLEOPENED 7 0 0 Eve 127.0.0.1 8452 4 0 0 99 Delta_Siege.smf\tcome in\tIron Dawn 1.2");
    server.Send("JOINBATTLE 7 99");
    // The next check doesn't wait by itself, so the program has to have handled both lines before
    // it.
    server.CatchUp();
    MainWindow& window = ui().GetMainWindow();
    ASSERT_TRUE(window.GetJoinTab().GetCurrentBattle());

    // The player looks at a page other than the battle's when the connection breaks. Closing the
    // battle must not switch pages under him.
    window.ShowOptionsPage(OptionsPage::Engine);
    server.Cut();
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("Disconnected from server"); }));
    EXPECT_TRUE(window.GetOptionsTab().IsShownOnScreen());
    EXPECT_FALSE(ui().IsConnected());
}

TEST_F(UiTest, ABoxSaysWhyThereIsNoConnection)
{
    // Both the caption and the reason have to be found at the same moment. Labels are searched in
    // all windows, so the reason may be a child of the box.
    const auto box_says = [](const char* text)
    { return WaitUntil([&] { return wxFindWindowByLabel("Not online") && wxFindWindowByLabel(text); }); };
    Connect();
    ASSERT_TRUE(server.WaitForLine("LOGIN Bob"));
    // This one only makes room.
    LogIn();
    // The second connection displaced one that was still waiting for its answer. That is no loss
    // to report, so no box may be open here.
    EXPECT_FALSE(wxFindWindowByLabel("Not online"));
    ui().Disconnect();
    EXPECT_TRUE(box_says("Disconnected from server"));
    EXPECT_FALSE(wxFindWindowByLabel("The server can't be reached."));

    Connect();
    ASSERT_TRUE(server.WaitForLine("LOGIN Bob"));
    server.Send("DENIED Wrong password");
    EXPECT_TRUE(box_says("Wrong password"));
    // A login that works takes the box of the failed one away.
    LogIn();
    EXPECT_TRUE(WaitUntil([] { return !wxFindWindowByLabel("Not online"); }));
}

TEST_F(UiTest, ABoxOutlivesTheNoticeBelowIt)
{
    Connect();
    ASSERT_TRUE(server.WaitForLine("LOGIN Bob"));
    wxDialog question(&ui().GetMainWindow(), wxID_ANY, "Question");
    // The work is queued so that it runs inside the modal loop of the question. The notice then
    // opens while another dialog is still waiting for its answer.
    question.CallAfter(
        [&]
        {
            server.Send("DENIED Wrong password");
            EXPECT_TRUE(WaitUntil([] { return wxFindWindowByLabel("Not online"); }));
            // The new box becomes a child of the notice, and a child window is destroyed along
            // with its parent. The weak reference turns null if that happens, so it can be tested
            // without touching a dead dialog.
            const wxWeakRef<wxDialog> box(new wxDialog(FindOpenQuestion(), wxID_ANY, "Box"));
            EXPECT_EQ(box->GetParent(), wxFindWindowByLabel("Not online"));
            box->CallAfter(
                [&]
                {
                    // Connecting anew dismisses the notice. It may only be hidden while the box
                    // above it is open, and the events that run next would carry out a deletion
                    // that was merely put off.
                    Connect();
                    LetEventsRun(100);
                    ASSERT_TRUE(box);
                    EXPECT_FALSE(box->GetParent()->IsShown());
                    box->EndModal(wxID_OK);
                });
            // The results are handed down: the box ends with wxID_OK, its ShowModal returns that,
            // and the question ends with the same value. The last check therefore also proves that
            // both modal loops were left in order.
            question.EndModal(box->ShowModal());
        });
    EXPECT_EQ(question.ShowModal(), wxID_OK);
}

TEST_F(UiTest, AServerThatCantBeReachedIsReported)
{
    // Port 1 stands for a port where nobody listens. The panel is there before the connection
    // fails, so both the attempt and its end can be read in it.
    ui().DoConnect({"Closed", {"127.0.0.1", 1}, "Bob", "secret"});
    ChatPanel* panel = ui().GetActiveChatPanel();
    EXPECT_TRUE(Shows(panel, "Connecting to server Closed..."));
    EXPECT_TRUE(Shows(panel, "Disconnected from server."));
    EXPECT_FALSE(ui().IsConnected());
    EXPECT_TRUE(WaitUntil([] { return wxFindWindowByLabel("The server can't be reached."); }));
}

TEST_F(UiTest, OnlyAnAcceptedAgreementLogsIn)
{
    Connect();
    ASSERT_TRUE(server.WaitForLine("LOGIN Bob"));
    {
        // Answers every question with 0 as long as it lives. The block ends its life before the
        // other answers take over, and the recorded titles prove that the question was really
        // asked before the peer is searched for a confirmation.
        Answers no(0);
        server.Send("AGREEMENT {\\rtf1 Be nice}");
        server.Send("AGREEMENTEND");
        EXPECT_TRUE(WaitUntil([&] { return !no.titles.empty(); }));
        EXPECT_FALSE(server.HasGot("CONFIRMAGREEMENT"));
    }
    Answers yes(1);
    // The end line alone is enough to ask again. After the confirmation the program has to send
    // its login once more.
    server.Send("AGREEMENTEND");
    EXPECT_TRUE(server.WaitForLine("CONFIRMAGREEMENT"));
    EXPECT_TRUE(server.WaitForLine("LOGIN Bob"));
}

namespace
{
/// Bob can play, alone or with Eve.
struct UiBattleTest : UiTest
{
    // The folder is filled before the library is loaded from it, and the login comes last, so that
    // maps and engine are known when a battle opens. The environment variable is inherited by the
    // engines this process starts.
    UiBattleTest()
    {
        folder.AddSamples();
        folder.AddEngine();
        garvik().LoadGarvikLib(folder.GetLibrary());
        settings().SetOrvelBinary(settings().GetOrvelCurrentIndex(), folder.GetPath() + "/orvel.exe");
        wxSetEnv("ORVEL_SECONDS", "0");
        LogIn();
    }

    /// The command says how Bob comes in.
    void OpenBattle(const std::string& founder, const std::string& command)
    {
        // The hash is taken from the loaded map, so that the battle's map is the one Bob has. With
        // "Bob" and "OPENBATTLE 7" he hosts; with "Eve" and "JOINBATTLE 7 456" he is her guest.
        // The number is 7 each time, so an earlier battle has to be closed before this is called
        // again.
        const std::string hash = garvik().GetMap("Salt_Flats.smf").hash.utf8_string();
        server.Send("BATTLEOPENED 7 0 0 " + founder + " 127.0.0.1 8452 8 0 0 " + hash +
                    " Salt_Flats.smf\tCome in\tIron Dawn 1.2");
        server.Send(command);
        server.Send("REQUESTBATTLESTATUS");
        EXPECT_TRUE(server.WaitForLine("MYBATTLESTATUS"));
        EXPECT_EQ(ui().GetRoomBattleId(), 7);
    }

    /// One that runs until the file is there.
    void UseEngineThatWaitsFor(const std::string& file)
    {
        const wxString engine = folder.GetPath() + "/waiting.sh";
        // The name stands in double quotes in the script: a path with spaces holds together, yet
        // the shell still expands a variable in it.
        folder.Write("waiting.sh", "#!/bin/sh\nwhile [ ! -e \"" + file + "\" ]; do sleep 0.05; done\n");
        // Without the right to execute it, the script could not be started as an engine.
        std::filesystem::permissions(engine.utf8_string(), std::filesystem::perms::owner_all);
        settings().SetOrvelBinary(settings().GetOrvelCurrentIndex(), engine);
    }

    ContentFolder folder;
};
} // namespace

TEST_F(UiBattleTest, TheHostsBattleIsLockedWhileTheEngineRuns)
{
    OpenBattle("Bob", "OPENBATTLE 7");
    // The two numbers of UPDATEBATTLEINFO are the spectators and the lock. "0 1" therefore locks
    // the battle after the start, and "0 0" opens it again after the engine has ended.
    ui().GetServer().GetCurrentBattle()->SetAutoLockOnStart(true);
    ui().StartHostedBattle();
    EXPECT_TRUE(server.WaitForLine("MYSTATUS 1"));
    EXPECT_TRUE(server.WaitForLine("UPDATEBATTLEINFO 0 1"));
    EXPECT_TRUE(server.WaitForLine("MYSTATUS 0"));
    EXPECT_TRUE(server.WaitForLine("UPDATEBATTLEINFO 0 0"));
    EXPECT_FALSE(ui().IsOrvelRunning());

    // The battle is locked before the start this time. The end of the game may undo only a lock
    // that the start has set.
    ui().GetServer().GetCurrentBattle()->Lock(true);
    ui().StartHostedBattle();
    EXPECT_TRUE(server.WaitForLine("MYSTATUS 0"));
    // In the first round the unlocking came after MYSTATUS 0, so a wrong one has to be given time
    // to arrive before the lock is checked.
    server.CatchUp();
    EXPECT_TRUE(ui().GetServer().GetCurrentBattle()->IsLocked()) << "the host had locked it himself";
    EXPECT_EQ(settings().GetLastHostMap(), "Salt_Flats.smf");
}

TEST_F(UiBattleTest, NobodyIsCalledToAGameThatDoesNotStart)
{
    // A folder is in the way of the script.
    folder.Write("script.txt/in_the_way", "");
    OpenBattle("Bob", "OPENBATTLE 7");
    ui().StartHostedBattle();
    EXPECT_TRUE(ShownText().Contains("Couldn't write script.txt"));
    EXPECT_FALSE(server.HasGot("MYSTATUS"));
    EXPECT_FALSE(ui().GetServer().GetCurrentBattle()->GetInGame());

    // The same obstacle is tried from the guest's side. Eve's status would start Bob's engine, but
    // without a script he must not be reported as playing, while the battle itself counts as
    // running because its host plays.
    server.Send("BATTLECLOSED 7");
    OpenBattle("Eve", "JOINBATTLE 7 456");
    server.Send("CLIENTSTATUS Eve 1");
    EXPECT_FALSE(server.HasGot("MYSTATUS"));
    EXPECT_TRUE(ui().GetServer().GetCurrentBattle()->GetInGame()) << "the host plays";
}

TEST_F(UiBattleTest, NobodyIsCalledToAGameWhileAnotherEngineRuns)
{
    // The shell puts the engine's first argument here, which is the replay. Each engine thus runs
    // until the very file it was asked to play exists.
    const std::string replay = "$1";
    UseEngineThatWaitsFor(replay);
    ASSERT_TRUE(ui().WatchReplay(folder.GetPath() + "/end", GetCurrentUsedProfile()));

    OpenBattle("Bob", "OPENBATTLE 7");
    ui().StartHostedBattle();
    EXPECT_TRUE(ShownText().Contains("You cannot start a orvel instance while another is already running"));
    Battle& battle = *ui().GetServer().GetCurrentBattle();
    battle.GetAutoHost().SetEnabled(true);
    // The start by chat command has to be refused too, and the players are told why.
    battle.GetAutoHost().HandleBattleChat("Bob", "!start");
    EXPECT_TRUE(server.WaitForLine("SAYBATTLEEX is still in another game."));
    EXPECT_FALSE(battle.GetInGame());
    // The battle now looks as if a start had locked it. When the replay ends, that must not be
    // taken for the end of this battle's game.
    battle.SetAutoLockOnStart(true);
    battle.SetIsLocked(true);
    folder.Write("end", "");
    EXPECT_TRUE(server.WaitForLine("MYSTATUS 0"));
    EXPECT_TRUE(battle.IsLocked()) << "the game that has ended was another one";

    // The name holds a space, which the quotes in the script keep together.
    ASSERT_TRUE(ui().WatchReplay(folder.GetPath() + "/second end", GetCurrentUsedProfile()));
    server.Send("BATTLECLOSED 7");
    OpenBattle("Eve", "JOINBATTLE 7 456");
    server.Send("CLIENTSTATUS Eve 1");
    // Checked before the replay ends, since that end may send a status of its own. The MYSTATUS 0
    // awaited earlier must not count here.
    EXPECT_FALSE(server.HasGot("MYSTATUS"));
    folder.Write("second end", "");
    EXPECT_TRUE(WaitUntil([] { return !ui().IsOrvelRunning(); }));
}

TEST_F(UiBattleTest, WhoReturnsDuringHisGameIsShownInIt)
{
    const std::string end = folder.GetPath().utf8_string() + "/end";
    UseEngineThatWaitsFor(end);
    OpenBattle("Eve", "JOINBATTLE 7 456");
    server.Send("CLIENTSTATUS Eve 1");
    EXPECT_TRUE(server.WaitForLine("MYSTATUS 1"));
    server.Cut();
    // LogIn would take the old login for the new one if the loss had not been noticed yet, because
    // Bob and Eve would still be known.
    ASSERT_TRUE(WaitUntil([] { return !ui().IsConnected(); }));
    LogIn();
    // The engine has outlived the connection, so the new login has to tell the server that Bob is
    // playing. Only the end of the engine takes that back.
    EXPECT_TRUE(server.WaitForLine("MYSTATUS 1"));
    folder.Write("end", "");
    EXPECT_TRUE(server.WaitForLine("MYSTATUS 0"));
}

TEST_F(UiBattleTest, TheEchoOfTheHostsStatusStartsNothing)
{
    OpenBattle("Bob", "OPENBATTLE 7");
    // In another's battle the founder's change to 1 starts the guest's engine. Here Bob is the
    // founder himself, so neither a change to 1 nor one back to 0 may do anything.
    for (const char* echo : {"CLIENTSTATUS Bob 1", "CLIENTSTATUS Bob 0", "CLIENTSTATUS Bob 1"})
        server.Send(echo);
    EXPECT_FALSE(server.HasGot("MYSTATUS"));
}

TEST_F(UiBattleTest, ARelayHostsBattleIsAStrangersOnceItIsLeft)
{
    OpenBattle("Eve", "JOINEDBATTLE 7 Bob\nJOINBATTLE 7 456");
    Battle& battle = *ui().GetServer().GetCurrentBattle();
    battle.SetIsProxy(true);
    // Bob is put out of a battle he ran for its founder. Afterwards he may no longer pass for its
    // host, and the server's figures count again: the 3 after the battle's number is the
    // spectators.
    server.Send("FORCEQUITBATTLE\nLEFTBATTLE 7 Bob\nUPDATEBATTLEINFO 7 3 1 123 Other.smf");
    server.CatchUp();
    EXPECT_FALSE(battle.IsFounderMe());
    EXPECT_EQ(battle.GetSpectators(), 3);
}

TEST_F(UiBattleTest, TheBotsTeamsTakeStartPositionsToo)
{
    OpenBattle("Bob", "OPENBATTLE 7");
    Battle& battle = *ui().GetServer().GetCurrentBattle();
    // With this option the teams have to fit the start positions of the map.
    battle.GetOptionsWrapper().SetSingleOption("startpostype", "0", ScopeEngine);
    const int positions = battle.LoadMap().info.posCount;
    server.Send("ADDBOT 7 robo Bob 1084 0 Brain");
    // With Bob and the bot there are two users more than positions, so some must share. If the map
    // has 4 positions, the 6 users have to end up in exactly 4 teams; a bot left out of the count
    // could bring in a fifth.
    for (int i = 0; i < positions; ++i)
    {
        const std::string nick = "guest" + std::to_string(i);
        server.Send("ADDUSER " + nick + " DE 1\nJOINEDBATTLE 7 " + nick + "\nCLIENTBATTLESTATUS " + nick + " 1024 0");
    }
    server.CatchUp();
    battle.FixTeamIDs(0, false, false, 0);
    std::set<int> teams;
    for (unsigned i = 0; i < battle.GetNumUsers(); ++i)
        teams.insert(battle.GetUserAt(i).GetBattleStatus().team);
    EXPECT_EQ(std::ssize(teams), positions);
}

TEST_F(UiTest, ASaveThatThePlayerAskedForSaysWhenItFails)
{
    settings().SaveSettings();
    const wxString folder = wxStandardPaths::Get().GetUserDataDir();
    // With the folder gone there is no place to write to, so the save behind the menu command has
    // to fail and say so.
    wxFileName::Rmdir(folder, wxPATH_RMDIR_RECURSIVE);
    ui().GetMainWindow().ProcessCommand(MainWindow::SaveOptionsId);
    EXPECT_TRUE(ShownText().Contains("could not be saved"));
}

TEST_F(UiBattleTest, ARelayHostWithoutAScriptStartsNoGame)
{
    OpenBattle("Eve", "JOINBATTLE 7 456");
    Battle& battle = *ui().GetServer().GetCurrentBattle();
    battle.SetIsProxy(true);
    // The bot belongs to a nick that is not among the users, which leaves the start without a
    // usable script.
    server.Send("ADDBOT 7 robo nobody 1024 0 Brain");
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("robo"); }));
    ui().StartHostedBattle();
    EXPECT_FALSE(battle.GetInGame());
    EXPECT_FALSE(server.HasGot("MYSTATUS"));
}

TEST_F(UiBattleTest, AGameThatIsOverWhenItsStartIsReadStartsNothing)
{
    OpenBattle("Eve", "JOINBATTLE 7 456");
    // Both lines are sent at once, so Eve may be back before the first one is acted upon. An
    // engine started then would find no game.
    server.Send("CLIENTSTATUS Eve 1\nCLIENTSTATUS Eve 0");
    EXPECT_FALSE(server.HasGot("MYSTATUS"));
}

TEST_F(UiBattleTest, AClosedBattleIsNobodysRoom)
{
    OpenBattle("Eve", "JOINBATTLE 7 456");
    server.Send("BATTLECLOSED 7");
    EXPECT_TRUE(WaitUntil([] { return !ui().GetRoomBattleId(); }));
    // The host of a battle that is gone is just another user, and his status must not call Bob to
    // a game.
    server.Send("CLIENTSTATUS Eve 1");
    EXPECT_FALSE(server.HasGot("MYSTATUS"));
}

// IsOrvelCompatible does more than answer: if the engine in use doesn't fit, it looks for one that
// does and switches the settings to it.
TEST_F(UiTest, TheEngineThatTheServerPlaysWithIsTakenIntoUse)
{
    const ContentFolder old_engine;
    const ContentFolder new_engine;
    old_engine.Write("version.txt", "77.5");
    new_engine.Write("version.txt", "82.0");
    settings().SetGarvikLib("old", old_engine.GetLibrary());
    settings().SetGarvikLib("new", new_engine.GetLibrary());
    // A second entry with the same version shows whether a fitting choice is kept or replaced by
    // the first match.
    settings().SetGarvikLib("new, too", new_engine.GetLibrary());
    settings().SetOrvelCurrentIndex("old");
    Connect();

    struct
    {
        const char* required;
        bool compatible;
        const char* used;
        bool says_why;
    } cases[] = {
        {"*", true, "old", false},    {"", false, "old", false},    {"82.0", true, "new", false},
        {"77.5", true, "old", false}, {"91.0", false, "old", true},
    };
    ui().GetServer().SetRequiredOrvelVersion("82.0");
    settings().SetOrvelCurrentIndex("new, too");
    EXPECT_TRUE(ui().IsOrvelCompatible());
    EXPECT_EQ(settings().GetOrvelCurrentIndex(), "new, too") << "the player's choice will do";

    settings().SetOrvelCurrentIndex("old");
    // The engine in use carries over from row to row. "82.0" moves from "old" to "new", "77.5"
    // moves back, and "91.0" finds nothing and stays at "old" with an error box. An empty version
    // is not compatible either, but opens no box. The row with the box comes last, so the box
    // can't be mistaken for another row's.
    for (const auto& [required, compatible, used, says_why] : cases)
    {
        ui().GetServer().SetRequiredOrvelVersion(required);
        EXPECT_EQ(ui().IsOrvelCompatible(), compatible) << required;
        EXPECT_EQ(settings().GetOrvelCurrentIndex(), used) << required;
        EXPECT_EQ(wxFindWindowByLabel("Orvel error") != nullptr, says_why) << required;
    }
}
