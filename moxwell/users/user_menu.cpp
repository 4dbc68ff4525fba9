/*
 * Builds the menu for a user once and carries out its items. `ShowClientPopupMenu` notes the
 * user's name and the active channel, prepares the menu and pops it up; the items then work with
 * these notes and not with the client itself, who may leave meanwhile. Items that depend on the
 * moment are adjusted in `OnChange` handlers. Commands that ask for input first make sure
 * afterwards that the same client is still there.
 */
#include "moxwell/users/user_menu.h"

#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/mainwindow/native_looks.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/windows/ignore_list_form.h"

#include <climits>

namespace
{

struct MuteTime
{
    const char* name;
    const char* caption;
    int minutes;
};

constexpr MuteTime mute_times[] = {
    {"mnuMute5Min", "5 Min", 5},       {"mnuMute30Min", "30 Min", 30},          {"mnuMute1Hour", "1 Hour", 60},
    {"mnuMute1Day", "1 Day", 24 * 60}, {"mnuMute1Week", "1 Week", 7 * 24 * 60},
};

constexpr int proposed_mute_minutes = 30;

/// Of the tab that was active when the menu opened: a private message may turn the page while it is open.
wxString menu_channel;

// `MainForm` is read when the item is clicked, not when the menu is built, so it needn't be set
// yet at that time.
Handler Calling(void (TMainForm::*method)())
{
    return [method] { (MainForm->*method)(); };
}

wxMenu* AddModerationMenu(wxMenu* parent)
{
    wxMenu* menu = AddSubmenu(parent, "ModerationSubmenuItem", "Moderation");
    wxMenuItem* motto = AddMenuItem(menu, "ModerationLabel", "Servimus et servamus");
    motto->Enable(false);
    MakeBold(*motto);
    AddSeparator(menu);
    AddMenuItem(menu, "mnuKick", "Kick", Calling(&TMainForm::mnuKickClick));
    AddMenuItem(menu, "mnuKickReason", "Kick (+reason)", Calling(&TMainForm::mnuKickReasonClick));
    wxMenu* mute = AddSubmenu(menu, "MuteSubitemMenu", "Mute");
    // Capturing by reference is fine here, because `time` refers to an element of the constant
    // table, which lives as long as the program.
    for (const MuteTime& time : mute_times)
        AddMenuItem(mute, time.name, time.caption, [&time] { MainForm->mnuMuteClick(time.minutes); });
    AddMenuItem(mute, "mnuMuteCustom", "Custom", Calling(&TMainForm::mnuMuteCustomClick));
    wxMenuItem* unmute = AddMenuItem(menu, "mnuUnmute", "Unmute", Calling(&TMainForm::mnuUnmuteClick));
    AddSeparator(menu);
    AddMenuItem(menu, "SpTBXItem2", "IP", Calling(&TMainForm::SpTBXItem2Click));
    AddMenuItem(menu, "mnuFindIP", "Get usernames by IP", Calling(&TMainForm::mnuFindIPClick));

    // Muting goes by channel, so both items are hidden where the active tab isn't one.
    ComponentOf(menu).OnChange = [=]
    {
        SetVisible(ItemOf(mute), MainForm->ActiveTab().IsChannel());
        SetVisible(unmute, MainForm->ActiveTab().IsChannel());
    };
    return menu;
}

// Gives the index in the very list that was passed, or -1 when he is in none of its battles. The
// index means nothing for a list in another order.
int FindBattleWith(const wxString& name, const std::vector<BattlePtr>& battles)
{
    const auto found =
        std::ranges::find_if(battles, [&](const BattlePtr& battle) { return battle->GetClient(name) != nullptr; });
    return found == battles.end() ? -1 : found - battles.begin();
}

void Mute(const wxString& channel, const wxString& name, int minutes)
{
    // For 30 minutes in the channel "main", the arguments for Bob read "main Bob 30 ip".
    MainForm->TryToSendCommand("MUTE", wxString::Format("%s %s %d ip", channel, name, minutes));
}

} // namespace

void MakeUserMenu(TMainForm& form)
{
    wxMenu* menu = form.ClientPopupMenu = NewPopupMenu(&form, "ClientPopupMenu");
    AddMenuItem(menu, "mnuOpenPrivateChat", "Chat with", Calling(&TMainForm::mnuOpenPrivateChatClick));
    AddMenuItem(menu, "SpTBXItem1", "Play with", Calling(&TMainForm::SpTBXItem1Click));
    AddMenuItem(menu, "mnuSelectBattle", "Find battle", Calling(&TMainForm::mnuSelectBattleClick));
    form.ModerationSubmenuItem = AddModerationMenu(menu);
    AddSeparator(menu);
    wxMenuItem* ignore = AddMenuItem(menu, "mnuIgnore", "Ignore", Calling(&TMainForm::mnuIgnoreClick), wxITEM_CHECK);
    wxMenu* groups = AddSubmenu(menu, "mnuAddToGroup", "Add to group");
    AddMenuItem(groups, "mnuNewGroup", "New group ...", Calling(&TMainForm::mnuNewGroupClick));
    AddSeparator(groups);
    wxMenuItem* remove =
        AddMenuItem(menu, "mnuRemoveFromGroup", "Remove from group", Calling(&TMainForm::mnuRemoveFromGroupClick));
    wxMenuItem* manage =
        AddMenuItem(menu, "mnuManageGroups", "Manage groups", Calling(&TMainForm::mnuManageGroupsClick));

    // The client is looked up anew each time and may be gone, which counts as having no group.
    // Moderation shows only while we are logged in with a client of our own that has access.
    ComponentOf(menu).OnChange = [=, &form]
    {
        const ClientPtr client = form.GetClient(form.SelectedUserName);
        const bool has_group = client && client->GetGroup();
        SetVisible(ItemOf(form.ModerationSubmenuItem), form.AreWeLoggedIn() && MyClient && MyClient->GetAccess());
        ignore->Check(IgnoreListForm->IgnoringUser(form.SelectedUserName));
        ItemOf(groups)->SetItemLabel(has_group ? "Move to group" : "Add to group");
        form.FillGroupsMenu(*groups);
        remove->Enable(has_group);
        manage->Enable(!Groups.empty());
    };
}

