#pragma once

#include "common/line_history.h"
#include "moxwell/users/tab_members.h"

#include <wx/panel.h>

#include <memory>

class TExRichEdit;
class TLogStream;
class wxTextCtrl;

/// The caption of the first tab, which holds the main log and is never closed.
inline constexpr const char* LocalTabCaption = "$Local";

/// A page of the main window's chat: a channel, a private chat or the main log. Made by `TMainForm::AddTabWindow`.
class TMyTabSheet : public wxPanel
{
public:
    TMyTabSheet(wxWindow& parent, const wxString& caption, const wxString& component_name);

    /// Takes over the chat font of the preferences.
    void ApplyFont();
    /// The notebook calls it for each page that it turns to. The toolkit's own would pull the main window over the
    /// battle room, or over a running game.
    void SetFocus() override;

    bool IsLocal() const { return Caption == LocalTabCaption; }
    bool IsChannel() const { return Caption.StartsWith("#"); }
    /// As the server knows it, without "#".
    wxString ChannelName() const { return Caption.Mid(1); }

    /// The channel with its "#", the other user's name, or `LocalTabCaption`.
    const wxString Caption;
    /// Empty for the main log, whose list shows all users.
    TabMembers Clients;
    LineHistory InputHistory{LineHistory::NewestLine};
    bool AutoScroll = true;
    /// Something was said since the player last saw the tab.
    bool Highlighted = false;
    /// None while nothing is logged.
    std::shared_ptr<TLogStream> LogStream;
    wxString LogFileName;

    wxTextCtrl* InputEdit = nullptr;
    TExRichEdit* RichEdit = nullptr;

private:
    /// The input grows with what is pasted into it, up to a few lines.
    void FitInput();
};
