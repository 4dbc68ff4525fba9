/*
 * Wraps the toolkit's web view as a `BrowserView` and lets the owner decide where it may go. The
 * engine's "decide-policy" signal reaches `DecidePolicy`, which asks `may_navigate` and drops what
 * is refused. Requests for new windows and the end of a load are passed on through the other two
 * events. `MakeBrowserView` is the way in from outside.
 */
#include "moxwell/browser/browser_view.h"

#include <wx/webview.h>

#include <memory>

// WebKit knows whether the player himself has caused a navigation, but the toolkit doesn't pass it on. The engine's
// headers would need dozens of packages for these few functions.
extern "C"
{
    // Used only through pointers, so their contents needn't be known. No header checks the
    // functions below: their signatures must match the library's exactly.
    struct WebKitWebView;
    struct WebKitPolicyDecision;
    struct WebKitNavigationAction;
    struct WebKitURIRequest;
    WebKitNavigationAction* webkit_navigation_policy_decision_get_navigation_action(WebKitPolicyDecision*);
    WebKitURIRequest* webkit_navigation_action_get_request(WebKitNavigationAction*);
    int webkit_navigation_action_is_user_gesture(WebKitNavigationAction*);
    const char* webkit_uri_request_get_uri(WebKitURIRequest*);
    void webkit_policy_decision_ignore(WebKitPolicyDecision*);
    // The usual `g_signal_connect` is a macro around this function, hence the full form.
    unsigned long g_signal_connect_data(void* object, const char* signal, void (*handler)(), void* data,
                                        void (*destroy_data)(void*, void*), int flags);
}

namespace
{
/// WEBKIT_POLICY_DECISION_TYPE_NAVIGATION_ACTION
constexpr int is_navigation = 0;

/// Where a new view goes by itself.
const wxString blank_page = "about:blank";

class WebKitView : public BrowserView
{
public:
    WebKitView(wxWindow& parent, const Events& events)
        : m_may_navigate(events.may_navigate), m_view(wxWebView::New(&parent, wxID_ANY))
    {
        m_view->EnableHistory(false);
        // The signal takes a handler without its type, so the compiler can't check it: the
        // parameters of `DecidePolicy` must be those of "decide-policy", with `this` as the last
        // one.
        g_signal_connect_data(m_view->GetNativeBackend(), "decide-policy", reinterpret_cast<void (*)()>(DecidePolicy),
                              this, nullptr, 0);
        // `events` is captured as a copy, because the handlers outlive the constructor's
        // parameter.
        m_view->Bind(wxEVT_WEBVIEW_NEWWINDOW, [events](wxWebViewEvent& event) { events.new_window(event.GetURL()); });
        m_view->Bind(wxEVT_WEBVIEW_LOADED,
                     [events](wxWebViewEvent& event)
                     {
                         if (event.GetURL() != blank_page)
                             events.loaded();
                     });
    }

    wxWindow& GetWindow() override { return *m_view; }
    void Load(const wxString& url) override { m_view->LoadURL(url); }
    wxString GetUrl() const override { return m_view->GetCurrentURL(); }
    void EnableContextMenu(bool enable) override { m_view->EnableContextMenu(enable); }

    void SetStartScript(const wxString& script) override
    {
        // User scripts add up, so without this the earlier start scripts would run as well.
        m_view->RemoveAllUserScripts();
        m_view->AddUserScript(script);
    }

    wxString Evaluate(const wxString& script) override
    {
        wxString value;
        m_view->RunScript(script, &value);
        return value;
    }

private:
    /// True when it has decided.
    static int DecidePolicy(WebKitWebView*, WebKitPolicyDecision* decision, int type, WebKitView* view)
    {
        // False leaves the decision to the engine, here for new windows and responses.
        if (type != is_navigation)
            return false;
        WebKitNavigationAction* action = webkit_navigation_policy_decision_get_navigation_action(decision);
        const wxString url =
            wxString::FromUTF8(webkit_uri_request_get_uri(webkit_navigation_action_get_request(action)));
        if (url == blank_page || view->m_may_navigate(url, webkit_navigation_action_is_user_gesture(action)))
            return false;
        // Ignoring the decision cancels the navigation; true then keeps the engine's own handling
        // from deciding once more.
        webkit_policy_decision_ignore(decision);
        return true;
    }

    // Declared before the view, so it is destroyed after it: a signal during the view's end still
    // finds the function.
    const decltype(Events::may_navigate) m_may_navigate;
    const std::unique_ptr<wxWebView> m_view;
};
} // namespace

BrowserView* MakeBrowserView(wxWindow& parent, const BrowserView::Events& events)
{
    return new WebKitView(parent, events);
}
