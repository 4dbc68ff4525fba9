#include "moxwell/browser/browser_view.h"

#include <wx/webview.h>

#include <memory>

namespace
{
/// Where a new view goes by itself.
const wxString blank_page = "about:blank";

class WebKitView : public BrowserView
{
public:
    WebKitView(wxWindow& parent, const Events& events) : m_view(wxWebView::New(&parent, wxID_ANY))
    {
        m_view->EnableHistory(false);
        m_view->Bind(wxEVT_WEBVIEW_NAVIGATING,
                     [events](wxWebViewEvent& event)
                     {
                         if (event.GetURL() != blank_page && !events.may_navigate(event.GetURL()))
                             event.Veto();
                     });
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
    const std::unique_ptr<wxWebView> m_view;
};
} // namespace

BrowserView* MakeBrowserView(wxWindow& parent, const BrowserView::Events& events)
{
    return new WebKitView(parent, events);
}
