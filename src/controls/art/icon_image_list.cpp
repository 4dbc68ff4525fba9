/*
 * Keeps the small icons of the lists in one shared image list and answers questions about users,
 * battles, teams, sides and countries with an index into it. The constructor loads the fixed
 * icons, and some look-ups compute an index from a base, so the order in which it adds them
 * matters. Icons that depend on run-time data are added on first use or when a colour is set, and
 * maps remember their indexes. Images are replaced but never removed here, so an index once handed
 * out stays valid.
 */
#include "controls/art/icon_image_list.h"

#include "base/checks.h"
#include "base/convert.h"
#include "base/global_object_holder.h"
#include "battle/ibattle.h"
#include "common/resource_pictures.h"
#include "content/igarvik.h"
#include "controls/art/country_table.h"
#include "controls/art/image_utils.h"
#include "controls/color_button.h"
#include "lobby/user_status.h"

#include <string>

namespace
{

// Says which member receives the index of which picture. The constructor walks the table and
// writes through the member pointer, so a new fixed icon needs only a member and a row. With an
// overlay, the two pictures are blended into one image.
struct BuiltInIcon
{
    int IconImageList::*index;
    const char* picture;
    const char* overlay = nullptr;
};

// Before the team colours and the flags, in this order: 0 has to be an icon that nothing looks up by its number.
const BuiltInIcon built_in_icons[] = {
    {&IconImageList::ICON_MODERATOR, "moderator"},
    {&IconImageList::ICON_MODERATOR_AWAY, "moderator_away"},
    {&IconImageList::ICON_MODERATOR_BATTLE, "moderator_battle"},
    {&IconImageList::ICON_MODERATOR_INGAME, "moderator_ingame"},
    {&IconImageList::ICON_BOT, "bot"},
    {&IconImageList::ICON_BOT_BATTLE, "bot_battle"},
    {&IconImageList::ICON_BOT_INGAME, "bot_ingame"},
    {&IconImageList::ICON_AWAY, "away"},
    {&IconImageList::ICON_BATTLE, "battle"},
    {&IconImageList::ICON_INGAME, "ingame"},
    {&IconImageList::ICON_SORT_UP, "sort_up"},
    {&IconImageList::ICON_SORT_DOWN, "sort_down"},
    {&IconImageList::ICON_RANK_UNKNOWN, "rank_unknown"},
    {&IconImageList::ICON_RANK0, "rank0"},
    {&IconImageList::ICON_RANK1, "rank1"},
    {&IconImageList::ICON_RANK2, "rank2"},
    {&IconImageList::ICON_RANK3, "rank3"},
    {&IconImageList::ICON_RANK4, "rank4"},
    {&IconImageList::ICON_RANK5, "rank5"},
    {&IconImageList::ICON_RANK6, "rank6"},
    {&IconImageList::ICON_OPEN_GAME, "open_game"},
    {&IconImageList::ICON_OPEN_PW_GAME, "open_pw_game"},
    {&IconImageList::ICON_OPEN_FULL_PW_GAME, "open_full_pw_game"},
    {&IconImageList::ICON_OPEN_FULL_GAME, "open_full_game"},
    {&IconImageList::ICON_CLOSED_GAME, "closed_game"},
    {&IconImageList::ICON_CLOSED_PW_GAME, "closed_pw_game"},
    {&IconImageList::ICON_CLOSED_FULL_PW_GAME, "closed_full_pw_game"},
    {&IconImageList::ICON_CLOSED_FULL_GAME, "closed_full_game"},
    {&IconImageList::ICON_STARTED_GAME, "ingame"},
    {&IconImageList::ICON_STARTED_GAME_LOCKED, "closed_game", "ingame"},
    {&IconImageList::ICON_NEXISTS, "missing"},
    {&IconImageList::ICON_EXISTS, "present"},
    {&IconImageList::ICON_SPECTATOR, "spectator"},
    {&IconImageList::ICON_HOST, "host"},
    {&IconImageList::ICON_HOST_SPECTATOR, "host_spectator"},
    {&IconImageList::ICON_SIDE_0, "side_0"},
    {&IconImageList::ICON_SIDE_1, "side_1"},
    {&IconImageList::ICON_CHANNEL_OPTIONS, "channel_options"},
};

const int icon_size = 16;

wxBitmap LoadIcon(const char* name)
{
    return ResourceBitmap(std::string("icons/") + name + ".png");
}

// A new wxImage has no alpha channel, so InitAlpha has to create it before GetAlpha gives a buffer
// to fill. It holds one byte per pixel, 16 * 16 = 256.
wxBitmap MakeEmptyIcon()
{
    wxImage image(icon_size, icon_size);
    image.InitAlpha();
    std::fill_n(image.GetAlpha(), icon_size * icon_size, wxIMAGE_ALPHA_TRANSPARENT);
    return wxBitmap(image);
}

} // namespace

