/*
 * Checks which entries a user menu enables for a nick, which handler of its owner each command
 * reaches, and how groups get their ids. Owner stands in for the window that holds the menu and
 * writes down each command. The menu takes in changes to the groups when EnableItems() is called,
 * so the tests go through Offers() after each change.
 */
#include "controls/user_menu.h"

#include "lobby/user_actions.h"

#include "support/window_test.h"

#include <wx/panel.h>

namespace
{

/// Keeps what the commands of its menu said.
class Owner : public wxPanel
{
public:
    explicit Owner(wxWindow* parent) : wxPanel(parent) {}

    void OnUserMenuCreateGroup(wxCommandEvent&) { commands += "create;"; }
    void OnUserMenuDeleteFromGroup(wxCommandEvent&) { commands += "remove;"; }
    void OnUserMenuAddToGroup(wxCommandEvent& event)
    {
        // Group entries have consecutive ids, and the menu expects the offset from the first one,
        // not the id itself.
        commands += "add to " + menu.GetGroupByEvtID(event.GetId() - menu.ID_FIRST_GROUP) + ";";
    }

    wxString commands;
    QN_GENERIC::UserMenu<Owner> menu{this};
};

class UserMenu : public WindowTest
{
protected:
    /// Which of adding, creating and removing the menu offers for a nick.
    wxString Offers(const wxString& nick, bool enable = true)
    {
        owner->menu.EnableItems(enable, nick);
        const auto offered = [&](int id) { return owner->menu.FindItem(id)->IsEnabled() ? "yes " : "no "; };
        return wxString(owner->menu.FindItemByPosition(0)->IsEnabled() ? "yes " : "no ") +
               offered(owner->menu.ID_CREATE_GROUP) + offered(owner->menu.ID_REMOVE_FROM_GROUP);
    }

    void Choose(int id)
    {
        // Sends the command straight to the owner, so no menu has to be popped up.
        wxCommandEvent event(wxEVT_MENU, id);
        owner->ProcessWindowEvent(event);
    }

    Owner* owner = new Owner(frame);
};

} // namespace

TEST_F(UserMenu, OffersWhatFitsTheUser)
{
    useractions().AddGroup("Friends");
    useractions().AddUserToGroup("Friends", "ann");
    EXPECT_EQ(Offers("ann"), "no no yes ");
    EXPECT_EQ(Offers("bob"), "yes yes no ");
    EXPECT_EQ(Offers("ann", false), "no no no ");

    useractions().AddGroup("R&D");
    Offers("bob");
    // Relies on the group just added being the last name in the list.
    const int group_id = owner->menu.ID_FIRST_GROUP + useractions().GetGroupNames().size() - 1;
    for (const int id : {owner->menu.ID_CREATE_GROUP, owner->menu.ID_REMOVE_FROM_GROUP, group_id})
        Choose(id);
    EXPECT_EQ(owner->commands, "create;remove;add to R&D;");
    // An ampersand normally marks a shortcut letter in a menu label, so the name must be escaped
    // to come back whole.
    EXPECT_EQ(owner->menu.FindItem(group_id)->GetItemLabelText(), "R&D");
    EXPECT_EQ(owner->menu.GetGroupByEvtID(99), "");

    useractions().DeleteGroup("R&D");
    Offers("bob");
    EXPECT_FALSE(owner->menu.FindItem(group_id));
    useractions().AddGroup("R&D");
    Offers("bob");
    // A group added again gets a fresh id, one higher here; the id of the deleted entry is not
    // used again.
    EXPECT_EQ(owner->menu.FindItem(group_id + 1)->GetItemLabelText(), "R&D");
}
