/*
 * Tests how news and updates get from a web site to the player. The tests of the parsers and of
 * the strip work on plain strings, without the program. Those of the fixture point all sites to a
 * local web server, start Moxwell without a lobby connection and then look at what the views show,
 * what reaches the browser, what the log says and which boxes come up. The pages of that server
 * may change while the program runs, and the update test does so between its checks.
 */
#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/browser_spy.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/downloads/update_installer.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/text.h"
#include "moxwell/moxwell_test.h"
#include "moxwell/news/lobby_update_thread.h"
#include "moxwell/news/news_strip.h"
#include "moxwell/news/update_offer.h"
#include "support/answers.h"
#include "support/controls.h"
#include "webd/webd.h"

namespace
{
class NewsTest : public MoxwellTest
{
protected:
    NewsTest()
    {
        Configure("ConnectOnStartup", 0);
        // Replaces the closed port that the base constructor has set. The member `site` exists by
        // now, since members are built before this body runs.
        SetWebPort(site.web.Port());
    }
    // `site` is destroyed before the base destructor runs. Quitting here ends the program while
    // its web server still answers.
    ~NewsTest() override { Quit(); }

    static bool MainLogHas(const wxString& text)
    {
        return JoinStringList(MainForm->FindTab("$Local")->RichEdit->GetLines(), "\n").Contains(text);
    }

    static void CheckForUpdate(bool beta, bool quiet)
    {
        const auto thread = StartThread<TLobbyUpdateThread>(beta, quiet, 0, false);
        // The handle doesn't keep the thread alive, so one that has ended may be gone already.
        // Both states count as finished.
        ASSERT_TRUE(WaitUntil([&] { return thread.expired() || thread.lock()->IsFinished(); }));
    }

    Webd site;
};
} // namespace

TEST(NewsStripTest, WhatComesAfterTheFirstFeedStaysNew)
{
    // The first title contains a placeholder, "[url]", as plain text. The page must show it and
    // not put the link there.
    const auto items = ParseNewsFeed("<rss><channel><title>T</title><item><title>a &lt;[url]</title><link>\"x</link>"
                                     "<description><![CDATA[<b>d</b>]]></description></item>"
                                     "<item><title>b</title></item></channel></rss>");
    ASSERT_TRUE(items);
    const NewsStrip::Templates templates{"([NEWSITEMS])", "[title]|[url]|[description]", "new [Title]"};
    // The title arrives as "a <[url]". Its "<" becomes &#60; and its "[" becomes &#91;, so the
    // later replacement of placeholders finds nothing in it. The quote in the link becomes &#34;,
    // while the description keeps its tags.
    const wxString first = "a &#60;&#91;url]|&#34;x|<b>d</b>\r\n";

    NewsStrip strip;
    // An empty feed doesn't count as the first one: the item that follows in the next call isn't
    // marked as new.
    EXPECT_EQ(strip.MakePage({}, templates), "()");
    EXPECT_EQ(strip.MakePage({items->front()}, templates), '(' + first + ')');
    // Showing the page doesn't make "b" old, so the second round gives the same text. "[Title]" is
    // filled in just as "[title]" is.
    for (int again = 0; again < 2; ++again)
        EXPECT_EQ(strip.MakePage(*items, templates), '(' + first + "new b\r\n)");
    EXPECT_FALSE(ParseNewsFeed("<rss><chan"));
}

TEST(UpdateFileTest, HasALineForBetasAndOneForReleases)
{
    const wxString file = "600 http://b\r\n590 http://r Two\\nlines here\r\n";
    EXPECT_EQ(ParseUpdateFile(file, true).value().revision, 600);
    EXPECT_EQ(ParseUpdateFile(file, false).value().message, "Two\nlines here");
    for (const char* broken : {"", "600 http://b\n", "x http://b\n1 http://r", "600\n1 http://r"})
        EXPECT_FALSE(ParseUpdateFile(broken, true)) << broken;
}