// The last argument only reserves room; the list starts empty and the first Add returns 0.
IconImageList::IconImageList() : wxImageList(icon_size, icon_size, true, 1)
{
    for (const BuiltInIcon& icon : built_in_icons)
    {
        const wxBitmap picture = LoadIcon(icon.picture);
        this->*icon.index = Add(icon.overlay ? BlendBitmaps(picture, LoadIcon(icon.overlay)) : picture);
    }
    // These two share the images of the open and the closed game and add none of their own.
    ICON_READY = ICON_OPEN_GAME;
    ICON_NREADY = ICON_CLOSED_GAME;

    SetColourIcon(0, wxColour(255, 0, 0));
    SetColourIcon(1, wxColour(0, 255, 0));
    SetColourIcon(2, wxColour(0, 0, 255));

    // Flag -1, a country without one, has to stand directly before the flags.
    ICON_UNK_FLAG = Add(LoadIcon("unknown_flag"));
    ICON_FLAGS_BASE = CountryTable::AddFlagImages(*this);
    // One transparent image serves all three, so they can't be told apart by index.
    ICON_EMPTY = ICON_NOSTATE = ICON_RANK_NONE = Add(MakeEmptyIcon());
}

// The first match wins: in game, then away, then in battle. A moderator who is both away and in a
// battle gets the away icon. For a bot, being away isn't looked at.
int IconImageList::GetUserStateIcon(const UserStatus& status, bool in_battle) const
{
    if (status.bot)
        return status.in_game ? ICON_BOT_INGAME : in_battle ? ICON_BOT_BATTLE : ICON_BOT;
    if (status.moderator)
        return status.in_game ? ICON_MODERATOR_INGAME
               : status.away  ? ICON_MODERATOR_AWAY
               : in_battle    ? ICON_MODERATOR_BATTLE
                              : ICON_MODERATOR;
    return status.in_game ? ICON_INGAME : status.away ? ICON_AWAY : in_battle ? ICON_BATTLE : ICON_NOSTATE;
}

int IconImageList::GetRankIcon(int rank, bool show_lowest) const
{
    if (rank == 0 && !show_lowest)
        return ICON_RANK_NONE;
    // Needs the icons of ranks 0 to 6 to be consecutive rows in the table: rank 3 is ICON_RANK0 +
    // 3. A rank outside that range, such as -1 or 7, gets the unknown icon.
    return rank >= 0 && rank <= 6 ? ICON_RANK0 + rank : ICON_RANK_UNKNOWN;
}

int IconImageList::GetHostIcon(bool spectator) const
{
    return spectator ? ICON_HOST_SPECTATOR : ICON_HOST;
}

