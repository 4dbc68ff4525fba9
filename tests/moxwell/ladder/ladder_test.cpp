/*
 * Runs the ladder features of the client against a test web service and a test lobby server:
 * accounts, proxy, hosting, guests and reports. Work on the web happens in threads, so the tests
 * wait for a thread to expire or for a visible result. Holding a page keeps a request open, which
 * lets a test change the world before the answer arrives. The fixture's typed and answer serve the
 * boxes that ask something, boxes collects their texts, and in_window runs when a window opens.
 */
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/launched_game.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/records.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/maps/map_selection_form.h"
#include "moxwell/misc/web_request.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/replays/recording.h"
#include "moxwell/replays/upload_replay_form.h"
#include "moxwell/web_sites_test.h"

namespace
{
constexpr const char* ladder_battle =
    "BATTLEOPENED 5 0 0 %s 127.0.0.1 8452 4 1 0 0 Twin_Rivers.smf\t(ladder 1) Dawn Duel\tIron Dawn 1.2";

class LadderTest : public WebSitesTest
{
protected:
    // Calls the page of the service directly and leaves the client's own state alone. The values
    // go into the address unescaped, so they must be plain letters or digits.
    void Register(const std::string& name, const std::string& password)
    {
        HttpGet(sites.web.Url("/ladder/lobby/registeraccount.php?username=" + name + "&password=" + password));
    }

    // Waits until the thread object is gone, so its boxes and changed fields can be checked right
    // after the call.
    template <typename ThreadClass, typename... Arguments>
    static void RunThread(Arguments... arguments)
    {
        const auto thread = StartThread<ThreadClass>(arguments...);
        ASSERT_TRUE(WaitUntil([&] { return thread.expired(); }));
    }

    // Joins the two places that show the ladder password, so one comparison covers both. A bare
    // "|" means that both are empty.
    static wxString BothFields()
    {
        return PreferencesForm->LadderPasswordEdit->GetValue() + "|" + LogonForm->beLadderPassword->GetValue();
    }

    // Opens battle 5 with bob as its host. The button stays disabled until the ladders have
    // arrived, hence the wait, and in_window must be set before the click because the server's
    // answer is due while the client waits for it.
    void HostDawnDuel()
    {
        HostBattleForm->HostLadder1Click();
        ASSERT_TRUE(WaitUntil([] { return HostBattleForm->HostButton->IsEnabled(); }));
        in_window = [&](wxDialog& window)
        {
            if (ComponentOf(&window).Name != "WaitForAckForm")
                return;
            server->Send(wxString::Format(ladder_battle, "bob").utf8_string());
            server->Send("OPENBATTLE 5");
        };
        HostBattleForm->HostButtonClick();
    }
};

/// A player with that ally number.
std::string StatusLine(const std::string& name, int ally)
{
    // Uses the number both as ally number and as id. For ally 1 that is 1024 + 64 + 4 = 1092.
    return "CLIENTBATTLESTATUS " + name + " " + std::to_string(1 << 10 | ally << 6 | ally << 2) + " 0";
}
} // namespace

