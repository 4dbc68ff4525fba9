/*
 * Builds a page with the list of groups on the left and the actions, colour and members of one
 * current group on the right, and passes the player's changes on to `UserActions`. SelectGroup
 * turns a name into the current group and fills the right side from it; the handlers then work on
 * m_current_group. Changes come back through Update, which refills the lists but leaves the check
 * boxes and the swatch alone while the same group stays current. InitPage has to come last in the
 * constructor, since selecting a group touches controls on both sides.
 */
#include "preferences/group_options_panel.h"

#include "controls/art/colour_utils.h"
#include "controls/color_button.h"
#include "lobby/user_actions.h"
#include "preferences/select_users_dialog.h"
#include "settings/settings.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/listbox.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

namespace
{
// One check box in "Group Actions". Both texts are only marked for translation here; CreateActions
// looks them up when it builds the page, because this table is initialised before any language can
// be loaded.
struct ActionBox
{
    GroupAction action;
    const char* label;
    const char* tip;
};

// Row by row, in two columns.
const ActionBox action_boxes[] = {
    {ActionNotifyLogin, wxTRANSLATE("Notify login/logout"),
     wxTRANSLATE("Notify when users of this group go online or offline")},
    {ActionIgnoreChat, wxTRANSLATE("Ignore Chat"),
     wxTRANSLATE("Ignore anything said in channel by any of the users in this group")},
    {ActionNotifyHosted, wxTRANSLATE("Notify Hosted Battles"),
     wxTRANSLATE("Notify when users of this group hosts a battle")},
    {ActionIgnorePm, wxTRANSLATE("Ignore PM"),
     wxTRANSLATE("Ignore anything said in private chat by any of the users in this group")},
    {ActionNotifyStatus, wxTRANSLATE("Notify Status Change"),
     wxTRANSLATE("Notify when the status of a users in this group changes")},
    {ActionAutokick, wxTRANSLATE("Autokick"),
     wxTRANSLATE("Auto kick any of the users in this group from battles hosted")},
    {ActionHighlight, wxTRANSLATE("Highlight"), wxTRANSLATE("Highlight battles and the names of users in this group")},
};

constexpr int border = 5;

// Returns copies of the selected rows' texts, so the result stays valid when the list is refilled
// afterwards.
wxArrayString GetSelectedTexts(const wxListBox& list)
{
    wxArrayInt rows;
    list.GetSelections(rows);
    wxArrayString texts;
    for (const int row : rows)
        texts.Add(list.GetString(row));
    return texts;
}

/// Below it, large buttons would take the width that the group's actions need.
wxSizer* BesideItsButtons(wxListBox* list, std::initializer_list<wxButton*> buttons)
{
    auto* column = new wxBoxSizer(wxVERTICAL);
    for (wxButton* button : buttons)
        column->Add(button, wxSizerFlags().Expand().Border(wxBOTTOM, border));
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(list, wxSizerFlags(1).Expand());
    // Without Expand the column keeps its own height, so the buttons stay at the top while the
    // list stretches.
    row->Add(column, wxSizerFlags().Border(wxLEFT, border));
    return row;
}
} // namespace

GroupOptionsPanel::GroupOptionsPanel(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                                     long style)
    : wxScrolledWindow(parent, id, position, size, style)
{
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(CreateGroupList(), wxSizerFlags(2).Expand().Border(wxALL, border));

    // Has to exist before CreateActions and CreateMembers, which put their boxes on it. The
    // proportions 2 and 3 split the width: of 500 pixels the groups get about 200 and the details
    // 300.
    m_details = new wxPanel(this);
    auto* details = new wxBoxSizer(wxVERTICAL);
    details->Add(CreateActions(), wxSizerFlags().Expand());
    details->Add(CreateMembers(), wxSizerFlags(1).Expand().Border(wxTOP, border));
    m_details->SetSizer(details);
    row->Add(m_details, wxSizerFlags(3).Expand().Border(wxALL, border));
    SetSizer(row);
    SetScrollRate(3, 3);

    InitPage();
}

// The parent differs between callers, as buttons inside a static box must be children of that box,
// but the handler always runs on this page.
wxButton* GroupOptionsPanel::CreateButton(wxWindow* parent, const wxString& label, const wxString& tip, Handler handler)
{
    auto* button = new wxButton(parent, wxID_ANY, label);
    button->SetToolTip(TooltipIfEnabled(tip.wc_str()));
    button->Bind(wxEVT_BUTTON, handler, this);
    return button;
}

