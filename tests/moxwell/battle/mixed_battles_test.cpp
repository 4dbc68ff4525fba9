// Moxwell and Quennet in each other's battles. Each is the real program in a process of its own, with its own folder
// and engine; they know of each other only through the lobby. Quennet's side is tests/partner/quennet_partner.cpp.

#include "moxwell/moxwell_test.h"
#include "partner/shared_game.h"

#include "base/process.h"
#include "lobbyd/world.h"
#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_selection_form.h"
#include "support/answers.h"
#include "support/free_port.h"

#include <csignal>

namespace
{
// Runs one test in which this process plays two games with a partner process, first as host, then
// as guest. The fixture starts the partner against its own lobby server and keeps the partner's
// exit code. Each wait goes through Await, which polls the program's global state and ends early
// if the partner fails. The order matters: the partner must have left the hosted battle before the
// second half looks for hers.
constexpr const char* partner_program = PROGRAMS_FOLDER "/quennet_partner";
// Limits each single wait, not the whole test.
constexpr int patience_ms = 60000;

class MixedBattlesTest : public MoxwellTest
{
protected:
    MixedBattlesTest() : MoxwellTest(std::make_unique<LobbyPeer>(WorldOptions{})) { content.AddEngine(); }

    ~MixedBattlesTest() override
    {
        // A test that stops early can leave the partner running. Once a result has been collected
        // the process is gone, and its id must not be signalled again.
        if (!m_partner || m_partner_result)
            return;
        kill(*m_partner, SIGKILL);
        WaitForProcess(*m_partner);
    }

    void StartQuennet()
    {
        // Must precede StartProcess, since a child receives its environment when it starts.
        wxSetEnv("LOBBY_PORT", std::to_string(server->Port()));
        m_partner = StartProcess({partner_program});
    }

    std::optional<int> QuennetsResult()
    {
        // The result is kept because a finished process can be collected only once. Before
        // StartQuennet, value() throws.
        if (!m_partner_result)
            m_partner_result = PollProcess(m_partner.value());
        return m_partner_result;
    }

    /// Gives up as soon as Quennet has failed.
    bool Await(const std::function<bool()>& condition)
    {
        // No result yet counts as 0, so a running partner doesn't end the wait. Exit code 1 does,
        // and the second look at the condition then makes Await return false. Conditions therefore
        // have to stay true once reached.
        return WaitUntil([&] { return condition() || QuennetsResult().value_or(0) != 0; }, patience_ms) && condition();
    }

    void PlayToTheEnd()
    {
        // Waiting only for InGame to be false would succeed before the game had begun.
        ASSERT_TRUE(Await([] { return InGame; }));
        ASSERT_TRUE(Await([] { return !InGame; }));
        ExpectSharedGameWasPlayed(content);
    }

    void HostForQuennet();
    void VisitQuennet();

private:
    std::optional<int> m_partner;
    std::optional<int> m_partner_result;
};

void MixedBattlesTest::HostForQuennet()
{
    // The stored default makes an option differ from the map's own at the very change of the map.
    const wxString rivers_hash = MapChecksums[MapList.IndexOf("Twin_Rivers.smf")];
    // MapList and MapChecksums share their indices. The file must exist before the map is changed
    // below.
    content.Write("lobby/cache/maps/" + rivers_hash.utf8_string() + ".options", "[MapOptions]\nflood=1\n");
    BattleForm->ShowMap("Salt_Flats.smf");
    HostBattleForm->ModsComboBox->SetStringSelection("Iron Dawn 1.2");
    HostBattleForm->PortEdit->ChangeValue(std::to_string(FindFreeUdpPort()));
    Press("HostBattleForm.HostButton");
    ASSERT_TRUE(Await([] { return CurrentBattle && CurrentBattle->Bots.size() == 1; }));

    MapSelectionForm->MapListBox->SetStringSelection("Twin_Rivers.smf");
    // Selecting a string in code sends no event, so the handler is called directly.
    MapSelectionForm->MapListBoxDblClick();
    ASSERT_TRUE(Await([] { return CurrentBattle->Map == "Twin_Rivers.smf"; }));
    Press("BattleForm.mnuAutoStartRects");
    Press("BattleForm.ModOption_fog_Editor");
    DisabledUnits.push_back("moonowl");
    MainForm->TryToSendCommand("DISABLEUNITS", "moonowl");
    Press("BattleForm.ReadyButton");
    ASSERT_TRUE(Await([] { return BattleForm->StartButton->IsEnabled(); }));

    Press("BattleForm.StartButton");
    ASSERT_NO_FATAL_FAILURE(PlayToTheEnd());
    EXPECT_NE(content.Read("script.txt").find("AIDLL=AI/Bot-libs/Dozer|"), std::string::npos);
    ASSERT_TRUE(Await([] { return !CurrentBattle->GetClient("ann"); }));
    Press("BattleForm.DisconnectButton");
}

void MixedBattlesTest::VisitQuennet()
{
    const ClientPtr ann = AllClients.Find("ann");
    ASSERT_TRUE(Await([&] { return ann->GetBattleId() >= 0; }));
    MainForm->JoinBattle(ann->GetBattleId(), false);
    ASSERT_TRUE(Await([] { return CurrentBattle && MyClient->HasBattleStatus && MyClient->IsPlayer(); }));
    {
        const Answers add_it(
            [](wxDialog&)
            {
                // Queued, so that the press happens once the dialog handles events.
                AddBotForm->CallAfter([] { Press("AddBotForm.AddBotButton"); });
                return wxID_NONE;
            });
        Press("BattleForm.AddBotButton");
    }
    ASSERT_TRUE(Await([] { return BattleForm->VDTBattleClients->GetRowCount() == 3; }));

    // The bot has to stay a player when it is changed.
    BattleForm->VDTBattleClients->SetFocusedRow(2);
    // The row is focused first because the menu acts on the focused client. Rows count from zero,
    // so row 2 is the third.
    PrepareMenu(BattleForm->PlayerControlPopupMenu);
    wxMenu& sides = Find<wxMenu>("BattleForm.mnuSetBotSide");
    sides.SendEvent(sides.FindItemByPosition(1)->GetId());

    ASSERT_TRUE(Await([] { return !DisabledUnits.empty(); }));
    EXPECT_EQ(BattleForm->CurrentMapName, "Twin_Rivers.smf");
    EXPECT_EQ(TBattleForm::GetLuaOption(BattleForm->MapOptionList, "flood")->toString(), "1");
    EXPECT_EQ(BattleForm->StartPosRadioGroup->GetSelection(), StartPosChooseInLobby);
    EXPECT_EQ(BattleForm->UnitsTracker->GetValue(), 500);
    Press("BattleForm.ReadyButton");
    PlayToTheEnd();
}

TEST_F(MixedBattlesTest, EachPlaysInTheOthersBattle)
{
    if (!wxFileExists(partner_program))
        GTEST_SKIP() << "quennet_partner has not been built";
    // Set before the partner starts, so that both processes get the same values.
    wxSetEnv("ORVEL_SECONDS", "1");
    wxSetEnv("ORVEL_GUESTS", "1");
    StartQuennet();
    Start();
    ASSERT_TRUE(Await([] { return MyClient && !MainForm->LoginInProgress; }));

    ASSERT_NO_FATAL_FAILURE(HostForQuennet());
    ASSERT_NO_FATAL_FAILURE(VisitQuennet());
    // An empty result doesn't equal 0, so this waits for the partner to exit.
    EXPECT_TRUE(Await([this] { return QuennetsResult() == 0; }));
}
} // namespace
