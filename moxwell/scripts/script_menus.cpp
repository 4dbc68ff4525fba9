// The scripts' menu items and drop-down buttons.

#include "moxwell/forms/align_sizer.h"
#include "moxwell/forms/menus.h"
#include "moxwell/scripts/console.h"
#include "moxwell/scripts/gui.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/scripts/script_controls.h"

#include <deque>
#include <map>

namespace
{

// Short names that scripts may use for the program's menus. FindScriptMenu takes a name that isn't
// listed here as a component's path.
const std::map<wxString, wxString> menu_paths = {
    {"HostBattle", "MainForm.HostBattlePopupMenu"},
    {"Help", "MainForm.HelpPopupMenu"},
    {"HelpWiki", "MainForm.SubMenuWiki"},
    {"HelpDownload", "MainForm.SubMenuDownload"},
    {"BattleItem", "MainForm.BattleListPopupMenu"},
    {"PlayerItem", "MainForm.ClientPopupMenu"},
    {"PlayerItemModeration", "MainForm.ModerationSubmenuItem"},
    {"BattlePlayerItem", "BattleForm.PlayerControlPopupMenu"},
    {"BattleMinimap", "BattleForm.AutoStartRectsPopupMenu"},
    {"BattleAdmin", "BattleForm.AdminPopupMenu"},
    {"BattleAdminBalance", "BattleForm.mnuBalanceSub"},
    {"BattleAdminRankLimit", "BattleForm.mnuRankLimit"},
    {"BattleLadder", "BattleForm.LadderPopupMenu"},
    {"ReplayItem", "ReplaysForm.ReplayListPopupMenu"},
};

/// An item, a submenu or a separator of a script.
struct ScriptItem
{
    /// None once the item is gone, alone or with its menu.
    wxWeakRef<wxMenu> menu;
    // Not owned, and valid only while the menu above is set; FindItem checks that before others
    // use it.
    wxMenuItem* item = nullptr;
    ScriptFunction function;
    ScriptArguments arguments;
    // The mark that the script last asked for, kept to undo the toggling that a click brings.
    bool checked = false;
};

/// Of all scripts. An entry keeps its index.
std::deque<ScriptItem> items;
// Filled by SetScriptMenuContext and read when an item is clicked.
std::map<const wxMenu*, wxString> menu_contexts;

/// With a name it stays when the program fills the menu anew.
wxString NameOfItem(size_t index)
{
    return wxString::Format("ScriptItem%zu", index + 1);
}

wxString MenuContextId(const wxMenu* menu)
{
    // The nearest menu with a context wins, so an item in a script's submenu gets the context of
    // the popup menu around it.
    for (; menu; menu = menu->GetParent())
        if (const auto context = menu_contexts.find(menu); context != menu_contexts.end())
            return context->second;
    return {};
}

// The mark is put back before the function is called, so that a SetMenuItemState from within the
// script has the last word.
void OnScriptMenuClick(size_t index)
{
    // A copy: the script may remove its item.
    const ScriptItem clicked = items[index];
    // The toolkit has turned the mark, which only the script may do.
    if (clicked.item->IsCheckable())
        clicked.item->Check(clicked.checked);
    CallScriptFunction(clicked.function, clicked.arguments, MenuContextId(clicked.menu));
}

// The handler keeps the index and not the item, so it still finds the right entry after
// MakeCheckable has replaced the item. For a new item the index must be that of the entry which
// KeepItem adds next.
wxMenuItem* AppendItem(wxMenu& menu, size_t index, const wxString& caption, wxItemKind kind)
{
    return AddMenuItem(
        &menu, NameOfItem(index), caption, [index] { OnScriptMenuClick(index); }, kind);
}

/// The toolkit draws an empty box before an item that could be checked, so an item becomes one only when it is.
void MakeCheckable(size_t index)
{
    ScriptItem& entry = items[index];
    // Caption and position must be read first, as the item is deleted two lines below.
    const wxString caption = entry.item->GetItemLabel();
    const int position = entry.menu->GetMenuItems().IndexOf(entry.item);
    entry.menu->Destroy(entry.item);
    entry.item = AppendItem(*entry.menu, index, caption, wxITEM_CHECK);
    // The new item was appended at the end and moves back to the old place. With A, B, C and B to
    // be checked, the position is 1: the menu becomes A, C, then A, C, B, then A, B, C.
    entry.menu->Insert(position, entry.menu->Remove(entry.item));
}

// A menu with one plain item acts like an ordinary button: the item is clicked at once, if it is
// enabled. A single submenu still has to be opened, so it pops up.
void OnScriptButtonClick(wxWindow& button, wxMenu& menu)
{
    if (menu.GetMenuItemCount() == 0)
        return;
    const wxMenuItem* first = menu.FindItemByPosition(0);
    if (menu.GetMenuItemCount() > 1 || first->IsSubMenu())
        PopupBelow(&menu, &button);
    else if (first->IsEnabled())
        Click(first);
}

void MakeDropDownButton(wxWindow& parent, const wxString& caption, const wxString& name, const wxString& menu_name)
{
    // Checked before the button is made, so that a taken menu name doesn't leave a button without
    // a menu behind.
    RequireFreeName(&ComponentOf(&parent), menu_name);
    wxWindow& button = AddScriptControl(parent, name, "TSpTBXButton");
    button.SetLabel(caption);
    // Only after the caption is set, since the best size depends on it.
    AlignSizer::Of(parent).SetBounds(button, button.GetBestSize());
    // The menu is created right here, in the capture, and not at the click. The weak reference
    // turns a click into nothing once the menu has been destroyed.
    ComponentOf(&button).OnClick = [&button, menu = wxWeakRef<wxMenu>(NewPopupMenu(&parent, menu_name))]
    {
        if (menu)
            OnScriptButtonClick(button, *menu);
    };
}

} // namespace

