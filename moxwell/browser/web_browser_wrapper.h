#pragma once

#include <wx/panel.h>
#include <wx/timer.h>

#include <functional>
#include <memory>

class BrowserView;

/// A panel that shows web pages. The web engine is loaded when the panel is on the screen and has something to show;
/// without "moxwell_browser.so" the panel stays empty. No page ever gets a window of its own.
class TWebBrowserWrapper : public wxPanel
{
public:
    TWebBrowserWrapper(wxWindow* parent, const wxString& name);
    ~TWebBrowserWrapper() override;

    /// Returns at once; `OnDocumentComplete` follows.
    void NavigateToURL(const wxString& url);
    /// False, and nothing happens, when the file is missing.
    bool NavigateToLocalFile(const wxString& path);
    wxString GetURL() const;
    /// From a `NavigateTo…` until its `OnDocumentComplete`.
    bool IsBusy() const { return m_is_busy; }

    /// The value of a script in the page. The event loop runs meanwhile.
    wxString Evaluate(const wxString& script);

    void SetFocus() override;

    /// Before each navigation, also the program's own; the address is percent-encoded. False cancels it.
    std::function<bool(const wxString& url)> OnBeforeNavigate2;
    /// For `OnBeforeNavigate2`: the player has clicked or pressed a key for it. Frames, timers and scripts navigate,
    /// too.
    bool IsUsersWish() const { return m_is_users_wish; }
    /// A link wanted a window of its own, and didn't get it.
    std::function<void(const wxString& url)> OnNewWindow2;
    /// The page is there, has failed, or has taken too long.
    std::function<void()> OnDocumentComplete;

    // These hold from the next `NavigateTo…` on.
    /// Instead of the engine's own menu: the panel's popup menu, if it has one.
    bool UseCustomCtxMenu = false;
    bool Show3DBorder = true;
    bool ShowScrollBars = true;
    bool AllowTextSelection = true;

private:
    void LoadWaitingPage();
    bool MakeView();
    bool MayNavigate(const wxString& url, bool is_users_wish);
    void Complete();
    void Arrange();
    wxString GetStyleSheet() const;

    std::unique_ptr<BrowserView> m_view;
    /// What is loaded once the panel is on the screen.
    wxString m_waiting_url;
    bool m_is_busy = false;
    bool m_is_users_wish = false;
    wxTimer m_time_limit;
};

/// The path that a "file:" address names; empty for any other address.
wxString LocalFileOfURL(const wxString& url);
