#pragma once

#include "settings/channel_join_entry.h"

#include <wx/dialog.h>

#include <vector>

class wxTextCtrl;

/// Edits the channels that are joined after every login, one a line. To be shown with `Show`: it isn't modal, and
/// destroys itself when it is closed.
class AutojoinChannelDialog : public wxDialog
{
public:
    explicit AutojoinChannelDialog(wxWindow* parent);

private:
    void OnOk(wxCommandEvent& event);

    const std::vector<ChannelJoinEntry> m_shown;
    wxTextCtrl* m_text;
};

/// One name a line. Keys are secret.
wxString FormatAutojoinText(const std::vector<ChannelJoinEntry>& channels);

/// Reads lines of a name and, behind the first blank, a key. A name without one keeps the key that is stored for it.
std::vector<ChannelJoinEntry> ParseAutojoinText(const wxString& text, const std::vector<ChannelJoinEntry>& stored);
