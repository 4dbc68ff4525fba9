// Quennet's side of tests/moxwell/battle/mixed_battles_test.cpp, which starts this program: Ann visits Bob's battle,
// then hosts one for him.

#include "battle/battle.h"
#include "battlelist/battle_list_tab.h"
#include "battleroom/battle_map_tab.h"
#include "battleroom/battle_options_tab.h"
#include "battleroom/room_controls.h"
#include "content/igarvik.h"
#include "lobby/server.h"
#include "mainwindow/main_window.h"
#include "partner/shared_game.h"
#include "replay/replay_tab.h"
#include "support/answers.h"
#include "support/free_port.h"
#include "support/program_test.h"

#include <wx/listbox.h>
#include <wx/radiobox.h>

namespace
{
using namespace hand;

// The conditions depend on the other program and on the engine, hence the wide limit. The result
// is false when the time runs out, so callers have to assert it.
bool Await(const std::function<bool()>& condition)
{
    return WaitUntil(condition, 60000);
}

// Looks the battle up anew for each call. Outside a room value() throws, so conditions ask for
// GetRoomBattleId first.
Battle& Room()
{
    return ui().GetServer().GetBattle(ui().GetRoomBattleId().value());
}

class QuennetPartner : public ProgramTest
{
protected:
    QuennetPartner()
    {
        // The port comes from the environment of this process. Both settings have to be in place
        // before Start.
        Configure("/Server/Servers/Test/Port", wxGetenv("LOBBY_PORT"));
        Configure("/Orvel/Paths/default/OrvelBinPath", content.AddEngine());
        Start();
        // Its log would bury what the two tests have to say.
        wxLog::SetLogLevel(wxLOG_Error);
    }

    void PlayToTheEnd()
    {
        // Without this first wait the second would be met at once, before the engine has even
        // started.
        ASSERT_TRUE(Await([] { return ui().IsOrvelRunning(); }));
        ASSERT_TRUE(Await([] { return !ui().IsOrvelRunning(); }));
        ExpectSharedGameWasPlayed(content);
    }

    void VisitMoxwell();
    void HostForMoxwell();

    // As a member it exists before the constructor's body calls Start, so dialogs are answered
    // from then on.
    const Answers answers{Agree};
};

void QuennetPartner::VisitMoxwell()
{
    ASSERT_TRUE(
        Await([] { return ui().HasServer() && ui().GetServer().IsOnline() && ui().GetServer().BattleExists(1); }));
    Multiplayer().GetBattleListTab().TryJoinBattle(ui().GetServer().GetBattle(1));
    // Being in the room isn't enough: the bot is added only once Ann's own status says that she is
    // in sync.
    ASSERT_TRUE(Await([] { return ui().GetRoomBattleId() && Room().GetMe().GetBattleStatus().sync == 1; }));
    Press(BattleRoomTab::AddBotId);

    // Bob's ready flag is the sign that his settings can be compared.
    ASSERT_TRUE(Await([] { return Room().GetUser("bob").GetBattleStatus().ready; }));
    EXPECT_EQ(Room().GetHostMapName(), "Twin_Rivers.smf");
    EXPECT_EQ(Room().GetOptionsWrapper().GetSingleValue("flood", ScopeMap), "1");
    EXPECT_EQ(Room().GetOptionsWrapper().GetSingleValue("fog", ScopeGame), "0");
    EXPECT_TRUE(Room().GetStartRect(1).exists);
    EXPECT_EQ(Room().GetRestrictions().count("moonowl"), 1u);
    Press(BattleRoomTab::ReadyId);
    // An assertion that fails in a helper ends only the helper; this wrapper ends the visit too.
    ASSERT_NO_FATAL_FAILURE(PlayToTheEnd());
    const std::map<unsigned, Replay>& replays = ui().GetMainWindow().GetReplayTab().GetReplays().GetReplaysMap();
    ASSERT_EQ(replays.size(), 1u);
    EXPECT_EQ(replays.begin()->second.CountPlayers(), 3);
    Press(BattleRoomTab::LeaveId);
    // Ann hosts next, and by then Bob's battle has to be gone from the server.
    ASSERT_TRUE(Await([] { return !ui().GetServer().BattleExists(1); }));
}

void QuennetPartner::HostForMoxwell()
{
    BattleOptions options;
    options.map_name = "Salt_Flats.smf";
    options.map_hash = garvik().GetMap(options.map_name).hash;
    options.mod_name = "Iron Dawn 1.2";
    options.mod_hash = garvik().GetMod(options.mod_name).hash;
    options.host_port = FindFreeUdpPort();
    options.max_players = 8;
    options.description = "come in";
    ui().GetServer().HostBattle(options, "");
    ASSERT_TRUE(Await(
        [] {
            // The bot isn't added here, so it has to come from Bob. Its side 1 is Moon in this
            // game, which the script has to name at the end.
            return ui().GetRoomBattleId() && Room().UserExists("Bot") &&
                   Room().GetUser("Bot").GetBattleStatus().side == 1;
        }));

    Pick(BattleRoomTab::MapChoiceId, "Twin Rivers");
    // Flood is an option of the new map, so its row has to appear in the list before it can be
    // activated.
    ASSERT_TRUE(Await([] { return FindRow(RoomControl<wxListCtrl>(BattleRoomTab::OptionListId), 0, "Flood") >= 0; }));
    ActivateOption("Flood");
    auto& start_type = FindControl<wxRadioBox>(Multiplayer().GetBattleMapTab());
    start_type.SetSelection(3);
    // SetSelection changes the box without sending an event, so the event is sent by hand.
    Operate(start_type, wxEVT_RADIOBOX);
    FindControl<wxListBox>(Multiplayer().GetOptionsTab()).Select(0);
    Click(FindControl<wxButton>(Multiplayer().GetOptionsTab(), ">"));

    ASSERT_TRUE(Await([] { return Room().GetUser("bob").GetBattleStatus().ready; }));
    Press(BattleRoomTab::StartId);
    // If this fails, the script is still checked, since nothing here stops the function.
    PlayToTheEnd();
    EXPECT_NE(content.Read("script.txt").find("Side=Moon;"), std::string::npos);
}

// One test for both halves, since the second goes on in the same session and needs the first to
// have ended well.
TEST_F(QuennetPartner, VisitsAndHosts)
{
    ASSERT_NO_FATAL_FAILURE(VisitMoxwell());
    HostForMoxwell();
}
} // namespace
