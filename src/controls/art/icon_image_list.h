#pragma once

#include <wx/imaglist.h>
#include <wx/string.h>

#include <map>
#include <utility>

class IBattle;
class wxColour;
struct UserBattleStatus;
struct UserStatus;

/// All small icons of the program in one list of 16 x 16 pictures. Rows and users keep the index of an icon.
class IconImageList : public wxImageList
{
public:
    IconImageList();

    int GetUserStateIcon(const UserStatus& status, bool in_battle) const;
    int GetRankIcon(int rank, bool show_lowest = true) const;
    int GetHostIcon(bool spectator) const;
    int GetBattleStatusIcon(const IBattle& battle) const;
    wxString GetBattleStatusText(const IBattle& battle) const;
    int GetReadyIcon(bool spectator, bool ready, int sync, bool bot);
    int GetFlagIcon(const wxString& country) const;

    /// Each team number has one swatch, which every row of that team shows.
    void SetColourIcon(int team, const wxColour& colour);
    int GetColourIcon(const UserBattleStatus& status) const;

    /// -1 when this side of the game has no picture (yet).
    int GetSideIcon(const wxString& mod_name, int side);

    int ICON_MODERATOR;
    int ICON_MODERATOR_AWAY;
    int ICON_MODERATOR_BATTLE;
    int ICON_MODERATOR_INGAME;
    int ICON_BOT;
    int ICON_BOT_BATTLE;
    int ICON_BOT_INGAME;
    int ICON_AWAY;
    int ICON_BATTLE;
    int ICON_INGAME;
    int ICON_NOSTATE;

    int ICON_SORT_UP;
    int ICON_SORT_DOWN;

    int ICON_RANK_NONE;
    int ICON_RANK_UNKNOWN;
    int ICON_RANK0;
    int ICON_RANK1;
    int ICON_RANK2;
    int ICON_RANK3;
    int ICON_RANK4;
    int ICON_RANK5;
    int ICON_RANK6;

    int ICON_OPEN_GAME;
    int ICON_OPEN_PW_GAME;
    int ICON_OPEN_FULL_PW_GAME;
    int ICON_OPEN_FULL_GAME;
    int ICON_CLOSED_GAME;
    int ICON_CLOSED_PW_GAME;
    int ICON_CLOSED_FULL_PW_GAME;
    int ICON_CLOSED_FULL_GAME;
    int ICON_STARTED_GAME;
    int ICON_STARTED_GAME_LOCKED;

    int ICON_READY;
    int ICON_NREADY;
    int ICON_SPECTATOR;
    int ICON_HOST;
    int ICON_HOST_SPECTATOR;

    int ICON_NEXISTS;
    int ICON_EXISTS;

    int ICON_SIDE_0;
    int ICON_SIDE_1;
    int ICON_CHANNEL_OPTIONS;

    int ICON_UNK_FLAG;
    int ICON_FLAGS_BASE;
    int ICON_EMPTY;

private:
    std::map<wxString, int> m_side_icons;
    std::map<int, int> m_team_colour_icons;
    std::map<int, int> m_unsynced_icons;
};

/// The one icon list; built on its first use, which needs a display.
IconImageList& icons();
