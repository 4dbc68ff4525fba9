#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"
#include "moxwell/lobby/records.h"

class wxBitmapComboBox;

/// Edits the player's groups of users. Every change counts at once.
class TManageGroupsForm : public Form<wxDialog>
{
public:
    TManageGroupsForm();

    wxChoice* cmbGroups = nullptr;
    wxTextCtrl* txtName = nullptr;
    wxCheckListBox* lstClients = nullptr;
    wxBitmapComboBox* ReplaceRankCmb = nullptr;

private:
    struct FlagBox
    {
        wxCheckBox* box;
        bool TClientGroup::*flag;
    };

    struct ColorBox
    {
        wxPanel* panel;
        int TClientGroup::*color;
    };

    void FormShow() override;
    void FormHide() override;

    wxWindow* MakeOptions();
    wxWindow* MakeMembers();
    wxSizer* MakeColorBox(wxWindow* parent, const wxString& panel_name, const wxString& button_name,
                          int TClientGroup::*color);

    /// None while there are no groups.
    GroupPtr SelectedGroup() const;
    void ShowGroup();
    /// Changes the selected group, if there is one, and lets the main window's lists follow.
    void Edit(const std::function<void(TClientGroup&)>& change);

    void txtNameChange();
    void btAddPlayerClick();
    void btRemoveClick();
    void btRemoveGroupClick();

    std::vector<FlagBox> m_flag_boxes;
    std::vector<ColorBox> m_color_boxes;
};

inline TManageGroupsForm* ManageGroupsForm = nullptr;
