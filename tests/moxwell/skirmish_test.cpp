/*
 * Checks, without any window, how values are filled into the placeholders of a page, and how a
 * skirmish hands out ids to its bots and turns its members into the engine's start script.
 */
#include "moxwell/singleplayer/page_builder.h"
#include "moxwell/singleplayer/skirmish.h"

#include <gtest/gtest.h>

TEST(MenuValuesTest, FillPlaceholdersFieldByField)
{
    MenuValues values;
    values.Set("two", "a:b");
    values.Set("one", "a");
    values.SetField("spread", 2, "x");
    values.SetField("SPREAD", 4, "y");
    // Fields are joined by colons and counted from 0, so setting 2 and 4 leaves 0, 1 and 3 empty.
    EXPECT_EQ(values.All().at("spread"), "::x::y");

    // The default serves only unknown names: "one" has no field 1 and gives an empty text. An
    // error stops the filling, and its place is counted in the page as filled so far, 3 and not
    // 11.
    const struct
    {
        wxString page, filled, error;
    } cases[] = {
        {"<[p:two:1:d]|[P:one:1:d]|[P:none:1:d:e]|[P:none:0]>", "<b||d:e|>", ""},
        {"[P:one:0]ab[P:one] [P:one:0]", "aab[P:one] [P:one:0]",
         "(1) En error occured while parsing 'x.html' at char 3\nUsage : [p:paramName:index:default(Optional)]"},
        {"[P:one:z]", "[P:one:z]",
         "(2) En error occured while parsing 'x.html' at char 1\n"
         "Usage : [Lobby:LoadParam:paramName:index:default(Optional)]"},
    };
    for (auto [page, filled, error] : cases)
    {
        EXPECT_EQ(values.FillInto(page, "P", "x.html").value_or(""), error);
        EXPECT_EQ(page, filled);
    }
}

TEST(SkirmishTest, BotsTakeTheFreeIdsInTurn)
{
    Skirmish skirmish;
    for (int i = 0; i < 3; ++i)
        skirmish.AddBot("a");
    // The freed id 2 is not reused at once: the next bots get 4 to 15, and only the last one gets
    // 2.
    skirmish.RemoveBot(2);
    skirmish.AddBot("b");
    const TAIItem& bot = skirmish.Members.back();
    EXPECT_EQ(std::tie(bot.Id, bot.Team, bot.UniqueId, bot.Name), std::make_tuple(4, 3, 4, "T5"));

    while (skirmish.AddBot("c"))
        continue;
    EXPECT_EQ(skirmish.Members.size(), 16u);
    EXPECT_EQ(skirmish.Members.back().Id, 2);

    const TScript script = skirmish.GenerateScript({});
    std::set<wxString> colors;
    for (int team = 0; team < 16; ++team)
        colors.insert(script.ReadText(wxString::Format("GAME/TEAM%d/RGBColor", team)));
    EXPECT_EQ(colors.size(), 16u);

    // Two members may share an id, three may not.
    skirmish.Members[1].Id = skirmish.Members[2].Id;
    EXPECT_FALSE(skirmish.HasTooManySharedIds());
    skirmish.Members[3].Id = skirmish.Members[2].Id;
    EXPECT_TRUE(skirmish.HasTooManySharedIds());
}

TEST(SkirmishTest, ABotWithThePlayersIdPlaysBesideHim)
{
    Skirmish skirmish;
    skirmish.AddBot("LuaAI:Sleeper");
    skirmish.AddBot("tank.so");
    // The player shares id 1 with the first bot, so both become TEAM0 and TEAM1 is missing. Teams
    // are numbered by place in Members, hence TEAM2 for the second bot.
    skirmish.Members[0] = {.AI = "", .Id = 1, .Team = 5, .Side = 1, .StartX = 0.25, .StartZ = 1};
    skirmish.Restrictions = {{"Iron Dawn 1.2", {"owl"}}, {"Paper Fleet 0.3", {"junk"}}};
    SkirmishContent content;
    content.mod_name = "Iron Dawn 1.2";
    // Positions are fractions of the map at 8 units per square: 0.25 * 512 * 8 = 1024.
    content.map_size = {512, 1024};
    content.sides = {"Sun", "Moon"};
    content.has_start_metal = true;

    const TScript script = skirmish.GenerateScript(content);
    const std::pair<wxString, wxString> values[] = {
        {"PLAYER0/team", "0"},
        {"TEAM0/AIDLL", "LuaAI:Sleeper"},
        {"TEAM0/Side", "Moon"},
        {"TEAM0/StartPosX", "1024"},
        {"TEAM0/StartPosZ", "8192"},
        {"TEAM1/TeamLeader", ""},
        {"TEAM2/AIDLL", "AI/Bot-libs/tank.so"},
        {"ALLYTEAM0/NumAllies", ""},
        {"ALLYTEAM5/NumAllies", "0"},
        {"NumTeams", "2"},
        {"startpostype", "3"},
        {"NumRestrictions", "1"},
        {"RESTRICT/Unit0", "owl"},
        {"modoptions/startmetal", "1000"},
        {"modoptions/startenergy", ""},
    };
    for (const auto& [key, value] : values)
        EXPECT_EQ(script.ReadKeyValue("GAME/" + key), value) << key;

    skirmish.StartPosType = 1;
    EXPECT_FALSE(skirmish.GenerateScript(content).HasKey("GAME/TEAM0/StartPosX"));
}
