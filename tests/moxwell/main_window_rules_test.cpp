// The rules of the main window that need no window.

#include "moxwell/battlelist/battle_facts.h"
#include "moxwell/battlelist/battle_filters.h"
#include "moxwell/chat/chat_words.h"
#include "moxwell/content/utility.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/misc/report.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/users/groups.h"
#include "moxwell/users/name_filter.h"
#include "moxwell/users/user_order.h"
#include "support/content_folder.h"

#include <gtest/gtest.h>

namespace
{

// The two lowest bits of a status; Rank puts the rank above them, so Rank(5) is 20 and away |
// Rank(1) is 6.
constexpr int in_game = 1;
constexpr int away = 2;

constexpr int Rank(int rank)
{
    return rank << 2;
}

ClientPtr User(const wxString& name, int status = 0, const wxString& country = "de")
{
    return std::make_shared<TClient>(name, status, country, 0);
}

using Change = std::function<void(TBattle&)>;

// The users are called A, B, C and so on, with the ranks 0, 1, 2; the first one is the host.
// `change` runs last and may overwrite anything, but it needs at least one user before it touches
// Clients[0].
BattlePtr Battle(
    int id, int users, int max_players, const Change& change = [](TBattle&) {})
{
    const auto battle = std::make_shared<TBattle>();
    battle->Id = id;
    battle->MaxPlayers = max_players;
    battle->Description = "Evening";
    battle->Map = "Foo_Hills.smf";
    battle->ModName = "Iron Dawn";
    for (int number = 0; number < users; ++number)
        battle->Clients.push_back(User(wxString(wxUniChar('A' + number)), Rank(number)));
    change(*battle);
    return battle;
}

} // namespace

TEST(BattleFilters, EachFlagHidesItsKindAndNoOther)
{
    // Written in another case than the battle's Foo_Hills.smf: the map must still count as
    // available, or the rows for the other flags would fail.
    MapList.Add("foo_hills.SMF");
    ModList.Add("Iron Dawn");
    // A battle can be of two kinds by its fields and still count as one: the ladder battle has a
    // password, yet switching off Passworded must leave it in the list.
    const std::pair<bool TBattleFilters::*, Change> kinds[] = {
        {&TBattleFilters::Full, [](TBattle& b) { b.MaxPlayers = 2; }},
        {&TBattleFilters::InProgress, [](TBattle& b) { b.Clients[0]->SetStatus(in_game); }},
        {&TBattleFilters::Ladder, [](TBattle& b) { b.Password = true, b.Description = "(ladder 1) x"; }},
        {&TBattleFilters::Locked, [](TBattle& b) { b.Locked = true; }},
        {&TBattleFilters::Passworded, [](TBattle& b) { b.Password = true; }},
        {&TBattleFilters::NatTraversal, [](TBattle& b) { b.NATType = FixedSourcePorts; }},
        {&TBattleFilters::RankLimitSupEqMine, [](TBattle& b) { b.RankLimit = 1; }},
        {&TBattleFilters::MapNotAvailable, [](TBattle& b) { b.Map = "Other.smf"; }},
        {&TBattleFilters::ModNotAvailable, [](TBattle& b) { b.ModName = "Other"; }},
        {&TBattleFilters::Replays, [](TBattle& b) { b.BattleType = ReplayBattle; }},
    };
    // With ten kinds this makes a hundred pairs, and a battle is hidden just where the flag and
    // the kind are the same.
    for (size_t off = 0; off < std::size(kinds); ++off)
    {
        TBattleFilters filters;
        filters.*kinds[off].first = false;
        for (size_t kind = 0; kind < std::size(kinds); ++kind)
            EXPECT_EQ(filters.Shows(*Battle(1, 2, 8, kinds[kind].second)), kind != off) << off << " " << kind;
    }
}

