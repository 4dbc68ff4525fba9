#pragma once

#include <wx/scrolwin.h>

#include <map>

class ColorButton;
class wxButton;
class wxCheckBox;
class wxListBox;

/// The options page of the player's groups: their actions, colours and members. There is nothing to apply: each change
/// goes to `UserActions` at once, which has both lists refilled before it returns. So a handler reads the lists first.
class GroupOptionsPanel : public wxScrolledWindow
{
public:
    GroupOptionsPanel(wxWindow* parent, wxWindowID id = wxID_ANY, const wxPoint& position = wxDefaultPosition,
                      const wxSize& size = wxDefaultSize, long style = wxTAB_TRAVERSAL);

    /// Refills the lists of groups and of members. A new group becomes the current one.
    void Update() override;

    /// Shows the group; an empty name means the first one.
    void SelectGroup(const wxString& name);

private:
    using Handler = void (GroupOptionsPanel::*)(wxCommandEvent&);

    wxButton* CreateButton(wxWindow* parent, const wxString& label, const wxString& tip, Handler handler);
    wxSizer* CreateGroupList();
    wxSizer* CreateActions();
    wxSizer* CreateMembers();
    void InitPage();

    static wxString FirstGroupName();
    void RefillGroupList();
    void RefillMemberList();

    void OnDeleteGroup(wxCommandEvent& event);
    void OnRenameButton(wxCommandEvent&) {}
    void OnNewGroup(wxCommandEvent& event);
    void OnGroupSelected(wxCommandEvent& event);
    void OnActionBox(wxCommandEvent& event);
    void OnColourSwatch(wxCommandEvent& event);
    void OnMemberSelected(wxCommandEvent& event);
    void OnAddMembers(wxCommandEvent& event);
    void OnRemoveMembers(wxCommandEvent& event);

    /// Empty while there is no group.
    wxString m_current_group;
    bool m_is_built = false;

    wxListBox* m_groups;
    wxButton* m_remove_group;
    /// Holds all that is about the current group.
    wxPanel* m_details;
    /// By their `GroupAction`.
    std::map<int, wxCheckBox*> m_action_boxes;
    ColorButton* m_colour;
    wxListBox* m_members;
    wxButton* m_remove_members;
};
