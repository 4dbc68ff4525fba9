#pragma once

#include "common/gtk_event.h"

#include <vector>

class wxKeyEvent;
class wxWindow;

/// What the player has typed before the window or the line is there for which he means it.
class EarlyKeys
{
public:
    bool IsEmpty() const { return m_keys.empty(); }
    /// Takes the key that is being handled, if it belongs to a line: the first letter begins one, and what follows may
    /// correct or send it.
    bool Keep(const wxKeyEvent& key);
    void Forget() { m_keys.clear(); }
    /// As if they came only now, to whatever has the keyboard in that window. They are lost below an open question.
    void GiveTo(const wxWindow& window);

private:
    std::vector<GtkEvent> m_keys;
};
