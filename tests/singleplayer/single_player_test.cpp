/*
 * Sets up and plays games on the single player page, as a player would, and checks the battle
 * behind it and the script that the engine receives. A test chooses a map and a game, works the
 * other controls, and either looks at the battle or presses "Start" and reads script.txt and
 * infolog.txt once the engine has ended. Presets, restrictions and options live in the battle, so
 * the tests also change them there and look at the page for the effect. Reloading the content
 * library in between must leave page and battle in agreement.
 */
#include "battleroom/battle_options_tab.h"
#include "battleroom/battleroom_mm_options_tab.h"
#include "battleroom/map_choice.h"
#include "content/igarvik.h"
#include "controls/color_button.h"
#include "mainwindow/main_single_player_tab.h"
#include "mainwindow/main_window.h"
#include "maps/map_ctrl.h"
#include "settings/settings.h"
#include "singleplayer/single_player_tab.h"
#include "support/answers.h"
#include "support/controls.h"
#include "support/log_text.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "ui/ui.h"

#include <wx/listbox.h>

namespace
{
class SinglePlayerTest : public ProgramTest
{
protected:
    SinglePlayerTest()
    {
        // Set before an engine is started, since a process inherits the environment as it is at
        // its start.
        wxSetEnv("ORVEL_SECONDS", "1");
        Configure("/Orvel/Paths/default/OrvelBinPath", content.AddEngine());
        LogIn();
        GetPage().Show();
    }

    // The helpers look everything up anew on every call, so no test depends on a reference that
    // has become stale.
    static MainSinglePlayerTab& GetPage() { return ui().GetMainWindow().GetSinglePlayerTab(); }
    static SinglePlayerBattle& GetBattle() { return GetPage().GetSinglePlayerTab().GetBattle(); }
    static MapChoice& Maps() { return FindControl<MapChoice>(GetPage()); }
    static wxChoice& Games() { return FindControl<wxChoice>(GetPage()); }
    static wxButton& Button(const wxString& label) { return FindControl<wxButton>(GetPage(), label); }
    static wxCheckBox& Box(const wxString& label) { return FindControl<wxCheckBox>(GetPage(), label); }

    // The setters send no event, so Operate does it. The map comes first, and a game with a
    // default preset may replace it afterwards. An empty game leaves the present one as it is.
    static void Choose(const wxString& map, const wxString& game)
    {
        EXPECT_TRUE(Maps().SetStringSelection(map));
        Operate(Maps(), wxEVT_COMBOBOX);
        if (game.empty())
            return;
        EXPECT_TRUE(Games().SetStringSelection(game));
        Operate(Games(), wxEVT_CHOICE);
    }

    /// Presses "Start", and waits until the engine has played a script with these lines without a complaint.
    void ExpectToPlay(const std::vector<std::string>& lines)
    {
        // Emptied so that the end of an earlier game cannot be taken for the end of this one.
        content.Write("infolog.txt", "");
        Click(Button("Start"));
        ASSERT_TRUE(ui().IsOrvelRunning());
        // Pressed again while the engine runs, which must be refused with a message.
        Click(Button("Start"));
        EXPECT_TRUE(ShownText().Contains("You cannot start a orvel instance while another is already running"));
        // The log is complete only after the engine has ended.
        EXPECT_TRUE(WaitUntil([] { return !ui().IsOrvelRunning(); }));

        const std::string infolog = content.Read("infolog.txt");
        EXPECT_NE(infolog.find("The game is over."), infolog.npos) << infolog;
        EXPECT_EQ(infolog.find("Warning"), infolog.npos) << infolog;
        const std::string script = content.Read("script.txt");
        // Looks for each line anywhere in the script. Neither their order nor the section they
        // stand in is checked.
        for (const std::string& line : lines)
            EXPECT_NE(script.find(line), script.npos) << line << "\n" << script;
    }
};
} // namespace

