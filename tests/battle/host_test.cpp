/*
 * Plays a battle from both ends of the protocol: the client under test hosts or joins as ann,
 * while Bob is a bare connection that sends and hears raw lines. Commands, chat and changes go in
 * at one end, and the tests look at the lines that come out at the other and at the state of the
 * Battle. Answers travel through the server, so a test has to wait with WaitUntil, Hears or
 * CatchUp before it reads what depends on them. Several tests turn on whether a line merely echoes
 * the founder's own change.
 */
#include "battle/battle_test.h"

TEST_F(BattleTest, KeepsOutWhoTheHostBans)
{
    Battle& battle = Host();
    Player bob(server->Port(), "Bob");
    bob.Send("JOINBATTLE 1 ");
    // Bob must be inside before the ban, so that the first FORCEQUITBATTLE answers the ban and the
    // second his new attempt to join.
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("Bob"); }));

    EXPECT_TRUE(battle.ExecuteHostCommand("/BAN Bob"));
    EXPECT_TRUE(bob.Hears("FORCEQUITBATTLE"));
    bob.Send("JOINBATTLE 1 ");
    EXPECT_TRUE(bob.Hears("FORCEQUITBATTLE"));

    EXPECT_TRUE(battle.ExecuteHostCommand("/unban Bob"));
    bob.Send("JOINBATTLE 1 ");
    bob.Send("SAYBATTLE here I am");
    EXPECT_TRUE(bob.Hears("SAIDBATTLE Bob here I am"));
    EXPECT_TRUE(WaitUntil([&] { return battle.UserExists("Bob"); }));

    // Just one blank separates the command from its text. The second one belongs to the text and
    // comes out again behind the name.
    EXPECT_TRUE(battle.ExecuteHostCommand("/me  waves"));
    EXPECT_TRUE(bob.Hears("SAIDBATTLEEX ann  waves"));
    // False means that the command was not carried out: here an argument is missing, then the word
    // is unknown, and at last ann is no longer the founder.
    EXPECT_FALSE(battle.ExecuteHostCommand("/replacehostip"));
    EXPECT_FALSE(battle.ExecuteHostCommand("/dance"));
    battle.SetFounder("Bob");
    EXPECT_FALSE(battle.ExecuteHostCommand("/ban Bob"));
}

TEST_F(BattleTest, LetsPlayersBelowItsRankWatchOnly)
{
    Battle& battle = Host();
    battle.SetRankNeeded(3);
    Player bob(server->Port(), "Bob");
    bob.Send("JOINBATTLE 1 ");
    // The rank limit doesn't keep Bob out: he stays a member, but is made a spectator, and the
    // room is told.
    EXPECT_TRUE(bob.Hears("SAIDBATTLEEX ann Rank limit autospec: Bob"));
    EXPECT_TRUE(WaitUntil([&] { return battle.GetUser("Bob").GetBattleStatus().spectator; }));

    battle.AddBot("Robot", BotStatus("Dozer", "1.0", "ann"));
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("Robot"); }));
    // New statuses for ann's bot and for ann herself give the rank limit a chance to strike them
    // too, which it must not do.
    battle.ForceSide(battle.GetUser("Robot"), 1);
    battle.SetImReady(true);
    EXPECT_TRUE(bob.Hears("CLIENTBATTLESTATUS ann"));
    EXPECT_FALSE(battle.GetUser("Robot").GetBattleStatus().spectator);
    EXPECT_FALSE(battle.GetMe().GetBattleStatus().spectator);
}

TEST_F(BattleTest, IsRunByItsPlayersInAutohostMode)
{
    Battle& battle = Host();
    // Gives !listprofiles something to list and !loadprofile something to find; "evenin" is enough
    // to find "Evening".
    battle.SavePreset("Evening");
    Player bob(server->Port(), "Bob");
    bob.Send("JOINBATTLE 1 ");
    bob.Send("MYBATTLESTATUS 1024 0"); // plays, but is not ready
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("Bob"); }));

    const std::pair<const char*, const char*> cases[] = {
        {"!help", "The following commands are available:"},
        {"!lock", "has locked the battle."},
        {"!unlock", "has unlocked the battle."},
        {"!balance2", "is auto-balancing alliances ..."},
        {"!cfixids", "is making control teams unique..."},
        {"!fixcolors", "is fixing colors."},
        {"!ring", "is ringing players not ready ..."},
        {"!listprofiles", "The following presets are available:"},
        {"!loadprofile evenin", "has loaded profile: Evening"},
        {"!start", "Some players are not ready yet."},
        {"!spectunsynced", "is forcing unsynced players to be spectators."},
    };
    for (const auto& [command, reply] : cases)
    {
        // A new one each time: the battle's own takes a command every five seconds.
        AutoHost auto_host(battle);
        auto_host.SetEnabled(true);
        auto_host.HandleBattleChat("Bob", command);
        EXPECT_TRUE(bob.Hears(std::string("SAIDBATTLEEX ann ") + reply)) << command;
    }

    battle.GetAutoHost().SetEnabled(true);
    // The !unlock comes within five seconds of the command that locked the battle and is dropped.
    // Had it been obeyed, there would be nothing to unlock automatically when Bob leaves.
    for (const char* line : {"!LOCK", "!locks", "!lock", "!unlock"})
        bob.Send(std::string("SAYBATTLE ") + line);
    EXPECT_TRUE(bob.Hears("SAIDBATTLEEX ann has locked the battle."));
    EXPECT_TRUE(battle.IsLocked());

    bob.Send("LEAVEBATTLE");
    // Bob is gone and can't hear this any more, so the line is caught at the server.
    EXPECT_TRUE(server->WaitForLine("SAYBATTLEEX has auto-unlocked the battle."));
    EXPECT_FALSE(battle.IsLocked());
}

