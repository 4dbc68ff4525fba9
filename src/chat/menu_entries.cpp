/*
 * Builds menus from lists of entries whose texts are translated on the way in; the caller of
 * MakeMenu owns the result.
 */
#include "chat/menu_entries.h"

#include <wx/intl.h>

void AppendEntries(wxMenu& menu, std::initializer_list<MenuEntry> entries)
{
    for (const MenuEntry& entry : entries)
    {
        if (entry.text)
            menu.Append(entry.id, wxGetTranslation(entry.text));
        else
            menu.AppendSeparator();
    }
}

wxMenu* MakeMenu(std::initializer_list<MenuEntry> entries)
{
    auto* menu = new wxMenu;
    AppendEntries(*menu, entries);
    return menu;
}