int IconImageList::GetBattleStatusIcon(const IBattle& battle) const
{
    if (battle.GetInGame())
        return battle.IsLocked() ? ICON_STARTED_GAME_LOCKED : ICON_STARTED_GAME;

    // Indexed by locked, full and passworded, with false as 0 and true as 1. An open, full battle
    // with a password is [0][1][1], ICON_OPEN_FULL_PW_GAME.
    const int waiting[2][2][2] = {
        {{ICON_OPEN_GAME, ICON_OPEN_PW_GAME}, {ICON_OPEN_FULL_GAME, ICON_OPEN_FULL_PW_GAME}},
        {{ICON_CLOSED_GAME, ICON_CLOSED_PW_GAME}, {ICON_CLOSED_FULL_GAME, ICON_CLOSED_FULL_PW_GAME}},
    };
    return waiting[battle.IsLocked()][battle.IsFull()][battle.IsPassworded()];
}

wxString IconImageList::GetBattleStatusText(const IBattle& battle) const
{
    if (battle.GetInGame())
        return "Game has already started";
    if (battle.IsLocked())
        return battle.IsPassworded() ? "Game is closed (and passworded)" : "Game is closed";
    return battle.IsPassworded() ? "You need a password to join" : "Game is open for players";
}

// A bot outranks a spectator, who outranks the ready state. Any sync but 1 blends a mark over that
// icon; the result is added once per base icon and reused, which is why the method can't be const.
int IconImageList::GetReadyIcon(bool spectator, bool ready, int sync, bool bot)
{
    const int icon = bot ? ICON_BOT : spectator ? ICON_SPECTATOR : ready ? ICON_READY : ICON_NREADY;
    if (sync == 1)
        return icon;
    const auto [entry, is_new] = m_unsynced_icons.try_emplace(icon);
    if (is_new)
        entry->second = Add(BlendBitmaps(GetBitmap(icon), LoadIcon("unsynced")));
    return entry->second;
}

int IconImageList::GetFlagIcon(const wxString& country) const
{
    // The index -1 of an unknown country lands on ICON_UNK_FLAG, one before the base.
    return ICON_FLAGS_BASE + CountryTable::GetFlagIndex(country);
}

void IconImageList::SetColourIcon(int team, const wxColour& colour)
{
    const wxBitmap swatch = ColorButton::MakeSwatch(colour);
    const auto [entry, is_new] = m_team_colour_icons.try_emplace(team);
    if (is_new)
        entry->second = Add(swatch);
    else
        Replace(entry->second, swatch);
}

int IconImageList::GetColourIcon(const UserBattleStatus& status) const
{
    const auto icon = m_team_colour_icons.find(status.team);
    return icon == m_team_colour_icons.end() ? -1 : icon->second;
}

// Pictures are loaded once and remembered by game and side name. Without a name the number stands
// in, as in "Game_1", so an entry made then isn't found once the side has a name.
int IconImageList::GetSideIcon(const wxString& mod_name, int side)
{
    const wxArrayString sides = garvik().GetSides(mod_name);
    const wxString side_name = side >= 0 && side < static_cast<int>(sides.size()) ? sides[side] : wxString();
    // The sides of a game that isn't installed have no names.
    const wxString key = mod_name + "_" + (side_name.empty() ? IntToWxString(side) : side_name);
    if (const auto icon = m_side_icons.find(key); icon != m_side_icons.end())
        return icon->second;

    try
    {
        wxImage picture = garvik().GetSidePicture(mod_name, side_name);
        ASSERT_EXCEPTION(picture.IsOk(), "no side picture");
        // The images of the list all have to be of its size.
        picture.Rescale(icon_size, icon_size, wxIMAGE_QUALITY_HIGH);
        return m_side_icons[key] = Add(wxBitmap(picture));
    }
    catch (const std::exception&)
    {
        // Only sides 0 and 1 have a built-in substitute, which is remembered. Other sides get -1
        // and remember nothing, so the next call tries the picture again.
        if (side != 0 && side != 1)
            return -1;
        return m_side_icons[key] = side == 0 ? ICON_SIDE_0 : ICON_SIDE_1;
    }
}

IconImageList& icons()
{
    // The holder is initialised at compile time, so its own set-up doesn't depend on the order in
    // which other globals start.
    static constinit GlobalObjectHolder<IconImageList> holder;
    return holder;
}
