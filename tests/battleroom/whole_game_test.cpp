/*
 * Plays one game from hosting to watching its replay, with a real server, engine processes and a
 * second player. The host acts through the window's controls, while Bob sends and hears raw
 * protocol lines. Each stage needs the one before: the room is set up and saved as a preset, the
 * game writes script.txt and infolog.txt, and the replay list then offers the finished game.
 * CatchUp and WaitForInfolog keep the test in step with the server and the engine.
 */
#include "battle/battle_test.h"
#include "battlelist/battle_list_tab.h"
#include "battleroom/battle_map_tab.h"
#include "battleroom/battle_options_tab.h"
#include "battleroom/room_controls.h"
#include "maps/map_ctrl.h"
#include "maps/mouse.h"
#include "replay/replay_list_ctrl.h"
#include "replay/replay_tab.h"
#include "settings/settings.h"
#include "support/answers.h"
#include "support/shown_text.h"

#include <wx/aui/auibook.h>
#include <wx/listbox.h>
#include <wx/radiobox.h>

#include <thread>

namespace
{
using namespace hand;
using List = BattleroomListCtrl;

/// An evening's game by clicks alone, with the practice world's server and the engine, and Bob as the guest.
class WholeGameTest : public BattleTest
{
protected:
    static void BringToFront(wxWindow& page)
    {
        // The page must be a direct child of the notebook, or the cast throws.
        auto& tabs = dynamic_cast<wxAuiNotebook&>(*page.GetParent());
        tabs.SetSelection(tabs.GetPageIndex(&page));
    }

    void HostByDialog()
    {
        // Stored before the dialog opens, because the answer below fills in nothing and only
        // presses "Host".
        settings().SetLastHostMod("Iron Dawn 1.2");
        settings().SetLastHostMap("Salt_Flats.smf");
        settings().SetLastHostPort(game_port);
        const Answers answers(
            [](wxDialog& dialog)
            {
                dialog.CallAfter([&dialog] { Click(FindControl<wxButton>(dialog, "Host")); });
                return wxID_NONE;
            });
        BringToFront(Multiplayer());
        Click(FindControl<wxButton>(Multiplayer().GetBattleListTab(), "Host new..."));
    }

    void DrawTwoBoxes()
    {
        BattleMapTab& page = Multiplayer().GetBattleMapTab();
        BringToFront(page);
        auto& start_type = FindControl<wxRadioBox>(page);
        // SetSelection sends no event, hence the Operate after it. The 2 comes back as
        // startpostype=2 in the script.
        start_type.SetSelection(2);
        Operate(start_type, wxEVT_RADIOBOX);
        CatchUp();

        auto& map = FindControl<MapCtrl>(page);
        // Two squares of 100 pixels, one on each side of the middle. In a map control of 400 by
        // 400 the middle is (200, 200), so the first goes from (60, 60) to (160, 160) and the
        // second from (240, 240) to (340, 340).
        const wxPoint middle = wxPoint(0, 0) + map.GetClientSize() / 2;
        Mouse mouse(map);
        mouse.Drag(middle - wxPoint(140, 140), middle - wxPoint(40, 40));
        mouse.Drag(middle + wxPoint(40, 40), middle + wxPoint(140, 140));
    }

    static void RestrictFirstUnit()
    {
        BattleOptionsTab& page = Multiplayer().GetOptionsTab();
        FindControl<wxListBox>(page).Select(0);
        Click(FindControl<wxButton>(page, ">"));
    }

    /// The server has answered all that the program has sent.
    void CatchUp()
    {
        // The number makes each word new; a repeated one would be found at once in the text
        // already shown.
        const std::string word = "mark " + std::to_string(++m_marks);
        Room().Say(word);
        EXPECT_TRUE(WaitUntil([&] { return ShownText().Contains(word); }));
    }

    std::string WaitForInfolog(const std::string& text)
    {
        std::string infolog;
        // The file is read afresh at each try, and the last reading is returned even when the wait
        // fails.
        EXPECT_TRUE(WaitUntil([&] { return (infolog = content.Read("infolog.txt")).find(text) != infolog.npos; }))
            << infolog;
        return infolog;
    }

