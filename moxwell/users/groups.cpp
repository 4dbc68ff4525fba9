/*
 * Keeps the user groups: reads and writes them as numbered ini sections, moves users between them
 * and serves the menu commands for them. ReadGroup and WriteGroups both go through group_keys, so
 * they know the same values. The commands that move a user act on SelectedUserName and pass
 * through MoveToGroup, which takes the name out of its old group before adding it to the new one.
 */
#include "moxwell/users/groups.h"

#include "moxwell/colors/color_picker_form.h"
#include "moxwell/colors/gradient.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/menus.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/users/group_keys.h"
#include "moxwell/users/manage_groups_form.h"
#include "moxwell/users/rank_names.h"

#include <wx/control.h>

#include <algorithm>

namespace
{

constexpr const char* groups_file = "lobby/var/groups.ini";
constexpr const char* missing_text = "Empty";
constexpr size_t fixed_group_items = 2; ///< "New group ..." and a separator

void Read(const IniFile& file, const wxString& section, const char* key, bool& value)
{
    value = file.ReadBool(section, key, false);
}

void Read(const IniFile& file, const wxString& section, const char* key, int& value)
{
    value = file.ReadInteger(section, key, 0);
}

// True is stored as -1, and ReadGroup gets it back through ReadBool.
int Stored(bool value)
{
    return value ? -1 : 0;
}

int Stored(int value)
{
    return value;
}

GroupPtr ReadGroup(const IniFile& file, const wxString& section)
{
    const auto group = std::make_shared<TClientGroup>(file.ReadString(section, "Name", missing_text), 0);
    // The member's type picks the Read overload; a missing key gives false or 0.
    for (const GroupKey& key : group_keys)
        std::visit([&](auto member) { Read(file, section, key.name, (*group).*member); }, key.member);
    // Seven names allow the ranks 0 to 6, so 9 in the file becomes 6 and -4 becomes 0; the rank
    // box selects by this number.
    group->Rank = std::clamp<int>(group->Rank, 0, RankNames.size() - 1);
    group->Clients = ParseDelimited(file.ReadString(section, "Clients", missing_text), " ");
    // Empty parts, as from two blanks in a row, would be members without a name.
    std::erase(group->Clients, wxString());
    return group;
}

/// The colour window changes a team's colour together with one that is the same.
int WhitestColorOfNoTeam()
{
    // Goes down from white through the greys until one isn't in the table: with 100 and 99 taken
    // it returns the colour for 98.
    int value = 100;
    while (std::ranges::find(TeamColorTable, HsvToColor(0, 0, value)) != TeamColorTable.end())
        --value;
    return HsvToColor(0, 0, value);
}

void MoveSelectedUser(const GroupPtr& group)
{
    if (!MainForm->GetClient(MainForm->SelectedUserName))
        return;
    MoveToGroup(MainForm->SelectedUserName, group);
    TClientGroup::GroupUpdated();
}

} // namespace

std::vector<GroupPtr> ReadGroups(const wxString& path)
{
    const IniFile file = IniFile::Parse(ReadOwnFile(path));
    std::vector<GroupPtr> groups;
    for (const wxString& section : file.ReadNumberedSections())
        groups.push_back(ReadGroup(file, section));
    return groups;
}

bool WriteGroups(const wxString& path, const std::vector<GroupPtr>& groups)
{
    IniFile file;
    for (int number = 0; const GroupPtr& group : groups)
    {
        const wxString section = std::to_string(number++);
        file.WriteString(section, "Name", group->Name);
        for (const GroupKey& key : group_keys)
            file.WriteInteger(section, key.name,
                              std::visit([&](auto member) { return Stored((*group).*member); }, key.member));
        file.WriteString(section, "Clients", JoinStringList(group->Clients, " "));
    }
    return SaveOwnFile(path, file.Bytes());
}

void MoveToGroup(const wxString& name, const GroupPtr& group)
{
    // Looks through every group, also the target, so a user who is already in it is not entered
    // twice.
    for (const GroupPtr& other : Groups)
        if (other->HasClient(name))
            other->RemoveClient(name);
    if (group)
        group->AddClient(name);
    // A name without a client needs no sorting; the move itself holds all the same.
    if (const ClientPtr client = AllClients.Find(name))
        MainForm->SortClientInLists(*client);
    MainForm->RefreshBattleList();
}

void TMainForm::SaveGroups()
{
    WriteGroups(ProgramFile(groups_file), Groups);
}

void TMainForm::LoadGroups()
{
    Groups = ReadGroups(ProgramFile(groups_file));
}

void TMainForm::mnuNewGroupClick()
{
    // A copy, because the selection may change while the dialogs are open.
    const wxString user_name = SelectedUserName;
    wxString name = wxString::Format("New group %zu", Groups.size() + 1);
    if (!GetClient(user_name) || !InputQuery("New group ...", "Enter the group name :", name))
        return;
    const int color = InputColor("Choose a group highlight color ...", WhitestColorOfNoTeam());

    // A group holds names: it doesn't matter if the user has logged out meanwhile.
    Groups.push_back(std::make_shared<TClientGroup>(name, color));
    // The user is moved before the manage form opens, because its FormShow selects the group of
    // the selected user.
    MoveToGroup(user_name, Groups.back());
    TClientGroup::GroupUpdated();
    mnuManageGroupsClick();
}

void TMainForm::AddToGroupItemClick(int group_index)
{
    // The index comes from a menu entry made earlier, and Groups may have become shorter since.
    if (group_index >= 0 && group_index < std::ssize(Groups))
        MoveSelectedUser(Groups[group_index]);
}

void TMainForm::mnuRemoveFromGroupClick()
{
    MoveSelectedUser(nullptr);
}

void TMainForm::mnuManageGroupsClick()
{
    ManageGroupsForm->ShowModal();
}

void TMainForm::FillGroupsMenu(wxMenu& menu)
{
    while (menu.GetMenuItemCount() > fixed_group_items)
        menu.Destroy(menu.FindItemByPosition(fixed_group_items));
    for (int index = 0; index < std::ssize(Groups); ++index)
        AddMenuItem(&menu, "", wxControl::EscapeMnemonics(Groups[index]->Name),
                    [this, index] { AddToGroupItemClick(index); });
}
