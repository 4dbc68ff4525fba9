#pragma once

#include "settings/server_login.h"

#include <wx/dialog.h>

#include <optional>

class Ui;
class wxCheckBox;
class wxComboBox;
class wxNotebook;
class wxTextCtrl;

/// Where the player chooses a lobby server and logs in, or makes an account. It is hidden, not destroyed, between
/// its uses.
class ConnectWindow : public wxDialog
{
public:
    ConnectWindow(wxWindow* parent, Ui& ui);

    /// What was typed for this login belongs to its server from now on.
    void OnLoginAccepted(const ServerLogin& login);

private:
    wxWindow* BuildLoginPage(wxNotebook* pages);
    wxWindow* BuildRegisterPage(wxNotebook* pages);

    void OnShow(wxShowEvent& event);
    void ReloadServerList();
    void FocusFirstField();
    void OnServerChange(wxCommandEvent& event);
    void ShowRememberedAccount();
    wxString GetRememberedPassword(const wxString& server) const;
    void OnOk(wxCommandEvent& event);
    void OnCancel(wxCommandEvent& event);
    void Login(const wxString& server, const HostAndPort& address);
    void Register(const HostAndPort& address);

    Ui& m_ui;
    wxNotebook* m_pages;

    wxComboBox* m_server;
    wxTextCtrl* m_nick;
    bool m_nick_is_typed = false;
    wxTextCtrl* m_password;
    bool m_password_is_typed = false;
    /// The settings may not remember its password, but the window does.
    std::optional<ServerLogin> m_accepted_login;
    wxCheckBox* m_remember_password;
    wxCheckBox* m_autoconnect;

    wxTextCtrl* m_new_nick;
    wxTextCtrl* m_new_password;
    wxTextCtrl* m_new_password_again;
};
