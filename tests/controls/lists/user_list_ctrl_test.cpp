/*
 * Fills a list control with three users and checks it through its visible rows: their order after
 * clicks on a heading, the selection while rows move, adding and removing by nick, and the colours
 * of grouped users. The fixture builds the list before a test body runs, and Rows() joins the nick
 * column into one string to compare.
 */
#include "controls/lists/user_list_ctrl.h"

#include "lobby/user_actions.h"
#include "settings/settings.h"

#include "support/window_test.h"

#include <wx/uiaction.h>

namespace
{

class Users : public WindowTest
{
protected:
    Users()
    {
        list->SetSize(400, 300);
        list->AddUsers({{0, {"berta", "DE"}}, {1, {"Anton", "FR"}}, {2, {"caesar", "BR"}}});
    }

    wxString Rows() const
    {
        wxString rows;
        for (int row = 0; row < list->GetItemCount(); ++row)
            rows += list->GetItemText(row, 1) + " ";
        return rows.Trim();
    }

    void ClickHeading(int x)
    {
        wxUIActionSimulator mouse;
        mouse.MouseMove(list->ClientToScreen(wxPoint(x, 8)));
        LetEventsRun(30);
        mouse.MouseClick();
        LetEventsRun(50);
    }

    UserListctrl* list = new UserListctrl(frame, "users");
};

} // namespace

TEST_F(Users, SortByHeadingAndKeepTheSelection)
{
    // The spaces before the first 'b' give berta's row: "Anton berta caesar" has one there, so row
    // 1.
    const long berta = Rows().BeforeFirst('b').Freq(' ');
    list->SetItemState(berta, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    ClickHeading(100);
    EXPECT_EQ(Rows(), "caesar berta Anton");
    ClickHeading(115);
    EXPECT_EQ(Rows(), "Anton berta caesar");

    // The sort order still applies, so Aaron goes in on top and berta moves from row 1 to 2; the
    // selected data is keyed by that row.
    list->AddUser({"Aaron", "SE"});
    EXPECT_EQ(Rows(), "Aaron Anton berta caesar");
    EXPECT_EQ(list->GetSelectedIndex(), 2);
    const auto selected = list->GetSelectedUserData();
    ASSERT_EQ(selected.size(), 1u);
    EXPECT_EQ(selected.at(2).nick, "berta");
}

TEST_F(Users, AreToldApartByTheirNick)
{
    // A nick already listed is not added again and keeps its country, but case counts, so three
    // users become four.
    list->AddUser({"Anton", "US"});
    list->AddUser({"anton", "US"});
    EXPECT_EQ(list->GetItemCount(), 4);
    EXPECT_EQ(list->FindData("Anton")->country, "FR");

    list->RemoveUsers({{0, {"Anton", ""}}, {1, {"nobody", ""}}});
    EXPECT_EQ(list->GetItemCount(), 3);
    EXPECT_EQ(list->FindData("Anton"), nullptr);
    EXPECT_EQ(list->GetSelectedIndex(), -1);
}

TEST_F(Users, OfAGroupAreColoured)
{
    const wxColour plain = list->GetItemBackgroundColour(0);
    useractions().AddGroup("Friends");
    useractions().AddUserToGroup("Friends", "dora");
    useractions().ChangeAction("Friends", ActionHighlight, true);
    useractions().SetGroupColor("Friends", *wxCYAN);
    list->AddUser({"dora", "IT"});
    for (int row = 0; row < list->GetItemCount(); ++row)
        EXPECT_EQ(list->GetItemBackgroundColour(row), list->GetItemText(row, 1) == "dora" ? *wxCYAN : plain);

    // The text colour follows the background: black on the light cyan, white on the darker
    // #64648C.
    for (const auto& [background, text] : {std::pair{*wxCYAN, *wxBLACK}, {wxColour("#64648C"), *wxWHITE}})
    {
        useractions().SetGroupColor("Friends", background);
        list->RemoveUsers({{0, {"dora", ""}}});
        list->AddUser({"dora", "IT"});
        for (int row = 0; row < list->GetItemCount(); ++row)
            EXPECT_EQ(list->GetItemTextColour(row), list->GetItemText(row, 1) == "dora" ? text : list->GetTextColour());
    }
}
