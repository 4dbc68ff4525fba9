#pragma once

#include <wx/string.h>

#include <functional>

class wxWindow;

/// All that the program and "moxwell_browser.so" know of each other. Only that module links the web engine, which
/// would otherwise take its time and memory at every start.
class BrowserView
{
public:
    struct Events
    {
        /// Before each navigation, also of a frame and of `Load`. False refuses it.
        std::function<bool(const wxString& url, bool is_users_wish)> may_navigate;
        /// No such window ever opens.
        std::function<void(const wxString& url)> new_window;
        /// Also after a failure.
        std::function<void()> loaded;
    };

    virtual ~BrowserView() = default;

    /// A child of the parent; it goes with this object.
    virtual wxWindow& GetWindow() = 0;
    virtual void Load(const wxString& url) = 0;
    virtual wxString GetUrl() const = 0;
    virtual void EnableContextMenu(bool enable) = 0;
    /// It runs first in every page that is loaded from now on.
    virtual void SetStartScript(const wxString& script) = 0;
    /// Runs the event loop until the page has given the script's value.
    virtual wxString Evaluate(const wxString& script) = 0;
};

/// The module's one function. The caller owns the view.
extern "C" BrowserView* MakeBrowserView(wxWindow& parent, const BrowserView::Events& events);
