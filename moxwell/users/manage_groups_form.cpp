/*
 * Shows one group at a time, chosen in cmbGroups, and writes changes straight into the live
 * TClientGroup in Groups. The option controls go through Edit, which changes the selected group
 * and then has the main window sort and refresh; ShowGroup does the reverse and fills the controls
 * from the group. Positions in cmbGroups must match those in Groups, since SelectedGroup uses one
 * as the index of the other. Changes are saved when the form hides, and at once when players or a
 * group are removed.
 */
#include "moxwell/users/manage_groups_form.h"

#include "moxwell/colors/color_picker_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/split.h"
#include "moxwell/users/groups.h"
#include "moxwell/users/rank_box.h"

TManageGroupsForm::TManageGroupsForm() : Form("ManageGroupsForm", "Manage groups")
{
    wxStaticText* label = NewLabel(this, "lblGroups", "Group :");
    cmbGroups = NewChoice(this, "cmbGroups", {}, [this] { ShowGroup(); });
    wxButton* remove = NewButton(this, "btRemoveGroup", "Remove group", [this] { btRemoveGroupClick(); });
    wxWindow* options = MakeOptions();
    wxWindow* members = MakeMembers();
    wxButton* close = NewButton(this, "btClose", "Close", [this] { Close(); });
    SetContent(this, Column({Row({label, Grow(cmbGroups), remove}), Grow(Row({Tall(options), Tall(Grow(members))})),
                             Row({Spring(), close})}));
}

wxWindow* TManageGroupsForm::MakeOptions()
{
    wxPanel* group = NewGroupBox(this, "OptionsGroupBox", "Options");
    // Makes one row with label and check box, and enters the box in m_flag_boxes so that ShowGroup
    // can fill it. The last parameter puts a further control next to the box, such as the chat
    // colour.
    const auto flag_row = [&](const wxString& name, const wxString& caption, bool TClientGroup::*flag,
                              LayoutItem beside = Spring()) -> std::vector<LayoutItem>
    {
        wxStaticText* label = NewLabel(group, name + "Label", caption);
        wxCheckBox* box = NewCheckBox(group, name, "");
        ComponentOf(box).OnClick = [=, this] { Edit([=](TClientGroup& edited) { edited.*flag = box->GetValue(); }); };
        m_flag_boxes.push_back({box, flag});
        return {label, Row({box, beside})};
    };

    txtName = NewEdit(group, "txtName", 20, [this] { txtNameChange(); });
    wxSizer* color = MakeColorBox(group, "ColorPanel", "btChooseColor", &TClientGroup::Color);
    wxSizer* chat_color = MakeColorBox(group, "ChatColorPanel", "btChooseChatColor", &TClientGroup::ChatColor);
    // The handler reads ReplaceRankCmb when it runs, by which time the member is set. The position
    // in the box is the rank itself.
    ReplaceRankCmb =
        NewRankBox(group, "ReplaceRankCmb",
                   [this] { Edit([this](TClientGroup& edited) { edited.Rank = ReplaceRankCmb->GetSelection(); }); });

    SetContent(group,
               Fields({
                   {NewLabel(group, "lblName", "Name :"), txtName},
                   {NewLabel(group, "lblColor", "Color :"), color},
                   flag_row("AutoKickCheckBox", "Auto-kick :", &TClientGroup::AutoKick),
                   flag_row("AutoSpecCheckBox", "Auto-spec :", &TClientGroup::AutoSpec),
                   flag_row("NotifyOnHostCheckBox", "Notify on host :", &TClientGroup::NotifyOnHost),
                   flag_row("NotifyOnJoinCheckBox", "Notify on join :", &TClientGroup::NotifyOnJoin),
                   flag_row("NotifyOnBattlEndCheckBox", "Notify on battle end :", &TClientGroup::NotifyOnBattleEnd),
                   flag_row("NotifyOnConnectCheckBox", "Notify on connect :", &TClientGroup::NotifyOnConnect),
                   flag_row("HighlightBattlesCheckbox", "Highlight battles :", &TClientGroup::HighlightBattles),
                   flag_row("ChatColorCheckBox", "Chat color :", &TClientGroup::EnableChatColor, Grow(chat_color)),
                   flag_row("ReplaceRankCheckBox", "Replace rank :", &TClientGroup::ReplaceRank, Grow(ReplaceRankCmb)),
                   flag_row("BalanceInSameTeamCheckBox", "Balance in same team :", &TClientGroup::BalanceInSameTeam),
                   flag_row("IgnoreCheckBox", "Ignore :", &TClientGroup::Ignore),
               }));
    // Must come after the rows above, which fill m_flag_boxes; the row for this flag has to exist.
    std::ranges::find(m_flag_boxes, &TClientGroup::BalanceInSameTeam, &FlagBox::flag)
        ->box->SetToolTip("Act like if all member of the group were in the same clan when balancing teams.");
    return group;
}

wxSizer* TManageGroupsForm::MakeColorBox(wxWindow* parent, const wxString& panel_name, const wxString& button_name,
                                         int TClientGroup::*color)
{
    wxPanel* panel =
        Own(*this, panel_name, new wxPanel(parent, wxID_ANY, wxDefaultPosition, {40, 24}, wxBORDER_SIMPLE));
    m_color_boxes.push_back({panel, color});
    const auto choose = [this, color]
    {
        // The picker opens inside the change, so without a selected group it does not appear, and
        // the main window's lists follow only after the choice.
        Edit([color](TClientGroup& group) { group.*color = InputColor("Choose a group color ...", group.*color); });
        ShowGroup();
    };
    return Row({Grow(panel), NewButton(parent, button_name, "...", choose, wxBU_EXACTFIT)});
}

