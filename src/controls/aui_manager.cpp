/*
 * Holds the one shared manager container and ties a pane to the life of its window, from AddPane
 * to the destroy event.
 */
#include "controls/aui_manager.h"

#include "base/global_object_holder.h"

#include <wx/aui/framemanager.h>

AuiManagerContainer& auimanager()
{
    static constinit GlobalObjectHolder<AuiManagerContainer> holder;
    return holder;
}

void RegisterPane(wxWindow& window, const wxString& caption)
{
    // Nothing is bound either, so a manager set later does not learn of this window.
    if (!auimanager().manager)
        return;
    auimanager().manager->AddPane(&window, wxLEFT, caption);
    window.Bind(wxEVT_DESTROY,
                [&window](wxWindowDestroyEvent& event)
                {
                    // Lets other handlers see the destruction too.
                    event.Skip();
                    // The event also comes up from the windows inside.
                    if (event.GetEventObject() == &window && auimanager().manager)
                        auimanager().manager->DetachPane(&window);
                });
}
