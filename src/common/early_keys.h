#pragma once

#include "common/gtk_event.h"

#include <vector>

class wxWindow;

/// What the player has typed before the window or the line is there for which he means it.
class EarlyKeys
{
public:
    bool IsEmpty() const { return m_keys.empty(); }
    /// The one that is being handled.
    void Keep() { m_keys.push_back(GetCurrentGtkEvent()); }
    void Forget() { m_keys.clear(); }
    /// As if they came only now, to whatever has the keyboard in that window. They are lost below an open question.
    void GiveTo(const wxWindow& window);

private:
    std::vector<GtkEvent> m_keys;
};