TEST_F(LadderTest, RegistersChecksAndRenamesAnAccount)
{
    Start();
    typed = "not valid";
    RunThread<TLadderCreateAccountThread>();
    EXPECT_EQ(NextBox(), "Your password consists of illegal characters!");

    typed = "[pw]";
    // With the request held, the state in between can be seen: the hint announces it, and the
    // preferences can't be applied until the answer has come.
    sites.web.Hold(".*");
    Press("PreferencesForm.RegisterLadderAccountButton");
    ASSERT_TRUE(WaitUntil([&] { return !sites.web.Requests(".*account.php").empty(); }));
    EXPECT_EQ(LogonForm->beLadderPassword->GetHint(), "Registering acount ...");
    EXPECT_FALSE(PreferencesForm->ApplyAndCloseButton->IsEnabled());
    sites.web.Release();
    ASSERT_TRUE(WaitUntil([] { return LogonForm->btLogin->IsEnabled(); }));
    EXPECT_EQ(BothFields(), "[pw]|[pw]");

    RunThread<TLadderCheckAccountThread>("wrong", false);
    // A wrong password is reported and also wiped from both fields.
    EXPECT_EQ(NextBox() + BothFields(), "Wrong name or password.|");
    RunThread<TLadderCheckAccountThread>("[pw]", false);
    PreferencesForm->UpdatePreferencesTo(CurrentPreferences);
    // The question isn't answered with Yes here, so no request may go out.
    RunThread<TLadderRenameAccountThread>("rob");
    EXPECT_EQ(NextBox(), "Do you want to rename your ladder account too ?");
    const auto renamings = [&] { return sites.web.Requests(".*renameaccount.php"); };
    EXPECT_TRUE(renamings().empty());
    answer = wxID_YES;
    CurrentPreferences.UseIgnoreList = true;
    // The "&" would split the address if it weren't escaped, so the service must get the name back
    // whole.
    RunThread<TLadderRenameAccountThread>("r&b");
    EXPECT_EQ(boxes.back(), "Account renamed.");
    EXPECT_EQ(renamings().back().Field("newUser"), "r&b");
    EXPECT_EQ(CurrentPreferences.Username + CurrentPreferences.LadderPassword, "r&b[pw]");
    EXPECT_TRUE(CurrentPreferences.UseIgnoreList) << "chosen while the preferences window was closed";

    // He has gone to another server, where somebody else may have that name.
    sites.web.Hold(".*");
    const auto late = StartThread<TLadderRenameAccountThread>("rob");
    // Looks at the newest renaming, since the one to "r&b" is in the list as well. The server
    // changes once this request is under way.
    ASSERT_TRUE(WaitUntil([&] { return renamings().back().Field("newUser") == "rob"; }));
    CurrentPreferences.ServerIP = "elsewhere.invalid";
    sites.web.Release();
    ASSERT_TRUE(WaitUntil([&] { return late.expired(); }));
    EXPECT_EQ(CurrentPreferences.Username, "r&b");

    // A missing page and an empty one both count as an unreachable service. Called with true, the
    // check leaves the stored password alone; with false, it shows a box and empties the fields.
    for (const WebAnswer& failure : {WebAnswer::NotFound(), WebAnswer::Text("")})
    {
        sites.web.AddPage(".*checkaccount.php", failure);
        RunThread<TLadderCheckAccountThread>("[pw]", true);
        EXPECT_EQ(CurrentPreferences.LadderPassword, "[pw]");
        RunThread<TLadderCheckAccountThread>("[pw]", false);
        EXPECT_EQ(boxes.back() + BothFields(), "Error: Ladder server unavailable.|");
    }
    sites.web.AddPage(".*checkaccount.php", WebAnswer::Text("error"));
    RunThread<TLadderCheckAccountThread>("[pw]", true);
    EXPECT_EQ(boxes.back() + CurrentPreferences.LadderPassword, "");

    // The program ends while the service keeps it waiting.
    const size_t requests = sites.web.Requests().size();
    sites.web.Hold(".*");
    StartThread<TLadderCheckAccountThread>("[pw]", false);
    // The request must have reached the service before the clock starts. Otherwise the time would
    // say nothing about breaking off a request that is running.
    ASSERT_TRUE(WaitUntil([&] { return sites.web.Requests().size() > requests; }));
    const wxStopWatch watch;
    CloseOnMain();
    StopAllThreads();
    EXPECT_LT(watch.Time(), 15000) << "the request would wait for 20 seconds";
}