wxSizer* GroupOptionsPanel::CreateGroupList()
{
    m_groups = new wxListBox(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, 0, nullptr,
                             wxLB_SINGLE | wxLB_SORT | wxLB_ALWAYS_SB);
    m_groups->SetMinSize({FromDIP(120), -1});
    m_groups->Bind(wxEVT_LISTBOX, &GroupOptionsPanel::OnGroupSelected, this);

    m_remove_group = CreateButton(this, _("Remove"), _("Remove an existing group"), &GroupOptionsPanel::OnDeleteGroup);
    wxButton* rename =
        CreateButton(this, _("Rename.."), _("Rename an existing group"), &GroupOptionsPanel::OnRenameButton);
    rename->Disable();
    wxButton* add = CreateButton(this, _("Add New.."), _("Add new group"), &GroupOptionsPanel::OnNewGroup);
    return BesideItsButtons(m_groups, {m_remove_group, rename, add});
}

wxSizer* GroupOptionsPanel::CreateActions()
{
    auto* group = new wxStaticBoxSizer(wxVERTICAL, m_details, _("Group Actions"));
    wxWindow* box = group->GetStaticBox();

    // The seven check boxes and the colour row fill eight cells, so four rows of two. Highlight,
    // as the seventh, starts the last row and has its colour beside it; another entry in the table
    // would part them.
    auto* grid = new wxFlexGridSizer(2, border, border);
    for (const ActionBox& entry : action_boxes)
    {
        auto* check_box = new wxCheckBox(box, wxID_ANY, wxGetTranslation(entry.label));
        check_box->SetToolTip(TooltipIfEnabled(wxGetTranslation(entry.tip).wc_str()));
        check_box->Bind(wxEVT_CHECKBOX, &GroupOptionsPanel::OnActionBox, this);
        grid->Add(check_box, wxSizerFlags().CentreVertical());
        m_action_boxes[entry.action] = check_box;
    }

    auto* colour_row = new wxBoxSizer(wxHORIZONTAL);
    colour_row->Add(new wxStaticText(box, wxID_ANY, _("Highlight Color")),
                    wxSizerFlags().CentreVertical().Border(wxLEFT | wxRIGHT, border));
    m_colour = new ColorButton(box, wxID_ANY, *wxBLACK, wxDefaultPosition, FromDIP(wxSize(24, 24)), wxBORDER_NONE);
    m_colour->SetToolTip(TooltipIfEnabled(_("Select highlight color").wc_str()));
    m_colour->Bind(wxEVT_BUTTON, &GroupOptionsPanel::OnColourSwatch, this);
    colour_row->Add(m_colour);
    grid->Add(colour_row, wxSizerFlags().CentreVertical());

    group->Add(grid, wxSizerFlags().Expand().Border(wxALL, border));
    return group;
}

wxSizer* GroupOptionsPanel::CreateMembers()
{
    auto* group = new wxStaticBoxSizer(wxHORIZONTAL, m_details, _("Users in group"));
    wxWindow* box = group->GetStaticBox();

    m_members = new wxListBox(box, wxID_ANY, wxDefaultPosition, wxDefaultSize, 0, nullptr, wxLB_MULTIPLE);
    m_members->Bind(wxEVT_LISTBOX, &GroupOptionsPanel::OnMemberSelected, this);
    wxButton* add = CreateButton(box, _("Add.."), _("Add users to group"), &GroupOptionsPanel::OnAddMembers);
    m_remove_members =
        CreateButton(box, _("Remove"), _("Remove users from group"), &GroupOptionsPanel::OnRemoveMembers);
    group->Add(BesideItsButtons(m_members, {add, m_remove_members}), wxSizerFlags(1).Expand().Border(wxALL, border));
    return group;
}

// Starts with no current group, so the first refill selects no row and SelectGroup then picks the
// first group. The flag is set last, to keep Update away from a page that is half built.
void GroupOptionsPanel::InitPage()
{
    RefillGroupList();
    SelectGroup("");
    m_is_built = true;
}

void GroupOptionsPanel::Update()
{
    wxPanel::Update();
    if (!m_is_built)
        return;
    // Taken before the refill, as afterwards no name would look new. If the list held "Default"
    // and the settings now have "Default" and "Clan", "Clan" is selected. With several new names,
    // the first one found wins.
    const wxArrayString known = m_groups->GetStrings();
    RefillGroupList();
    // A group may be made elsewhere, in a user's menu, which promises the player its settings.
    for (const wxString& name : useractions().GetGroupNames())
        if (known.Index(name) == wxNOT_FOUND)
            return SelectGroup(name);
    m_current_group.empty() ? SelectGroup("") : RefillMemberList();
}