TEST(BattleFilters, TextsAndNumbers)
{
    // Four users with one spectator make three players, the number that the comparisons below work
    // with.
    const BattlePtr battle = Battle(1, 4, 8, [](TBattle& b) { b.SpectatorCount = 1; });
    // The bool after the field says whether the text must occur or must not; the one after the
    // text switches the filter on. Case is ignored, and ".smf" finds nothing because the ending
    // isn't part of the name compared. An empty text that must occur hides the battle.
    const std::pair<TFilterText, bool> texts[] = {
        {{TFilterText::Map, true, "FOO"}, true},
        {{TFilterText::Map, true, ".smf"}, false},
        {{TFilterText::Host, false, "a"}, false},
        {{TFilterText::Host, false, "b"}, true},
        {{TFilterText::Mod, true, "n d"}, true},
        {{TFilterText::Description, true, ""}, false},
        {{TFilterText::Description, true, "x", false}, true},
    };
    for (const auto& [text, shown] : texts)
    {
        TBattleFilters filters;
        filters.TextFilters = {text};
        EXPECT_EQ(filters.Shows(*battle), shown) << text.Value;
    }

    using enum TFilterNumber::Comparison;
    TBattleFilters filters;
    for (const auto& [sign, value, shown] : {std::tuple{Above, 2, true},
                                             {Above, 3, false},
                                             {Below, 4, true},
                                             {Below, 3, false},
                                             {Equal, 3, true},
                                             {Equal, 4, false}})
    {
        filters.Players = {sign, value, true};
        EXPECT_EQ(filters.Shows(*battle), shown) << sign << " " << value;
    }
    // The filter still asks for exactly four. In a replay the spectator counts as a player, so 3
    // becomes 4 and the battle is shown.
    battle->BattleType = ReplayBattle;
    EXPECT_TRUE(filters.Shows(*battle));
    // Both number filters have to agree: the players still fit, but 8 isn't below 8.
    filters.MaxPlayers = {Below, 8, true};
    EXPECT_FALSE(filters.Shows(*battle));
}

TEST(BattleFilters, ComeBackFromTheirFileAndLoseOnlyWhatIsDamaged)
{
    const ContentFolder folder;
    const wxString path = folder.GetPath() + "/filters.ini";
    // A file that doesn't exist gives the defaults.
    EXPECT_EQ(TBattleFilters::Read(IniFile(path)), TBattleFilters());

    TBattleFilters filters;
    filters.Ladder = false;
    filters.MaxPlayers = {TFilterNumber::Below, 6, true};
    // The equals sign, the brackets, the umlaut and the blank at the end must all survive the way
    // through the file.
    filters.TextFilters = {{TFilterText::Mod, false, L"Jürgen = [x]", false}, {TFilterText::Host, true, "ann "}};
    ASSERT_TRUE(filters.ToFile().Save(path));
    EXPECT_EQ(TBattleFilters::Read(IniFile(path)), filters);

    std::string text = ReadFile2(path);
    EXPECT_TRUE(text.find("MaxPlayersSign=inf\r\n") != text.npos) << text;
    // The kind is read with its exact case, so "mod" is unknown. That one row is dropped with a
    // single report, and the rest of the file still counts.
    SaveFile(path, text.replace(text.find("Type=Mod"), 8, "Type=mod"));
    filters.TextFilters.pop_front();
    int reports = 0;
    WriteMainLog = [&](const wxString&, int, bool) { ++reports; };
    EXPECT_EQ(TBattleFilters::Read(IniFile(path)), filters);
    // The function holds a reference to the local `reports`, so it must not outlive this test.
    WriteMainLog = nullptr;
    EXPECT_EQ(reports, 1);
}

TEST(BattleFacts, Order)
{
    const std::vector<BattlePtr> battles = {
        Battle(1, 3, 8, [](TBattle& b) { b.Clients[0] = User("zoe", in_game), b.Map = "b.smf", b.ModName = "Z"; }),
        Battle(2, 2, 2, [](TBattle& b) { b.Description = "a", b.Map = "C.smf"; }),
        Battle(3, 4, 8, [](TBattle& b) { b.SpectatorCount = 3, b.Map = "A.smf", b.ModName = "a"; }),
    };
    // Names are compared without case: the maps A, b and C give 312. By players, "ascending" puts
    // the fullest first, and spectators don't count: 3, 2 and 1 players give 123. Equal battles
    // keep their order in both directions, so a descending list isn't the ascending one reversed:
    // by description 213 becomes 132.
    const std::tuple<int, bool, std::string> cases[] = {
        {BattlesUnsorted, false, "123"},     {BattlesByState, true, "321"},        {BattlesByMod, true, "321"},
        {BattlesByPlayers, true, "123"},     {BattlesByPlayers, false, "321"},     {BattlesByMap, true, "312"},
        {BattlesByHost, true, "231"},        {BattlesByHost, false, "123"},        {BattlesByRank, true, "213"},
        {BattlesByDescription, true, "213"}, {BattlesByDescription, false, "132"},
    };
    for (const auto& [style, ascending, expected] : cases)
    {
        // A fresh copy, since equal battles keep the order they came in.
        std::vector<BattlePtr> sorted = battles;
        SortBattles(sorted, style, ascending);
        std::string ids;
        for (const BattlePtr& battle : sorted)
            ids += std::to_string(battle->Id);
        EXPECT_EQ(ids, expected) << style << " " << ascending;
    }
}

