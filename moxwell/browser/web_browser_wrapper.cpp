/*
 * Shows web pages in a panel and puts off making the web view until it is needed. `NavigateToURL`
 * only notes the address; `LoadWaitingPage` then runs at once if there is a view, otherwise after
 * the next paint, and makes the view, sets it up and loads. `Complete` ends the load, whether the
 * engine reports it, the time runs out or no view could be made. The owner takes part through the
 * `On…` functions.
 */
#include "moxwell/browser/web_browser_wrapper.h"

#include "common/guarded.h"
#include "moxwell/browser/browser_view.h"
#include "moxwell/forms/component.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/report.h"

#include <wx/dcclient.h>
#include <wx/dynlib.h>
#include <wx/filename.h>
#include <wx/renderer.h>
#include <wx/uri.h>

namespace
{
// After this time the page is shown and reported as complete, though its loading isn't stopped.
constexpr int load_time_limit = 15'000; // ms
constexpr int border_width = 1;
} // namespace

TWebBrowserWrapper::TWebBrowserWrapper(wxWindow* parent, const wxString& name) : wxPanel(parent)
{
    Own(OwnerFor(*parent), name, this, "TWebBrowserWrapper");
    m_time_limit.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { Complete(); });
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) { Arrange(); });
    // Nothing else tells that the last of the windows around this one has been shown.
    Bind(wxEVT_PAINT,
         [this](wxPaintEvent&)
         {
             // A paint handler must make this object even when it draws nothing, or the area stays
             // marked for painting.
             wxPaintDC canvas(this);
             if (Show3DBorder)
                 wxRendererNative::Get().DrawTextCtrl(this, canvas, GetClientRect());
             // Put off until the painting is over. Several paints may ask for it; the later calls
             // find no address and do nothing.
             if (!m_waiting_url.empty())
                 CallAfter(&TWebBrowserWrapper::LoadWaitingPage);
         });
}

TWebBrowserWrapper::~TWebBrowserWrapper()
{
    // The engine reports the end of a page that is still loading.
    OnBeforeNavigate2 = nullptr;
    OnDocumentComplete = nullptr;
    // Left to itself, the view would go after `m_time_limit`, which is declared later but which
    // `Complete` still stops.
    m_view.reset();
}

void TWebBrowserWrapper::NavigateToURL(const wxString& url)
{
    // A second address before the first paint replaces the first, which is then never loaded.
    m_waiting_url = url;
    m_is_busy = true;
    if (m_view)
        LoadWaitingPage();
    else
        Refresh();
}

bool TWebBrowserWrapper::NavigateToLocalFile(const wxString& path)
{
    if (!wxFileExists(path))
        return false;
    NavigateToURL(wxFileName::FileNameToURL(path));
    return true;
}

wxString TWebBrowserWrapper::GetURL() const
{
    // An address that still waits goes before the page in the view.
    return m_view && m_waiting_url.empty() ? m_view->GetUrl() : m_waiting_url;
}

wxString TWebBrowserWrapper::Evaluate(const wxString& script)
{
    return m_view ? m_view->Evaluate(script) : wxString();
}

void TWebBrowserWrapper::SetFocus()
{
    // A hidden view can't take the focus. The panel keeps it, and `Complete` hands it on when the
    // view appears.
    if (m_view && m_view->GetWindow().IsShown())
        m_view->GetWindow().SetFocus();
    else
        SetFocusIgnoringChildren();
}

void TWebBrowserWrapper::LoadWaitingPage()
{
    const wxString url = std::exchange(m_waiting_url, wxString());
    if (url.empty())
        return;
    // Completed even without a view, so that `IsBusy` ends and the owner gets his
    // `OnDocumentComplete`.
    if (!m_view && !MakeView())
        return Complete();

    m_view->EnableContextMenu(!UseCustomCtxMenu);
    // Has to be set before `Load` to hold for this page. The rules stand in a script string in
    // single quotes, so they must contain no such quote, backslash or line break.
    m_view->SetStartScript("document.documentElement.appendChild(document.createElement('style')).textContent = '" +
                           GetStyleSheet() + "';");
    Arrange();
    m_time_limit.StartOnce(load_time_limit);
    m_view->Load(url);
}

bool TWebBrowserWrapper::MakeView()
{
    // Being static, it is loaded once for all panels, and a failure isn't tried again.
    static const wxDllType module = wxDynamicLibrary::RawLoad(ProgramFile("moxwell_browser.so"));
    const auto make_view = reinterpret_cast<decltype(&MakeBrowserView)>(
        module ? wxDynamicLibrary::RawGetSymbol(module, "MakeBrowserView") : nullptr);
    if (!make_view)
    {
        ReportError("Error: web pages can't be shown, moxwell_browser.so could not be loaded.");
        return false;
    }
    const auto refuse_window = [this](const wxString& url)
    {
        if (OnNewWindow2)
            OnNewWindow2(url);
    };
    m_view.reset(make_view(*this, {.may_navigate = std::bind_front(&TWebBrowserWrapper::MayNavigate, this),
                                   .new_window = refuse_window,
                                   .loaded = [this] { Complete(); }}));
    // It is white until it has a page.
    m_view->GetWindow().Hide();
    return true;
}

bool TWebBrowserWrapper::MayNavigate(const wxString& url, bool is_users_wish)
{
    // Set before the handler is called, which may ask `IsUsersWish`.
    m_is_users_wish = is_users_wish;
    // A handler that fails has not agreed.
    bool is_allowed = false;
    Guarded([&] { is_allowed = !OnBeforeNavigate2 || OnBeforeNavigate2(url); });
    return is_allowed;
}

void TWebBrowserWrapper::Complete()
{
    m_time_limit.Stop();
    m_is_busy = false;
    // Read before the view appears. `Show` is true only when the view was hidden, so later pages
    // don't move the focus.
    const bool has_focus = FindFocus() == this;
    if (m_view && m_view->GetWindow().Show() && has_focus)
        SetFocus();
    if (OnDocumentComplete)
        OnDocumentComplete();
}

void TWebBrowserWrapper::Arrange()
{
    // The border takes one pixel on each side: a panel of 200 by 100 leaves 198 by 98 for the
    // view.
    if (m_view)
        m_view->GetWindow().SetSize(GetClientRect().Deflate(Show3DBorder ? border_width : 0));
}

wxString TWebBrowserWrapper::GetStyleSheet() const
{
    wxString rules;
    if (!ShowScrollBars)
        rules += "html::-webkit-scrollbar, body::-webkit-scrollbar { display: none }";
    if (!AllowTextSelection)
        rules += "html { -webkit-user-select: none; cursor: default }";
    return rules;
}

wxString LocalFileOfURL(const wxString& url)
{
    const wxURI address(url);
    return address.GetScheme().IsSameAs("file", false) ? wxURI::Unescape(address.GetPath()) : wxString();
}
