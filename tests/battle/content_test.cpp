/*
 * Tests what a room makes of the installed maps and games: which option values it accepts, when it
 * counts as synced with the host, and where players start. The fixture writes content into a
 * folder of its own and loads the library from it. Content that changes later takes effect in two
 * steps: the library is loaded again, then the room refreshes what it knows.
 */
#include "battle/installed_editions.h"
#include "battle/room.h"
#include "content/igarvik.h"
#include "support/content_folder.h"
#include "support/window_test.h"

namespace
{

class BattleContent : public WindowTest
{
protected:
    BattleContent()
    {
        content.AddSamples();
        // The second start lies outside the map on purpose, and the default of the option equals
        // its minimum.
        content.Write("maps/wide/item.lua",
                      "return { name = 'Wide.smf', size = {16, 16}, start = {{100, 200}, {-5, 9000}},\n"
                      "  options = { {key='tide', type='number', name='Tide', default=0.1, min=0.1, max=10} } }");
        garvik().LoadGarvikLib(content.GetLibrary());
    }

    ContentFolder content;
    Room room;
};

} // namespace

TEST_F(BattleContent, OptionsTakeOnlyWhatFitsThem)
{
    OptionsWrapper& options = room.GetOptionsWrapper();
    ASSERT_TRUE(options.LoadOptions(ScopeGame, "Iron Dawn 1.2"));
    ASSERT_TRUE(options.LoadOptions(ScopeMap, "Wide.smf"));

    struct Case
    {
        const char* key;
        OptionType type;
        const char* value;
        bool fits;
    };
    // The rows build on each other: a refused value must leave the one that an earlier row has
    // set. Limits count as inside, so 0, 10000 and 0.1 fit.
    const Case cases[] = {
        {"fog", OPTION_BOOL, "0", true},
        {"fog", OPTION_BOOL, "2", false},
        {"fog", OPTION_BOOL, "true", false},
        {"fog", OPTION_BOOL, "", false},
        {"startmetal", OPTION_NUMBER, "0", true},
        {"startmetal", OPTION_NUMBER, "10000", true},
        {"startmetal", OPTION_NUMBER, "10000.5", false},
        {"startmetal", OPTION_NUMBER, "-1", false},
        {"startmetal", OPTION_NUMBER, "12abc", false},
        {"startmetal", OPTION_NUMBER, "nan", false},
        {"tide", OPTION_NUMBER, "0.5", true},
        {"tide", OPTION_NUMBER, "0.1", true},
        {"gamemode", OPTION_LIST, "1", true},
        {"gamemode", OPTION_LIST, "Leader lost", false},
        {"motto", OPTION_STRING, "Forward", true},
        {"motto", OPTION_STRING, "1234567890123456789012345678901234567890123456789012345678901", false},
        {"resources", OPTION_SECTION, "1", false},
        {"unheard", OPTION_NONE, "1", false},
    };
    for (const Case& c : cases)
    {
        // Read before the attempt, as it is what a refused value must leave behind; after "fog" =
        // "2" that is still "0".
        const wxString before = options.GetSingleValueAnyScope(c.key);
        EXPECT_EQ(options.GetTypeOfKey(c.key), c.type) << c.key;
        EXPECT_EQ(options.SetOptionInAnySection(c.key, c.value), c.fits) << c.key << " = " << c.value;
        EXPECT_EQ(options.GetSingleValueAnyScope(c.key), c.fits ? wxString(c.value) : before)
            << c.key << " = " << c.value;
    }

    wxString keys;
    for (const auto& [key, name, value] : options.GetOptions(ScopeGame))
        keys += key + " ";
    // The section "resources" is not listed. The comparison fixes the order as well.
    EXPECT_EQ(keys, "fog motto maxunits startenergy startmetal gamemode ");

    garvik().FreeGarvikLib();
    EXPECT_FALSE(options.LoadOptions(ScopeGame, "Iron Dawn 1.2"));
    // A failed load empties the scope instead of keeping the options from before.
    EXPECT_TRUE(options.GetOptions(ScopeGame).empty());
}

