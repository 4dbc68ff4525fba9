#include "common/sliding_rows.h"

#include <wx/window.h>

namespace
{
/// What a player needs to see that a row has changed, and to hold back his finger.
constexpr std::chrono::milliseconds time_to_notice{500};
} // namespace

void SlidingRows::GuardClicks(wxWindow& rows)
{
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_RIGHT_DOWN})
        rows.Bind(type, &SlidingRows::OnPress, this);
}

void SlidingRows::OnPress(wxMouseEvent& event)
{
    const bool is_early = std::chrono::steady_clock::now() - m_last_slide < time_to_notice;
    // The second half of a double click goes the way of the first.
    m_has_dropped_press = is_early || (event.LeftDClick() && m_has_dropped_press);
    event.Skip(!m_has_dropped_press);
}
