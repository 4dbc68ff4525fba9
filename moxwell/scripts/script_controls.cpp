/*
 * Finds, reads, changes, makes, moves and deletes windows on behalf of scripts and the customizer.
 * A refused request throws `std::invalid_argument` through `Require`, and `Attempt` turns that
 * into false. Two lists hold the shared state: the windows made here, which may be deleted freely,
 * and the moves of the program's own controls, which `ReturnMovedControls` undoes. Both hold weak
 * references, as a window can be destroyed while it is still listed.
 */
#include "moxwell/scripts/script_controls.h"

#include "common/steady_app.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/form.h"
#include "moxwell/misc/text.h"

#include <algorithm>

namespace
{

const wxSize new_form_size(320, 240);
/// For what has no size of its own: panels, lists, pictures.
const wxSize new_area_size(160, 80);

/// A form that a script or the customizer has made.
class TScriptForm : public Form<wxFrame>
{
public:
    TScriptForm(const wxString& name, const wxString& caption) : Form(name, caption, new_form_size)
    {
        ComponentOf(this).ClassName = "TScriptForm";
        GiveTaskbarButton(*this);
    }
};

struct MovedControl
{
    wxWeakRef<wxWindow> control;
    wxWeakRef<wxWindow> home;
};

/// All that the functions here have made.
std::vector<wxWeakRef<wxWindow>> made_windows;
/// Those of the program, in the order of their moves.
std::vector<MovedControl> moved_controls;

void Require(bool condition, const wxString& complaint)
{
    if (!condition)
        throw std::invalid_argument(complaint.utf8_string());
}

// Entries of destroyed windows are dropped first, so that the list doesn't grow with each window a
// script makes and deletes.
wxWindow& NoteAsMade(wxWindow& window)
{
    std::erase_if(made_windows, [](const auto& each) { return !each; });
    made_windows.emplace_back(&window);
    return window;
}

bool WasMade(const wxWindow& window)
{
    return std::ranges::any_of(made_windows, [&](const auto& each) { return each.get() == &window; });
}

/// It is one of the program's controls, or has one inside.
bool IsNeededByProgram(const wxWindow& window)
{
    // A made panel counts as needed too once a control of the program has been moved into it.
    if (FindComponent(&window) && !WasMade(window))
        return true;
    return std::ranges::any_of(window.GetChildren(), [](const wxWindow* child) { return IsNeededByProgram(*child); });
}

/// The chat tab that would take this window along when it is closed.
const wxWindow* ClosableTabAround(const wxWindow* window)
{
    // Begins with the window itself, so a tab given as the new parent is found as well. Local tabs
    // are passed over.
    for (; window; window = window->GetParent())
        if (const auto* tab = dynamic_cast<const TMyTabSheet*>(window); tab && !tab->IsLocal())
            return tab;
    return nullptr;
}

bool IsChatTab(const wxWindow& window)
{
    return dynamic_cast<const TMyTabSheet*>(&window) != nullptr;
}

void Move(wxWindow& control, const wxString& parent_path)
{
    wxWindow* parent = FindControl(parent_path);
    wxWindow* home = control.GetParent();
    Require(parent && !control.IsTopLevel() && !IsChatTab(control), "It can't be moved there.");
    // Asked before the move, like `home`, which afterwards would be the new parent.
    const bool is_needed = IsNeededByProgram(control);
    // Both places must lie in the same closable tab or both in none. Otherwise closing the tab
    // could destroy a control that the program still uses, or one that belongs to the tab could
    // stay behind.
    Require(!is_needed || ClosableTabAround(parent) == ClosableTabAround(home),
            "The program's controls can't be moved into or out of a chat tab that can be closed.");
    Require(SetParent(control, *parent), "It can't be moved there.");
    if (is_needed)
        moved_controls.push_back({&control, home});
}

wxSize FirstSizeOf(wxWindow& control)
{
    const bool is_area = CanHoldControls(control) || control.IsKindOf(wxCLASSINFO(wxListBox)) ||
                         control.IsKindOf(wxCLASSINFO(wxNotebook)) || control.IsKindOf(wxCLASSINFO(wxStaticBitmap)) ||
                         dynamic_cast<TExRichEdit*>(&control);
    return is_area ? new_area_size : control.GetBestSize();
}

// `RemovePage` takes the page out without deleting the window, which the caller still has to hide.
void TakeFromNotebook(wxWindow& page)
{
    auto* tabs = dynamic_cast<wxNotebook*>(page.GetParent());
    if (const int index = tabs ? tabs->FindPage(&page) : wxNOT_FOUND; index != wxNOT_FOUND)
        tabs->RemovePage(index);
}

/// Frees the names of what was made inside it, and deletes what it owns but lies elsewhere.
void DeleteDependants(wxWindow& window)
{
    // A copy, since deleting changes the lists it was taken from. A window that is both child and
    // owned stands here twice; its name is empty after the first deletion, so the second is
    // skipped.
    std::vector<wxWindow*> dependants(window.GetChildren().begin(), window.GetChildren().end());
    for (const Component* owned : ComponentOf(&window).owned)
        dependants.push_back(owned->GetWindow());
    for (wxWindow* dependant : dependants)
        if (dependant && WasMade(*dependant) && !ComponentOf(dependant).Name.empty())
            DeleteScriptControl(*dependant);
}

} // namespace

