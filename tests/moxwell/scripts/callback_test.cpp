/*
 * Exercises the functions that scripts call in the lobby, api and gui, by running Python snippets
 * and checking both what they return and what changes in the lobby, its windows and the lines sent
 * to the server. Tests on the plain fixture play the server themselves, line by line. Those on
 * ScriptInWorldTest talk to a server that answers by itself, so they wait for each effect to come
 * back. Within the snippets, note collects calls in the list notes, which Holds then evaluates
 * from the C++ side.
 */
#include "lobbyd/world.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/lobby/records.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_scan.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/replays/recording.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/scripts/script_test.h"
#include "moxwell/users/manage_groups_form.h"
#include "moxwell/users/rank_names.h"

#include <fstream>

using Lines = std::vector<std::string>;

namespace
{
/// With a server that answers by itself.
class ScriptInWorldTest : public ScriptTest
{
protected:
    ScriptInWorldTest() : ScriptTest(std::make_unique<LobbyPeer>(WorldOptions())) {}

    // Returns once the login has run to its end, not just when it was accepted. It has to return
    // void because of the ASSERT, which on failure leaves only this function; the test itself goes
    // on.
    void Enter()
    {
        Start();
        ASSERT_TRUE(WaitUntil([] { return MainForm->AreWeLoggedIn() && !MainForm->LoginInProgress; }));
    }
};

// Cuts out the first Python block of the script manual, so that the test runs the example exactly
// as it is printed there.
std::string DocumentedExample()
{
    std::ifstream file(DOCS_FOLDER "/moxwell-scripts.md");
    const std::string page(std::istreambuf_iterator<char>(file), {});
    const std::string opening = "```python\n";
    const size_t start = page.find(opening) + opening.size();
    return page.substr(start, page.find("```", start) - start);
}
} // namespace

