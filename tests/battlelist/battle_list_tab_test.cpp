/*
 * Checks the page that lists the battles: its order, the row about the selected battle and the
 * filter. The tests change controls or let the server send lines, then read the hosts in row order
 * with Hosts() and the selection with SelectedHost(). Both the stored settings and the content on
 * disk take part, as the filter is kept between runs and can ask for installed games.
 */
#include "battlelist/battle_list_test.h"

#include "battle/battle.h"
#include "chat/nick_list_ctrl.h"

#include <wx/choice.h>
#include <wx/textctrl.h>
#include <wx/tglbtn.h>

#include <fstream>

namespace
{
class BattleListTabTest : public BattleListPageTest
{
protected:
    /// Of all rows, once they are sorted.
    static wxString Hosts()
    {
        // Brings the rows up to date first, so that a pending sort cannot change the answer.
        Page().UpdateList();
        wxString hosts;
        for (int row = 0; row < List().GetItemCount(); ++row)
            hosts += (row ? " " : "") + List().GetItemText(row, host_column);
        return hosts;
    }

    static wxString SelectedHost()
    {
        const std::vector<long> rows = List().GetSelectedRows();
        // The index the list remembers has to agree with the rows that are really selected, so
        // each use of this helper checks both.
        EXPECT_EQ(List().GetSelectedIndex(), rows.empty() ? -1 : rows[0]);
        return rows.empty() ? wxString() : List().GetItemText(rows[0], host_column);
    }

    static void ClickHeading(int column)
    {
        wxListEvent click(wxEVT_LIST_COL_CLICK, List().GetId());
        click.SetColumn(column);
        // Handled before the call returns, so the new order can be read at once.
        List().ProcessWindowEvent(click);
    }

