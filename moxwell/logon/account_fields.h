#pragma once

#include "moxwell/preferences/preferences.h"

class wxTextCtrl;

/// The fields for the server and the account, which the logon window and the preferences both have.
struct AccountFields
{
    wxTextCtrl* server;
    wxTextCtrl* port;
    wxTextCtrl* name;
    wxTextCtrl* password;
    wxTextCtrl* ladder_password;

    /// The password as it stands there, typed or hashed.
    TAccount Read() const;
    /// Runs no handler.
    void Show(const TAccount& account) const;
    /// Empties the field for a server that doesn't know the account of the preferences.
    void ShowRememberedPassword() const;
};

/// Warns and gives false when one of them holds a character that the server doesn't take.
bool CheckAccountCharacters(const wxString& name, const wxString& password);
