#pragma once

// Modal boxes. The lobby goes on while one is open: look users, battles and tabs up again afterwards.

#include <wx/string.h>

enum class MessageKind
{
    Information,
    Warning,
    Error,
    Confirmation
};

/// Tells something. While `HeldLines` live the box waits for their end, for the player would be cut off from the lobby
/// until he has read it: the caller may have gone on long before.
void MessageDlg(const wxString& text, MessageKind kind);
/// For what the player has to know before the caller goes on.
void MessageDlgAndWait(const wxString& text, MessageKind kind);

/// Asks Yes or No. Only Yes means yes.
bool Confirm(const wxString& question, MessageKind kind = MessageKind::Confirmation);
/// For a question that comes by itself, and for what can't be undone: Return, which the player may have meant for what
/// he was typing, says No.
bool ConfirmUnasked(const wxString& question, MessageKind kind = MessageKind::Confirmation);
void ShowMessage(const wxString& text);

/// False, and the value as it was, when it is cancelled. A secret is typed unseen.
bool InputQuery(const wxString& caption, const wxString& prompt, wxString& value, bool secret = false);
/// Gives the default when it is cancelled.
wxString InputBox(const wxString& caption, const wxString& prompt, const wxString& default_value);

bool InputQueryInteger(const wxString& caption, const wxString& prompt, int& value, int minimum, int maximum);
int InputBoxInteger(const wxString& caption, const wxString& prompt, int default_value, int minimum, int maximum);