TEST_F(ScriptTest, QueriesTellTheLobby)
{
    content.Write("demos/duel.sdf", Recording().Bytes());
    // The status 14 is 2 + 3 * 4: the bit for being away is set and the rank is 3, which the
    // snippet below reads back. The user cy has no status line, and the negative map hash must
    // survive as -5.
    LogIn({"ADDUSER ann FR 2000", "ADDUSER cy SE 1", "CLIENTSTATUS ann 14",
           "BATTLEOPENED 7 0 1 ann 10.0.0.1 8452 8 1 2 -5 Twin_Rivers.smf\tCome in\tIron Dawn 1.2",
           "JOINEDBATTLE 7 cy"});
    // Replays are read in the background, and the snippet takes the first one without checking.
    ASSERT_TRUE(WaitUntil([] { return Holds("api.GetReplays()"); }));

    // Within one answer a user is a single object, so the hoster, the group member and the entry
    // in the user list are identical; a new call builds new objects. A group member who is offline
    // is a string instead of a dictionary. Once the hoster has left, the key Hoster is missing
    // altogether, so a script can't count on it.
    Python(R"(
        same((repr(api), repr(gui)), ("Lobby script API", "Lobby GUI API"))
        api.SetGroups({"Friends": {"Color": 255, "AutoKick": 1, "Users": ["ann", "dora"]}})

        users = api.GetUsers()
        ann, battle = users["ann"], users["ann"]["Battle"]
        same([ann[key] for key in ("Country", "CPU", "Rank", "AwayStatus", "BattleId")], ["FRANCE", 2000, 3, True, 7])
        assert battle["Hoster"] is ann and battle["Users"]["cy"] is users["cy"] and ann["Group"]["Users"]["ann"] is ann
        same(ann["Group"]["Users"]["dora"], "Not connected")
        same(users["bob"], api.GetMyUser())
        assert api.GetUsers()["ann"] is not ann and api.GetCurrentBattle() is None
        same({key: value for key, value in api.GetBattles()[7].items() if key not in ("Users", "Hoster")},
             {"Id": 7, "BattleType": 0, "NATType": 1, "RankLimit": 2, "Visible": True, "Description": "Come in",
              "Map": "Twin_Rivers.smf", "MapHash": -5, "SpectatorCount": 0, "Password": True, "IP": "10.0.0.1",
              "Port": 8452, "MaxPlayers": 8, "ModName": "Iron Dawn 1.2", "HashCode": 0, "Locked": False,
              "ScriptVisible": False})
        gui.SetBattleVisible(7, False)
        same([api.GetBattles()[7][key] for key in ("Visible", "ScriptVisible")], [False, True])

        same(sorted(api.GetMods()), ["Iron Dawn 1.2", "Paper Fleet 0.3"])
        rivers = api.GetMaps()["Twin_Rivers.smf"]
        assert len(rivers["Hash"]) == 8 and rivers["Width"] > 0 and set(rivers["StartPos"][1]) == {"x", "y"}, rivers
        replay = api.GetReplays()[0]
        same([replay["FileName"], replay["Date"].year, replay["StartEnergy"], sorted(replay["Users"])],
             ["duel.sdf", 2009, 1500, ["Ann", "Bob"]])
        raises(TypeError, api.JoinBattle, "7", "")
        raises(TypeError, api.SendProtocol, None)

        api.HandleProtocol("LEFTBATTLE 7 cy")
        api.HandleProtocol("LEFTBATTLE 7 ann")
        assert "Hoster" not in api.GetBattles()[7]
    )");
    // The only battle was hidden by the script, so the main window has none left to show.
    EXPECT_TRUE(MainForm->ShownBattles().empty());

    // Goes through the connection states that a script can bring about. While disconnected,
    // incoming lines are ignored and there are no users. A hook that disconnects in the middle of
    // a line must not have that line applied afterwards, so ghost never appears. In the last part
    // the script is the transport: it feeds in the greeting, and its handleOut swallows the login
    // by returning an empty string, so no server sees it.
    Python(R"(
        api.PerformDisconnected()
        api.HandleProtocol("ADDUSER eve DE 1")
        same((api.GetMyUser(), api.GetUsers()), (None, {}))

        api.PerformConnected()
        api.HandleProtocol("ADDUSER eve DE 1")
        same(list(api.GetUsers()), ["eve"])
        handleIn = lambda line: api.Disconnect()
        api.HandleProtocol("ADDUSER ghost DE 1")
        same(api.GetUsers(), {})

        # Lines that the script carries itself, with no server of ours.
        handleIn = lambda line: line
        handleOut = lambda line: note(line) or ""
        api.PerformConnected()
        api.HandleProtocol("ZARNSERVER 0.35 * 8201 0")
        assert notes[-1][0].startswith("LOGIN bob "), notes
        api.Disconnect()
        del handleIn, handleOut
    )");

    LobbyPeer other;
    // The connection is made from a Python thread, which leaves the test free to wait for the
    // login at the other end.
    Python(
        ("threading.Thread(target=api.SocketConnect, args=('127.0.0.1', " + std::to_string(other.Port()) + ")).start()")
            .c_str());
    EXPECT_TRUE(other.WaitForLine("LOGIN bob"));

    // A copy from before the login. The password change and the rename notice that follow must
    // leave the preferences equal to it.
    const TPreferences own = CurrentPreferences;
    other.Send("ACCEPTED bob");
    other.CatchUp();
    MainForm->ProcessCommand("password secret fresh", false);
    other.Send("SERVERMSG Your account has been renamed to <rob>. Log in again with that name.");
    other.CatchUp();
    EXPECT_TRUE(CurrentPreferences == own) << "what happens there doesn't concern the player's own server";
}

TEST_F(ScriptTest, GroupsAndServersAreReplacedWholeOrNotAtAll)
{
    LogIn({"ADDUSER ann FR 2000"});
    Python("api.SetGroups({'Friends': {'Color': 255, 'Ignore': True, 'Rank': 99, 'Users': ['ann']}})");
    // Set from the C++ side only; passing the result of GetGroups back to SetGroups must not reset
    // it.
    Groups.at(0)->EnableChatColor = true;

    // The first call of each kind is valid and prints nothing. Foes is correct by itself, but Odd
    // beside it is not, so neither is created and ann stays in Friends. In the same way each wrong
    // server list leaves the earlier one in place. The last one fails because its third port is a
    // number instead of a string.
    Python(R"(
        api.SetGroups(api.GetGroups())
        api.SetGroups([])
        api.SetGroups({"Foes": {"Users": ["ann"]}, "Odd": {"Users": 5}})

        home = {"Name": "Home", "Address": "localhost", "Port": "8200"}
        api.SetServers([home])
        for wrong in {}, [home, 5], [home, home, {**home, "Port": 8200}]:
            api.SetServers(wrong)
        same(api.GetServers(), [home])
    )");
    ASSERT_EQ(Groups.size(), 1);
    EXPECT_EQ(AllClients.Find("ann")->GetGroup(), Groups[0]);
    EXPECT_TRUE(Groups[0]->Ignore && Groups[0]->EnableChatColor && Groups[0]->Color == 255);
    // The rank 99 given above lies beyond the table of rank names and has to be brought into its
    // range, or looking up its name would read past the end.
    EXPECT_LT(Groups[0]->Rank, std::ssize(RankNames));
    // The servers are counted from 0, so the bad second entry is reported as server 1.
    EXPECT_EQ(Console(), "SetGroups error : first parameter is not a valid python dictionary.\n"
                         "SetGroups error : Odd's 'Users' is not a valid python dictionary or list.\n"
                         "SetServers error : first parameter is not a valid python list.\n"
                         "SetServers error : server 1 is not a valid dictionary.\n"
                         "SetServers error : server 2 does not contain all needed informations.\n");

    auto& servers = Find<wxMenu>("PreferencesForm.ServerPopupMenu");
    PrepareMenu(&servers);
    ASSERT_EQ(servers.GetMenuItemCount(), 1);
    Click(servers.FindItemByPosition(0));
    EXPECT_EQ(LogonForm->beServer->GetValue(), "localhost");
}

