/*
 * Builds the context menu of the list of battles once and adapts it to each battle it is opened
 * for. ShowBattleMenu stores the battle's id in the form, hangs the host's user menu into this one
 * and opens it. The items look the battle up by that id when they are clicked, since it may have
 * closed in the meantime. Without a battle, the filter and download items are hidden.
 */
#include "moxwell/battlelist/battle_menu.h"

#include "moxwell/battlelist/filter_panel.h"
#include "moxwell/content/utility.h"
#include "moxwell/downloads/orvel_downloader.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/scripts/hooks.h"

namespace
{

/// None when it has closed since the menu opened.
BattlePtr MenuBattle()
{
    return Battles.Find(MainForm->MenuBattleId);
}

// The items are made once for all battles, so the filter's text is fetched at the click, from the
// battle the menu then stands for.
void AddQuickFilters(wxMenu* parent, const wxString& name, const wxString& caption, bool contains)
{
    wxMenu* menu = AddSubmenu(parent, name, caption);
    // The field's name is appended to the item's name, so the items of the two submenus differ in
    // name though their captions are the same.
    for (const TFilterText::Field field : {TFilterText::Host, TFilterText::Mod, TFilterText::Map})
        AddMenuItem(menu, name + TFilterText::FieldNames[field], TFilterText::FieldNames[field],
                    [=]
                    {
                        if (const BattlePtr battle = MenuBattle())
                            MainForm->FilterGroup->AddTextFilter({field, contains, FilteredText(*battle, field)});
                    });
}

/// Puts a menu that lives on its own at the top of another, for a while.
class BorrowedSubmenu
{
public:
    BorrowedSubmenu(wxMenu& menu, wxMenu& submenu, const wxString& caption)
        : m_menu(menu), m_item(menu.Prepend(wxID_ANY, caption, &submenu))
    {
    }
    // A copy would delete the same item a second time.
    BorrowedSubmenu(const BorrowedSubmenu&) = delete;
    // wxMenu::Delete removes the item but leaves its submenu alive, so the borrowed menu can be
    // used again.
    ~BorrowedSubmenu() { m_menu.Delete(m_item); }

private:
    wxMenu& m_menu;
    wxMenuItem* m_item;
};

} // namespace

void MakeBattleMenu(TMainForm& form)
{
    wxMenu* menu = form.BattleListPopupMenu = NewPopupMenu(&form, "BattleListPopupMenu");
    wxMenu* filters = AddSubmenu(menu, "mnuAddToFilters", "Add to filters");
    AddQuickFilters(filters, "mnuDisplayOnly", "Display only battles with this", true);
    AddQuickFilters(filters, "mnuHideEvery", "Hide every battles with this", false);
    wxMenuItem* get_map = AddMenuItem(menu, "mnuBattleDlMap", "Download map", [&form] { form.mnuBattleDlMapClick(); });
    wxMenuItem* get_mod = AddMenuItem(menu, "mnuBattleDlMod", "Download mod", [&form] { form.mnuBattleDlModClick(); });
    wxMenuItem* separator = AddSeparator(menu);
    wxMenuItem* quick_join = AddMenuItem(menu, "mnuQuickJoinPanel", "", [&form] { form.mnuQuickJoinPanelClick(); });
    wxMenuItem* display = AddMenuItem(
        menu, "mnuDisplayFilters", "Display filters", [&form] { form.FiltersButtonClick(); }, wxITEM_CHECK);

    // The item pointers are captured by value, because the local variables are gone when this
    // runs.
    ComponentOf(menu).OnChange = [=, &form]
    {
        const BattlePtr battle = MenuBattle();
        for (wxMenuItem* item : {ItemOf(filters), get_map, get_mod, separator})
            SetVisible(item, battle != nullptr);
        // A map that is installed already, or no battle, greys the item out.
        get_map->Enable(battle && !MapList.Contains(battle->Map));
        get_mod->Enable(battle && !ModList.Contains(battle->ModName));
        quick_join->SetItemLabel(form.QuickJoinPanel->IsShown() ? "Hide Quick join panel" : "Show Quick join panel");
        display->Check(form.IsFilterPanelShown());
    };
}

void ShowBattleMenu(TMainForm& form, BattlePtr battle)
{
    // Has to come first: it stores the id that the items go by and prepares the host's user menu
    // before that is borrowed.
    form.BattleListPopupMenuInitPopup(battle);
    // Must live until Popup returns, as its destructor takes the host's menu out again.
    std::optional<BorrowedSubmenu> host_menu;
    // A wxMenu can hang in only one parent, so a user menu that already has one isn't borrowed.
    // Escaping the name keeps an "&" in it from being taken as a shortcut mark.
    if (battle && battle->GetFounder() && !form.ClientPopupMenu->GetParent())
        host_menu.emplace(*form.BattleListPopupMenu, *form.ClientPopupMenu,
                          wxControl::EscapeMnemonics(battle->GetFounderName()));
    Popup(form.BattleListPopupMenu, form.VDTBattles);
}

void TMainForm::BattleListPopupMenuInitPopup(const BattlePtr& battle)
{
    // -1 stands for no battle. The id is kept instead of the battle, so the open menu doesn't hold
    // on to one that closes.
    MenuBattleId = battle ? battle->Id : -1;
    SetScriptMenuContext(*BattleListPopupMenu, battle ? std::to_string(battle->Id) : "");
    // The user menu is set up for the host here, under the same condition that ShowBattleMenu sets
    // for borrowing it.
    if (battle && battle->GetFounder())
        ClientPopupMenuInitPopup(*battle->GetFounder());
    PrepareMenu(BattleListPopupMenu);
}

void TMainForm::mnuBattleDlMapClick()
{
    // The map is looked for again, as it may have been installed while the menu was open.
    if (const BattlePtr battle = MenuBattle(); battle && !MapList.Contains(battle->Map))
        DownloadMap(battle->MapHash, battle->Map, false);
}

// Does nothing when the battle has closed since the menu opened.
void TMainForm::mnuBattleDlModClick()
{
    if (const BattlePtr battle = MenuBattle())
        DownloadMod(battle->HashCode, battle->ModName, nullptr);
}
