#pragma once

#include <wx/dialog.h>

#include <set>
#include <vector>

class wxListCtrl;
class wxListEvent;
class wxTextCtrl;

/// Lets the player pick nicks for a group: among the users who are online and in no group yet, or by typing them.
/// The answer is what stands in the box of names.
class SelectUsersDialog : public wxDialog
{
public:
    /// Shows the dialog. The nicks in ascending order; none when it is cancelled.
    static wxArrayString GetUsers(wxWindow* parent);

    SelectUsersDialog(wxWindow* parent, wxWindowID id, const wxString& caption, const wxPoint& position,
                      const wxSize& size, long style);

    int ShowModal() override;

private:
    struct OnlineUser
    {
        wxString nick;
        int flag_icon;
    };

    void CreateControls();
    void SetupList();
    void PopulateList();
    void AddUser(const wxString& nick, const wxString& country);
    void SortList();
    /// Makes a row for each user who passes the filter.
    void RefillRows();

    wxArrayString GetSelectedUserNames() const;
    static wxString JoinNames(const wxArrayString& names);
    void UpdateNameText();

    void OnFilterText(wxCommandEvent& event);
    void OnFilterEnter(wxCommandEvent& event);
    void OnUserSelected(wxListEvent& event);
    void OnUserDeselected(wxListEvent& event);
    void OnUserActivated(wxListEvent& event);

    /// As they were when the dialog was made.
    std::vector<OnlineUser> m_users;
    /// The nicks of the selected rows, also of those that the filter hides.
    std::set<wxString> m_chosen;
    wxTextCtrl* m_filter;
    wxListCtrl* m_list;
    wxTextCtrl* m_names;
};