TEST_F(ScriptTest, JoiningAndHostingAskNobody)
{
    // The battle has a password and a rank limit. The script passes the password itself, so a
    // single line goes out, and the failing calls before it send nothing.
    LogIn({"ADDUSER ann FR 2000",
           "BATTLEOPENED 7 0 0 ann 10.0.0.1 8452 8 1 6 5 Twin_Rivers.smf\tExperts\tIron Dawn 1.2"});
    EXPECT_EQ(SentBy(
                  []
                  {
                      Python(R"(
                          assert not api.JoinBattle(8, "") and not api.StartBattle() and not api.SetMyReadyStatus(True)
                          assert not api.HostReplay("missing.sdf", 4, 0, "Film", "", 8452, 0)
                          assert not api.HostBattle(4, 0, "No such game", "Title", "", 8452, 0)
                          assert api.ChangeMap("night_moor.SMF") # It has no minimap.
                          assert api.ChangeMap("Salt_Flats.smf") and not api.ChangeMap("Nowhere")
                          assert api.JoinBattle(7, "sesame")
                      )");
                  }),
              Lines{"JOINBATTLE 7 sesame"});

    // The hook runs while the first request is on its way out and tries to host a second battle.
    // That call must return False at once; if it sent a request too, the hook would call itself
    // again.
    Python(R"(
        def handleOut(line):
            if line.startswith("OPENBATTLE"):
                note(api.HostBattle(4, 0, "Iron Dawn 1.2", "Second", "", 8452, 0))
        threading.Thread(target=lambda: note(api.HostBattle(4, 0, "Iron Dawn 1.2", "First", "", 8452, 0))).start()
    )");
    // The refusal is repeated every 50 milliseconds because the test can't tell when the request
    // has gone out. The timer fires while WaitUntil lets events run.
    wxTimer refusal;
    refusal.Bind(wxEVT_TIMER, [&](wxTimerEvent&) { server->Send("OPENBATTLEFAILED Not today"); });
    refusal.Start(50);
    EXPECT_TRUE(WaitUntil([] { return Holds("notes == [(False,), (False,)]"); }));
}

