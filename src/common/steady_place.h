#pragma once

#include <wx/gdicmn.h>

#include <functional>

class wxMoveEvent;
class wxShowEvent;
class wxTopLevelWindow;

/// The player may have left a window across two screens, or partly beyond the left edge. But one that reaches beyond
/// the lower right corner comes from a larger screen, and its buttons couldn't be seen: it is moved, and cut when need
/// be.
wxRect FitOnScreen(wxRect place);

/// Opens a window at a given place, from which it doesn't creep away, and tells its place when it is hidden or goes.
/// It must go before the window does.
class SteadyPlace
{
public:
    using Storage = std::function<void(const wxRect& place)>;

    /// Without a position the window first opens in the middle of its parent. The storage must not throw.
    SteadyPlace(wxTopLevelWindow& window, const wxSize& size, const wxPoint& position, Storage remember);
    ~SteadyPlace();
    SteadyPlace(const SteadyPlace&) = delete;
    SteadyPlace& operator=(const SteadyPlace&) = delete;

private:
    void OnShow(wxShowEvent& event);
    void OnMove(wxMoveEvent& event);

    wxTopLevelWindow& m_window;
    wxPoint m_position;
    wxSize m_size;
    Storage m_remember;
    bool m_was_shown = false;
};