// First in the order of `UserActions`, which need not be the top row, since the list box sorts its
// rows itself.
wxString GroupOptionsPanel::FirstGroupName()
{
    const wxArrayString names = useractions().GetGroupNames();
    return names.empty() ? wxString() : names[0];
}

void GroupOptionsPanel::SelectGroup(const wxString& name)
{
    // Without regard to case, as the settings do: a new group "friends" is the old "Friends".
    m_groups->SetSelection(m_groups->FindString(name.empty() ? FirstGroupName() : name));
    // Read back from the list rather than taken from the argument, so it has the spelling of the
    // existing group. It is empty when no row matched, and then the whole right side is disabled
    // through its parent panel.
    m_current_group = m_groups->GetStringSelection();
    const bool has_group = !m_current_group.empty();
    m_remove_group->Enable(has_group);
    m_details->Enable(has_group);

    // A set of bits: each box is ticked when the bit of its own action is set.
    const int actions = useractions().GetGroupAction(m_current_group);
    for (const auto& [action, check_box] : m_action_boxes)
        check_box->SetValue(actions & action);
    // Asking for the colour of a group that there isn't would make it.
    m_colour->SetColor(has_group ? useractions().GetGroupColor(m_current_group) : *wxBLACK);
    RefillMemberList();
}

// Replacing the rows drops the selection, so it is set again by text; a row number could now mean
// another group. Selecting from code sends no event, so OnGroupSelected doesn't run.
void GroupOptionsPanel::RefillGroupList()
{
    m_groups->Set(useractions().GetGroupNames());
    m_groups->SetSelection(m_groups->FindString(m_current_group));
}

// Sorted here because this list box, unlike the one for groups, has no sorting style. The new rows
// come unselected, which is why "Remove" is disabled until OnMemberSelected finds a selection.
void GroupOptionsPanel::RefillMemberList()
{
    wxArrayString members = m_current_group.empty() ? wxArrayString() : settings().GetGroupMembers(m_current_group);
    members.Sort();
    m_members->Set(members);
    m_remove_members->Disable();
}

// The group "Default" is never deleted from here. For others, the name is moved out of
// m_current_group before the call, so that Update already finds it empty.
void GroupOptionsPanel::OnDeleteGroup(wxCommandEvent&)
{
    if (m_current_group == "Default")
        return;
    // Without a current group, the page goes to the first one when it is told of the change.
    useractions().DeleteGroup(std::exchange(m_current_group, wxString()));
}

void GroupOptionsPanel::OnNewGroup(wxCommandEvent&)
{
    wxString name;
    if (!ui().AskText(_("Add New Group"), _("Name of new group:"), name))
        return;
    if (!name.empty())
        useractions().AddGroup(name);
    // Needed even though Update selects a new group: if the name belongs to an existing one, no
    // new name turns up there, and this line is what shows that group.
    SelectGroup(name);
}

void GroupOptionsPanel::OnGroupSelected(wxCommandEvent&)
{
    const wxString name = m_groups->GetStringSelection();
    // Goes on only with a name that `UserActions` knows, so an event without a selected row
    // changes nothing.
    if (useractions().GetGroupNames().Index(name) != wxNOT_FOUND)
        SelectGroup(name);
}

void GroupOptionsPanel::OnActionBox(wxCommandEvent&)
{
    // Writes the state of all boxes, not just the clicked one. The refill that a write sets off
    // keeps to the lists while the group stays current; if it also reset the boxes, the later ones
    // would lose the player's tick before their turn.
    for (const auto& [action, check_box] : m_action_boxes)
        useractions().ChangeAction(m_current_group, action, check_box->GetValue());
}

void GroupOptionsPanel::OnColourSwatch(wxCommandEvent&)
{
    const wxColour colour = GetColourFromUser(this, m_colour->GetColor(), m_current_group);
    if (!colour.IsOk())
        return;
    // Set by hand, as Update doesn't refresh the swatch for a group that stays current.
    m_colour->SetColor(colour);
    useractions().SetGroupColor(m_current_group, colour);
}

void GroupOptionsPanel::OnMemberSelected(wxCommandEvent&)
{
    // The list allows several selected rows, and a click can also deselect one, so what remains
    // selected decides.
    m_remove_members->Enable(!GetSelectedTexts(*m_members).empty());
}

void GroupOptionsPanel::OnAddMembers(wxCommandEvent&)
{
    useractions().AddUsersToGroup(m_current_group, SelectUsersDialog::GetUsers(this));
}

void GroupOptionsPanel::OnRemoveMembers(wxCommandEvent&)
{
    // The names are collected before the call starts, because the refill during it clears the
    // selection.
    useractions().RemoveUsers(GetSelectedTexts(*m_members));
}
