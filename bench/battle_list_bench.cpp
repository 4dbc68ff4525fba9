/*
 * Measures the battle list on the screen while a scripted server feeds the program: typing in the
 * filter, sorting by column, a batch of updates and a whole login. FullList logs in first, then
 * sets the filter text and switches the filter on. The benchmarks then drive the real controls
 * with texts, events or server lines.
 */
#include "battlelist/battle_list_ctrl.h"
#include "battlelist/battle_list_tab.h"
#include "bench_lobby.h"
#include "controls/notebook_pages.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_window.h"

#include <wx/aui/auibook.h>
#include <wx/textctrl.h>

#include <benchmark/benchmark.h>

namespace
{
constexpr int users_for_each_battle = 10;

// Needs a Lobby that is already constructed, since that shows the main window. The tab's parent
// has to be the notebook: the cast to a reference throws otherwise.
BattleListTab& ShowBattleList()
{
    MainJoinBattleTab& multiplayer = ui().GetMainWindow().GetJoinTab();
    SelectPage(dynamic_cast<wxAuiNotebook&>(*multiplayer.GetParent()), &multiplayer);
    return multiplayer.GetBattleListTab();
}

/// The list on the screen, with so many battles and the filter on.
struct FullList
{
    explicit FullList(int battles)
    {
        // LoginBurst opens one battle for ten users by default, so 1000 battles need 10000 users.
        lobby.Receive(LoginBurst(battles * users_for_each_battle));
        Type("");
        page.SetFilterActive(true);
    }
    // The filter goes off while the connection still stands, because the members are destroyed
    // after this body.
    ~FullList() { page.SetFilterActive(false); }

    void Type(const wxString& text) { dynamic_cast<wxTextCtrl&>(*page.FindWindow("Host:")).SetValue(text); }

    // Has to stay before the page: members are initialised in this order, and ShowBattleList needs
    // the window that the Lobby shows.
    Lobby lobby;
    BattleListTab& page = ShowBattleList();
    BattleListCtrl& list = dynamic_cast<BattleListCtrl&>(*page.FindWindow(BattleListCtrl::ListId));
};

/// By turns nearly all rows go, and come back.
void TypeInBattleFilter(benchmark::State& state)
{
    FullList shown(state.range(0));
    bool narrow = false;
    // Hosts have numbers that are multiples of ten. As a regular expression that ignores case, the
    // narrow text fits ten of them, Player100 to Player190.
    for (auto _ : state)
        shown.Type((narrow = !narrow) ? "player1.0$" : "player");
}

/// By description, map and game in turn.
void SortBattles(benchmark::State& state)
{
    FullList shown(state.range(0));
    wxListEvent click(wxEVT_LIST_COL_CLICK, BattleListCtrl::ListId);
    int round = 0;
    for (auto _ : state)
    {
        // Columns 3, 4 and 5 take turns, so no round clicks the column that the round before it
        // sorted by.
        click.SetColumn(3 + round++ % 3);
        shown.list.ProcessWindowEvent(click);
    }
}

/// What a busy server sends in a second: a hundred changes, each with its own turn of the main loop.
void UpdateHundredBattles(benchmark::State& state)
{
    const int battles = state.range(0);
    FullList shown(battles);
    shown.Type("player.*0$");
    shown.list.SetItemState(0, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    int round = 0;
    for (auto _ : state)
    {
        // The two texts alternate, so a battle never gets the same state and map twice running.
        const std::string info = ++round % 2 ? " 1 1 1234 Map 1\n" : " 0 0 1234 Map 2\n";
        // Spreads the hundred updates over the whole list: with 1000 battles they go to 0, 10, 20
        // and so on to 990.
        for (int i = 0; i < 100; ++i)
            shown.lobby.Receive("UPDATEBATTLEINFO " + std::to_string(i * battles / 100) + info);
        shown.page.UpdateList();
    }
}

/// To be compared with `LogIn`.
void LogInWithBattleListShown(benchmark::State& state)
{
    const std::string burst = LoginBurst(state.range(0));
    for (auto _ : state)
    {
        state.PauseTiming();
        auto lobby = std::make_unique<Lobby>();
        ShowBattleList();
        // Even an empty batch waits for the program's answer, so its event loop has run with the
        // tab shown before the clock starts.
        lobby->Receive("");
        state.ResumeTiming();
        lobby->Receive(burst);
        state.PauseTiming();
        lobby.reset();
        state.ResumeTiming();
    }
}

BENCHMARK(TypeInBattleFilter)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(SortBattles)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(UpdateHundredBattles)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(LogInWithBattleListShown)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond)->UseRealTime();
} // namespace
