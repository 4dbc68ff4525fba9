/*
 * Stores copies of key events that arrive too early, and later feeds them to GTK in the order they
 * were typed.
 */
#include "common/early_keys.h"

#include "common/window_utils.h"
#include "common/writing_line.h"

#include <wx/dialog.h>

#include <utility>

bool EarlyKeys::Keep(const wxKeyEvent& key)
{
    const bool begins_line = Writes(key) || key.GetKeyCode() == WXK_SPACE;
    const bool belongs_to_line = begins_line || (!IsEmpty() && !key.HasModifiers());
    if (belongs_to_line)
        m_keys.push_back(GetCurrentGtkEvent());
    return belongs_to_line;
}

void EarlyKeys::GiveTo(const wxWindow& window)
{
    // Emptied first, so that the early return below drops the keys for good.
    const std::vector<GtkEvent> keys = std::exchange(m_keys, {});
    const wxWindow* const top_level = wxGetTopLevelParent(const_cast<wxWindow*>(&window));
    // An open question would get them, and take a blank for an answer.
    const wxWindow* const question = FindOpenQuestion();
    if (!top_level->IsShown() || (question && question != top_level))
        return;
    for (const GtkEvent& key : keys)
    {
        // GTK delivers an event by the surface it names, which is still the one where the key was
        // pressed.
        SetSurface(key.get(), CallGtk<void*>("gtk_widget_get_window", top_level->GetHandle()));
        CallGtk("gtk_main_do_event", key.get());
    }
}
