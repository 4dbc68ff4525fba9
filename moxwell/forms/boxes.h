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

enum class MessageButtons
{
    Ok,
    OkCancel,
    YesNo,
    /// For a question that comes by itself: the player's Return, meant for what he is typing, says No.
    YesNoUnasked,
    YesNoCancel
};

/// Gives `wxID_OK`, `wxID_YES`, `wxID_NO` or `wxID_CANCEL`. While `HeldLines` live, a box that asks nothing waits for
/// their end: the player would be cut off from the lobby until he has read it.
int MessageDlg(const wxString& text, MessageKind kind, MessageButtons buttons = MessageButtons::Ok);
/// Asks Yes or No. Only Yes means yes.
bool Confirm(const wxString& question, MessageKind kind = MessageKind::Confirmation);
/// The same for a question that the server or another player has brought about.
bool ConfirmUnasked(const wxString& question, MessageKind kind = MessageKind::Confirmation);
void ShowMessage(const wxString& text);

/// False, and the value as it was, when it is cancelled. A secret is typed unseen.
bool InputQuery(const wxString& caption, const wxString& prompt, wxString& value, bool secret = false);
/// Gives the default when it is cancelled.
wxString InputBox(const wxString& caption, const wxString& prompt, const wxString& default_value);

bool InputQueryInteger(const wxString& caption, const wxString& prompt, int& value, int minimum, int maximum);
int InputBoxInteger(const wxString& caption, const wxString& prompt, int default_value, int minimum, int maximum);
