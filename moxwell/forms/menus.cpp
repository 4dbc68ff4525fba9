/*
 * Builds popup menus, registers them and their items as components that carry the handlers, and
 * opens them. A popup menu is tied to a window and deleted with it, while its items and submenus
 * are registered with that same window rather than with the menu. Before a menu opens,
 * `PrepareMenu` runs the handlers from the outermost menu inwards, so that a handler can still
 * clear and refill its menu.
 */
#include "moxwell/forms/menus.h"

#include <gtk/gtk.h>
#include <wx/weakref.h>
#include <wx/window.h>

namespace
{
/// wxWidgets tells nobody of an item's end.
class NamedItem : public wxMenuItem
{
public:
    using wxMenuItem::wxMenuItem;
    // Otherwise the component would go on pointing at a deleted item.
    ~NamedItem() override { RemoveComponent(*this); }
};

/// Destroys a menu with its owner, and itself.
class MenuKeeper final : public wxTrackerNode
{
public:
    // The window calls `OnObjectDestroy` of its nodes when it is destroyed. Nobody else holds the
    // keeper, so it deletes itself there.
    MenuKeeper(wxWindow& owner, wxMenu* menu) : m_menu(menu) { owner.AddNode(this); }

    void OnObjectDestroy() override
    {
        delete m_menu.get();
        delete this;
    }

private:
    // Weak, so that a menu deleted earlier is not deleted twice.
    wxWeakRef<wxMenu> m_menu;
};

Component& AddToOwnerOf(wxMenu* menu, const wxString& name, wxObject& object, const wxString& class_name = {})
{
    // A menu that has no component, or one without an owner, becomes the owner itself.
    const Component* component = FindComponent(menu);
    return AddComponent(component && component->owner ? component->owner->object : menu, name, object, class_name);
}

/// wxWidgets takes no item without a caption.
wxString SomeCaption(const wxString& caption)
{
    return caption.empty() ? wxString(" ") : caption;
}

std::vector<wxMenuItem*> ItemsOf(wxMenu* menu)
{
    // A copy, since destroying items or running a handler changes the menu's own list during the
    // loop.
    return {menu->GetMenuItems().begin(), menu->GetMenuItems().end()};
}

void PopupAt(wxMenu* menu, wxWindow* window, const wxPoint& point)
{
    // A question that one of its items has asked may still be open.
    if (menu->GetInvokingWindow())
        return;
    PrepareMenu(menu);
    window->PopupMenu(menu, point);
}
} // namespace

wxMenu* NewPopupMenu(wxWindow* owner, const wxString& name, std::function<void()> on_popup)
{
    auto* menu = new wxMenu;
    new MenuKeeper(*owner, menu);
    AddComponent(owner, name, *menu).OnChange = std::move(on_popup);
    return menu;
}

wxMenuItem* AddMenuItem(wxMenu* menu, const wxString& name, const wxString& caption, std::function<void()> on_click,
                        wxItemKind kind)
{
    wxMenuItem* item = menu->Append(new NamedItem(menu, wxID_ANY, SomeCaption(caption), {}, kind));
    AddToOwnerOf(menu, name, *item).OnClick = std::move(on_click);
    return item;
}

wxMenu* AddSubmenu(wxMenu* menu, const wxString& name, const wxString& caption, std::function<void()> on_popup)
{
    auto* submenu = new wxMenu;
    menu->AppendSubMenu(submenu, SomeCaption(caption));
    AddToOwnerOf(menu, name, *submenu, "TSpTBXSubmenuItem").OnChange = std::move(on_popup);
    return submenu;
}

wxMenuItem* AddSeparator(wxMenu* menu)
{
    return menu->AppendSeparator();
}

wxMenuItem* ItemOf(wxMenu* submenu)
{
    // A popup menu has no parent, and so no item.
    if (wxMenu* parent = submenu->GetParent())
        for (wxMenuItem* item : parent->GetMenuItems())
            if (item->GetSubMenu() == submenu)
                return item;
    return nullptr;
}

void SetVisible(wxMenuItem* item, bool visible)
{
    gtk_widget_set_visible(item->GetMenuItem(), visible);
}

bool IsVisible(const wxMenuItem* item)
{
    return gtk_widget_get_visible(item->GetMenuItem());
}

void ClearUnnamedItems(wxMenu* menu)
{
    for (wxMenuItem* item : ItemsOf(menu))
    {
        // The name of a submenu is with the menu, not with the item that opens it. Separators have
        // no component and go, too.
        const Component* component = item->IsSubMenu() ? FindComponent(item->GetSubMenu()) : FindComponent(item);
        if (!component || component->Name.empty())
            menu->Destroy(item);
    }
}

void Popup(wxMenu* menu, wxWindow* window)
{
    PopupAt(menu, window, wxDefaultPosition);
}

void PopupBelow(wxMenu* menu, wxWindow* button)
{
    // In the parent's terms: for a button wxWidgets measures from elsewhere.
    PopupAt(menu, button->GetParent(), button->GetRect().GetBottomLeft() + wxPoint(0, 1));
}

void PrepareMenu(wxMenu* menu)
{
    // Comes before the items are listed, so that submenus which the handler adds are prepared as
    // well.
    Change(menu);
    for (const wxMenuItem* item : ItemsOf(menu))
        if (item->IsSubMenu())
            PrepareMenu(item->GetSubMenu());
}
