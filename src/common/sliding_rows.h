#pragma once

#include <chrono>

class wxMouseEvent;
class wxWindow;

/// For a list whose rows come and go by themselves. When another row has slid below the mouse, a click in the next
/// moment is still for the one that the player saw there: it is dropped, before it joins another battle or kicks
/// another player.
class SlidingRows
{
public:
    /// The window that gets the clicks. To be called when it has bound its own handlers.
    void GuardClicks(wxWindow& rows);
    /// Another row lies below the mouse now.
    void Slide() { m_last_slide = std::chrono::steady_clock::now(); }

private:
    void OnPress(wxMouseEvent& event);

    std::chrono::steady_clock::time_point m_last_slide;
    bool m_has_dropped_press = false;
};
