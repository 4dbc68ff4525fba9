#include "controls/art/icon_image_list.h"

#include "battle/offline_battle.h"
#include "content/igarvik.h"
#include "content/orvel_garvik_lib.h"
#include "controls/art/country_table.h"
#include "lobby/user_status.h"

#include "support/content_folder.h"
#include "support/window_test.h"

namespace
{
class Icons : public WindowTest
{
};
} // namespace

TEST_F(Icons, States)
{
    const std::tuple<UserStatus, bool, int> users[] = {
        {{.in_game = true, .away = true}, true, icons().ICON_INGAME},
        {{.away = true}, true, icons().ICON_AWAY},
        {{}, true, icons().ICON_BATTLE},
        {{}, false, icons().ICON_EMPTY},
        {{.away = true, .bot = true}, false, icons().ICON_BOT},
        {{.in_game = true, .moderator = true}, false, icons().ICON_MODERATOR_INGAME},
    };
    for (const auto& [status, in_battle, icon] : users)
        EXPECT_EQ(icons().GetUserStateIcon(status, in_battle), icon);

    EXPECT_EQ(icons().GetRankIcon(0, true), icons().ICON_RANK0);
    EXPECT_EQ(icons().GetRankIcon(0, false), icons().ICON_EMPTY);
    EXPECT_EQ(icons().GetRankIcon(6, false), icons().ICON_RANK6);
    EXPECT_EQ(icons().GetRankIcon(7, true), icons().ICON_RANK_UNKNOWN);
}

TEST_F(Icons, Battles)
{
    struct Case
    {
        bool started, locked, full, password;
        int icon;
        const char* text;
    };
    const Case cases[] = {
        {true, false, false, false, icons().ICON_STARTED_GAME, "Game has already started"},
        {true, true, true, true, icons().ICON_STARTED_GAME_LOCKED, "Game has already started"},
        {false, false, true, false, icons().ICON_OPEN_FULL_GAME, "Game is open for players"},
        {false, false, false, true, icons().ICON_OPEN_PW_GAME, "You need a password to join"},
        {false, true, false, false, icons().ICON_CLOSED_GAME, "Game is closed"},
        {false, true, true, true, icons().ICON_CLOSED_FULL_PW_GAME, "Game is closed (and passworded)"},
    };
    for (const Case& state : cases)
    {
        OfflineBattle battle;
        battle.SetInGame(state.started);
        battle.SetIsLocked(state.locked);
        battle.SetIsPassworded(state.password);
        battle.SetMaxPlayers(state.full ? 0 : 8);
        EXPECT_EQ(icons().GetBattleStatusIcon(battle), state.icon) << state.text;
        EXPECT_EQ(icons().GetBattleStatusText(battle), state.text);
    }
}

TEST_F(Icons, ThoseMadeOnDemandAreMadeOnce)
{
    const int before = icons().GetImageCount();
    const int unsynced_bot = icons().GetReadyIcon(true, true, 2, true);
    EXPECT_EQ(icons().GetReadyIcon(false, false, 0, true), unsynced_bot);
    EXPECT_EQ(icons().GetReadyIcon(false, true, 1, false), icons().ICON_READY);
    EXPECT_EQ(icons().GetImageCount(), before + 1);

    UserBattleStatus status;
    status.team = 5;
    EXPECT_EQ(icons().GetColourIcon(status), -1);
    icons().SetColourIcon(5, *wxYELLOW);
    const int swatch = icons().GetColourIcon(status);
    icons().SetColourIcon(5, *wxCYAN);
    EXPECT_EQ(icons().GetColourIcon(status), swatch);
    EXPECT_EQ(icons().GetImageCount(), before + 2);
    EXPECT_EQ(icons().GetBitmap(swatch).ConvertToImage().GetBlue(8, 8), 255);
}

TEST_F(Icons, Sides)
{
    const ContentFolder folder;
    folder.AddSamples();
    ASSERT_TRUE(garvik().LoadGarvikLib(folder.GetLibrary()));
    const wxString game = garvik().GetModList()[0];

    const int first = icons().GetSideIcon(game, 0);
    EXPECT_GT(first, icons().ICON_EMPTY);
    EXPECT_EQ(icons().GetSideIcon(game, 0), first);
    EXPECT_NE(icons().GetSideIcon(game, 1), first);

    // Without a picture the first two sides show a digit.
    const int digits[] = {icons().ICON_SIDE_0, icons().ICON_SIDE_1, -1};
    for (const int side : {0, 1, 2, 0, 1, 2})
        EXPECT_EQ(icons().GetSideIcon("Unknown Game", side), digits[side]);
    garviklib().Unload();
}

TEST_F(Icons, Countries)
{
    EXPECT_EQ(CountryTable::GetFlagIndex("AX"), 14);
    EXPECT_EQ(CountryTable::GetFlagIndex("FAM"), 67);
    EXPECT_EQ(icons().GetFlagIcon("ZW"), icons().ICON_FLAGS_BASE + 241);
    for (const char* unknown : {"", "AQ", "de", "ZZ"})
        EXPECT_EQ(icons().GetFlagIcon(unknown), icons().ICON_UNK_FLAG) << unknown;

    const std::pair<const char*, const char*> names[] = {
        {"DE", "Germany"},
        {"AQ", "Antarctica"},
        {"de", "de (Full country name not found)"},
        {"AX", "AX (Full country name not found)"},
        {"", " (Full country name not found)"},
    };
    for (const auto& [code, name] : names)
        EXPECT_EQ(CountryTable::GetCountryName(code), name);
}
