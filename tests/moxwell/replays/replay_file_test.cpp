#include "moxwell/replays/replay_file.h"

#include "base/locale.h"
#include "moxwell/replays/recording.h"
#include "moxwell/replays/replay_columns.h"
#include "moxwell/replays/replay_filters.h"
#include "moxwell/replays/replay_script.h"
#include "moxwell/replays/watch_replay.h"
#include "support/content_folder.h"

#include <gtest/gtest.h>

namespace
{
class ReplayFileTest : public testing::Test
{
protected:
    ReplayFileTest() { UseProgramLocale(); }

    ReplayPtr Read(const std::string& bytes)
    {
        folder.Write("game.sdf", bytes);
        return ReadReplay(folder.GetPath() + "/game.sdf");
    }

    ContentFolder folder;
};

std::string WithNumber(std::string bytes, size_t offset, int32_t number)
{
    Recording::Put(bytes, offset, number);
    return bytes;
}
} // namespace

TEST_F(ReplayFileTest, ReadsBothLayouts)
{
    Recording recording{.players = {"Ann", "spec", "Cid"}, .seconds = 25 * 3600 + 61};
    const ReplayPtr headed = Read(recording.Bytes());
    ASSERT_TRUE(headed);
    EXPECT_EQ(headed->OrvelVersion, " 0.82.3");
    EXPECT_EQ(headed->Date.FormatISOCombined(' '), "2009-05-17 21:04:09");
    EXPECT_EQ(headed->Settings.StartEnergy, 1500);
    EXPECT_EQ(headed->Settings.LimitDGun, std::nullopt);
    EXPECT_EQ(ReplayCellText(*headed, ReplayPlayersColumn), "2+1/4   Ann spec Cid");
    EXPECT_EQ(ReplayCellText(*headed, ReplayLengthColumn), "25:01:01");
    EXPECT_EQ(headed->HostName, "Ann");
    EXPECT_EQ(headed->Users[1].Id, 0);
    const TReplayPlayer& cid = headed->Users[2];
    EXPECT_EQ(std::tuple(cid.Id, cid.Team, cid.Rank, cid.Color, cid.MousePixels, cid.UnitCommands),
              std::tuple(3, 3, 2, 0x0080FF, 201, 205));

    const ReplayPtr cut = Read(recording.Bytes().substr(0, recording.Bytes().size() - 1));
    EXPECT_EQ(std::pair(cut->Users[1].KeyPresses, cut->Users[2].KeyPresses), std::pair(103, 0));

    recording.settings = "StartMetal=700;\nLimitDGun=True;\nIsHost=1;\nMyPlayerName=Cid;\n";
    recording.appendix = "[VERSION]\n{\nGameVersion=0.75b2;\nDateTime=2007-03-4 10:20:30;\n}\n";
    const ReplayPtr older = Read(recording.OlderBytes());
    ASSERT_TRUE(older);
    EXPECT_EQ(older->OrvelVersion, "0.75b2");
    EXPECT_EQ(older->HostName, "Cid");
    EXPECT_EQ(older->Date.FormatISOCombined(' '), "2007-03-04 10:20:30");
    EXPECT_EQ(older->Settings.StartMetal, 700);
    EXPECT_EQ(older->Settings.LimitDGun, true);
    EXPECT_EQ(ReplayCellText(*older, ReplayPlayersColumn), "2+1/??   Ann spec Cid");
    EXPECT_EQ(ReplayCellText(*older, ReplayLengthColumn), "n/a");
}

TEST_F(ReplayFileTest, LeavesOutWhatIsNoUsableReplay)
{
    const std::string good = Recording().Bytes();
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"cut in the header", good.substr(0, 100)},
        {"cut in the script", good.substr(0, 200)},
        {"magic", Changed(good, "demofile", "demofilm")},
        {"header size", WithNumber(good, 20, -1)},
        {"huge header size", WithNumber(good, 20, INT32_MAX)},
        {"script size", WithNumber(good, 64, -5)},
        {"huge script size", WithNumber(good, 64, INT32_MAX)},
        {"stream size", WithNumber(good, 68, INT32_MIN)},
        {"older script size", WithNumber(Recording().OlderBytes(), 1, INT32_MAX)},
        {"no first player", Changed(good, "PLAYER0", "PLAYER7")},
        {"second player faulty", Changed(good, "Spectator=0;\nTeam=1", "Spectater=0;\nTeam=1")},
        {"two colour parts", Changed(good, "1 0.5 0", "1.0 0.5")},
    };
    for (const auto& [what, bytes] : cases)
        EXPECT_FALSE(Read(bytes)) << what;
    EXPECT_TRUE(Read(Recording{.start_time = UINT64_MAX}.Bytes())->Date.IsValid());
}

