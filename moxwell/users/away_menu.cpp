/*
 * Builds the popup menu through which the player goes away or comes back, and keeps the list of
 * saved away messages behind it. MakeAwayMenu sets up the fixed entries once, and its OnChange
 * handler brings check marks, saved messages and enabling up to date from the form. The entries
 * lead to methods that share AwayMessages and AwayMessageIndex. A saved message is known by its
 * position in AwayMessages, so whatever changes that list must keep the index in step.
 */
#include "moxwell/users/away_menu.h"

#include "moxwell/forms/menus.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/users/away_message_form.h"

#include <wx/control.h>

namespace
{

constexpr const char* messages_file = "lobby/var/away_messages.ini";

void ListSavedMessages(TMainForm& form, wxMenu* menu, size_t fixed_items, wxMenu* delete_menu)
{
    // The items that follow move up, so the same position is removed until only the fixed items
    // are left.
    while (menu->GetMenuItemCount() > fixed_items)
        menu->Destroy(menu->FindItemByPosition(fixed_items));
    ClearUnnamedItems(delete_menu);
    if (!form.AwayMessages.empty())
        AddSeparator(menu);
    for (int index = 0; index < std::ssize(form.AwayMessages); ++index)
    {
        // Without the escaping an ampersand in a title would be taken for a keyboard mnemonic.
        const wxString title = wxControl::EscapeMnemonics(form.AwayMessages[index].Title);
        AddMenuItem(
            menu, "", title, [&form, index] { form.SetAway(index); }, wxITEM_CHECK)
            ->Check(index == form.AwayMessageIndex);
        AddMenuItem(delete_menu, "", title, [&form, index] { form.RemoveAwayMessageItemClick(index); });
    }
    SetVisible(ItemOf(delete_menu), !form.AwayMessages.empty());
}

} // namespace

void MakeAwayMenu(TMainForm& form)
{
    wxMenu* menu = form.ConnectionPopupMenu = NewPopupMenu(&form, "ConnectionPopupMenu");
    wxMenuItem* back = AddMenuItem(
        menu, "mnuBack", "Available", [&form] { form.mnuBackClick(); }, wxITEM_CHECK);
    wxMenuItem* away = AddMenuItem(
        menu, "mnuAway", "Away", [&form] { form.SetAway(TMainForm::AwayWithoutSavedMessage); }, wxITEM_CHECK);
    form.mnuDisableNotifications =
        AddMenuItem(menu, "mnuDisableNotifications", "Disable notifications", {}, wxITEM_CHECK);
    AddSeparator(menu);
    AddMenuItem(menu, "mnuNewAwayMsg", "New away message ...", [] { AwayMessageForm->ShowModal(); });
    wxMenu* delete_menu = AddSubmenu(menu, "mnuDeleteAwayMsg", "Delete");

    // The count is taken here, after the last fixed entry, and kept in the handler; an entry added
    // to the menu later would be destroyed as a saved message.
    ComponentOf(menu).OnChange = [=, &form, fixed_items = menu->GetMenuItemCount()]
    {
        back->Check(form.AwayMessageIndex == TMainForm::NotAway);
        away->Check(form.AwayMessageIndex == TMainForm::AwayWithoutSavedMessage);
        ListSavedMessages(form, menu, fixed_items, delete_menu);
        // Comes after the listing, so that the new entries are greyed too while there is no
        // connection.
        for (wxMenuItem* item : menu->GetMenuItems())
            item->Enable(form.ConnectionState == TConnectionState::Connected);
    };
}

void TMainForm::ConnectionPopupMenuPopup()
{
    PrepareMenu(ConnectionPopupMenu);
}

void TMainForm::SetAway(int index)
{
    for (const ClientPtr& client : AllClients)
        client->AwayMessageSent = false;
    if (!MyClient)
        return;
    // at() throws for an index outside the list, so the value for no saved message is sorted out
    // first.
    AwayMessage =
        index == AwayWithoutSavedMessage ? "I am currently away from the computer." : AwayMessages.at(index).Message;
    AwayMessageIndex = index;
    AutoAway = false;
    ChangeMyStatus(StatusBits::Away, true);
}

void TMainForm::mnuBackClick()
{
    if (!MyClient)
        return;
    AwayMessageIndex = NotAway;
    ChangeMyStatus(StatusBits::Away, false);
}

void TMainForm::RemoveAwayMessageItemClick(int index)
{
    // With message 3 in use, removing 1 makes the index 2; removing 3 itself leaves the player
    // away with the text already in AwayMessage.
    AwayMessages.erase(AwayMessages.begin() + index);
    // The mark stays with the message that is in use.
    if (AwayMessageIndex == index)
        AwayMessageIndex = AwayWithoutSavedMessage;
    else if (AwayMessageIndex > index)
        --AwayMessageIndex;
    SaveAwayMessages();
}

void TMainForm::SaveAwayMessages()
{
    IniFile file;
    for (int number = 0; const TAwayMessage& message : AwayMessages)
    {
        const wxString section = std::to_string(number++);
        file.WriteString(section, "Title", message.Title);
        file.WriteString(section, "Message", message.Message);
    }
    file.Save(ProgramFile(messages_file));
}

void TMainForm::LoadAwayMessages()
{
    const IniFile file(ProgramFile(messages_file));
    AwayMessages.clear();
    for (const wxString& section : file.ReadNumberedSections())
        AwayMessages.push_back(
            {file.ReadString(section, "Title", "Empty"), file.ReadString(section, "Message", "Empty")});
}
