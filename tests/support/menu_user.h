#pragma once

#include "common/gtk.h"

#include <wx/app.h>
#include <wx/eventfilter.h>
#include <wx/menu.h>

#include <functional>

/// While it lives, each popup menu that opens is used and then closed.
class MenuUser : public wxEventFilter
{
public:
    explicit MenuUser(std::function<void(wxMenu&)> use) : m_use(std::move(use)) { wxEvtHandler::AddFilter(this); }
    ~MenuUser() override { wxEvtHandler::RemoveFilter(this); }

private:
    int FilterEvent(wxEvent& event) override
    {
        if (event.GetEventType() == wxEVT_MENU_OPEN)
            wxTheApp->CallAfter(
                [this, menu = static_cast<wxMenuEvent&>(event).GetMenu()]
                {
                    m_use(*menu);
                    CallGtk("gtk_menu_shell_cancel", menu->m_menu);
                });
        return Event_Skip;
    }

    std::function<void(wxMenu&)> m_use;
};