TEST_F(BattleContent, IsSyncedOnlyWithTheHostsOwnMapAndGame)
{
    const wxString map = "Twin_Rivers.smf";
    const wxString mod = "Iron Dawn 1.2";
    const wxString map_hash = garvik().GetMap(map).hash;
    // A room whose host has named neither map nor game counts as synced.
    EXPECT_TRUE(room.IsSynced());

    room.SetHostMap(map, map_hash);
    // An empty hash fits any edition of that name, whereas a wrong one, as below, makes the map
    // count as missing.
    room.SetHostMod(mod, "");
    EXPECT_TRUE(room.MapExists() && room.ModExists());
    EXPECT_TRUE(room.IsSynced());
    EXPECT_EQ(room.LoadMap().info.author, "Marit Oss");

    room.SetHostMap(map, "12345");
    room.RefreshMapModExists();
    EXPECT_FALSE(room.MapExists()) << "it may be the map of a replay";
    EXPECT_FALSE(room.IsSynced());
    // Replaces the host's hash with that of the installed map, so the room is synced again.
    TakeInstalledEditions(room);
    EXPECT_EQ(room.GetHostMapHash(), map_hash);
    EXPECT_TRUE(room.IsSynced());

    room.SetHostMap("Elsewhere.smf", "");
    EXPECT_FALSE(room.IsSynced());
    EXPECT_FALSE(room.IsLocalMapLoaded());

    content.Write("maps/elsewhere/item.lua", "return { name = 'Elsewhere.smf', size = {2, 2}, start = {{9, 9}} }");
    garvik().LoadGarvikLib(content.GetLibrary());
    // Loading the library does not tell the room; this makes it look again.
    room.RefreshMapModExists();
    EXPECT_TRUE(room.IsSynced());

    std::filesystem::remove_all(content.GetPath().utf8_string() + "/maps/elsewhere");
    garvik().LoadGarvikLib(content.GetLibrary());
    room.RefreshMapModExists();
    EXPECT_FALSE(room.IsSynced());
}

TEST_F(BattleContent, GivesPlayersTheFreeStartPositionsInTurn)
{
    room.SetHostMap("Wide.smf", "");
    const auto expect_free = [this](int x, int y)
    {
        const UserPosition position = room.GetFreePosition();
        EXPECT_EQ(position.x, x);
        EXPECT_EQ(position.y, y);
    };
    expect_free(100, 200);

    User bob("Bob");
    room.OnUserAdded(bob);
    EXPECT_EQ(bob.GetBattleStatus().pos.x, 100);
    // The second start, {-5, 9000}, is moved to the edge of the map: size 16 means 16 * 512 =
    // 8192.
    expect_free(0, 8192);

    // Watching gives the place back, so the first start is free again.
    room.ForceSpectator(bob, true);
    expect_free(100, 200);

    room.ForceSpectator(bob, false);
    User cai("Cai");
    room.OnUserAdded(cai);
    // Bob and Cai hold both starts, so the middle of the map is offered: 8192 / 2 = 4096.
    expect_free(4096, 4096);
}

TEST_F(BattleContent, NoTwoTeamsStartFromTheSamePlaceWhileOneIsFree)
{
    content.Write("maps/small/item.lua",
                  "return { name = 'Small.smf', size = {2, 2}, start = {{1, 1}, {2, 2}, {3, 3}} }");
    content.Write("maps/large/item.lua",
                  "return { name = 'Large.smf', size = {9, 9}, start = {{7, 7}, {8, 8}, {9, 9}} }");
    garvik().LoadGarvikLib(content.GetLibrary());
    room.GetOptionsWrapper().SetSingleOption("startpostype", "3", ScopeEngine);
    room.SetHostMap("Large.smf", "");
    User bob("Bob");
    User cai("Cai");
    room.OnUserAdded(bob);
    const auto change = [this](User& user, auto UserBattleStatus::*field, int value)
    {
        UserBattleStatus status = user.GetBattleStatus();
        // Blanked, so the position found afterwards is one that the room has given and not one
        // carried along in the update.
        status.pos = {};
        status.*field = value;
        room.OnUserBattleStatusUpdated(user, status);
    };
    const auto expect_places = [&](int place_of_bob, int place_of_cai, const char* when)
    {
        EXPECT_EQ(bob.GetBattleStatus().pos.x, place_of_bob) << when;
        EXPECT_EQ(cai.GetBattleStatus().pos.x, place_of_cai) << when;
    };

    change(bob, &UserBattleStatus::spectator, true);
    room.OnUserAdded(cai);
    change(bob, &UserBattleStatus::spectator, false);
    // Bob had 7 and lost it by watching. Cai took it, so Bob gets the next one on his return.
    expect_places(8, 7, "the first one has watched meanwhile");

    room.OnUserRemoved(cai);
    User dan("Dan");
    room.OnUserAdded(dan);
    room.OnUserAdded(cai);
    // Dan took the 7 that Cai had left, and Bob still has 8, which leaves 9.
    expect_places(8, 9, "somebody came while the other one was away");

    // This place is none of the map's starts, so it can be told apart from one that was handed out
    // anew.
    room.SetStartPosition(bob.GetBattleStatus().team, {5, 5});
    change(bob, &UserBattleStatus::team, 12);
    expect_places(5, 9, "who changes only his number stays");
    change(cai, &UserBattleStatus::team, 12);
    expect_places(5, 5, "they share a team");
    change(bob, &UserBattleStatus::team, 3);
    // Cai stays at 5. Bob needs a place of his own, and with Dan at 7 the first free one is 8.
    expect_places(8, 5, "they don't any more");

    room.OnUserRemoved(cai);
    room.SetHostMap("Small.smf", "");
    room.OnUserAdded(cai);
    // Bob's 8 does not exist on this map, so he is moved too and not just the newcomer placed.
    expect_places(1, 2, "on a smaller map");
}
