#pragma once

#include <wx/menu.h>

#include <initializer_list>

struct MenuEntry
{
    int id;
    const char* text; ///< to be translated; null for a separator
};

constexpr MenuEntry menu_separator{wxID_SEPARATOR, nullptr};

void AppendEntries(wxMenu& menu, std::initializer_list<MenuEntry> entries);
wxMenu* MakeMenu(std::initializer_list<MenuEntry> entries);