void TMainForm::ClientPopupMenuInitPopup(const TClient& client)
{
    // The name and the channel must be set before `PrepareMenu`, as the menu's handlers go by
    // `SelectedUserName`.
    SelectedUserName = client.Name;
    menu_channel = ActiveTab().ChannelName();
    SetScriptMenuContext(*ClientPopupMenu, client.Name);
    PrepareMenu(ClientPopupMenu);
}

void TMainForm::ShowClientPopupMenu(const TClient& client, wxWindow& window)
{
    ClientPopupMenuInitPopup(client);
    Popup(ClientPopupMenu, &window);
}

void TMainForm::mnuOpenPrivateChatClick()
{
    OpenPrivateChat(SelectedUserName);
}

void TMainForm::SpTBXItem1Click()
{
    ShownBattles(); // puts all of them in order
    // The index is found in `Battles.Items()` and used on `Battles`, so nothing may reorder them
    // in between.
    if (const int index = FindBattleWith(SelectedUserName, Battles.Items()); index >= 0)
        JoinBattle(Battles[index]->Id, false);
}

void TMainForm::mnuSelectBattleClick()
{
    // Looks only among the battles on show. When there is none with him, the row is -1, which
    // takes the selection away, and the focus stays where it was.
    const int row = FindBattleWith(SelectedUserName, ShownBattles());
    VDTBattles->SetFocusedRow(row);
    if (row >= 0)
        ShowAndSetFocus(VDTBattles);
}

void TMainForm::mnuKickClick()
{
    TryToSendCommand("KICKUSER", SelectedUserName);
}

void TMainForm::mnuKickReasonClick()
{
    // The client is held from before the box opens, since he may leave while it is open.
    // Afterwards his name must still lead to the same object: if he has gone, or somebody else has
    // come under that name, nothing is sent. An empty reason sends nothing either.
    const ClientPtr client = GetClient(SelectedUserName);
    const wxString reason = InputBox("Kicking reason", "Reason :", "");
    if (!reason.empty() && client && GetClient(client->Name) == client)
        TryToSendCommand("KICKUSER", client->Name + " " + reason);
}

void TMainForm::mnuMuteClick(int minutes)
{
    Mute(menu_channel, SelectedUserName, minutes);
}

void TMainForm::mnuMuteCustomClick()
{
    // As with the reason for kicking, the client has to be the same after the input. The box
    // starts with 30 and takes whole minutes from 1 up.
    const ClientPtr client = GetClient(SelectedUserName);
    int minutes = proposed_mute_minutes;
    if (InputQueryInteger("Mute duration", "Duration (min):", minutes, 1, INT_MAX) && client &&
        GetClient(client->Name) == client)
        Mute(menu_channel, client->Name, minutes);
}

void TMainForm::mnuUnmuteClick()
{
    TryToSendCommand("UNMUTE", menu_channel + " " + SelectedUserName);
}

void TMainForm::SpTBXItem2Click()
{
    TryToSendCommand("GETIP", SelectedUserName);
}

void TMainForm::mnuFindIPClick()
{
    const ClientPtr client = GetClient(SelectedUserName);
    if (!client)
        return;
    // With a known IP one command is enough. Otherwise the name is queued in `FindIPRequests` and
    // the IP is asked for first; the name goes into the queue before the command goes out, so that
    // it is there when an answer comes.
    if (!client->IP.empty())
    {
        TryToSendCommand("FINDIP", client->IP);
        return;
    }
    FindIPRequests.push_back(client->Name);
    TryToSendCommand("GETIP", client->Name);
}

void TMainForm::mnuIgnoreClick()
{
    // Asked before the removal, which would change the answer. It decides whether this click ends
    // the ignoring or begins it.
    const bool was_ignored = IgnoreListForm->IgnoringUser(SelectedUserName);
    // Also an entry without its tick, which would keep him from being added.
    IgnoreListForm->RemoveFromIgnoreList(SelectedUserName);
    if (was_ignored)
        return;
    // Ignoring somebody also turns on the ignore list as a whole, and its box is ticked to agree
    // with the preference.
    CurrentPreferences.UseIgnoreList = true;
    SetChecked(IgnoreListForm->EnableIgnoresCheckBox, true);
    IgnoreListForm->AddToIgnoreList(SelectedUserName);
}
