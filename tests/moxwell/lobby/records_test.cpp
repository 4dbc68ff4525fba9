/*
 * Checks the lobby's records without a window or a server: the bits packed into a battle status,
 * what a battle derives from its clients and bots, what groups add to their members, and how a
 * received line is split into words.
 */
#include "moxwell/lobby/line.h"
#include "moxwell/lobby/records.h"

#include <gtest/gtest.h>

namespace
{
ClientPtr Client(const wxString& name, uint32_t battle_status = 0)
{
    const auto client = std::make_shared<TClient>(name, 0, "de", 0);
    client->SetBattleStatus(battle_status);
    return client;
}

BotPtr Bot(const wxString& name, int team)
{
    const auto bot = std::make_shared<TBot>(name, "ann", "AI");
    bot->SetTeamNo(team);
    return bot;
}

// The mode bit of a battle status; without it a client is a spectator.
constexpr uint32_t player = 0x400;
} // namespace

TEST(LobbyRecords, ASetterChangesOnlyItsOwnBits)
{
    const ClientPtr ann = Client("ann", 0x00400446);
    ann->SetHandicap(50);
    // 50 << 11 is 0x19000, added to the untouched 0x00400446.
    EXPECT_EQ(ann->BattleStatus, 0x00419446u);
    ann->SetBattleStatus(0xFFFFFFFF);
    ann->SetTeamNo(0);
    ann->SetSide(2);
    ann->SetReadyStatus(false);
    // From all ones, team 0 clears bits 2 to 5 and not being ready clears bit 1, so FF becomes C1;
    // side 2 turns the F of bits 24 to 27 into 2.
    EXPECT_EQ(ann->BattleStatus, 0xF2FFFFC1u);
}

TEST(LobbyRecords, TheDescriptionNamesTheLadder)
{
    const std::pair<const char*, int> cases[] = {
        {"(ladder 12) 1v1", 12}, {"(ladder x) 1v1", -1}, {"(ladder 12", -1}, {"(ladders 12)", -1}};
    for (const auto& [description, id] : cases)
    {
        TBattle battle;
        battle.Description = description;
        EXPECT_EQ(battle.GetLadderId(), id) << description;
    }
}

TEST(LobbyRecords, ABattleKnowsItsState)
{
    TBattle battle;
    EXPECT_FALSE(battle.AreAllClientsReady());
    battle.MaxPlayers = 1;
    battle.SpectatorCount = 2;
    battle.Clients = {Client("ann"), Client("bob")};
    EXPECT_EQ(battle.GetState(), 0);
    EXPECT_FALSE(battle.AreAllClientsReady()) << "only spectators";
    battle.Bots = {Bot("one", 5)};
    EXPECT_TRUE(battle.AreAllClientsReady());
    EXPECT_TRUE(battle.AreAllBotsSet());

    battle.Clients.push_back(Client("eve", player));
    battle.Bots.push_back(Bot("two", 5));
    // Three clients less two spectators leave one player, which fills `MaxPlayers`.
    EXPECT_EQ(battle.GetState(), 1);
    EXPECT_FALSE(battle.AreAllClientsReady());
    EXPECT_FALSE(battle.AreAllBotsSet());

    battle.Password = true;
    battle.BattleType = ReplayBattle;
    battle.Description = "(ladder 1)";
    battle.GetFounder()->SetStatus(1);
    EXPECT_EQ(battle.GetState(), 22);
}

TEST(LobbyRecords, GroupsLendTheirRankAndTakeTurnsAtHighlighting)
{
    for (const char* member : {"", "ann", "", "", "bob"})
    {
        Groups.push_back(std::make_shared<TClientGroup>("group", 0));
        Groups.back()->HighlightBattles = Groups.back()->ReplaceRank = true;
        Groups.back()->Rank = 6;
        Groups.back()->AddClient(member);
    }
    TBattle battle;
    battle.Clients = {Client("ann"), Client("bob")};
    // Only groups 1 and 4 have a member in the battle, so the index wraps around between them.
    for (const int expected : {4, 1, 4})
    {
        battle.NextHighlight();
        EXPECT_EQ(battle.HighlightIndex, expected);
    }

    battle.GetFounder()->SetRank(2);
    EXPECT_EQ(battle.GetFounder()->GetRank(), 6);
    Groups.clear();
    EXPECT_EQ(battle.GetFounder()->GetRank(), 2) << "also for a user who has logged out";
}

TEST(LobbyLine, KeepsEveryBlankButTheLast)
{
    const Line line("said  a\tb  -12 2147483648 ");
    // Every single blank separates, so a double one yields an empty word: "said", "", "a\tb", "",
    // "-12", "2147483648". The last number is one too large for an int, and index 6 is past the
    // end.
    EXPECT_EQ(line.Count(), 6);
    EXPECT_EQ(line.Word(0), "SAID");
    EXPECT_EQ(line.Sentence(1), " a\tb  -12 2147483648");
    EXPECT_EQ(line.Integer(4), -12);
    for (const int index : {1, 2, 5, 6})
        EXPECT_THROW(line.Integer(index), Ambiguous) << index;
}