// Other exceptions pass through, and what `change` did before it threw stays done.
bool Attempt(const std::function<void()>& change)
{
    try
    {
        change();
        return true;
    }
    catch (const std::invalid_argument&)
    {
        return false;
    }
}

// Null for an unknown path, and for a component that has no window.
wxWindow* FindControl(const wxString& path)
{
    const Component* component = FindComponentByPath(path);
    return component ? component->GetWindow() : nullptr;
}

wxString ControlPath(const wxWindow* control)
{
    return ComponentPath(FindComponent(control));
}

// The path must lead back to this very control, not to another or to nothing.
bool HasPath(const wxWindow* control)
{
    return control && FindControl(ControlPath(control)) == control;
}

// Follows the path one name at a time: for "A.B" it looks for A in the control, then for B in what
// A holds. Nothing comes back when a name is unknown or its value holds no properties; an empty
// path gives the control itself.
std::optional<PropertyHolder> FindHolder(wxWindow& control, const wxString& property_path)
{
    PropertyHolder holder(ComponentOf(&control));
    if (property_path.empty())
        return holder;
    for (const wxString& name : ParseDelimited(property_path, "."))
    {
        const std::vector<Property> properties = GetProperties(holder);
        const auto property = std::ranges::find(properties, name, &Property::name);
        if (property == properties.end() || !std::holds_alternative<PropertyHolder>(property->value))
            return std::nullopt;
        holder = std::get<PropertyHolder>(property->value);
    }
    return holder;
}

wxString ControlProperty::Get() const
{
    if (name == ParentProperty)
        return control.IsTopLevel() ? wxString() : ControlPath(control.GetParent());
    const auto holder = FindHolder(control, path);
    const PropertyInfo* info = holder ? GetPerpertyInfo(*holder, name) : nullptr;
    Require(info, "There is no property " + name);
    return PropertyText(info->get(*holder->component));
}

// Writing the parent moves the control, under the rules of `Move`.
void ControlProperty::Set(const wxString& value) const
{
    if (name == ParentProperty)
        return Move(control, value);
    const auto holder = FindHolder(control, path);
    Require(holder.has_value(), "There is no property " + path);
    SetProperty(*holder, name, value);
}

// Dots separate the names in a path, so a name with one inside couldn't be reached. A name has to
// be unique within its owner; forms are checked with no owner.
void RequireFreeName(const Component* owner, const wxString& name)
{
    Require(!name.empty() && !name.Contains("."), "\"" + name + "\" is not a valid component name.");
    Require(!FindOwnedComponent(owner, name), "A component named " + name + " already exists.");
}

void GiveTaskbarButton(wxWindow& form)
{
    form.SetWindowStyleFlag(form.GetWindowStyleFlag() & ~wxFRAME_NO_TASKBAR);
}

// The name is checked before the form is made, so a refusal leaves nothing behind. `border` is an
// index into the names of the border styles; one out of range keeps the form's own border.
wxWindow& AddScriptForm(const wxString& name, const wxString& caption, int border)
{
    RequireFreeName(nullptr, name);
    auto* form = new TScriptForm(name, caption);
    const std::vector<wxString> borders = GetEnumPropertyList(ComponentOf(form), "BorderStyle");
    if (border >= 0 && border < std::ssize(borders))
        SetProperty(ComponentOf(form), "BorderStyle", borders[border]);
    form->Show();
    return NoteAsMade(*form);
}

wxWindow& AddScriptControl(wxWindow& parent, const wxString& name, const wxString& class_name)
{
    RequireFreeName(&ComponentOf(&parent), name);
    Require(CanHoldControls(parent), "Nothing can be put into " + ControlPath(&parent));
    wxWindow* control = NewControlOfClass(parent, name, class_name);
    Require(control, "There is no class " + class_name);

    // A splitter has docked itself.
    if (AlignSizer& sizer = AlignSizer::Of(parent); sizer.GetAlign(*control) == Align::None)
        sizer.SetBounds(*control, FirstSizeOf(*control));
    return NoteAsMade(*control);
}

// A tab may go without a name. A given one must be free in the tab's owner, which `OwnerFor`
// finds.
wxWindow& AddScriptTab(wxNotebook& tabs, const wxString& name, const wxString& caption)
{
    if (!name.empty())
        RequireFreeName(&ComponentOf(&OwnerFor(tabs)), name);
    return NoteAsMade(*NewTabSheet(&tabs, name, caption));
}

// Windows made here can be deleted whatever they are; of the others, top-level windows and chat
// tabs are refused.
void DeleteScriptControl(wxWindow& control)
{
    Require(WasMade(control) || !(control.IsTopLevel() || IsChatTab(control)),
            ControlPath(&control) + " can't be deleted.");
    // Frees the name at once, so that a script can make a new control with it. The complaint above
    // needs the path, so this comes after it.
    ComponentOf(&control).Name.clear();
    DeleteDependants(control);
    TakeFromNotebook(control);
    if (control.IsTopLevel())
        control.Hide();
    else
        SetVisible(&control, false);
    // What the program still needs stays hidden instead of being destroyed.
    if (!IsNeededByProgram(control))
        SteadyApp::DestroyAfterHandlers(control);
}

// Undoes the moves from the last to the first: a control moved from A to B and then to C goes back
// to B, then to A. A move whose control or old parent is gone is dropped.
void ReturnMovedControls()
{
    for (; !moved_controls.empty(); moved_controls.pop_back())
        if (const auto& [control, home] = moved_controls.back(); control && home)
            SetParent(*control, *home);
}