TEST(BattleFacts, Texts)
{
    EXPECT_EQ(PlayersText(*Battle(1, 4, 8)), "4/8 (A, B, C, D)");
    EXPECT_EQ(PlayersText(*Battle(1, 4, 8, [](TBattle& b) { b.SpectatorCount = 1; })), "3+1/8 (A, B, C, D)");
    // One assignment makes it a replay and gives it spectators; they aren't split off as in "3+1".
    EXPECT_EQ(PlayersText(*Battle(1, 2, 8, [](TBattle& b) { b.SpectatorCount = b.BattleType = ReplayBattle; })),
              "2/8 (A, B)");
    // The ranks 0, 1 and 2 have the average 1; with no users the result is 0 instead of a division
    // by zero.
    EXPECT_EQ(AverageRank(*Battle(1, 3, 8)), 1);
    EXPECT_EQ(AverageRank(*Battle(1, 0, 8)), 0);
    // The ladder's mark is cut off at the front; the later "(1)" belongs to the title.
    EXPECT_EQ(ShownTitle(*Battle(1, 1, 8, [](TBattle& b) { b.Description = "(ladder 12) Duel (1) x"; })), "Duel (1) x");
    EXPECT_EQ(StateText(*Battle(1, 2, 2, [](TBattle& b) { b.NATType = HolePunching; })),
              "The battle is full, you can join but you will be spectator. NAT Traversal enabled, you may not be able "
              "to join this battle.");
}

TEST(BattleFacts, QuickJoin)
{
    std::vector<BattlePtr> battles = {Battle(1, 2, 4), Battle(2, 3, 4), Battle(3, 1, 2)};
    const auto choice = [&](bool as_spectator)
    {
        const BattlePtr battle = ChooseQuickJoin(battles, as_spectator);
        return battle ? battle->Id : -1;
    };
    // Battle 2 has the most players among those with a free place.
    EXPECT_EQ(choice(false), 2);
    // The rank limit keeps a player out but not a spectator; a lock, further down, keeps the
    // spectator out as well.
    battles[1]->RankLimit = 3;
    EXPECT_EQ(choice(false), 1);
    EXPECT_EQ(choice(true), 2);
    battles[1]->Locked = true;
    EXPECT_EQ(choice(true), 1);
    // Battle 4 is full. A spectator is led there, ahead of battle 1 with as many users, while a
    // player still gets battle 1.
    battles.push_back(Battle(4, 2, 2));
    EXPECT_EQ(choice(true), 4);
    EXPECT_EQ(choice(false), 1);
    // Nobody plays in the first and the second has room for no one, so there is nothing to watch.
    battles = {Battle(1, 1, 4, [](TBattle& b) { b.SpectatorCount = 1; }), Battle(2, 1, 0)};
    EXPECT_EQ(choice(true), -1);
}

TEST(ChatWords, WordUnderTheMouse)
{
    // The name stands at columns 9 to 14. Column 8 is the "<" and still gives the name without it;
    // 27 is the last letter, and 28 lies behind the end.
    const wxString line = "[12:00] <[x]ann> try Foo.smf";
    for (const auto& [column, word] :
         {std::pair{11, "[x]ann"}, {8, "[x]ann"}, {0, "[12:00]"}, {27, "Foo.smf"}, {28, ""}})
        EXPECT_EQ(WordAt(line, column), word) << column;
}

TEST(ChatWords, CompletionCyclesThroughBeginningsThenOtherMatches)
{
    // The caret stands after "AB", so those two letters are searched for, but the whole word
    // "ABzz" is replaced.
    TypedText typed{"hi ABzz  there", 5};
    // "abc" comes once although it is given twice, "xab" comes last because it merely contains the
    // letters, and "bob" falls out.
    const std::vector<wxString> names =
        NamesMatching({"xab", "Abd", "bob", "abc", "ab", "abc"}, WordBeforeCaret(typed));
    // The first call starts with the first name. The later ones look for the name now standing
    // before the caret and take the next, which after "xab" is "ab" again.
    for (bool cycle = false; const wxString name : {"ab", "abc", "Abd", "xab", "ab"})
    {
        typed = CompleteWord(typed, names, std::exchange(cycle, true));
        EXPECT_EQ(typed.text, "hi " + name + "  there");
        EXPECT_EQ(typed.caret, 3 + std::ssize(name));
    }
    // The word is none of the names, so cycling begins at the first.
    EXPECT_EQ(CompleteWord({"gone", 4}, names, true).text, "ab");
}

