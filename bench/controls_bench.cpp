/*
 * Times a virtual list from new rows to the painted window. PlayerList stores pointers to players
 * that the benchmark owns, and the list asks its overrides for texts and positions. The vector
 * therefore has to be complete before Fill and must outlive the use of the rows.
 */
#include "bench_window.h"
#include "controls/lists/custom_virt_list_ctrl.h"

#include <benchmark/benchmark.h>

namespace
{

struct Player
{
    wxString nick;
    int rank;
};

class PlayerList : public CustomVirtListCtrl<const Player*>
{
public:
    explicit PlayerList(wxWindow* parent)
        : CustomVirtListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT, "bench", 2, 3, Compare,
                             true, 0)
    {
        AddColumn(0, wxLIST_AUTOSIZE, "Rank", "");
        AddColumn(1, wxLIST_AUTOSIZE, "Nickname", "");
        // Rank comes first and the nickname decides among equals, which happens often with seven
        // ranks.
        m_sort_order = {{0, {0, 1}}, {1, {1, 1}}};
    }

    void Fill(const std::vector<Player>& players)
    {
        Clear();
        for (const Player& player : players)
        {
            m_data.push_back(&player);
            // Count, width and sort mark are renewed for every row, as when rows arrive singly:
            // 1000 players mean 1000 times.
            SetItemCount(m_data.size());
            SetColumnWidth(1, wxLIST_AUTOSIZE);
            MarkDirtySort();
        }
        SetItemState(players.size() / 2, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    }

private:
    static int Compare(const Player* a, const Player* b, int column, int direction)
    {
        // A direction of -1 turns the order round for either column.
        return direction * (column == 0 ? CompareValues(a->rank, b->rank) : a->nick.CmpNoCase(b->nick));
    }

    long GetIndexFromData(const Player* const& player) const override
    {
        // A linear search; a player who is not in the list gives the number of rows.
        return std::ranges::find(m_data, player) - m_data.begin();
    }

    wxString GetWholeText(long row, long column) const override
    {
        return column == 0 ? wxString() << m_data[row]->rank : m_data[row]->nick;
    }
    int OnGetItemImage(long) const override { return -1; }
    int OnGetItemColumnImage(long, long) const override { return -1; }
};

/// All that a burst of new rows costs until they are on the screen in their order.
void FillSortAndPaintList(benchmark::State& state)
{
    wxFrame& window = OpenWindow();
    std::vector<Player> players;
    // The factor mixes the names without repeating one: 12 gives Player95028 and 13 gives
    // Player2944.
    for (int i = 0; i < state.range(0); ++i)
        players.push_back({wxString::Format("Player%d", i * 7919 % 100003), i % 7});

    auto* list = new PlayerList(&window);
    window.SendSizeEvent();
    for (auto _ : state)
    {
        list->Fill(players);
        list->SortList();
        list->Refresh();
        wxYield();
        // Paints at once what Refresh has marked, so that painting falls into this round.
        list->Update();
    }
    list->Destroy();
}

BENCHMARK(FillSortAndPaintList)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);

} // namespace