TEST_F(ScriptInWorldTest, ActionsReachTheBattleRoom)
{
    content.AddEngine();
    Enter();
    Python("assert api.HostBattle(6, 0, 'Paper Fleet 0.3', 'By a script', 'key', 8453, 0)");
    const std::string opened = server->WaitForLine("OPENBATTLE").value_or("");
    // Only both ends of the line are compared; the values between them depend on the content.
    EXPECT_TRUE(opened.starts_with("OPENBATTLE 0 0 key 8453 6 ") && opened.ends_with("\tBy a script\tPaper Fleet 0.3"))
        << opened;
    // The battle can't be started before the client has reported that it has the content.
    ASSERT_TRUE(WaitUntil([] { return Holds("api.GetMyUser()['Sync'] == 1"); }));

    Python(R"(
        room = api.GetCurrentBattle()
        same([room["Battle"]["Hoster"]["Name"], room["DisabledUnits"], list(room)[0]], ["bob", [], "Battle"])
        assert not api.HostBattle(2, 0, "Paper Fleet 0.3", "Again", "", 8452, 0)
        assert api.ChangeMap("Salt_Flats.smf")
        assert not api.StartBattle()
        same([api.SetMyReadyStatus(ready) for ready in (True, True, False)], [True, True, False])
        api.SetMyBattleStatus(True)
    )");
    // The changes go by way of the server, so they show up only after its answer.
    EXPECT_TRUE(WaitUntil([] { return CurrentBattle->Map == "Salt_Flats.smf" && !MyClient->IsPlayer(); }));

    Python("api.SetMyBattleStatus(False); api.SetMyReadyStatus(True)");
    ASSERT_TRUE(WaitUntil([] { return MyClient->IsPlayer() && MyClient->GetReadyStatus(); }));
    // The hook is note itself, which records the argument and returns nothing, so the engine's
    // arguments stay as they are.
    Python("onStartOrvel = note; assert api.StartBattle()");
    EXPECT_TRUE(WaitUntil([] { return Holds("notes == [('script.txt',)]"); }));

    Python("gui.AddItemToMenu('BattlePlayerItem', 'Mine', [], 'probe', 'note')");
    wxMenu* menu = BattleForm->PlayerControlPopupMenu;
    // The new menu item passes on the player of the focused row; in a battle with one player that
    // is bob.
    BattleForm->VDTBattleClients->SetFocusedRow(0);
    PrepareMenu(menu);
    Click(menu->FindItem(menu->FindItem("Mine")));
    EXPECT_TRUE(Holds("notes[-1] == ('bob',)"));

    // Leaving only sends the request. Until the server has confirmed it the battle is still there,
    // even for the next call in the same snippet.
    Python("api.LeaveBattle(); assert api.GetCurrentBattle()");
    EXPECT_TRUE(server->WaitForLine("LEAVEBATTLE"));
}

TEST_F(ScriptInWorldTest, HearsOfChangesAndHostsAReplay)
{
    content.Write("demos/duel.sdf", Recording().Bytes());
    content.Write("demos/corrupt.sdf", Recording{.settings = ""}.Bytes());
    Enter();
    ASSERT_TRUE(WaitUntil([] { return Holds("api.GetReplays()"); }));
    // The default argument hook=hook binds the name in each round. Without it all six functions
    // would look the name up when called and note the last one.
    Python(R"(
        for hook in "onMapsReloaded", "onModsReloaded", "onReplaysReloaded", "onGroupsChanged", "onSettingsChanged", "showOptions":
            globals()[hook] = lambda hook=hook: note(hook)
    )");
    ReloadMapList(false);
    ReloadModList();
    ManageGroupsForm->Show();
    ManageGroupsForm->Hide();
    PreferencesForm->Show();
    Click(&Find<wxObject>("PreferencesForm.ScriptsAdvancedOptionsBt"));
    Press("PreferencesForm.ApplyAndCloseButton");
    ReplaysForm->ReloadButtonClick();
    // Some hooks may fire more than once, so distinct names are counted.
    EXPECT_TRUE(WaitUntil([] { return Holds("len(set(notes)) == 6"); }));

    // The failed attempt must not leave the lobby in a state that blocks the good replay after it.
    Python("assert not api.HostReplay('corrupt.sdf', 4, 0, 'Film', '', 8452, 0)");
    EXPECT_TRUE(ConsoleHas("Cannot host this replay."));
    Python("assert api.HostReplay('duel.sdf', 4, 0, 'Film', '', 8452, 0)");
    EXPECT_TRUE(TBattleForm::IsReplayBattle());
}

TEST_F(ScriptInWorldTest, DocumentedExampleWorks)
{
    // The script has to be in place before the start, when scripts are loaded.
    Install("helper", DocumentedExample());
    Enter();
    Python("api.SendProtocol('JOIN main'); api.SendProtocol('SAY main !players')");
    EXPECT_TRUE(server->WaitForLine("SAY main " + std::to_string(AllClients.size()) + " players are online, bob."));

    const size_t items = MainForm->HostBattlePopupMenu->GetMenuItemCount();
    Press("PythonScriptDebugForm.btReloadScripts");
    // Reloading runs the script again, so its menu item must replace the old one instead of being
    // added a second time.
    ASSERT_EQ(MainForm->HostBattlePopupMenu->GetMenuItemCount(), items);
    const wxMenuItem* item = MainForm->HostBattlePopupMenu->FindItemByPosition(items - 1);
    ASSERT_EQ(item->GetItemLabel(), "Host a duel");
    Click(item);
    ASSERT_TRUE(TBattleForm::IsHosting());
    EXPECT_EQ(CurrentBattle->Description, "One against one");
    // An empty console means that the example has raised no error on the way.
    EXPECT_EQ(Console(), "");
}
