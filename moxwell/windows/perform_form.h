#pragma once

#include "moxwell/forms/form.h"

/// The commands that are run after every login.
class TPerformForm : public Form<wxDialog>
{
public:
    TPerformForm();

    void LoadCommandListFromFile(const wxString& path);
    void SaveCommandListToFile(const wxString& path) const;
    void PerformCommands() const;

    void SpeedButton1Click();

    /// Holds the list: each command with its "/" or ".".
    wxListBox* CommandsListBox = nullptr;
    wxTextCtrl* CmdEdit = nullptr;

private:
    void MoveSelected(int step);
};

inline TPerformForm* PerformForm = nullptr;
