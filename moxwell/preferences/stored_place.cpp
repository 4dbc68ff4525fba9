#include "moxwell/preferences/stored_place.h"

#include <wx/display.h>
#include <wx/toplevel.h>

#include <map>

namespace
{
/// The values of "WindowState".
enum WindowState
{
    Normal,
    Minimised,
    Maximised,
};

constexpr int SettleMilliseconds = 300;
/// So much of a window must stay right of the screen's left edge.
constexpr int MinVisibleWidth = 100;
constexpr int FallbackPosition = 10;
constexpr int MinExtent = 50;

/// It may have been on a screen that has gone.
bool IsOnAnyScreen(const wxRect& bounds)
{
    for (unsigned screen = 0; screen < wxDisplay::GetCount(); ++screen)
    {
        if (wxDisplay(screen).GetGeometry().Intersects(bounds))
            return true;
    }
    return false;
}
} // namespace

wxRect FixFormBounds(wxRect bounds, const wxSize& screen)
{
    bounds.width = std::clamp(bounds.width, MinExtent, screen.x);
    bounds.height = std::clamp(bounds.height, MinExtent, screen.y);
    if (bounds.y < 0)
        bounds.y = FallbackPosition;
    if (bounds.x < MinVisibleWidth - bounds.width)
        bounds.x = FallbackPosition;
    return bounds;
}

StoredPlace& StoredPlace::Of(wxTopLevelWindow& window)
{
    static std::map<const wxObject*, StoredPlace> places;
    const auto [place, is_new] = places.try_emplace(&window, window);
    if (is_new)
    {
        window.Bind(wxEVT_DESTROY,
                    [](wxWindowDestroyEvent& event)
                    {
                        event.Skip();
                        places.erase(event.GetEventObject());
                    });
    }
    return place->second;
}

StoredPlace::StoredPlace(wxTopLevelWindow& window) : m_window(window), m_size(window.GetSize()), m_state(Normal)
{
    m_window.Bind(wxEVT_MOVE, &StoredPlace::OnMoveOrSize, this);
    m_window.Bind(wxEVT_SIZE, &StoredPlace::OnMoveOrSize, this);
    m_window.Bind(wxEVT_SHOW, &StoredPlace::OnShow, this);
    m_settle_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { NoteBounds(); });
}

StoredPlace::~StoredPlace()
{
    m_window.Unbind(wxEVT_MOVE, &StoredPlace::OnMoveOrSize, this);
    m_window.Unbind(wxEVT_SIZE, &StoredPlace::OnMoveOrSize, this);
    m_window.Unbind(wxEVT_SHOW, &StoredPlace::OnShow, this);
}

std::vector<StoredValue> StoredPlace::PositionValues()
{
    const auto value = [this](const char* name, std::optional<int>& edge)
    {
        return StoredNumber(
            name,
            [this, &edge]
            {
                NoteBounds();
                return edge;
            },
            [&edge](int stored) { edge = stored; });
    };
    return {value("Left", m_left), value("Top", m_top)};
}

std::vector<StoredValue> StoredPlace::SizeValues()
{
    const auto value = [this](const char* name, int& extent)
    {
        return StoredNumber(
            name,
            [this, &extent]
            {
                NoteBounds();
                return extent;
            },
            [&extent](int stored) { extent = stored; });
    };
    return {value("Width", m_size.x), value("Height", m_size.y)};
}

StoredValue StoredPlace::StateValue()
{
    return StoredNumber(
        "WindowState",
        [this]
        {
            NoteBounds();
            return m_state;
        },
        [this](int stored) { m_state = stored; });
}

void StoredPlace::ApplyBounds()
{
    const wxRect bounds = FixFormBounds({wxPoint(m_left.value_or(0), m_top.value_or(0)), m_size}, wxGetDisplaySize());
    m_window.SetSize(bounds.GetSize());
    if ((m_left || m_top) && IsOnAnyScreen(bounds))
        m_window.Move(bounds.GetPosition());
}

void StoredPlace::ApplyState()
{
    if (m_state == Maximised)
        m_window.Maximize();
    else if (m_state == Minimised && &m_window == wxTheApp->GetTopWindow())
        m_window.Iconize();
}

void StoredPlace::OnMoveOrSize(wxEvent& event)
{
    event.Skip();
    if (m_window.IsShown())
        m_settle_timer.StartOnce(SettleMilliseconds);
}

void StoredPlace::OnShow(wxShowEvent& event)
{
    event.Skip();
    if (!event.IsShown())
        Note();
}

void StoredPlace::NoteBounds()
{
    if (m_window.IsShown())
        Note();
}

void StoredPlace::Note()
{
    m_state = m_window.IsIconized() ? Minimised : m_window.IsMaximized() ? Maximised : Normal;
    if (m_state != Normal)
        return;
    m_left = m_window.GetPosition().x;
    m_top = m_window.GetPosition().y;
    m_size = m_window.GetSize();
}