wxWindow* TManageGroupsForm::MakeMembers()
{
    wxPanel* group = NewGroupBox(this, "MembersGroupBox", "Players");
    lstClients = NewCheckListBox(group, "lstClients");
    wxButton* add = NewButton(group, "btAddPlayer", "Add player", [this] { btAddPlayerClick(); });
    wxButton* remove = NewButton(group, "btRemove", "Remove players", [this] { btRemoveClick(); });
    remove->SetToolTip("Remove selected players from the group");
    SetContent(group, Column({Grow(lstClients), Row({Grow(add), Grow(remove)})}));
    return group;
}

void TManageGroupsForm::FormShow()
{
    cmbGroups->Clear();
    for (const GroupPtr& group : Groups)
        cmbGroups->Append(group->Name);
    const ClientPtr client = AllClients.Find(MainForm->SelectedUserName);
    // A user who is logged out or in no group gives null, which is not found in Groups, and the
    // first group is selected; for one in the third group it is position 2.
    const auto his_group = std::ranges::find(Groups, client ? client->GetGroup() : nullptr);
    if (!Groups.empty())
        cmbGroups->SetSelection(his_group == Groups.end() ? 0 : his_group - Groups.begin());
    ShowGroup();
}

void TManageGroupsForm::FormHide()
{
    // Edit only changes memory, so this is where changed options, names and added players get
    // saved.
    MainForm->SaveGroups();
    TClientGroup::GroupUpdated();
}

GroupPtr TManageGroupsForm::SelectedGroup() const
{
    const int index = cmbGroups->GetSelection();
    return index >= 0 && index < std::ssize(Groups) ? Groups[index] : nullptr;
}

void TManageGroupsForm::ShowGroup()
{
    const GroupPtr selected = SelectedGroup();
    // One branch is a temporary, so the conditional yields a copy, which the reference keeps alive
    // to the end of the method. With no group the controls show an empty name and the form's own
    // background colour.
    const TClientGroup& group = selected ? *selected : TClientGroup("", FromColour(GetBackgroundColour()));
    // ChangeValue sends no text event; SetValue would call txtNameChange, and so Edit, while
    // merely showing.
    txtName->ChangeValue(group.Name);
    for (const auto& [box, flag] : m_flag_boxes)
        box->SetValue(group.*flag);
    for (const auto& [panel, color] : m_color_boxes)
    {
        panel->SetBackgroundColour(ToColour(group.*color));
        panel->Refresh();
    }
    ReplaceRankCmb->SetSelection(group.Rank);
    lstClients->Set(group.Clients);
}

void TManageGroupsForm::Edit(const std::function<void(TClientGroup&)>& change)
{
    // The pointer held here keeps the group alive while the change runs, even if a dialog is open
    // in it.
    const GroupPtr group = SelectedGroup();
    if (!group)
        return;
    change(*group);
    MainForm->ResortClientsLists();
    MainForm->RefreshBattleList();
}

void TManageGroupsForm::txtNameChange()
{
    Edit(
        [this](TClientGroup& group)
        {
            const int index = cmbGroups->GetSelection();
            group.Name = txtName->GetValue();
            cmbGroups->SetString(index, group.Name);
            // Selected again in case the new text dropped the selection, without which
            // SelectedGroup would find nothing at the next keystroke.
            cmbGroups->SetSelection(index);
        });
}

void TManageGroupsForm::btAddPlayerClick()
{
    const GroupPtr group = SelectedGroup();
    if (!group)
        return;
    // No name has a blank in it: the file would make two of it.
    for (const wxString& name : SplitAtChar(InputBox("Add player", "Player name :", ""), ' '))
        if (!name.empty())
            MoveToGroup(name, group);
    ShowGroup();
}

void TManageGroupsForm::btRemoveClick()
{
    Edit(
        [this](TClientGroup& group)
        {
            // Only the group changes in the loop, not the list box, so positions stay valid;
            // ShowGroup fills the box anew afterwards.
            for (int index = lstClients->GetCount() - 1; index >= 0; --index)
                if (lstClients->IsChecked(index))
                    group.RemoveClient(lstClients->GetString(index));
        });
    MainForm->SaveGroups();
    ShowGroup();
}

void TManageGroupsForm::btRemoveGroupClick()
{
    GroupPtr group = SelectedGroup();
    if (!group || !ConfirmUnasked("Remove the group " + group->Name, MessageKind::Information))
        return;
    std::erase(Groups, group);
    // Its members have a group as long as anybody holds it.
    group.reset();
    MainForm->SaveGroups();
    // Follows the reset, so that the lists are sorted with the former members in no group.
    MainForm->ResortClientsLists();
    MainForm->RefreshBattleList();

    if (Groups.empty())
    {
        Close();
        return;
    }
    // Removing the same position here as in Groups keeps the two parallel. SetSelection sends no
    // event, so ShowGroup is called by hand.
    cmbGroups->Delete(cmbGroups->GetSelection());
    cmbGroups->SetSelection(0);
    ShowGroup();
}