TEST_F(NewsTest, ShowsPageAndBandAndSendsTheirLinksToTheBrowser)
{
    const BrowserSpy browser(content);
    // Only a click leads out of the page.
    site.web.AddPage("/moxwell.php/",
                     {.type = "text/html",
                      .body = "<iframe src='/frame'></iframe><a href='/files.php?subcategory_id=2'>maps"
                              "</a><meta http-equiv='refresh' content='0; url=/refresh'>"});
    Start();
    // The address may change before the page has loaded, so both are checked.
    const auto shows = [](const TWebBrowserWrapper* view, const wxString& page)
    { return !view->IsBusy() && view->GetURL().EndsWith(page); };

    ASSERT_TRUE(MainForm->IsNewsExpanded());
    ASSERT_TRUE(WaitUntil([&] { return shows(MainForm->NewsBrowser, "/moxwell.php/"); }, 60'000));
    MainForm->NewsBrowser->Evaluate("document.links[0].click()");
    // The spy gives one line for each address. Equality with a single line also shows that neither
    // the frame nor the refresh has gone to the browser.
    EXPECT_TRUE(WaitUntil([&] { return browser.Opened() == site.web.Url("/files.php?subcategory_id=2\n"); }));
    // The click was sent to the browser, and the view itself has stayed where it was.
    EXPECT_EQ(MainForm->NewsBrowser->GetURL(), site.web.Url("/moxwell.php/"));

    Click(MainForm->ExpandNewsButton);
    EXPECT_FALSE(MainForm->IsNewsExpanded());
    EXPECT_TRUE(WaitUntil([&] { return shows(MainForm->ScrollingNewsBrowser, "/page.html"); }, 60'000));
    EXPECT_NE(content.Read("lobby/ScrollingNews/page.html").find(">Two new maps</a>"), std::string::npos);
    const wxWindow& band = *MainForm->ScrollingNewsBrowser;
    // Clicks by screen position, 30 pixels from the left edge at half the height, where a link of
    // the band has to be.
    ClickAt(band.GetScreenPosition() + wxPoint(30, band.GetSize().y / 2));
    EXPECT_TRUE(WaitUntil([&] { return std::ranges::count(browser.Opened(), '\n') == 2; }));
    // The click must not leave the keyboard in the band: typing goes on in the input line of the
    // active tab.
    EXPECT_TRUE(WaitForKeyboard(*MainForm->ActiveTab().InputEdit));

    // The band is fetched again every ten minutes. The end doesn't wait for a slow site.
    site.web.Hold("/");
    // Counted after the hold, so a higher number can come only from the fetch below. Its answer is
    // still held back when the test ends, and quitting must cope with that.
    const std::size_t before = site.web.Requests("/").size();
    EXPECT_TRUE(MainForm->ScrollingNewsImter.IsRunning());
    EXPECT_EQ(MainForm->ScrollingNewsImter.GetInterval(), 600'000);
    // Calls the timer's handler directly instead of waiting for the 600,000 ms, which are ten
    // minutes.
    MainForm->ScrollingNewsImter.Notify();
    EXPECT_TRUE(WaitUntil([&] { return site.web.Requests("/").size() > before; }));
}

TEST_F(NewsTest, WithoutFeedTheLobbyShowsAndUpdatesAreStillOffered)
{
    site.web.AddPage("/", WebAnswer::NotFound());
    Start();
    EXPECT_TRUE(WaitUntil([] { return MainLogHas("Scrolling news RSS Feed's server unavailable."); }));
    EXPECT_FALSE(MainForm->IsNewsExpanded());

    std::vector<wxString> boxes;
    const Answers answers(
        [&](wxDialog& dialog)
        {
            const auto* box = dynamic_cast<wxMessageDialog*>(&dialog);
            if (box)
                boxes.push_back(box->GetMessage());
            // "No" refuses each offer. Dialogs that are no message boxes are left to the other
            // hooks.
            return box ? wxID_NO : wxID_NONE;
        });
    const auto offer = [&](const WebAnswer& file) { site.web.AddPage("/Moxwell_update_v3.txt", file); };

    // Of the six checks up to the comparison of `boxes`, two bring a box. A quiet check that finds
    // nothing newer says nothing, and a missing or broken file goes to the log.
    CheckForUpdate(false, true);
    CheckForUpdate(true, false);
    offer(WebAnswer::NotFound());
    CheckForUpdate(true, false);
    offer(WebAnswer::Text("one line"));
    CheckForUpdate(true, false);
    // The first line is for betas, the second for releases. A check without betas therefore takes
    // 9000 and shows its text, "New!", although 9001 is higher.
    offer(WebAnswer::Text("9001 " + site.web.Url("/beta.7z") + "\n9000 " + site.web.Url("/release.7z") + " New!\n"));
    CheckForUpdate(false, true);
    // Its program had a lower number. It comes again only when the player looks for it.
    NoteInstalledRevision(9000);
    CheckForUpdate(false, true);
    EXPECT_EQ(boxes, (std::vector<wxString>{"Your lobby version is up to date.", "New!"}));
    // The same file as before, but not quiet: the revision that was noted no longer holds the
    // offer back, and a third box comes.
    CheckForUpdate(false, false);
    EXPECT_EQ(boxes.size(), 3u);
    EXPECT_TRUE(WaitUntil([] { return MainLogHas("Warning: Auto-update file broken."); }));
    EXPECT_TRUE(MainLogHas("Warning: Lobby update server unavailable."));
    // All offers were refused, so the file itself has not been fetched.
    EXPECT_TRUE(site.web.Requests("/release.7z").empty());
}
