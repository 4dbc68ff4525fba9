#include "common/early_keys.h"

#include "common/window_utils.h"

#include <wx/dialog.h>

#include <utility>

void EarlyKeys::GiveTo(const wxWindow& window)
{
    std::vector<GtkEvent> keys = std::exchange(m_keys, {});
    const wxWindow* const top_level = wxGetTopLevelParent(const_cast<wxWindow*>(&window));
    // An open question would get them, and take a blank for an answer.
    const wxWindow* const question = FindOpenQuestion();
    if (!top_level->IsShown() || (question && question != top_level))
        return;
    for (GtkEvent& key : keys)
    {
        SetSurface(key, CallGtk<void*>("gtk_widget_get_window", top_level->GetHandle()));
        CallGtk("gtk_main_do_event", key.get());
    }
}
