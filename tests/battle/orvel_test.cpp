/*
 * Starts an engine from a content folder and watches it through its log, infolog.txt, once for
 * each of the two launch methods. The fixture points the settings at the folder's library and
 * engine, and ORVEL_SECONDS tells the engine how long to play. A launcher runs one game at a time,
 * refuses what it can't start, and leaves the engine running when it is destroyed. The last test
 * covers how a command line is split into words.
 */
#include "battle/orvel.h"

#include "battle/orvel_process.h"
#include "battle/single_player_battle.h"
#include "content/igarvik.h"
#include "settings/engine_profile.h"
#include "settings/settings.h"
#include "support/content_folder.h"
#include "support/shown_text.h"
#include "support/window_test.h"
#include "ui/ui.h"

#include <wx/file.h>

#include <csignal>

namespace
{
/// The launcher has no need of a page.
class NoPage : public SinglePlayerBattlePage
{
    void UpdateMinimap() override {}
    void ReloadRestrictions() override {}
    void ReloadMapOptions() override {}
    void ReloadModOptions() override {}
    void UpdateBattleOption(const wxString&) override {}
};

/// Both ways to start an engine.
class LauncherTest : public WindowTest, public testing::WithParamInterface<bool>
{
protected:
    LauncherTest() : launcher(ui), battle(ui, page)
    {
        folder.AddSamples();
        folder.AddEngine();
        garvik().LoadGarvikLib(folder.GetLibrary());
        battle.SetHostMap("Salt_Flats.smf", "");
        battle.SetHostMod("Iron Dawn 1.2", "");
        settings().SetUseOldOrvelLaunchMethod(GetParam());
        settings().SetOrvelBinary(settings().GetOrvelCurrentIndex(), folder.GetPath() + "/orvel.exe");
        // The environment outlasts a test, so the value is set anew here after a test that asked
        // for 30 seconds.
        wxSetEnv("ORVEL_SECONDS", "0");
    }

    bool WaitForEnd()
    {
        return WaitUntil([&] { return !launcher.IsRunning(); });
    }

    // The order matters: members are built from top to bottom, and the launcher and the battle
    // take the ui and the page declared above them.
    ContentFolder folder;
    Ui ui;
    Orvel launcher;
    NoPage page;
    SinglePlayerBattle battle;
};
INSTANTIATE_TEST_SUITE_P(, LauncherTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "AsChildProcess" : "OnAThread"; });
} // namespace

TEST_P(LauncherTest, PlaysOneGameAtATime)
{
    EXPECT_EQ(settings().GetCurrentUsedDataDir(), folder.GetPath());
    ASSERT_TRUE(launcher.RunSinglePlayer(battle));
    EXPECT_TRUE(launcher.IsRunning());
    // Refused because the first game still runs, whatever the replay's name.
    EXPECT_FALSE(launcher.RunReplay("another.sdf", GetCurrentUsedProfile()));
    ASSERT_TRUE(WaitForEnd());
    EXPECT_NE(folder.Read("infolog.txt").find("The game is over."), std::string::npos) << folder.Read("infolog.txt");
}

TEST_P(LauncherTest, StartsNothingWithoutAScriptOrAnEngine)
{
    // A folder is in the way of the script.
    folder.Write("script.txt/in_the_way", "");
    EXPECT_FALSE(launcher.RunSinglePlayer(battle));
    EXPECT_FALSE(launcher.IsRunning());
    // An empty log shows that the engine was not started at all.
    EXPECT_EQ(folder.Read("infolog.txt"), "");

    // The quote would end the quoted file name and turn the rest into arguments of their own, so
    // such a name is refused.
    EXPECT_FALSE(launcher.RunReplay("a\" /V \"b", GetCurrentUsedProfile()));

    settings().SetOrvelBinary(settings().GetOrvelCurrentIndex(), folder.GetPath() + "/missing.exe");
    EXPECT_FALSE(launcher.RunReplay("game.sdf", GetCurrentUsedProfile()));
    EXPECT_FALSE(launcher.IsRunning());
    EXPECT_TRUE(ShownText().Contains("The engine can't be started:"));
}

TEST_P(LauncherTest, TheEngineKeepsNoneOfOurFilesAndOutlivesUs)
{
    wxSetEnv("ORVEL_SECONDS", "30");
    // Held open across the launch, so that it would turn up among the engine's files if it were
    // inherited.
    const wxFile ours(folder.GetLibrary());
    auto another = std::make_unique<Orvel>(ui);
    ASSERT_TRUE(another->RunSinglePlayer(battle));
    // Only when the engine is playing is its log complete enough to read the process number from.
    ASSERT_TRUE(WaitUntil([&] { return folder.Read("infolog.txt").find("Playing") != std::string::npos; }));
    // Linux keeps one entry for each thread of this process in that folder.
    const auto count_threads = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}); };
    const auto threads = count_threads();
    another.reset();
    if (!GetParam())
    {
        EXPECT_LT(count_threads(), threads) << "the thread that watched the engine outlives the launcher";
    }

    const std::string log = folder.Read("infolog.txt");
    // 8 is the length of "Process " with its blank, so "Process 1234" followed by a line break
    // gives "1234".
    const size_t start = log.find("Process ") + 8;
    const std::string process = log.substr(start, log.find('\n', start) - start);
    for (const auto& file : std::filesystem::directory_iterator("/proc/" + process + "/fd"))
    {
        const std::string target = std::filesystem::read_symlink(file);
        // Descriptors 0 to 2 are the standard streams; beyond them the engine may hold nothing but
        // its log.
        EXPECT_TRUE(std::stoi(file.path().filename()) < 3 || target.ends_with("/infolog.txt")) << target;
    }
    // Success proves that the engine still lived after its launcher, and ends it before its 30
    // seconds are over.
    EXPECT_EQ(kill(std::stoi(process), SIGTERM), 0);
}

TEST(SplitCommandLine, KnowsOnlyBlanksAndQuotes)
{
    using Words = std::vector<wxString>;
    // Blanks part words and quotes hold them together. Backslashes, $ and % stay as they are,
    // since no shell is to interpret them, and a quoted nothing is still a word.
    const std::pair<const char*, Words> cases[] = {
        {"\"/opt/my games/orvel.exe\"  \"/home/a/script.txt\"", {"/opt/my games/orvel.exe", "/home/a/script.txt"}},
        {"\"orvel.exe\" /minimise /quit 1000000000  \"s.txt\"",
         {"orvel.exe", "/minimise", "/quit", "1000000000", "s.txt"}},
        {"\"C:\\games\\orvel.exe\" \"$(x) 100%s;'\"", {"C:\\games\\orvel.exe", "$(x) 100%s;'"}},
        {"\"a\" \"\"", {"a", ""}},
        {"", {}},
    };
    for (const auto& [command_line, words] : cases)
        EXPECT_EQ(SplitCommandLine(command_line), words) << command_line;
}