    /// From its own folder; it ends with the host's.
    std::jthread RunBobsEngine()
    {
        // In a folder of its own, Bob's script.txt does not replace the host's, which the test
        // reads later.
        content.Write("bob/script.txt",
                      "[GAME]{HostIP=127.0.0.1;HostPort=" + std::to_string(game_port) + ";IsHost=0;MyPlayerName=Bob;}");
        const std::string command = "cd " + content.GetPath().utf8_string() + "/bob; ../orvel.exe script.txt";
        return std::jthread([command] { EXPECT_EQ(std::system(command.c_str()), 0); });
    }

private:
    int m_marks = 0;
};

TEST_F(WholeGameTest, IsSetUpPlayedAndWatched)
{
    // Set before any engine starts, since a process takes over its environment at its start.
    wxSetEnv("ORVEL_SECONDS", "1");
    wxSetEnv("ORVEL_GUESTS", "1");
    HostByDialog();
    Battle& battle = Room();
    Player bob(server->Port(), "Bob");
    bob.Send("JOINBATTLE 1 ");
    // 4195334 is 2^22 + 2^10 + 2^2 + 2^1: content, playing, team 1 counted from zero, and ready.
    // The 255 is red.
    bob.Send("MYBATTLESTATUS 4195334 255"); // plays in team 2, is ready and has the content
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("Bob") && battle.IsEveryoneReady(); }));

    {
        // Agree answers dialogs only within this block. Its replies turn up in the checks below:
        // "Mine" names the preset, blue becomes RGBColor=0 0 1, and 25 is the handicap.
        const Answers answers(Agree);
        Pick(BattleRoomTab::MapChoiceId, "Twin Rivers");
        Press(BattleRoomTab::AddBotId);
        CatchUp();
        ActivateOption("Fog");
        ActivateOption("Flood");
        DrawTwoBoxes();
        RestrictFirstUnit();
        Press(BattleRoomTab::SavePresetId);

        // Another map takes boxes and map options away; the preset brings all back.
        BringToFront(RoomPage());
        Pick(BattleRoomTab::MapChoiceId, "Salt Flats");
        // Moves Fog off the value just saved, so that fog=0 in the script shows the preset at
        // work.
        ActivateOption("Fog");
        CatchUp();
        Pick(BattleRoomTab::PresetChoiceId, "Mine");
        CatchUp();

        ManagePlayers(BattleRoomTab::BalanceAlliancesId);
        Pick(BattleRoomTab::SideId, "Moon");
        Press(BattleRoomTab::ColourId);
        ChooseForMember("Bob", List::BRLIST_HANDICAP);
        CatchUp();
    }
    for (const char* line : {"ADDBOT 1 Bot1 ann", "SETSCRIPTTAGS game/modoptions/fog=0", "ADDSTARTRECT 1 ",
                             "DISABLEUNITS moonwell", "SETSCRIPTTAGS game/mapoptions/flood=1"})
        EXPECT_TRUE(bob.Hears(line)) << line;

    Press(BattleRoomTab::StartId);
    // The host's engine must be up before Bob's tries to connect to it.
    WaitForInfolog("Playing Iron Dawn 1.2 on Twin_Rivers.smf");
    EXPECT_TRUE(bob.Hears("CLIENTSTATUS ann 1"));
    EXPECT_TRUE(battle.IsLocked());
    RunBobsEngine().join();
    // Bob's engine has ended by now, but the host's may still be writing its last lines.
    const std::string infolog = WaitForInfolog("The game is over.");
    EXPECT_EQ(infolog.find("Warning"), infolog.npos) << infolog;
    EXPECT_TRUE(bob.Hears("CLIENTSTATUS ann 0"));
    EXPECT_TRUE(WaitUntil([] { return !RoomControl<wxToggleButton>(BattleRoomTab::LockId).GetValue(); }));

    const std::string script = content.Read("script.txt");
    for (const char* line : {"fog=0;", "flood=1;", "startpostype=2;", "Unit0=moonwell;", "Limit0=25;", "Side=Moon;",
                             "RGBColor=0 0 1;", "Handicap=25;", "NumUsers=3;", "ShortName=Dozer;", "[ALLYTEAM1]"})
        EXPECT_NE(script.find(line), script.npos) << line << "\n" << script;
    // The first and last places differ only if the text occurs at least twice, so this fails with
    // one box and also with none.
    EXPECT_NE(script.find("StartRectLeft"), script.rfind("StartRectLeft")) << script;

    ReplayTab& replays = ui().GetMainWindow().GetReplayTab();
    BringToFront(replays);
    auto& list = FindControl<ReplayListCtrl>(replays);
    // The steps below select row 0, so the test stops here without a replay.
    ASSERT_EQ(list.GetItemCount(), 1);
    list.SetItemState(0, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    EXPECT_EQ(FindControl<List>(replays).GetItemCount(), 3);
    // Emptied so that the text found next was written by the replay's run.
    content.Write("infolog.txt", "");
    Click(FindControl<wxButton>(replays, "Watch"));
    WaitForInfolog("Replay of Twin_Rivers.smf");
    EXPECT_TRUE(WaitUntil([] { return !ui().IsOrvelRunning(); }));
}
} // namespace