TEST_F(BattleTest, TakesPresetsWithTheirMap)
{
    Battle& battle = Host();
    OptionsWrapper& options = battle.GetOptionsWrapper();
    options.SetSingleOption("flood", "1", ScopeMap);
    options.SetSingleOption("startmetal", "500", ScopeGame);
    options.SetSingleOption("startpostype", "2", ScopeEngine);
    // The numbers are the ally team, then left, top, right and bottom: the first rectangle ends at
    // 60, the second begins at 140.
    battle.AddStartRect(0, 0, 0, 60, 200);
    battle.AddStartRect(1, 140, 0, 200, 200);
    battle.SetRestriction("sunfac", 2);
    battle.SavePreset("Evening");

    // From here on the map, its options, the rectangles and the restrictions are replaced, so that
    // any of them that LoadPreset left alone would show below.
    const GarvikMap other_map = garvik().GetMapEx("Salt_Flats.smf");
    battle.SetHostMap(other_map.name, other_map.hash);
    battle.SendHostInfo(HI_Map);
    options.LoadMapOptions(other_map.name);
    options.SetSingleOption("startmetal", "1000", ScopeGame);
    battle.ClearStartRects();
    battle.AddStartRect(0, 0, 0, 200, 20);
    battle.ClearRestrictions();
    battle.SetRestriction("moonowl", 0);

    EXPECT_FALSE(battle.LoadPreset("Morning"));
    EXPECT_TRUE(battle.LoadPreset("EVENING"));
    // Once the server has repeated everything, it has to be the same.
    server->CatchUp();
    // The client may answer an echo with lines of its own, as it does when a map comes back, and
    // these need a round too.
    server->CatchUp();
    EXPECT_EQ(battle.GetHostMapName(), "Twin_Rivers.smf");
    EXPECT_TRUE(battle.IsSynced());
    // A change of map brings in the defaults of its options, so the preset's value has to be set
    // after its map.
    EXPECT_EQ(options.GetSingleValue("flood", ScopeMap), "1");
    EXPECT_EQ(options.GetSingleValue("startmetal", ScopeGame), "500");
    EXPECT_EQ(battle.GetStartRect(0).right, 60);
    EXPECT_EQ(battle.GetStartRect(1).left, 140);
    EXPECT_EQ(battle.GetNumRects(), 2u);
    // Comparing the whole map also shows that the restriction on moonowl is gone, not just that
    // sunfac is back.
    EXPECT_EQ(battle.GetRestrictions(), (std::map<wxString, int>{{"sunfac", 2}}));
    EXPECT_EQ(battle.GetPresetName(), "Evening");

    battle.DeletePreset("evening");
    EXPECT_EQ(battle.GetPresetName(), "");
    EXPECT_FALSE(battle.LoadPreset("Evening"));
}

TEST_F(BattleTest, KeepsWhatItsFounderHasChangedAgain)
{
    Battle& battle = Host();
    OptionsWrapper& options = battle.GetOptionsWrapper();
    battle.SetRestriction("sunfac", 2);
    battle.SendHostInfo(HI_Restrictions);
    battle.SetLocalMap(garvik().GetMapEx("Salt_Flats.smf"));
    battle.SendHostInfo(HI_Map);

    // The server has repeated nothing yet.
    battle.ClearRestrictions();
    // Two changes of the same thing are now under way. If the echo of the first were taken over,
    // sunfac would be limited again and Salt_Flats would be back.
    battle.SendHostInfo(HI_Restrictions);
    battle.SetLocalMap(garvik().GetMapEx("Twin_Rivers.smf"));
    battle.SendHostInfo(HI_Map);
    // Set after the last change of map, because an echoed map that was taken over would reset it
    // to its default.
    options.SetSingleOption("flood", "1", ScopeMap);
    battle.SendHostInfo(OptionTag(ScopeMap, "flood"));

    server->CatchUp();
    server->CatchUp();
    EXPECT_TRUE(battle.GetRestrictions().empty());
    EXPECT_EQ(battle.GetHostMapName(), "Twin_Rivers.smf");
    EXPECT_EQ(options.GetSingleValue("flood", ScopeMap), "1");
}

