/*
 * Collects nicks in one text box, m_names, which is fed by typing and by selecting rows in a list
 * of online users. The list is filled once from the server's users; the filter only rebuilds its
 * rows from m_users. Selecting or deselecting a row updates m_chosen and then rewrites the box,
 * while rebuilt rows get their selection back from the box. GetUsers reads the box after the
 * dialog has closed with "OK".
 */
#include "preferences/select_users_dialog.h"

#include "controls/art/icon_image_list.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "lobby/user_actions.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/listctrl.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/tokenzr.h>
#include <wx/wupdlock.h>

#include <algorithm>

namespace
{
constexpr int border = 5;

/// Adds a row of a label and a text field to the dialog, and returns the field.
wxTextCtrl* AddField(wxDialog& dialog, const wxString& label, long style = 0)
{
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(new wxStaticText(&dialog, wxID_ANY, label), wxSizerFlags().CentreVertical().Border(wxRIGHT, border));
    auto* field = new wxTextCtrl(&dialog, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, style);
    row->Add(field, wxSizerFlags(1));
    dialog.GetSizer()->Add(row, wxSizerFlags().Expand().Border(wxALL, border));
    return field;
}
} // namespace

wxArrayString SelectUsersDialog::GetUsers(wxWindow* parent)
{
    SelectUsersDialog dialog(wxGetTopLevelParent(parent), wxID_ANY, _("Select Users"), wxDefaultPosition,
                             parent->FromDIP(wxSize(358, 518)), wxDEFAULT_DIALOG_STYLE);
    return dialog.ShowModal() == wxID_OK ? dialog.GetSelectedUserNames() : wxArrayString();
}

SelectUsersDialog::SelectUsersDialog(wxWindow* parent, wxWindowID id, const wxString& caption, const wxPoint& position,
                                     const wxSize& size, long style)
    : wxDialog(parent, id, caption, position, size, style)
{
    // The order counts: SetupList needs the list control, and PopulateList ends in RefillRows,
    // which reads the filter and the box of names.
    CreateControls();
    SetupList();
    PopulateList();
    CentreOnParent();
}

void SelectUsersDialog::CreateControls()
{
    SetSizer(new wxBoxSizer(wxVERTICAL));

    m_filter = AddField(*this, _("Filter names"), wxTE_PROCESS_ENTER);
    m_filter->SetToolTip(TooltipIfEnabled(_("Enter text filter to filter the online users list").wc_str()));
    m_filter->Bind(wxEVT_TEXT, &SelectUsersDialog::OnFilterText, this);
    m_filter->Bind(wxEVT_TEXT_ENTER, &SelectUsersDialog::OnFilterEnter, this);

    m_list = new wxListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxBORDER_SUNKEN);
    GetSizer()->Add(m_list, wxSizerFlags(1).Expand().Border(wxLEFT | wxRIGHT, border));

    m_names = AddField(*this, _("Name"));
    GetSizer()->Add(new wxStaticLine(this), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, border));
    GetSizer()->Add(CreateStdDialogButtonSizer(wxOK | wxCANCEL),
                    wxSizerFlags().Expand().Border(wxTOP | wxBOTTOM, border));
    // After the buttons: "OK" takes it.
    m_filter->SetFocus();
}

void SelectUsersDialog::SetupList()
{
    m_list->InsertColumn(0, _("Nickname"), wxLIST_FORMAT_LEFT, FromDIP(300));
    m_list->SetImageList(&icons(), wxIMAGE_LIST_SMALL);
    m_list->Bind(wxEVT_LIST_ITEM_SELECTED, &SelectUsersDialog::OnUserSelected, this);
    m_list->Bind(wxEVT_LIST_ITEM_DESELECTED, &SelectUsersDialog::OnUserDeselected, this);
    m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, &SelectUsersDialog::OnUserActivated, this);
}

void SelectUsersDialog::PopulateList()
{
    // Without a connection the list stays empty, but names can still be typed.
    if (!ui().IsConnected())
        return;
    const UserList& users = ui().GetServer().GetUserList();
    for (const User& user : users)
    {
        if (!useractions().IsKnown(user.GetNick()) && !ui().IsOwnUser(user))
            AddUser(user.GetNick(), user.GetCountry());
    }
    SortList();
    RefillRows();
}

