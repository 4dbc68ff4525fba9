#pragma once

#include <wx/string.h>

class wxTextEntryBase;
class wxWindow;

/// Whether the player is writing, perhaps a password. Then nothing that comes by itself may take the focus from him,
/// or lead what he has begun to another page. An empty field counts, too, except in the main window, where one of them
/// has the focus most of the time. Takes that window or any page in it.
bool IsPlayerWriting(const wxWindow& main_window);

/// The same for what nobody has asked for, like a stranger's first message: also for some seconds after each key and
/// click. Who has just clicked into a line, or sent one, is about to write, and won't see that the page has changed.
bool IsPlayerAtWork(const wxWindow& main_window);

/// Something that the player has asked for, and that comes a moment later.
class PlayersWish
{
public:
    /// He asks for it now, perhaps with a half-written line beside it.
    void Make(const wxWindow& main_window);
    /// It comes. True, once for each wish, unless he has gone on writing since: then it may take the focus.
    bool Fulfil(const wxWindow& main_window);

private:
    bool m_is_made = false;
    const wxTextEntryBase* m_field = nullptr; ///< only compared: it may be gone
    wxString m_text;
};
