/*
 * Presses each of the listed menu items in turn and checks both that the browser was given the
 * expected address and that a request to that address succeeds.
 */
#include "base/http.h"
#include "moxwell/browser_spy.h"
#include "moxwell/web_sites_test.h"

TEST_F(WebSitesTest, TheLinksOfTheHelpMenuLeadSomewhere)
{
    const BrowserSpy browser(content);
    Start();
    const std::pair<const char*, const char*> links[] = {
        {"mnuFAQ", "/wiki/FAQ"},
        {"mnuPlayingOrvel", "/wiki/Using_Orvel"},
        {"mnuGlossary", "/wiki/Glossary"},
        {"mnuStrategyAndTactics", "/wiki/Strategy_and_Tactics"},
        {"mnuOrvelHomePage", "/"},
        {"mnuMessageboard", "/phpbb/index.php"},
        {"mnuOrvelReplays", "/"},
        {"mnuOrvelLadder", "/"},
        {"mnuContentSite", "/"},
        {"mnuOrvelPortal", "/"},
        {"mnuGameSiteMods", "/mods/"},
        {"mnuGameSiteMaps", "/maps/"},
        {"mnuGameDownloads", "/downloads/"},
        {"SpTBXItem4", "/quennet/"},
        {"mnuBugTracker", "/mantis/"},
        {"SpTBXItem3", "/websvn/log.php?repname=orvel&path=%2FLobby%2FMoxwell%2F"},
    };
    std::string expected;
    for (const auto& [item, path] : links)
    {
        const std::string address = sites.web.Url(path);
        // `Opened()` is compared as one text, so the expected addresses pile up, one per line. The
        // wait below must be an ASSERT: one missing address would spoil the comparison for all
        // later items as well.
        expected += address + '\n';
        Press(wxString("MainForm.") + item);
        ASSERT_TRUE(WaitUntil([&] { return browser.Opened() == expected; })) << item << '\n' << browser.Opened();
        EXPECT_TRUE(HttpSend({.url = address}).Succeeded()) << address;
    }
}