void SelectUsersDialog::AddUser(const wxString& nick, const wxString& country)
{
    // The flag is looked up once here, so that rebuilding the rows at each typed letter needn't do
    // it again.
    m_users.push_back({nick, icons().GetFlagIcon(country)});
}

void SelectUsersDialog::SortList()
{
    // Ignores case, so "anna" stands before "Bob", which a plain comparison would put first.
    std::ranges::stable_sort(m_users,
                             [](const OnlineUser& a, const OnlineUser& b) { return a.nick.CmpNoCase(b.nick) < 0; });
}

void SelectUsersDialog::RefillRows()
{
    // Both sides are in lower case, so "AN" finds "Joanna". An empty filter lets everyone through.
    const wxString filter = m_filter->GetValue().Lower();
    const wxArrayString names = GetSelectedUserNames();
    wxWindowUpdateLocker no_painting(m_list);
    m_list->DeleteAllItems();
    for (const OnlineUser& user : m_users)
    {
        if (!user.nick.Lower().Contains(filter))
            continue;
        const long row = m_list->InsertItem(m_list->GetItemCount(), user.nick, user.flag_icon);
        // New rows start unselected. A nick that was typed into the box is selected as well, if it
        // matches in case.
        if (names.Index(user.nick) != wxNOT_FOUND)
            m_list->SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    }
}

int SelectUsersDialog::ShowModal()
{
    m_chosen.clear();
    return wxDialog::ShowModal();
}

wxArrayString SelectUsersDialog::GetSelectedUserNames() const
{
    // Any run of the three separators counts as one and gives no empty name: "bob;, anna" becomes
    // "anna" and "bob". The box may hold them in any order, as they are sorted here at each
    // reading.
    wxArrayString names = wxStringTokenize(m_names->GetValue(), ";, ", wxTOKEN_STRTOK);
    names.Sort();
    return names;
}

wxString SelectUsersDialog::JoinNames(const wxArrayString& names)
{
    // The '\0' turns escaping off. By default wxJoin would put a backslash before a separator
    // inside a name, and the tokenizer above wouldn't take it out again.
    return wxJoin(names, ';', '\0');
}

void SelectUsersDialog::UpdateNameText()
{
    wxArrayString names = GetSelectedUserNames();
    // Chosen nicks that the box lacks are added, and typed ones stay. Putting them in front breaks
    // the order only until the next reading.
    for (const wxString& nick : m_chosen)
    {
        if (names.Index(nick) == wxNOT_FOUND)
            names.Insert(nick, 0);
    }
    m_names->SetValue(JoinNames(names));
}

void SelectUsersDialog::OnFilterText(wxCommandEvent&)
{
    RefillRows();
}

/// Who types a name here means the one row that is left.
void SelectUsersDialog::OnFilterEnter(wxCommandEvent&)
{
    // Selecting the row makes OnUserSelected write the nick into the box, so it has to happen
    // before the dialog ends. With no row or several, the box is taken as it stands.
    if (!m_filter->IsEmpty() && m_list->GetItemCount() == 1)
        m_list->SetItemState(0, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    EndModal(wxID_OK);
}

void SelectUsersDialog::OnUserSelected(wxListEvent& event)
{
    m_chosen.insert(m_list->GetItemText(event.GetIndex()));
    UpdateNameText();
}

void SelectUsersDialog::OnUserDeselected(wxListEvent& event)
{
    const wxString nick = m_list->GetItemText(event.GetIndex());
    // First out of m_chosen, or UpdateNameText would add the nick again.
    m_chosen.erase(nick);
    wxArrayString names = GetSelectedUserNames();
    // Remove takes out one match at a time, and the player may have typed the nick twice, as in
    // "bob;bob".
    while (names.Index(nick) != wxNOT_FOUND)
        names.Remove(nick);
    m_names->SetValue(JoinNames(names));
    UpdateNameText();
}

void SelectUsersDialog::OnUserActivated(wxListEvent&)
{
    // The double click has already selected the row, so its nick is in the box.
    EndModal(wxID_OK);
}
