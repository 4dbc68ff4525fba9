#pragma once

#include <wx/weakref.h>
#include <wx/window.h>

#include <functional>

/// Runs a handler that may destroy its own window. The event goes on to further handlers unless it has.
inline void HandleAndSkip(wxWindow& window, wxEvent& event, std::function<void()> handler)
{
    const wxWeakRef<wxWindow> survivor(&window);
    handler();
    event.Skip(survivor != nullptr);
}