TEST_F(LadderTest, GoesThroughTheProxyOnlyWhenThePreferenceIsOn)
{
    // Nothing is expected to listen on port 1, so a client that obeyed this variable would fail in
    // the first request.
    setenv("http_proxy", "http://127.0.0.1:1", true);
    const wxString rules = sites.web.Url("/ladder/lobby/allrules.php");
    CurrentPreferences.ProxyAddress = "127.0.0.1";
    CurrentPreferences.ProxyPort = sites.web.Port();
    EXPECT_TRUE(HttpSend(MakeWebRequest(rules)).Succeeded());
    CurrentPreferences.UseProxy = true;
    // Names under .invalid don't resolve, so the test service can see this host only if the
    // request was sent to it as the proxy.
    HttpSend(MakeWebRequest("http://ladder.invalid/"));
    EXPECT_EQ(sites.web.Requests().back().host, "ladder.invalid");
}

TEST_F(LadderTest, AHostGetsMapsAndRanksAndReportsHisGame)
{
    // cid gets no account, which is why he is later forced to spectate.
    Register("bob", "pw");
    Register("ann", "pw");
    Configure("LadderPassword", "pw");
    content.Write("demos/earlier.sdf", Recording().Bytes());
    // The first map isn't installed, so the second has to be chosen.
    sites.web.AddPage(".*maplist.php", WebAnswer::Text("Elsewhere.smf\nSalt_Flats.smf\n"));
    LogIn({"ADDUSER ann DE 1", "ADDUSER cid DE 1"});
    HostDawnDuel();
    EXPECT_EQ(HostBattleForm->LadderComboBox->GetCount(), 2U);
    ASSERT_TRUE(WaitUntil([] { return BattleForm->CurrentMapName == "Salt_Flats.smf" && MyClient->LadderRank == 2; }));
    EXPECT_TRUE(MapSelectionForm->MapListBox->IsThisEnabled());

    Receive({StatusLine("bob", 0)});
    // A single team isn't enough. With ann on the other side it is one against one, and cid then
    // makes it one against two.
    EXPECT_FALSE(TBattleForm::LadderTeamReady());
    const size_t questions = sites.web.Requests(".*ranking.php").size();
    sites.web.Hold(".*ranking.php");
    // While the answer is pending, twenty visits may cause at most one more request.
    for (int visit = 0; visit < 20; ++visit)
        Receive({"JOINEDBATTLE 5 ann", "LEFTBATTLE 5 ann"});
    EXPECT_LE(sites.web.Requests(".*ranking.php").size(), questions + 1);
    Receive({"JOINEDBATTLE 5 ann", StatusLine("ann", 1)});
    EXPECT_TRUE(TBattleForm::LadderTeamReady());
    Receive({"JOINEDBATTLE 5 cid", StatusLine("cid", 1)});
    EXPECT_FALSE(TBattleForm::LadderTeamReady());
    sites.web.Release();
    EXPECT_EQ(server->WaitForLine("FORCESPECTATORMODE"), "FORCESPECTATORMODE cid");
    EXPECT_TRUE(server->WaitForLine("SAYBATTLEEX is forcing spectator players without ladder account: cid"));
    EXPECT_EQ(AllClients.Find("ann")->LadderRating, 1500);

    HostBattleForm->RefreshButtonClick();
    BattleForm->mnuLadderRulesClick();
    EXPECT_EQ(NextBox(), "One against one.");

    // The engine has crashed: no replay is offered, but the game is reported.
    wxString offered;
    in_window = [&](wxDialog& window)
    {
        if (&window != UploadReplayForm)
            return;
        offered = UploadReplayForm->DescriptionEdit->GetValue();
        // Overwrites the log while the window is open, as a new game would. The report must still
        // contain "played", so the log has to be read before the window appears.
        content.Write("infolog.txt", "the next game has begun");
        Press("UploadReplayForm.UploadButton");
    };
    content.Write("script.txt", "[GAME]");
    // Reports are made from this record of the last game, not from the current battle, which is
    // why the last one below works after BATTLECLOSED.
    LastGame = {CurrentBattle, TBattleForm::CurrentLadder(), true, true};
    BattleForm->UploadReplayAndLadderReport();
    EXPECT_EQ(NextBox(), "Error : infolog.txt or script.txt not found !");
    content.Write("infolog.txt", "played");
    BattleForm->UploadReplayAndLadderReport();
    EXPECT_EQ(NextBox() + offered, "Report accepted");
    EXPECT_TRUE(server->WaitForLine("SAYBATTLEEX has successfully reported the game."));

    // The server now counts as the official one and a new recording exists, so the upload window
    // opens and the report carries the address of the replay.
    SetEndpoint("OfficialServer", "127.0.0.1");
    content.Write("demos/this one.sdf", Recording().Bytes());
    BattleForm->UploadReplayAndLadderReport();
    EXPECT_EQ(offered, "Ladder battle : Dawn Duel");
    const WebRequest report = sites.web.Requests(".*report.php").back();
    EXPECT_EQ(report.Field("replay") + report.Field("infolog"), sites.web.Url("/replays/1.sdf") + "played");
    BattleForm->RefreshLadderRanks();
    EXPECT_TRUE(WaitUntil([] { return MyClient->LadderRating == 1520; }));

    // The battle is over before the engine is.
    Receive({"BATTLECLOSED 5"});
    BattleForm->UploadReplayAndLadderReport();
    // The attempt without infolog.txt sent nothing; the three that had it were reported.
    EXPECT_EQ(sites.web.Requests(".*report.php").size(), 3U);
}