TEST_F(SinglePlayerTest, IsPlayedTwice)
{
    garvik().SetDefaultNick("Annie");
    // The unit restriction dialog is really opened and confirmed; every other box is just answered
    // with OK.
    const Answers answers(
        [](wxDialog& dialog)
        { return dialog.GetTitle() == "Unit restriction" ? Answers::OpenAndPressOk(dialog) : wxID_OK; });
    Choose("Twin Rivers", "Iron Dawn 1.2");
    Click(Button("Add bot..."));
    // The desktop's dialog can't be worked from here: it answers with the colour that it was opened with.
    GetBattle().GetMe().BattleStatus().colour = *wxBLUE;
    Click(FindControl<ColorButton>(GetPage()));
    EXPECT_EQ(FindControl<ColorButton>(GetPage()).GetColor(), *wxBLUE);
    EXPECT_EQ(settings().GetMyLastColour(), *wxBLUE);
    Click(Box("Fog of war"));
    Click(Box("Flood"));
    // Selected in the list first, because ">" restricts what is selected. It appears in the script
    // as Unit0.
    FindControl<wxListBox>(GetPage()).SetStringSelection("Sun Factory (sunfac)");
    Click(Button(">"));
    ExpectToPlay({"MyPlayerName=Annie;", "Mapname=Twin_Rivers.smf;", "GameType=Iron Dawn 1.2;", "Name=Bot1;",
                  "ShortName=Dozer;", "RGBColor=0 0 1;", "fog=0;", "flood=1;", "Unit0=sunfac;", "startpostype=3;",
                  "StartPosX=512;", "StartPosX=3584;"});

    // By now the player has another name.
    Click(Button("Add bot..."));
    // The second game builds on the first: the fog stays off and the game stays chosen, while "<<"
    // lifts the restriction and the random positions turn startpostype from 3 into 1.
    Click(Box("Spectate only"));
    Click(Box("Random start positions"));
    Click(Button("<<"));
    Choose("Salt Flats", "");
    ExpectToPlay({"Mapname=Salt_Flats.smf;", "Name=Bot2;", "[TEAM2]", "Spectator=1;", "startpostype=1;", "fog=0;",
                  "NumRestrictions=0;"});
}

TEST_F(SinglePlayerTest, ABotHasItsAIAlsoWhenADownloadArrivesMeanwhile)
{
    Answers answers(wxID_OK);
    // Reloads the library while the dialog for the bot is open, so what the dialog knew about the
    // AI must outlast the list it came from.
    answers.meanwhile = [] { ui().ReloadGarvik(); };
    Choose("Twin Rivers", "Iron Dawn 1.2");
    Click(Button("Add bot..."));
    EXPECT_EQ(GetBattle().GetUser("Bot1").GetBattleStatus().ai_name, "Dozer");
    EXPECT_EQ(GetBattle().GetUser("Bot1").GetBattleStatus().ai_version, "1.0");
}

TEST_F(SinglePlayerTest, StartSaysWhatIsMissing)
{
    wxString question;
    const Answers answers(
        [&](wxDialog& dialog)
        {
            question = FindControl<wxStaticText>(dialog).GetLabel();
            // "No" keeps the last case, where map and game are both chosen, from starting a game
            // without a bot.
            return wxID_NO;
        });
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"Salt Flats", "-- Select one --", "You have to select a mod first."},
        {"-- Select one --", "Paper Fleet 0.3", "You have to select a map first."},
        {"Salt Flats", "Paper Fleet 0.3", "Continue without adding a bot first?."},
    };
    // The three texts differ, so a box that failed to come would leave the previous text in place
    // and be noticed.
    for (const auto& [map, game, expected] : cases)
    {
        Choose(map, game);
        EXPECT_EQ(Maps().GetValue(), map);
        EXPECT_EQ(Button("Add bot...").IsEnabled(), !GetBattle().GetHostMapName().empty());
        Click(Button("Start"));
        EXPECT_EQ(question, expected);
        EXPECT_FALSE(ui().IsOrvelRunning());
    }
}

