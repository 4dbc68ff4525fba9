/*
 * Drives the single player menu from end to end: scripts in the page click links and send lobby
 * commands, and the tests then look at the page, the message boxes and the files on disk. A test
 * writes its first content, then calls Open, which starts the program and waits for a page. From
 * there nearly every step goes through Do, which returns once the menu has handled what the script
 * sent. The texts of message boxes gather in one list in the order they came, to be compared as a
 * whole or emptied after each command.
 */
#include "common/resources.h"
#include "common/steady_app.h"
#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/browser_spy.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/moxwell_test.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/singleplayer/menu_form.h"
#include "platform/publish/publish.h"
#include "support/answers.h"
#include "webd/web_server.h"

#include <wx/display.h>

namespace
{
/// The menu with its real web engine, the default skin and the sample content.
class MenuTest : public MoxwellTest
{
protected:
    MenuTest()
    {
        Configure("ConnectOnStartup", 0);
        content.AddEngine();
        wxSetEnv("ORVEL_SECONDS", "0");
        wxSetEnv("SDL_AUDIODRIVER", "dummy");
    }

    // Call this after the first files are written and before the first script.
    void Open(const std::vector<wxString>& arguments = {"-menu"})
    {
        Start(arguments);
        // Message boxes are noted and closed with OK, so none can hold up a test. Other dialogs
        // get no answer here.
        m_answers.emplace(
            [this](wxDialog& dialog)
            {
                const auto* box = dynamic_cast<wxMessageDialog*>(&dialog);
                if (box)
                    boxes.push_back(box->GetMessage());
                return box ? wxID_OK : wxID_NONE;
            });
        // Both conditions count: a menu with no page in its history has nothing yet that a script
        // could work on.
        ASSERT_TRUE(WaitUntil([] { return MenuForm->IsIdle() && !MenuForm->PageHistory.empty(); }, 60'000));
    }

    static wxString Evaluate(const wxString& script) { return MenuForm->htmlBrowser->Evaluate(script); }
    static wxString Text() { return Evaluate("document.body.innerText"); }

    /// Runs a script in the page, and waits for all that its commands bring about.
    void Do(const wxString& script)
    {
        // An ASSERT in a helper only returns from that helper. Without this line a test would go
        // on after a failed step and could wait a minute for each further mark.
        ASSERT_FALSE(HasFatalFailure());
        // The second mark is behind what the new page has sent by itself.
        for (const wxString& before : {script, wxString()})
        {
            // A new number for each mark keeps a value left from an earlier round from ending the
            // wait too soon. The first call waits for 1 and then 2, the next one for 3 and 4.
            const wxString mark = std::to_string(++m_marks);
            // The mark is itself a lobby command, sent behind those of the script, so its arrival
            // in MenuParams shows that the menu has got past them. The closing 0 gives the script
            // a plain number as its result.
            Evaluate(before + "; document.body.append(Object.assign(document.createElement('iframe'), " +
                     "{hidden: true, src: 'lobby:saveparam:mark:" + mark + "'})); 0");
            const MenuValues::Map& values = MenuForm->MenuParams.All();
            ASSERT_TRUE(WaitUntil(
                [&] { return values.contains("mark") && values.at("mark") == mark && MenuForm->IsIdle(); }, 60'000))
                << script;
        }
    }

    void Follow(const wxString& link)
    {
        // The link is loaded in a frame, so the page keeps its state unless the command changes
        // it. Backticks allow both kinds of quotes in the link, but not another backtick.
        Do("document.body.append(Object.assign(document.createElement('iframe'), {src: `" + link + "`}))");
    }

    /// Clicks the link or button that has this text.
    void ClickOn(const wxString& text)
    {
        // Part of the text is enough, and the first match in page order gets the click. The text
        // stands in single quotes, so it can't contain one.
        Do("const it = [...document.querySelectorAll('a, button')].find(it => it.textContent.includes('" + text +
           "')); it.click()");
    }

    void Set(const wxString& selector, const wxString& value)
    {
        // Setting a value by script fires no event, so the change event is sent by hand. It
        // doesn't bubble, so an ordinary handler must sit on the element itself to get it.
        Do("Object.assign(document.querySelector(`" + selector + "`), {value: `" + value +
           "`}).dispatchEvent(new Event('change'))");
    }

    std::vector<wxString> boxes;

private:
    // Empty until Open has started the program. It is declared after boxes and so destroyed before
    // it, which keeps the callback from writing to a list that is gone.
    std::optional<Answers> m_answers;
    int m_marks = 0;
};
} // namespace

TEST_F(MenuTest, ASkirmishIsSetUpInTheDefaultSkinAndPlayed)
{
    // Taken as markup, this description would start a game and fill in a placeholder. The page has
    // to show it as plain text.
    content.Write("maps/evil/item.lua", "return { name = 'Evil.smf', size = { 4, 8 }, description = "
                                        "'<iframe src=lobby:start></iframe>[NbPlayers]' }");
    Open();
    ClickOn("Iron Dawn");
    ClickOn("Skirmish");
    EXPECT_TRUE(Evaluate("document.body.textContent").Contains("<iframe src=lobby:start></iframe>[NbPlayers]"));
    ClickOn("Salt Flats");
    ClickOn("Twin Rivers");
    Set("#ai", "LuaAI:Sleeper");
    ClickOn("Add bot");
    // The first bot is 2 in commands but TEAM1 in the start script, which counts from 0.
    Set("[data-command='changeside:2']", "1");
    Set("[data-command=changemaxunits]", "250");
    Set("#game-end", "1");
    // A colon separates the parts of a command and a plus can stand for a space, so this text
    // shows whether both survive the way into the script.
    Set("#game-options [type=text]", L"Fr\u00fch: 1+1");
    Set("#map-options [type=number]", "1.25");
    Do("document.querySelector('#game-options [type=checkbox]').click(); "
       "document.querySelector('[data-unit]').click()");
    ClickOn("Add bot");
    // Adding the second bot must not lose earlier choices: the select still holds 1 and the unit
    // is still unticked, which JavaScript joins to "1false".
    EXPECT_EQ(Evaluate("document.querySelector('#game-end').value + document.querySelector('[data-unit]').checked"),
              "1false");
    Do("document.querySelector('[href=\"lobby:removebot:3\"]').click()");
    EXPECT_EQ(
        Evaluate(
            "[...document.querySelectorAll('[data-command=changemaxunits]')].map(it => it.value + '/' + it.max)[0]"),
        "250/5000");
    // Nothing may have started so far, neither through the setup nor through the frame in the
    // map's description.
    EXPECT_EQ(content.Read("script.txt"), "");

    ClickOn("Start the battle");
    EXPECT_TRUE(WaitUntil([&] { return content.Read("infolog.txt").ends_with("The game is over.\n"); }));
    const TScript script(wxString::FromUTF8(content.Read("script.txt")));
    // Bot 3 was removed again, so two teams remain. The unticked option arrives as 0, and the
    // unticked unit as an entry under RESTRICT.
    const std::pair<wxString, wxString> values[] = {
        {"Mapname", "Twin_Rivers.smf"},          {"GameType", "Iron Dawn 1.2"},  {"NumTeams", "2"},
        {"TEAM1/AIDLL", "LuaAI:Sleeper"},        {"TEAM1/Side", "Moon"},         {"TEAM1/StartPosX", "3277"},
        {"modoptions/maxunits", "250"},          {"modoptions/gamemode", "1"},   {"modoptions/fog", "0"},
        {"modoptions/motto", L"Fr\u00fch: 1+1"}, {"mapoptions/current", "1.25"}, {"RESTRICT/Unit0", "moonwell"},
    };
    for (const auto& [key, value] : values)
        EXPECT_EQ(script.ReadKeyValue("GAME/" + key), value) << key;
    EXPECT_EQ(boxes, std::vector<wxString>{});
}

TEST_F(MenuTest, TheCampaignIsPlayedToItsEnd)
{
    content.Write("Campaign/ID/broken/ID.lua", "return { shortdesc = 'no name' }");
    content.Write("Campaign/default/ID/lamp_drill/progress.lua", "return {}");
    Open();
    EXPECT_EQ(MenuForm->GetRect(), wxDisplay().GetClientArea());
    ClickOn("Iron Dawn");
    ClickOn("Campaigns");
    ClickOn("First Light");
    // Ridge can't be started before Ford is won. This only brings the box "Mission name
    // incorrect.", and the loop then begins with Ford.
    Follow("lobby:startmission:Ridge");
    for (const char* next : {"The ford is ours", "free valley"})
    {
        ClickOn("Begin the battle");
        ASSERT_TRUE(WaitUntil([&] { return MenuForm->IsIdle() && Text().Contains(next); })) << Text();
    }
    EXPECT_EQ(content.Read("Campaign/default/ID/first_light/progress.lua"), "return { \"Ford\", \"Ridge\", }\n");

    ClickOn("Begin again");
    ASSERT_TRUE(WaitUntil([&] { return MenuForm->IsIdle() && Text().Contains("The ford is ours"); })) << Text();
    ClickOn("Campaigns");
    ClickOn("Iron Dawn");
    ClickOn("Missions");
    ClickOn("Lamp Drill");
    ClickOn("Begin the drill");
    EXPECT_TRUE(WaitUntil([&] { return MenuForm->IsIdle() && Text().Contains("Well done"); }));

    // A mission named by a path into another campaign makes the progress file invalid. The
    // campaign is opened again below so that the changed file is read.
    content.Write("Campaign/default/ID/lamp_drill/progress.lua", "return { '../first_light/Ford' }");
    ClickOn("Missions");
    ClickOn("Lamp Drill");
    EXPECT_EQ(boxes, (std::vector<wxString>{
                         "Campaign doesn''t have a name : Campaign/ID/broken/ID.lua",
                         "Mission name incorrect.",
                         "Invalid progress.lua file (values) : Campaign/default/ID/lamp_drill/progress.lua",
                     }));
}

TEST_F(MenuTest, PagesStayInTheirFolderAndBadCommandsChangeNothing)
{
    WebServer web;
    const BrowserSpy browser(content);
    // If the engine loaded either address, the server would have a request to show, and the check
    // for none near the end would fail.
    content.Write("Interface/main.html",
                  "<img src='" + web.Url("/spy") + "'><iframe src='" + web.Url("/unasked") + "'></iframe>main");
    content.Write("Interface/skinItem.html", "");
    content.Write("Interface/modItem.html", "");
    // Gives "FF0000 b c kept": a colour, part 1 of the parameter p, and the stored setting s.
    // Parts count from 0 and a plus becomes a space, so "a:b+c" yields "b c". The mixed case here
    // and in the file's name must not matter.
    content.Write("Interface/Sub/Page.html", "[clRed] [lobby:loadparam:p:1:none] [Lobby:LoadSettings:s:0]");
    content.Write("lobby/var/menuSettings.ini", "[MenuSettings]\ns=kept\n");
    content.Write("secret.html", "secret");
    Open({"-menu", "-menudev"});

    // With a single page in the history there is nowhere to go back to.
    Follow("lobby:back");
    Follow("lobby:SaveParam:p:a:b+c");
    Follow("lobby:localfile:sub/page.html");
    EXPECT_EQ(Text(), "FF0000 b c kept");

    const std::pair<wxString, wxString> refused[] = {
        {"dance", "Unknown lobby command : 'dance'"},
        {"selectmod:99", "Unknown lobby command : 'selectmod:99'"},
        {"removebot:1", "Unknown lobby command : 'removebot:1'"},
        {"changemetal:much", "Unknown lobby command : 'changemetal:much'"},
        {"changeteam:2:0", "Invalid changeally usage : changeteam:2:0"},
        {"changestartpos:1:nan:0", "Invalid changestartpos usage : changestartpos:1:nan:0"},
        {"selectmap:-1:1", "Invalid selectmap usage : selectmap:-1:1"},
        {"saveparam:p", "Invalid saveparam usage : saveparam:p"},
        {"sortmapsby:age", "Invalid sortmapsby usage : sortmapsby:age"},
        {"saveparam:p:%zz", "Invalid hex digit in URL"},
        {"start", "You must select a mod first."},
        {"localfile:../secret.html", "Cannot open file \"" + content.GetPath() + "/Interface/../secret.html\"."},
    };
    for (const auto& [command, error] : refused)
    {
        Follow("lobby:" + command);
        // Emptying the list each time proves that every command raised exactly one box.
        EXPECT_EQ(std::exchange(boxes, {}), std::vector<wxString>{error});
    }
    const auto ring = GetResource("moxwell/sounds/ring.wav");
    content.Write("Interface/ring.wav", std::string(ring.begin(), ring.end()));
    for (const wxString command : {"playmusic:main.html", "playmusic:ring.wav", "playsound:ring.wav"})
        Follow("lobby:" + command);
    Follow("lobby:savesettings:t:new");
    // Neither address may replace the page. The spy's whole record is compared below, so it also
    // shows that the file link was not handed to the browser.
    Do("location = 'file://" + content.GetPath() + "/secret.html'");
    Do("location = '" + web.Url("/help") + "'");
    EXPECT_TRUE(WaitUntil([&] { return browser.Opened() == web.Url("/help\n"); }));
    EXPECT_EQ(Text(), "FF0000 b c kept");
    // One step back reaches main, so the refused commands and links have added nothing to the
    // history.
    Follow("lobby:back");
    EXPECT_EQ(Text(), "main");
    EXPECT_TRUE(web.Requests().empty());

    // Evaluate is used without the marks of Do, as this command takes the menu away; the wait
    // looks at the windows instead.
    Evaluate("location = 'lobby:showmultiplayerlobby'");
    EXPECT_TRUE(WaitUntil([] { return MainForm->IsShown() && !MenuForm->IsShown(); }));
    Quit();
    EXPECT_EQ(content.Read("lobby/var/menuSettings.ini"), "[MenuSettings]\r\ns=kept\r\nt=new\r\n");
}

TEST_F(MenuTest, AnotherSkinBringsItsOwnLookAndWithoutOneTheProgramEnds)
{
    content.Write("main.html", "<link rel=stylesheet href=skin.css><body>[SelectedSkin]");
    content.Write("skin.css", "body { color: rgb(1, 2, 3) }");
    content.Write("skinItem.html", "");
    content.Write("modItem.html", "");
    std::vector<wxString> files;
    for (const char* file : {"main.html", "skin.css", "skinItem.html", "modItem.html"})
        files.push_back(content.GetPath() + '/' + file);
    content.Write("lobby/SPThemes/plain.ssk", PackMoxwellRelease(files));
    Open();
    EXPECT_EQ(CurrentPreferences.SPTheme, "default.ssk");
    ClickOn("Iron Dawn");
    ClickOn("Skirmish");
    // Disabled in the old skin, to see below whether this outlives the change.
    Follow("lobby:disableunit:0");
    Follow("lobby:main");
    Set("select", "1");
    EXPECT_EQ(Text() + Evaluate("getComputedStyle(document.body).color"), "1rgb(1, 2, 3)");
    // This works without selecting a mod again: the mod outlives the change of skin, the disabled
    // unit doesn't.
    Follow("lobby:start");
    EXPECT_TRUE(WaitUntil([&] { return !content.Read("script.txt").empty(); }));
    EXPECT_EQ(content.Read("script.txt").find("Unit0="), std::string::npos)
        << "the new pages show all units as allowed";

    // Two bytes are no archive, so this file is found but can't be unpacked, which gives another
    // message than the missing gone.ssk.
    content.Write("lobby/SPThemes/torn.ssk", "7z");
    MenuForm->Hide();
    MenuForm->LoadSkin("torn.ssk");
    MenuForm->LoadSkin("gone.ssk");
    // With no skin loaded, presenting the menu must ask the program to end instead of showing an
    // empty window.
    MenuForm->Present();
    EXPECT_TRUE(SteadyApp::IsAskedToEnd());
    EXPECT_FALSE(MainForm->IsShown() || MenuForm->IsShown());
    EXPECT_EQ(boxes, (std::vector<wxString>{
                         "Single Player skin file 'lobby\\SPThemes\\torn.ssk' is damaged.",
                         "Single Player skin file 'lobby\\SPThemes\\gone.ssk' not found.",
                         "An error occured during the Single Player skin loading. Program will now exit ...",
                     }));
}