TEST_F(LadderTest, ABattleEndsWithItsLadderButNotWithTheLateAnswerOfAnother)
{
    LogIn({"ADDUSER ann DE 1", wxString::Format(ladder_battle, "ann").utf8_string()});
    const auto join = [&] { Receive({"JOINBATTLE 5 0", "JOINEDBATTLE 5 bob"}); };
    const auto leave = [&]
    {
        BattleForm->DisconnectButtonClick();
        Receive({"LEFTBATTLE 5 bob"});
    };
    join();
    // A guest loads just the ladder of his battle, while the host had two to choose from.
    ASSERT_TRUE(WaitUntil([] { return LadderList.size() == 1 && LadderList[0]->Maps.size() == 2; }));
    EXPECT_TRUE(WaitUntil([] { return LadderList[0]->Rules == "One against one." && MyClient->LadderRating == 0; }));
    EXPECT_FALSE(MapSelectionForm->MapListBox->IsThisEnabled());
    EXPECT_FALSE(server->HasGot("FORCESPECTATORMODE"));

    sites.web.AddPage(".*maplist.php", WebAnswer::Text("ERROR gone\n"));
    sites.web.Hold(".*maplist.php");
    // Stands for a request that is still open when the user leaves. Its "ERROR gone" concerns the
    // battle he has left and must not bring up a box.
    const auto late = StartThread<TLadderMapThread>();
    ASSERT_TRUE(WaitUntil([&] { return sites.web.Requests(".*maplist.php").size() == 2; }));
    leave();
    sites.web.Release();
    ASSERT_TRUE(WaitUntil([&] { return late.expired(); }));
    EXPECT_TRUE(boxes.empty());

    join();
    // The same answer now belongs to the current battle, so it is shown, and the battle is left.
    EXPECT_TRUE(NextBox().StartsWith("The ladder you joined does not exist, if"));
    EXPECT_TRUE(WaitUntil([] { return !TBattleForm::IsBattleActive(); }));
    leave();
    sites.web.AddPage(".*maplist.php", WebAnswer::NotFound());
    join();
    EXPECT_TRUE(NextBox().StartsWith("The ladder server is unavailable, if"));
    // One request came from the first join, one from the late thread, and three from the two joins
    // after it.
    EXPECT_EQ(sites.web.Requests(".*maplist.php").size(), 5U);
    EXPECT_TRUE(WaitUntil([] { return !TBattleForm::IsBattleActive(); }));
}
