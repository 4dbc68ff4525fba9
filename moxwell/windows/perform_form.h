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
    /// The place of the command that joins the channel, "#main", with or without a key; -1 when there is none.
    int FindJoin(const wxString& channel) const;

    void SpeedButton1Click();

    /// Holds the list: each command with its "/" or ".".
    wxListBox* CommandsListBox = nullptr;
    wxTextCtrl* CmdEdit = nullptr;

private:
    void MoveSelected(int step);
};

inline TPerformForm* PerformForm = nullptr;
