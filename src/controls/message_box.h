#pragma once

#include <wx/arrstr.h>
#include <wx/dialog.h>
#include <wx/icon.h>

/// Decides the icon and the parent of a box. Any other value: no icon, a window of its own.
enum MessageBoxOwner
{
    OWNER_NONE = 0,
    OWNER_LOBBY = 1,
    OWNER_SETTINGS_EDITOR = 2
};

/// The program's own message box: a picture, a text and the standard buttons, chosen by the bits of `wxMessageBox`.
class CustomMessageBox : public wxDialog
{
public:
    CustomMessageBox(const wxIcon& icon, wxWindow* parent, const wxString& message, const wxString& caption, long style,
                     const wxPoint& position = wxDefaultPosition);

private:
    void OnNo(wxCommandEvent& event);

    wxDECLARE_EVENT_TABLE();
};

/// Waits for an answer and returns the pressed button: `wxOK`, `wxCANCEL`, `wxYES`, `wxNO`, or -1.
/// The main loop runs meanwhile: users, channels and battles may be gone afterwards.
int ShowModalMessageBox(int owner, const wxString& message, const wxString& caption, long style = wxOK, int x = -1,
                        int y = -1);

/// Shows the box and returns at once. The box goes when the player closes it.
wxWindow* ShowMessageBox(int owner, const wxString& message, const wxString& caption, long style = wxOK, int x = -1,
                         int y = -1);

/// Lets the user choose one of several texts; -1 when cancelled.
int GetSingleChoiceIndex(const wxString& message, const wxString& caption, const wxArrayString& choices, int selection,
                         wxWindow* parent, int x = -1, int y = -1, bool centre = true);

void SetLobbyMessageBoxParent(wxWindow* window);
void SetSettingsMessageBoxParent(wxWindow* window);
wxWindow* GetLobbyMessageBoxParent();
wxWindow* GetSettingsMessageBoxParent();

/// Closes the boxes that don't go with a parent window of theirs.
void CloseAllMessageBoxes();

// For the other windows that belong to one of the owners.
wxIcon GetMessageBoxIcon(int owner);
wxWindow* GetMessageBoxParent(int owner);
/// For a box that nobody waits for: it stays when a question that is open now has been answered.
wxWindow* GetNoticeParent(int owner);
