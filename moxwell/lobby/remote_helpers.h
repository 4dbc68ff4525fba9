#pragma once

// What the handlers of several families of commands need.

#include "common/player_writing.h"
#include "moxwell/lobby/line.h"
#include "moxwell/lobby/records.h"

#include <set>

class TMyTabSheet;
class wxDialog;

// These three throw `Ambiguous` when the word names none.
ClientPtr ClientAt(const Line& line, int index);
BattlePtr BattleAt(const Line& line, int index);
TMyTabSheet& ChannelTabAt(const Line& line, int index);

/// Null when none is open. Neither a channel's tab nor the main log is one, whatever the user is called.
TMyTabSheet* FindPrivateTab(const wxString& name);

/// During the login, and for the first line after one with that command.
void ShowLoginStep(const wxString& previous_command, const wxString& caption);

inline PlayersWish WantedBattle;
/// From the battle room, where he is in another window than the channel.
inline PlayersWish WantedChannel;
/// Those that the program joins by itself at a login, and the server hasn't confirmed yet.
inline std::set<wxString> LoginChannels;

/// A short desktop alert that can't be clicked.
void Notify(const wxString& header, const wxString& message);

/// Does nothing while the dialog is on the screen.
void ShowModalOnce(wxDialog& dialog);