TEST_F(BattleTest, TheOthersPlayWithItsFoundersOptionsWhenHeHasOnlyPassedAnotherMap)
{
    Battle& battle = Host();
    battle.GetOptionsWrapper().SetSingleOption("flood", "1", ScopeMap);
    battle.SendHostInfo(OptionTag(ScopeMap, "flood"));

    // Each new map begins with its defaults.
    const std::vector<std::string> lines = server->SentBy(
        [&]
        {
            for (const char* map : {"Salt_Flats.smf", "Twin_Rivers.smf"})
            {
                battle.SetLocalMap(garvik().GetMapEx(map));
                battle.SendHostInfo(HI_Map);
            }
            server->CatchUp(); // the server has repeated both by then
        });
    // Whoever follows the two changes of map ends with the default of flood, while the founder
    // still has 1. He therefore has to send his value once more, after the maps.
    EXPECT_EQ(lines.back(), "SETSCRIPTTAGS game/mapoptions/flood=1");
    EXPECT_EQ(battle.GetOptionsWrapper().GetSingleValue("flood", ScopeMap), "1");
}

TEST_F(BattleTest, ItsFounderTakesOverWhatIsNoEcho)
{
    Battle& battle = Host();
    battle.SetRestriction("sunfac", 2);
    battle.SendHostInfo(HI_Restrictions | HI_Locked);
    // The founder's own changes must have come back first, so that none of the lines below can
    // pass for an echo of them.
    server->CatchUp();

    const std::string hash = garvik().GetMap("Salt_Flats.smf").hash.utf8_string();
    server->Send("SETSCRIPTTAGS game/modoptions/startmetal=5000");
    // The last of the three numbers locks the battle, although the founder himself had just sent
    // it as unlocked.
    server->Send("UPDATEBATTLEINFO 1 0 1 " + hash + " Salt_Flats.smf");
    server->Send("ADDSTARTRECT 3 0 0 20 20");
    server->Send("ENABLEALLUNITS");
    server->CatchUp();
    EXPECT_EQ(battle.GetOptionsWrapper().GetSingleValue("startmetal", ScopeGame), "5000");
    EXPECT_EQ(battle.LoadMap().name, "Salt_Flats.smf");
    EXPECT_TRUE(battle.IsLocked());
    EXPECT_TRUE(battle.GetStartRect(3).IsOk());
    EXPECT_TRUE(battle.GetRestrictions().empty());
}

TEST_F(BattleTest, ShowsItsMembersWhatTheHostChanges)
{
    content.Write("maps/coast/item.lua", "return { name = 'Coast.smf', size = {2, 2},\n"
                                         "  options = { {key='TideSpeed', type='number', default=1, min=1, max=9} } }");
    // The client must know the map before it joins, since the option's proper spelling, TideSpeed,
    // comes from there.
    ui().ReloadGarvik();
    Player bob(server->Port(), "Bob");
    bob.Send("OPENBATTLE 0 0 * 8452 4 1 0 1 Coast.smf\tcome in\tPaper Fleet 0.3");
    bob.Send("ADDSTARTRECT 1 0 0 60 200");
    ASSERT_TRUE(WaitUntil([] { return ui().GetServer().BattleExists(1); }));
    ui().GetServer().GetBattle(1).Join("");
    Battle& battle = Room();
    EXPECT_TRUE(WaitUntil([&] { return battle.GetStartRect(1).IsOk(); }));

    // The letters of keys become small on their way.
    bob.Send("DISABLEUNITS Tank");
    // The tag arrives as "tank" and has to find the "Tank" that DISABLEUNITS named, giving one
    // entry with the limit 3 and not a second key.
    bob.Send("SETSCRIPTTAGS game/restrict/Tank=3\tgame/mapoptions/TideSpeed=5");
    bob.Send("REMOVESTARTRECT 1");
    // The removal was sent last, so once it shows, the restriction and the option before it have
    // been handled as well.
    EXPECT_TRUE(WaitUntil([&] { return battle.GetNumRects() == 0; }));
    EXPECT_EQ(battle.GetRestrictions(), (std::map<wxString, int>{{"Tank", 3}}));
    EXPECT_EQ(battle.GetOptionsWrapper().GetSingleValue("TideSpeed", ScopeMap), "5");
}

TEST_F(BattleTest, ForgetsBotsWhenThePlayerLeaves)
{
    Player bob(server->Port(), "Bob");
    bob.Send("OPENBATTLE 0 0 * 8452 4 1 0 1 Salt_Flats.smf\tcome in\tPaper Fleet 0.3");
    ASSERT_TRUE(WaitUntil([] { return ui().GetServer().BattleExists(1); }));
    Battle& battle = ui().GetServer().GetBattle(1);
    battle.Join("");
    bob.Send("ADDBOT robot 1024 0 Dozer|1.0");
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("robot") && battle.UserExists("ann"); }));

    battle.Leave();
    ASSERT_TRUE(WaitUntil([&] { return !battle.UserExists("ann"); }));
    EXPECT_EQ(battle.GetNumUsers(), 1u);
    // Ann is outside and isn't told of this. A bot kept from her first stay would therefore still
    // be there when she joins again.
    bob.Send("REMOVEBOT robot");
    battle.Join("");
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("ann"); }));
    EXPECT_FALSE(battle.UserExists("robot"));
}