void SetScriptMenuContext(const wxMenu& menu, const wxString& context)
{
    menu_contexts[&menu] = context;
}

// Scripts count their items from 1 for each TGUI, while the entries of all scripts share one
// deque. If other scripts have added five items, id 1 here leads to index 5. An id out of range,
// or one whose item is gone, gives none.
std::optional<size_t> TGUI::FindItem(int id) const
{
    if (id < 1 || id > std::ssize(m_menu_items) || !items[m_menu_items[id - 1]].menu)
        return std::nullopt;
    return m_menu_items[id - 1];
}

wxMenu* TGUI::FindScriptMenu(const wxString& name) const
{
    // A number other than 0 is the id of an item and leads to its submenu, or to null if the item
    // has none.
    if (int id = 0; name.ToInt(&id) && id != 0)
    {
        const auto index = FindItem(id);
        return index ? items[*index].item->GetSubMenu() : nullptr;
    }
    const Component* component = FindComponentByPath(menu_paths.contains(name) ? menu_paths.at(name) : name);
    return component ? dynamic_cast<wxMenu*>(component->object) : nullptr;
}

int TGUI::KeepItem(wxMenuItem& item, const ScriptFunction& function, const ScriptArguments& arguments)
{
    // The index is noted before the entry is added, when the size is still the index of the new
    // entry.
    m_menu_items.push_back(items.size());
    items.push_back({item.GetMenu(), &item, function, arguments});
    return static_cast<int>(m_menu_items.size());
}

int TGUI::AddItemToMenu(const wxString& menu, const wxString& caption, const ScriptArguments& arguments,
                        const ScriptFunction& function)
{
    wxMenu* found = FindScriptMenu(menu);
    if (!found || !arguments.list)
    {
        ConsoleWrite(
            wxString::Format("AddItemToMenu incorrect `%s` for item : %s", found ? "callInArgs" : "menu", caption));
        return 0;
    }
    // The size is read before KeepItem adds the entry, so the handler and the entry agree on the
    // index.
    return KeepItem(*AppendItem(*found, items.size(), caption, wxITEM_NORMAL), function, arguments);
}

int TGUI::AddSubmenuToMenu(const wxString& menu, const wxString& caption)
{
    wxMenu* found = FindScriptMenu(menu);
    return found ? KeepItem(*ItemOf(AddSubmenu(found, NameOfItem(items.size()), caption))) : 0;
}

int TGUI::AddSeparatorToMenu(const wxString& menu)
{
    wxMenu* found = FindScriptMenu(menu);
    return found ? KeepItem(*AppendItem(*found, items.size(), "", wxITEM_SEPARATOR)) : 0;
}

void TGUI::SetMenuItemState(int id, bool checked, bool enabled)
{
    const auto index = FindItem(id);
    if (!index || items[*index].item->IsSeparator())
        return;
    ScriptItem& entry = items[*index];
    // An item is converted the first time it is checked and stays checkable when the mark is
    // removed. A submenu is never converted.
    if (checked && !entry.item->IsCheckable() && !entry.item->IsSubMenu())
        MakeCheckable(*index);
    entry.checked = checked;
    if (entry.item->IsCheckable())
        entry.item->Check(checked);
    // Comes after the conversion, because a replaced item doesn't take over the old one's state.
    entry.item->Enable(enabled);
}

void TGUI::RemoveFromMenu(int id)
{
    const auto index = FindItem(id);
    if (!index)
        return;
    // The entry is emptied but stays in the deque, so later indexes hold and the id is refused
    // from now on. Destroying a submenu also deletes its menu, which clears the weak references of
    // the items inside.
    const ScriptItem removed = std::exchange(items[*index], {});
    removed.menu->Destroy(removed.item);
}

bool TGUI::AddDropDownButton(const wxString& caption, const wxString& button_name, const wxString& menu_name,
                             const wxString& parent)
{
    wxWindow* container = FindControl(parent);
    // Equal names are refused here, because the check of the menu's name runs before the button
    // exists and couldn't notice the clash.
    return container && !button_name.IsSameAs(menu_name, false) &&
           Attempt([&] { MakeDropDownButton(*container, caption, button_name, menu_name); });
}