    static void Type(const wxString& field, const wxString& text) { Named<wxTextCtrl>(Page(), field).SetValue(text); }
    static void Toggle(const wxString& box) { Click(FindControl<wxCheckBox>(Page(), box)); }
    static int CountPlayersShown() { return FindControl<NickListCtrl>(Page()).GetItemCount(); }
};

TEST_F(BattleListTabTest, SortsByStateGameAndSizeUntilAHeadingIsClicked)
{
    Enter();
    EXPECT_TRUE(Shows("4 battles displayed"));
    EXPECT_EQ(List().GetItemText(0, host_column), "eve") << "at once";
    EXPECT_EQ(Hosts(), "eve bob fay dan");
    Select("eve");
    // eve is in game now, so her battle goes from the first place to the last.
    Receive({"CLIENTSTATUS eve 1"});
    EXPECT_EQ(Hosts(), "bob fay dan eve");

    constexpr int description = 3;
    // The first click sorts descending, from "new game" to "Another map", and the second turns
    // this round. The selection stays with eve's battle, not with the row number.
    ClickHeading(description);
    EXPECT_EQ(Hosts(), "fay dan bob eve");
    ClickHeading(description);
    EXPECT_EQ(Hosts(), "eve bob dan fay");
    EXPECT_EQ(SelectedHost(), "eve");
}

TEST_F(BattleListTabTest, TheInfoRowFollowsTheSelectedBattleToItsEnd)
{
    Enter();
    Select("fay");
    EXPECT_TRUE(Shows("Rock && Roll")) << "as a label holds it";
    Select("bob");
    EXPECT_TRUE(Shows("Twin Rivers\n") && Shows("2 / 8"));

    // eve's own battle has to close before she can join bob's. Three members with 2 spectators
    // leave one player, hence "1 / 8".
    Receive({"BATTLECLOSED 3", "JOINEDBATTLE 1 eve", "UPDATEBATTLEINFO 1 2 0 5 Other-Map.smf"});
    EXPECT_TRUE(Shows("Other Map\n") && Shows("1 / 8"));
    EXPECT_EQ(CountPlayersShown(), 3);
    EXPECT_EQ(SelectedHost(), "bob");

    // Without its founder it can still be shown, sorted and filtered.
    Receive({"REMOVEUSER cid", "LEFTBATTLE 1 bob", "REMOVEUSER bob"});
    EXPECT_EQ(CountPlayersShown(), 1);
    Toggle("Activated");
    Type("Host:", "b|d");
    // Sorting by each column makes every comparison meet the battle whose founder is gone.
    for (int column = 0; column < List().GetColumnCount(); ++column)
        ClickHeading(column);
    EXPECT_EQ(SelectedHost(), "bob");

    Receive({"BATTLECLOSED 1"});
    // Battles 1 and 3 are closed, and of dan's and fay's the filter "b|d" leaves only dan's.
    EXPECT_TRUE(Shows("0 / 0") && Shows("1 battles displayed"));
    EXPECT_EQ(CountPlayersShown(), 0);
    EXPECT_EQ(SelectedHost(), "");
}

TEST_F(BattleListTabTest, TheFilterActsOnEveryEditAndEveryChangeOfABattle)
{
    Enter();
    Select("bob");
    Type("Host:", "(bob|dan");
    EXPECT_EQ(Hosts(), "eve bob fay dan") << "not active yet";
    Type("Host:", "(bob|dan)");
    Toggle("Activated");
    EXPECT_EQ(Hosts(), "bob dan");
    EXPECT_EQ(SelectedHost(), "bob");

    // Matches no host, so the selected battle disappears and the selection with it. Emptying the
    // field brings the battles back but not the selection.
    Type("Host:", "[");
    EXPECT_TRUE(Shows("0 battles displayed") && Shows("0 / 0"));
    Type("Host:", "");
    EXPECT_EQ(SelectedHost(), "");

    Toggle("Locked");
    // The third number is the lock: 1 hides eve's battle, 0 shows it again.
    Receive({"UPDATEBATTLEINFO 3 0 1 77 Far_Away.smf"});
    EXPECT_EQ(Hosts(), "bob fay dan");
    Receive({"UPDATEBATTLEINFO 3 0 0 77 Far_Away.smf"});
    EXPECT_EQ(Hosts(), "eve bob fay dan");

    Toggle("Only mods i have");
    EXPECT_EQ(Hosts(), "eve bob dan");
    // fay's game is missing until now. After the reload the filter has to run again by itself.
    content.Write("mods/rock/item.lua", "return { name = 'Rock & Roll' }");
    ui().ReloadGarvik();
    EXPECT_EQ(Hosts(), "eve bob fay dan");
}

TEST_F(BattleListTabTest, TheFilterIsKeptFromRunToRun)
{
    Configure("/BattleFilter/Active", "1");
    Configure("/BattleFilter/default/maxplayer", "5");
    // The results fit a limit of 4: ">" leaves bob's 8 and fay's 6, and after the press "=" leaves
    // eve's 4.
    Configure("/BattleFilter/default/maxplayer_mode", ">");
    Configure("/BattleFilter/default/spectator", "99");
    Enter();
    EXPECT_EQ(Hosts(), "bob fay");
    Press(Page(), ">");
    EXPECT_EQ(Hosts(), "eve");
    auto& rank = Named<wxChoice>(Page(), "Rank Limit:");
    rank.SetStringSelection("1");
    Operate(rank, wxEVT_CHOICE);
    EXPECT_EQ(Hosts(), "eve") << "less than 1";
    Type("Map:", "far");
    Toggle("Full");

    // Quit comes first, so that the file holds the final settings. The spectator number 99, beyond
    // what can be chosen, is stored as 0, and "maxplayer_mode==" is the key, the separator and the
    // mode "=".
    Quit();
    std::ifstream file((wxGetHomeDir() + "/.quennet/quennet.conf").ToStdString());
    const std::string stored(std::istreambuf_iterator<char>(file), {});
    for (const char* entry : {"maxplayer_mode==\n", "rank=1\n", "spectator=0\n", "map=far\n", "status_full=0\n"})
        EXPECT_NE(stored.find(entry), stored.npos) << entry;
}

TEST_F(BattleListTabTest, TheBattlesOfALostConnectionNeverComeBack)
{
    Configure("/BattleFilter/Active", "1");
    Enter();
    Select("bob");
    LoseConnection();
    // Edits of the filter and a reload each refresh the list, which must not bring back battles
    // that ended with the connection.
    Type("Host:", "b");
    ui().ReloadGarvik();
    EXPECT_EQ(Hosts(), "");
    EXPECT_EQ(CountPlayersShown(), 0);
    Toggle("Activated");
    // The click would clear the box, but without a connection it stays ticked.
    EXPECT_TRUE(FindControl<wxCheckBox>(Page(), "Activated").GetValue());
}

TEST_F(BattleListTabTest, ALowPageHasNoInfoRow)
{
    Start();
    // The info row needs more than 400 pixels: it is there at 401 and gone at 400, and the button
    // that toggles it follows.
    for (const int height : {401, 400})
    {
        Page().SetSize(1200, height);
        Page().SendSizeEvent();
        EXPECT_EQ(FindControl<NickListCtrl>(Page()).IsShown(), height == 401);
        EXPECT_EQ(FindControl<wxToggleButton>(Page(), " Battle infos ").GetValue(), height == 401);
    }
}
} // namespace
