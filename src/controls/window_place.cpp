#include "controls/window_place.h"

#include "settings/settings.h"

#include <wx/log.h>

namespace
{
void Remember(const wxString& name, const wxRect& place)
{
    try
    {
        settings().SetWindowSize(name, place.GetSize());
        settings().SetWindowPos(name, place.GetPosition());
        settings().SaveSettings();
    }
    catch (const std::exception& error)
    {
        wxLogMessage("place of %s: %s", name, error.what());
    }
}
} // namespace

WindowPlace::WindowPlace(wxTopLevelWindow& window, const wxString& name, const wxSize& first_size,
                         const wxPoint& first_position)
    : SteadyPlace(window, settings().GetWindowSize(name, first_size), settings().GetWindowPos(name, first_position),
                  [name](const wxRect& place) { Remember(name, place); })
{
}
