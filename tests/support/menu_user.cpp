/*
 * Watches the program's events through a global filter and reacts to a menu's opening.
 */
#include "support/menu_user.h"

#include <gtk/gtk.h>
#include <wx/app.h>
#include <wx/menu.h>

MenuUser::MenuUser(std::function<void(wxMenu&)> use) : m_use(std::move(use))
{
    wxEvtHandler::AddFilter(this);
}

MenuUser::~MenuUser()
{
    wxEvtHandler::RemoveFilter(this);
}

int MenuUser::FilterEvent(wxEvent& event)
{
    if (event.GetEventType() == wxEVT_MENU_OPEN)
        wxTheApp->CallAfter(
            [this, menu = static_cast<wxMenuEvent&>(event).GetMenu()]
            {
                // Runs later from the event loop, so this object must still exist then.
                m_use(*menu);
                gtk_menu_shell_cancel(GTK_MENU_SHELL(menu->m_menu));
            });
    return Event_Skip;
}
