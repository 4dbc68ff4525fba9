/*
 * Measures how long a battle room takes to open with few or many maps installed, and how often its
 * map is painted when many statuses arrive at once. OpenRoom installs the content, loads the
 * library and lets the server announce the users, a battle and the player's own entry. One
 * benchmark then leaves and joins that battle again, the other sends statuses into it.
 */
#include "battle/battle.h"
#include "battleroom/battle_room_tab.h"
#include "bench_lobby.h"
#include "content/igarvik.h"
#include "controls/notebook_pages.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_window.h"
#include "maps/map_ctrl.h"
#include "support/content_folder.h"
#include "support/controls.h"

#include <wx/aui/auibook.h>

#include <benchmark/benchmark.h>

namespace
{
constexpr int sample_maps = 4;
constexpr int members = 8;

/// The player as a guest in a battle of eight, on the screen, with so many maps installed.
struct OpenRoom
{
    explicit OpenRoom(int maps)
    {
        content.AddSamples();
        // The samples count towards the total: 4 adds nothing, and 1000 adds Map_4 to Map_999.
        for (int map = sample_maps; map < maps; ++map)
            content.Write("maps/" + std::to_string(map) + "/item.lua",
                          "return { name = 'Map_" + std::to_string(map) + ".smf', size = { 8, 8 } }");
        wxInitAllImageHandlers();
        // Comes after the maps are written and before the server's lines are put together, because
        // those contain hashes that the library supplies.
        garvik().LoadGarvikLib(content.GetLibrary());
        SelectPage(dynamic_cast<wxAuiNotebook&>(*page.GetParent()), &page);

        std::string lines;
        for (int member = 0; member < members; ++member)
            lines += "ADDUSER " + Nick(member) + " DE 3000\n";
        lines += "BATTLEOPENED 1 0 0 " + Nick(0) + " 10.0.0.1 8452 16 0 0 " +
                 garvik().GetMap("Twin_Rivers.smf").hash.utf8_string() + " Twin_Rivers.smf\ttitle\tIron Dawn 1.2\n";
        // Member 0 founded the battle and needs no line of his own; members 1 to 7 make it eight
        // before the player comes in.
        for (int member = 1; member < members; ++member)
            lines += "JOINEDBATTLE 1 " + Nick(member) + "\n";
        lobby.Receive(lines + "JOINBATTLE 1 " + garvik().GetMod("Iron Dawn 1.2").hash.utf8_string() +
                      "\nJOINEDBATTLE 1 me\n");
    }

    // Declared before the lobby, so that the folder is still there while the lobby is destroyed.
    ContentFolder content;
    Lobby lobby;
    MainJoinBattleTab& page = ui().GetMainWindow().GetJoinTab();
};

/// With 1,000 maps it may take 1.5 times as long as with 4.
void OpenBattleRoom(benchmark::State& state)
{
    OpenRoom room(state.range(0));
    // The constructor has joined already, so there is a current battle to leave and join again.
    Battle& battle = *room.page.GetCurrentBattle();
    for (auto _ : state)
    {
        state.PauseTiming();
        room.page.LeaveCurrentBattle();
        wxYield();
        state.ResumeTiming();
        room.page.JoinBattle(battle);
        wxYield();
    }
}
BENCHMARK(OpenBattleRoom)->Arg(sample_maps)->Arg(1000)->Iterations(10)->Unit(benchmark::kMillisecond);

/// 200 lines at once may cost 5 paints of the map.
void BurstOfBattleStatuses(benchmark::State& state)
{
    int paints = 0;
    OpenRoom room(sample_maps);
    FindControl<MapCtrl>(room.page.GetBattleRoomTab())
        .Bind(wxEVT_PAINT,
              [&paints](wxPaintEvent& event)
              {
                  // Only counts: Skip passes the event on to the control's own paint handler.
                  ++paints;
                  event.Skip();
              });
    // The toolkit paints with the next frame of the screen.
    const auto let_paint = []
    {
        // Twenty turns with 5 ms of sleep after each give the screen at least 100 ms.
        for (int round = 0; round < 20; ++round, wxMilliSleep(5))
            wxYield();
    };
    std::string lines;
    // A member's next line comes eight lines later, and 8 is no multiple of 13, so his status
    // differs each time: member 0 gets the base number plus 0, then 32, then 12.
    for (int line = 0; line < 200; ++line)
        lines += "CLIENTBATTLESTATUS " + Nick(line % members) + " " + std::to_string(4195328 + 4 * (line % 13)) + " " +
                 std::to_string(line * 4321) + "\n";
    let_paint();
    // Drops the paints that opening the room has caused.
    paints = 0;

    for (auto _ : state)
    {
        room.lobby.Receive(lines);
        // The wait stays out of the time, but paints during it are still counted.
        state.PauseTiming();
        let_paint();
        state.ResumeTiming();
    }
    // The counter is divided by the rounds: 30 paints in 10 rounds are shown as 3.
    state.counters["paints"] = benchmark::Counter(paints, benchmark::Counter::kAvgIterations);
}
BENCHMARK(BurstOfBattleStatuses)->Iterations(10)->Unit(benchmark::kMillisecond);
} // namespace
