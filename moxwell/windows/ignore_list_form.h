#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/windows/edited_lists.h"

/// The users whose messages are dropped, as long as they are ticked and `UseIgnoreList` is on.
class TIgnoreListForm : public Form<wxDialog>
{
public:
    TIgnoreListForm();

    void LoadIgnoreListFromFile(const wxString& path);
    void SaveIgnoreListToFile(const wxString& path) const;

    /// The tick of the first entry with exactly this name.
    bool IgnoringUser(const wxString& name) const;
    /// Unless it is there already, in whatever case.
    void AddToIgnoreList(const wxString& name);
    /// The entry that `IgnoringUser` looks at.
    void RemoveFromIgnoreList(const wxString& name);

    void AddButtonClick();

    /// Only shows the list: change that through the methods above.
    wxCheckListBox* IgnoreListBox = nullptr;
    wxCheckBox* EnableIgnoresCheckBox = nullptr;
    wxTextCtrl* AddIgnoreEdit = nullptr;

private:
    void FormClose() override;

    TickedList m_names;
};

inline TIgnoreListForm* IgnoreListForm = nullptr;