TEST_F(ReplayFileTest, SavingCommentsChangesNothingElse)
{
    // The old comments aren't last, the engine's text is not UTF-8, and has what the parser passes over.
    const std::string rest = "[OTHER]\n{\na=1;\nName=J\xfcrgen; /* he */\n}\n";
    Recording before{.appendix = "[comments]\n{\nLINE1=old;\nLINE2=older;\nLINE9=stray;\nGRADE=3;\n}\n" + rest + '\0'};
    const std::string comments = "\tLINE1=grade=9 * / f\xc3\xbcr;\r\n\tLINE2=;\r\n\tLINE3=};\r\n\tGRADE=7;\r\n";
    const Recording expected{.appendix = rest + "[COMMENTS]\r\n{\r\n" + comments + "}\r\n" + '\0'};

    for (const auto bytes_of : {&Recording::Bytes, &Recording::OlderBytes})
    {
        const ReplayPtr replay = Read((before.*bytes_of)());
        EXPECT_EQ(replay->Grade, 3);
        const std::filesystem::path file = replay->FullFileName.utf8_string();
        const auto last_year = std::filesystem::last_write_time(file) - std::chrono::years(1);
        std::filesystem::last_write_time(file, last_year);
        ASSERT_TRUE(SaveComments(*replay, {"first"}, 1));
        ASSERT_TRUE(SaveComments(*replay, {L"grade=9 */ für", "", "}"}, 7));
        EXPECT_EQ(folder.Read("game.sdf"), (expected.*bytes_of)());
        EXPECT_EQ(std::filesystem::last_write_time(file), last_year);

        const ReplayPtr again = ReadReplay(replay->FullFileName);
        EXPECT_EQ(std::tuple(again->Grade, again->FileSize), std::tuple(7, replay->FileSize));
        EXPECT_EQ(ReadCommentsFromScript(again->Script()), std::vector<wxString>({L"grade=9 * / für", "", "}"}));
    }

    for (const char* broken_end : {"}\n[LOST]\n{\nkey=value;\n}\n", "[OPEN]\n{\n"})
    {
        before.appendix = broken_end;
        const ReplayPtr replay = Read(before.Bytes());
        EXPECT_FALSE(SaveComments(*replay, {"no"}, 5)) << broken_end;
        EXPECT_EQ(folder.Read("game.sdf"), before.Bytes());
        EXPECT_EQ(replay->Grade, 0);
    }
}

TEST_F(ReplayFileTest, FiltersAskWhatTheySay)
{
    using Filters = TReplayFilterSettings;
    using Number = TFilterNumber;
    using Text = TFilterText;
    const auto text = [](Text::Field field, bool contains, const char* value, bool enabled = true) {
        return Filters{.TextFilters = {{field, contains, value, enabled}}};
    };
    Recording recording{.players = {"Ann", "Bobby", "spec"}};
    recording.settings += "GhostedBuildings=0;\n[RESTRICT]\n{\nUnit0=moonowl;\nUnit1=sunhawk;\n}\n";
    const ReplayPtr replay = Read(recording.Bytes());

    const std::pair<Filters, bool> cases[] = {
        {{}, true},
        {{.GameContinues = false, .Fixed = false}, true},
        {{.ComEnd = false}, false},
        {{.Random = false}, false},
        {{.FilterGhosted = true}, true},
        {{.FilterGhosted = true, .Ghosted = true}, false},
        {{.FilterLimitDGun = true}, false},
        {{.Metal = {Number::Above, 999, true}}, true},
        {{.Metal = {Number::Below, 1000, true}}, false},
        {{.Players = {Number::Equal, 2, true}}, true},
        {{.Length = {Number::Equal, 15, true}}, true},
        {{.FileSize = {Number::Above, 0, true}}, true},
        {text(Text::Map, true, "RIVERS"), true},
        {text(Text::Map, true, "smf"), false},
        {text(Text::Map, true, "smf", false), true},
        {text(Text::Mod, true, "dawn 1.2"), true},
        {text(Text::Host, true, "bobby"), false},
        {text(Text::Players, false, "bob "), true},
        {text(Text::Players, false, "bobby "), false},
        {text(Text::DisabledUnits, true, "owl sun"), true},
        {text(Text::FileName, true, ""), false},
        {text(Text::FileName, false, ""), true},
        {text(Text::Description, true, "x"), true},
    };
    for (size_t number = 0; number < std::size(cases); ++number)
        EXPECT_EQ(PassesFilters(*replay, cases[number].first), cases[number].second) << "case " << number;
    EXPECT_FALSE(PassesFilters(*Read(Recording{.seconds = 901}.Bytes()), {.Length = {Number::Equal, 15, true}}));
}

TEST_F(ReplayFileTest, APresetComesBackAsItWasSaved)
{
    const wxString path = folder.GetPath() + "/preset.ini";
    const TReplayFilterSettings saved{
        .ComEnd = false,
        .Units = {TFilterNumber::Equal, 7, true},
        .TextFilters = {{TFilterText::Players, false, "bob "}, {TFilterText::Mod, true, "\"a\"", false}}};
    ASSERT_TRUE(ToFile(saved).Save(path));
    EXPECT_EQ(LoadReplayFiltersFromFile(path), saved);
    EXPECT_NE(folder.Read("preset.ini").find("Grade=0\r\nPlayersSign=sup\r\nPlayersValue=5\r\nMetalSign=inf\r\n"),
              std::string::npos);

    folder.Write("preset.ini",
                 "[TextFilter0]\nType=Host\nValue=ann\n[TextFilter1]\nValue=x\n[TextFilter2]\nType=Map\n");
    EXPECT_EQ(LoadReplayFiltersFromFile(path),
              (TReplayFilterSettings{.TextFilters = {{TFilterText::Host, true, "ann"}, {TFilterText::Map, true, ""}}}));
}

TEST(WatchReplay, VersionsMatchByTheirFirstThreeParts)
{
    EXPECT_TRUE(VersionsMatch("0.76b1", " 0.76b1"));
    EXPECT_TRUE(VersionsMatch("0.76.1.5", "0.76.1.9"));
    EXPECT_FALSE(VersionsMatch("0.76b1.1", "0.76b1.2"));
    EXPECT_FALSE(VersionsMatch("0.76", "0.77"));
    EXPECT_FALSE(VersionsMatch("0.76.1", "0.76"));
}
