/*
 * Fills the two news browsers of the main window. Each timer call starts a thread that fetches the
 * feed and returns to the main thread, where the strip is written to a local page and shown. The
 * first result also decides whether the large news page is loaded or the news area is folded away.
 * Navigation in both browsers passes one filter, which keeps them on their own pages.
 */
#include "moxwell/app/moxwell_thread.h"
#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/html_template.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"
#include "moxwell/misc/web_request.h"
#include "moxwell/news/news_strip.h"
#include "moxwell/preferences/preferences.h"

#include <wx/uri.h>

namespace
{
constexpr std::uint64_t largest_feed = 4 << 20;

wxString StripFile(const wxString& name)
{
    return ProgramFile("lobby/ScrollingNews/" + name);
}

bool IsOwnPage(const wxString& url)
{
    const wxString address = wxURI::Unescape(url);
    const wxString news_page = wxURI::Unescape(NewsPageUrl());
    // Both sides are unescaped and compared without case, so "%7E" and "~" count as the same. The
    // variant with a slash covers a setting that lacks the final one.
    return address.IsSameAs(news_page, false) || address.IsSameAs(news_page + '/', false) ||
           LocalFileOfURL(url).IsSameAs(StripFile("page.html"), false);
}

bool OnNewsBrowserBeforeNavigate2(const TWebBrowserWrapper& browser, const wxString& url)
{
    const bool is_own = IsOwnPage(url);
    // Only a foreign address that the user chose goes to the outside browser. Other foreign
    // navigation, such as a redirect, is just refused by the false result.
    if (!is_own && browser.IsUsersWish())
    {
        OpenURLInDefaultBrowser(url);
        // The click has taken the focus from the chat.
        if (!MainForm->IsNewsExpanded())
            MainForm->ActiveTab().SetFocus();
    }
    return is_own;
}

TWebBrowserWrapper* NewBrowser(wxPanel* panel, const wxString& name)
{
    auto* const browser = new TWebBrowserWrapper(panel, name);
    browser->Show3DBorder = false;
    // The reference wrapper is needed because bind_front would otherwise try to copy the browser.
    browser->OnBeforeNavigate2 = std::bind_front(OnNewsBrowserBeforeNavigate2, std::cref(*browser));
    Dock(browser, Align::Client);
    return browser;
}

void MakeBrowsers(TMainForm& form)
{
    form.NewsBrowser = NewBrowser(form.NewsPanel, "NewsBrowser");
    form.ScrollingNewsBrowser = NewBrowser(form.ScrollingNewsPanel, "ScrollingNewsBrowser");
    form.ScrollingNewsBrowser->ShowScrollBars = false;
    form.ScrollingNewsBrowser->UseCustomCtxMenu = true;
    form.ScrollingNewsBrowser->AllowTextSelection = false;
}

void ShowStrip(const std::vector<NewsItem>& items)
{
    // Static because the strip remembers the titles of the first feed; a new one for each call
    // would never show an item as new.
    static NewsStrip strip;
    const wxString page = strip.MakePage(items, {.page = ReadTextFile(StripFile("template.html")),
                                                 .item = ReadTextFile(StripFile("newsItem.html")),
                                                 .new_item = ReadTextFile(StripFile("newNewsItem.html"))});
    // When the page can't be saved, the browser keeps what it shows.
    if (SaveFile(StripFile("page.html"), PageBytes(page)))
        MainForm->ScrollingNewsBrowser->NavigateToLocalFile(StripFile("page.html"));
}

/// The news page waits for the first feed: when the site is away, the lobby takes its place, without a web engine.
void ShowFirstNewsPage(bool is_site_there)
{
    // An address means that the page was loaded before, so later feeds don't disturb the reader.
    // After a failure it is still empty, and the next good feed loads the page.
    if (!MainForm->NewsBrowser->GetURL().empty())
        return;
    if (is_site_there)
        MainForm->NewsBrowser->NavigateToURL(NewsPageUrl());
    else
        MainForm->ArrangeNews(false);
}

class TNewsFeedThread : public TMoxwellThread
{
    void Execute() override
    {
        HttpRequest request = OnMain([] { return MakeWebRequest(NewsFeedUrl()); });
        request.maximum_size = largest_feed;
        const HttpResponse response = HttpSend(request, StopToken());
        // A failed transfer and an unreadable feed both end as no value. A readable feed without
        // items is a success and gives an empty strip.
        const auto items = response.Succeeded() ? ParseNewsFeed(response.body) : std::nullopt;
        OnMain(
            [&]
            {
                if (items)
                    ShowStrip(*items);
                else
                    MainForm->AddMainLog("Scrolling news RSS Feed's server unavailable.", Colors.Error);
                ShowFirstNewsPage(items.has_value());
            });
    }
};
} // namespace

void TMainForm::ScrollingNewsImterTimer()
{
    if (!NewsBrowser)
    {
        // The browsers must exist before the thread starts, since its result is shown in them.
        // Later timer calls only fetch the feed again.
        MakeBrowsers(*this);
        ArrangeNews(true);
    }
    StartThread<TNewsFeedThread>();
}

void TMainForm::ExpandNewsButtonClick()
{
    ArrangeNews(!IsNewsExpanded());
    // Asked again after the switch: folding the news away loads nothing, while each unfolding
    // loads the page afresh.
    if (!IsNewsExpanded())
        return;
    NewsBrowser->NavigateToURL(NewsPageUrl());
    NewsBrowser->SetFocus();
}