TEST_F(SinglePlayerTest, AGamesPresetShowsOnAllPages)
{
    Choose("Twin Rivers", "Iron Dawn 1.2");
    Click(Box("Flood"));
    Click(Box("Random start positions"));
    GetBattle().SetRestriction("moonowl", 3);
    GetBattle().SavePreset("Wet");
    settings().SetModDefaultPresetName("Iron Dawn 1.2", "Wet");
    // Takes back the random positions and the restriction, so that finding them again below proves
    // that the preset brought them.
    Click(Box("Random start positions"));
    Click(Button("<<"));

    // Both belong to the game chosen now, and must be gone when another game is chosen.
    GetBattle().SetRestriction("moonowl", 3);
    GetBattle().GetMe().BattleStatus().side = 2;
    Choose("Salt Flats", "Paper Fleet 0.3");
    EXPECT_FALSE(Box("Rain").GetValue());
    EXPECT_TRUE(GetBattle().GetRestrictions().empty());
    EXPECT_EQ(GetBattle().GetMe().GetBattleStatus().side, 0);
    // The default preset of the game is loaded with it, and brings its own map in place of the one
    // just chosen.
    Choose("Salt Flats", "Iron Dawn 1.2");
    EXPECT_EQ(Maps().GetValue(), "Twin Rivers");
    EXPECT_TRUE(Box("Flood").GetValue());
    EXPECT_TRUE(Box("Random start positions").GetValue());
    EXPECT_EQ(FindControls<wxListBox>(GetPage()).at(1)->GetString(0), "Owl Bomber (moonowl) [3]");

    // Online, positions may be chosen in the game.
    OptionsWrapper& options = GetBattle().GetOptionsWrapper();
    options.SetSingleOption("startpostype", "2", ScopeEngine);
    GetBattle().SavePreset("Online");
    GetBattle().LoadPreset("Online");
    // Positions chosen in the game, 2, become 3 when the preset is loaded here. Random positions
    // would be 1, so the box stays empty.
    EXPECT_EQ(options.GetSingleValue("startpostype", ScopeEngine), "3");
    EXPECT_FALSE(Box("Random start positions").GetValue());
}

TEST_F(SinglePlayerTest, TheFirstGameTakesThePresetThatIsShown)
{
    Choose("Twin Rivers", "Iron Dawn 1.2");
    Click(Box("Fog of war"));
    GetBattle().SetRestriction("moonowl", 3);
    GetBattle().SavePreset("Clear");
    // With no game chosen, the preset loaded next has none to belong to. Its options and
    // restriction must still be there once a game is chosen.
    Choose("Twin Rivers", "-- Select one --");

    GetBattle().LoadPreset("Clear");
    Choose("Salt Flats", "Iron Dawn 1.2");
    EXPECT_FALSE(Box("Fog of war").GetValue());
    EXPECT_EQ(GetBattle().GetRestrictions().size(), 1);
    EXPECT_EQ(Maps().GetValue(), "Salt Flats") << "chosen later than the preset";
}

TEST_F(SinglePlayerTest, AReloadKeepsWhatIsStillInstalled)
{
    content.Write("maps/delta/item.lua", "return { name = 'Delta.smf', size = { 4, 4 } }");
    content.Write("mods/brief/item.lua", "return { name = 'Brief 1', sides = { 'One' } }");
    ui().ReloadGarvik();
    Choose("Delta", "Brief 1");
    ui().ReloadGarvik();
    EXPECT_EQ(Maps().GetValue() + Games().GetStringSelection(), "DeltaBrief 1");

    MapCtrl& map = FindControl<MapCtrl>(GetPage());
    // The map goes from 4 by 4 to 8 by 4 under the same name, so the picture turns wide only if
    // the reload really replaces it.
    const auto is_wide = [&map] { return map.GetImageRect().width > map.GetImageRect().height; };
    EXPECT_FALSE(is_wide());
    content.Write("maps/delta/item.lua", "return { name = 'Delta.smf', size = { 8, 4 } }");
    content.Write("mods/brief/item.lua", "return { name = 'Brief 1', sides = { 'Two' } }");
    ui().ReloadGarvik();
    EXPECT_TRUE(WaitUntil(is_wide));
    // The battle must hold the new content too, and not what it loaded under that name before.
    EXPECT_EQ(GetBattle().LoadMap().hash, garvik().GetMap("Delta.smf").hash);
    EXPECT_EQ(GetBattle().LoadMod().hash, garvik().GetMod("Brief 1").hash);

    for (const char* folder : {"/maps/delta", "/mods/brief"})
        std::filesystem::remove_all(content.GetPath().utf8_string() + folder);
    ui().ReloadGarvik();
    // Both choices fall back to the entry for nothing chosen, and the two labels are simply
    // joined.
    EXPECT_EQ(Maps().GetValue() + Games().GetStringSelection(), "-- Select one ---- Select one --");
    EXPECT_EQ(GetBattle().GetHostMapName() + GetBattle().GetHostModName(), "");
    EXPECT_FALSE(Button("Add bot...").IsEnabled());

    // Begins after the reload that lost the map and the game, so it records just the next one.
    const LogText log;
    ui().ReloadGarvik();
    EXPECT_FALSE(log.text.Contains("does not exist")) << "nothing is missing when nothing is chosen";
}