TEST(Users, NameFilter)
{
    // One of the words is enough, and a blank at the end adds an empty word that fits everybody.
    // After "re=" comes a regular expression; a broken one lets everybody through. It ignores case
    // but must not be lowered itself: \D would turn into \d, and "bob" would fail.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"", "ann", true},      {"NN zo", "ann", true},  {"nn zo", "bob", false}, {"nn ", "bob", true},
        {"RE=^A", "ann", true}, {"re=^a", "dan", false}, {"re=(", "bob", true},   {"re=^\\D+$", "bob", true},
    };
    for (const auto& [text, name, matches] : cases)
        EXPECT_EQ(NameFilter(text).Matches(name), matches) << text << " " << name;
}

TEST(Users, OrderAndMovingOneIntoPlace)
{
    const std::vector<ClientPtr> users = {User("d", away | Rank(1), "at"), User("B", in_game | away, "fr"), User("a"),
                                          User("e", Rank(5)), User("C", 0, "at")};
    users[2]->InBattle = true;
    Groups = {std::make_shared<TClientGroup>("Alpha", 0), std::make_shared<TClientGroup>("Beta", 0)};
    users[4]->SetGroup(Groups[0]);
    users[3]->SetGroup(Groups[1]);

    // Users who are equal in the chosen order follow by name without case. By status the free come
    // first, then those in a battle, the away and those in game, so B counts as in game although
    // he is away too. By group, Beta comes before Alpha, and those without a group come last.
    for (const auto& [style, expected] : {std::pair{UsersUnsorted, "dBaeC"},
                                          {UsersByName, "aBCde"},
                                          {UsersByStatus, "CeadB"},
                                          {UsersByRank, "edaBC"},
                                          {UsersByCountry, "CdaeB"},
                                          {UsersByGroup, "eCaBd"}})
    {
        std::vector<ClientPtr> list;
        for (const ClientPtr& user : users)
        {
            list.push_back(user);
            // The user just added at the end is moved up into a list that is in order already.
            TMainForm::SortClientInList(*user, list, style);
        }
        if (style != UsersUnsorted)
        {
            // Now the other direction: the fourth is put in front and must find his way back down.
            // By name, "aBCde" becomes "daBCe" first.
            std::rotate(list.begin(), list.begin() + 3, list.begin() + 4);
            TMainForm::SortClientInList(*list.front(), list, style);
        }
        wxString names;
        for (const ClientPtr& user : list)
            names += user->Name;
        EXPECT_EQ(names, expected);
    }
}

TEST(Users, GroupsFile)
{
    const ContentFolder folder;
    const wxString path = folder.GetPath() + "/groups.ini";
    // The sections needn't follow without a gap. What can't be read takes its default, the rank 99
    // is held at 6, and an empty Clients gives no names.
    SaveFile(path, "[0]\nColor=oops\nAutoKick=True\nRank=99\nClients=\n[2]\nName=Pals\nColor=16777215\nIgnore=5\n");
    const std::vector<GroupPtr> groups = ReadGroups(path);
    ASSERT_EQ(groups.size(), 2);
    EXPECT_EQ(groups[0]->Name, "Empty");
    EXPECT_TRUE(groups[0]->AutoKick && groups[0]->Color == 0 && groups[0]->Rank == 6 && groups[0]->Clients.empty());

    groups[1]->Clients.push_back("ann");
    ASSERT_TRUE(WriteGroups(path, {groups[1]}));
    // The group had no Clients line and so began with the name "Empty", to which "ann" was added.
    // The section is numbered anew, and the 5 of Ignore, read as true, is written as -1.
    EXPECT_EQ(ReadFile2(path), "[0]\r\nName=Pals\r\nColor=16777215\r\nAutoKick=0\r\nAutoSpec=0\r\nNotifyOnHost=0\r\n"
                               "NotifyOnJoin=0\r\nNotifyOnBattleEnd=0\r\nNotifyOnConnect=0\r\nHighlightBattles=0\r\n"
                               "EnableChatColor=0\r\nChatColor=0\r\nReplaceRank=0\r\nRank=0\r\nBalanceInSameTeam=0\r\n"
                               "Ignore=-1\r\nClients=Empty ann\r\n");
}
