#pragma once

#include <wx/string.h>

#include <functional>
#include <vector>

class wxMenu;
class wxObject;
class wxWindow;

/// What scripts, the customizer and the tests know of a window, a menu or a menu item. It goes with its object.
struct Component
{
    wxObject* object = nullptr;
    /// None for a form: the application owns those.
    Component* owner = nullptr;
    /// In the order in which they were made.
    std::vector<Component*> owned;

    wxString Name;
    wxString ClassName;
    int Tag = 0;
    /// Opens on a right click.
    wxMenu* PopupMenu = nullptr;

    /// A button, box, item, label or picture was clicked, or a list's row chosen. A script may replace both.
    std::function<void()> OnClick;
    /// A text, a position, a choice or a page has changed.
    std::function<void()> OnChange;

    /// What is made inside this window belongs to it, not to its form: each chat tab has its own "InputEdit".
    bool owns_its_controls = false;

    /// None for menus and their items.
    wxWindow* GetWindow() const;
};

/// Without a class name the object's kind gives it. Without an owner it is a form.
Component& AddComponent(wxObject* owner, const wxString& name, wxObject& object, const wxString& class_name = {});

/// For a control or menu that none of the functions of controls.h and menus.h makes. Its usual event reaches `OnClick`
/// or `OnChange`.
template <typename Object>
Object* Own(wxObject& owner, const wxString& name, Object* object, const wxString& class_name = {})
{
    AddComponent(&owner, name, *object, class_name);
    return object;
}

/// Windows and menus do this by themselves when they are destroyed. What it owns stays, and has no path any more.
void RemoveComponent(const wxObject& object);

/// Who owns the controls that are made in this window: as a rule its form.
wxWindow& OwnerFor(wxWindow& parent);

Component* FindComponent(const wxObject* object);
/// Throws for an object without a name.
Component& ComponentOf(const wxObject* object);

/// What the application owns.
const std::vector<Component*>& AllForms();
/// Names are compared without regard to case. Without an owner it looks among the forms.
Component* FindOwnedComponent(const Component* owner, const wxString& name);

/// "MainForm.ConnectButton": the names along the chain of owners.
Component* FindComponentByPath(const wxString& path);
wxString ComponentPath(const Component* component);

/// Runs `OnClick`, as a click would.
void Click(const wxObject* object);
/// Runs `OnChange`.
void Change(const wxObject* object);
