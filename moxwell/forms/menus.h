#pragma once

// Named menus. An item belongs to the owner of its menu; one without a name is reached by no path.

#include "moxwell/forms/component.h"

#include <wx/menu.h>

/// Lives as long as its owner. Its `OnChange` runs each time before it opens, also that of a submenu.
wxMenu* NewPopupMenu(wxWindow* owner, const wxString& name, std::function<void()> on_popup = {});

/// A caption that comes from outside passes `wxControl::EscapeMnemonics` first. The handler of a check or radio item
/// finds the mark already changed.
wxMenuItem* AddMenuItem(wxMenu* menu, const wxString& name, const wxString& caption,
                        std::function<void()> on_click = {}, wxItemKind kind = wxITEM_NORMAL);
wxMenu* AddSubmenu(wxMenu* menu, const wxString& name, const wxString& caption, std::function<void()> on_popup = {});
wxMenuItem* AddSeparator(wxMenu* menu);

/// The item that opens a submenu.
wxMenuItem* ItemOf(wxMenu* submenu);
/// A hidden item keeps its place.
void SetVisible(wxMenuItem* item, bool visible);
bool IsVisible(const wxMenuItem* item);
/// Destroys the items that have no name, for a menu that is filled anew each time.
void ClearUnnamedItems(wxMenu* menu);

/// Opens it at the mouse, and returns when it has closed and the chosen item's handler has run. Meanwhile the lobby
/// goes on: users and battles may go.
void Popup(wxMenu* menu, wxWindow* window);
void PopupBelow(wxMenu* menu, wxWindow* button);
/// What `Popup` does first: runs `OnChange` of the menu and its submenus.
void PrepareMenu(wxMenu* menu);
