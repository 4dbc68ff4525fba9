#pragma once

#include <wx/dialog.h>
#include <wx/icon.h>

class wxListCtrl;

/// Collects messages that arrive in bursts, one line each, instead of a box for every one of them.
class ServerMessageBox : public wxDialog
{
public:
    ServerMessageBox(const wxIcon& icon, wxWindow* parent, const wxString& message, const wxString& caption, long style,
                     const wxPoint& position = wxDefaultPosition);

    virtual void AppendMessage(const wxString& message);

private:
    wxListCtrl* m_messages;
};

class MutelistWindow : public ServerMessageBox
{
public:
    using ServerMessageBox::ServerMessageBox;
};

/// Its lines begin with the local time.
class ActNotifBox : public ServerMessageBox
{
public:
    using ServerMessageBox::ServerMessageBox;

    void AppendMessage(const wxString& message) override;
};

// Each adds a line to its window while that is open, and opens a new one otherwise.
void ShowServerMessageBox(int owner, const wxString& message, const wxString& caption, long style = wxOK, int x = -1,
                          int y = -1);
void ShowMutelistWindow(const wxString& message, const wxString& caption, long style = wxOK, int x = -1, int y = -1);
void ShowActionNotification(int owner, const wxString& message, const wxString& caption, long style = wxOK, int x = -1,
                            int y = -1);

/// Closes the server message window and the action notifications.
void CloseServerMessageBoxes();
