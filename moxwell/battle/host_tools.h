#pragma once

// What the host's menus and the automatic teams have in common.

#include <wx/string.h>

#include <vector>

class TClient;

/// "SAYBATTLEEX"
void SayAction(const wxString& text);

// While "Block teams/ids" is ticked these also change the record, which is what the user is then held to.
void ForceTeamNo(TClient& client, int team);
void ForceAllyNo(TClient& client, int ally);

/// The lowest ids that no bot holds: a player with a bot's id would have no army. When they run out, players share.
std::vector<int> IdsForPlayers(int count);

void ForceTeamColor(const TClient& client, int color);
void Ring(const TClient& client);

// No control is bound to these two.
void BalanceTeamsButtonClick();
/// Tells the server nothing.
void SetBotLibItemClick(int bot_index, const wxString& ai);

/// Replaces each colour that is hard to tell from a later or a fixed one by the one that is furthest from all others.
std::vector<int> FixColors(std::vector<int> colors, const std::vector<int>& fixed = {});
