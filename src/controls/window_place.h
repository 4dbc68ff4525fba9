#pragma once

#include "common/steady_place.h"

#include <wx/string.h>

/// Opens a window where the player left it, and remembers its place and size when it is hidden or goes. A member of the
/// window.
class WindowPlace : private SteadyPlace
{
public:
    /// The name is the one in the settings. Without a position the window first opens in the middle of its parent.
    WindowPlace(wxTopLevelWindow& window, const wxString& name, const wxSize& first_size,
                const wxPoint& first_position = wxDefaultPosition);
};
