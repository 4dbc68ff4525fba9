/*
 * Keeps the registry that ties a named window, menu or menu item to its `Component` record, by
 * which other code finds it and runs its handlers. `AddComponent` makes the record, hangs it under
 * its owner or among the forms, and binds the object's usual events. An event, or a direct `Click`
 * or `Change`, looks the record up anew and runs the handler found there. One map owns the
 * records, while owners, children and forms point at each other with plain pointers, so
 * `RemoveComponent` has to undo these links. An owner must be registered before what it owns.
 */
#include "moxwell/forms/component.h"

#include "base/checks.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/handle_and_skip.h"
#include "moxwell/forms/menus.h"

#include <wx/aui/auibook.h>
#include <wx/statusbr.h>
#include <wx/tglbtn.h>
#include <wx/tokenzr.h>

#include <memory>
#include <unordered_map>

namespace
{
/// Learns of the end of a window or menu.
struct Entry : Component, wxTrackerNode
{
    void OnObjectDestroy() override
    {
        // The toolkit has already unhooked this node. Clearing the pointer keeps `RemoveComponent`
        // from unhooking it a second time.
        tracked = nullptr;
        // This deletes the entry itself, so nothing of it may be used afterwards. The object is
        // half destroyed by now and serves only as a key.
        RemoveComponent(*object);
    }

    // Null for what is no event handler, such as a menu item. Nothing tells of the end of those,
    // so `RemoveComponent` has to be called for them.
    wxTrackable* tracked = nullptr;
};

// Keyed by address: a record that outlived its object would be taken for that of a new object at
// the same place.
std::unordered_map<const wxObject*, std::unique_ptr<Entry>> entries;
std::vector<Component*> forms;

template <typename Class>
bool Is(const wxObject& object)
{
    return dynamic_cast<const Class*>(&object);
}

/// What the toolkit's classes are to a script, and which of their events reach which handler.
struct Kind
{
    bool (*fits)(const wxObject&);
    const char* class_name;
    wxEventType click = wxEVT_NULL;
    wxEventType change = wxEVT_NULL;
};

bool IsEditableComboBox(const wxObject& object)
{
    const auto* box = dynamic_cast<const wxComboBox*>(&object);
    return box && !box->HasFlag(wxCB_READONLY);
}

// The last row fits every object, so the search can't fail and its result may be dereferenced. A
// `wxCheckListBox` is a `wxListBox` too: with those two rows swapped, its marks would no longer
// reach `OnChange`.
const Kind& KindOf(const wxObject& object)
{
    // The first that fits: derived classes stand before their bases.
    static const Kind kinds[] = {
        {Is<wxMenu>, "TSpTBXPopupMenu"},
        {Is<wxMenuItem>, "TSpTBXItem"},
        {Is<wxTopLevelWindow>, "TForm"},
        {Is<wxButton>, "TSpTBXButton", wxEVT_BUTTON},
        {Is<wxToggleButton>, "TSpTBXButton", wxEVT_TOGGLEBUTTON},
        {Is<wxCheckBox>, "TSpTBXCheckBox", wxEVT_CHECKBOX},
        {Is<wxRadioButton>, "TSpTBXRadioButton", wxEVT_RADIOBUTTON},
        {Is<wxRadioBox>, "TSpTBXRadioGroup", wxEVT_RADIOBOX},
        {Is<wxTextCtrl>, "TSpTBXEdit", wxEVT_NULL, wxEVT_TEXT},
        {Is<wxSpinCtrl>, "TSpTBXSpinEdit", wxEVT_NULL, wxEVT_SPINCTRL},
        {Is<wxSpinCtrlDouble>, "TSpTBXSpinEdit", wxEVT_NULL, wxEVT_SPINCTRLDOUBLE},
        {Is<wxSlider>, "TSpTBXTrackBar", wxEVT_NULL, wxEVT_SLIDER},
        {IsEditableComboBox, "TSpTBXComboBox", wxEVT_NULL, wxEVT_TEXT},
        {Is<wxComboBox>, "TSpTBXComboBox", wxEVT_NULL, wxEVT_COMBOBOX},
        {Is<wxChoice>, "TSpTBXComboBox", wxEVT_NULL, wxEVT_CHOICE},
        {Is<wxCheckListBox>, "TSpTBXCheckListBox", wxEVT_LISTBOX, wxEVT_CHECKLISTBOX},
        {Is<wxListBox>, "TSpTBXListBox", wxEVT_LISTBOX},
        {Is<wxNotebook>, "TSpTBXTabControl", wxEVT_NULL, wxEVT_NOTEBOOK_PAGE_CHANGED},
        {Is<wxAuiNotebook>, "TPageControl", wxEVT_NULL, wxEVT_AUINOTEBOOK_PAGE_CHANGED},
        {Is<wxGauge>, "TSpTBXProgressBar"},
        {Is<wxStatusBar>, "TSpTBXStatusBar"},
        {Is<wxStaticText>, "TSpTBXLabel", wxEVT_LEFT_UP},
        {Is<wxStaticBitmap>, "TImage32", wxEVT_LEFT_UP},
        {Is<wxScrolledWindow>, "TTntScrollBox", wxEVT_LEFT_UP},
        {[](const wxObject&) { return true; }, "TSpTBXPanel", wxEVT_LEFT_UP},
    };
    return *std::ranges::find_if(kinds, [&](const Kind& kind) { return kind.fits(object); });
}

// Does nothing for an object without a record or with an empty handler. `member` picks `OnClick`
// or `OnChange`.
void Run(const wxObject* object, std::function<void()> Component::*member)
{
    // A copy: the handler may replace itself, or destroy its control.
    const Component* component = FindComponent(object);
    if (const std::function<void()> handler = component ? component->*member : nullptr)
        handler();
}

void Forward(wxWindow& window, wxEventType type, void (*run)(const wxObject*))
{
    if (type == wxEVT_NULL)
        return;
    window.Bind(wxEventTypeTag<wxEvent>(type),
                [&window, run](wxEvent& event)
                {
                    event.Skip();
                    // Command events climb from child to parent. Without this test a notebook
                    // inside another one's page would run the outer one's `OnChange` too.
                    if (event.GetEventObject() == &window)
                        HandleAndSkip(window, event, [&window, run] { run(&window); });
                });
}

void OpenPopupMenuOnRightClick(wxWindow& window)
{
    window.Bind(wxEVT_CONTEXT_MENU,
                [&window](wxContextMenuEvent& event)
                {
                    // Looked up at each click, since the menu may be set or replaced later.
                    // `FindComponent` only compares addresses, so a menu that has been destroyed
                    // is passed over without being touched, and the event goes on to the parent.
                    const Component* component = FindComponent(&window);
                    if (component && FindComponent(component->PopupMenu))
                        Popup(component->PopupMenu, &window);
                    else
                        event.Skip();
                });
}

void ClickChosenItems(wxMenu& menu)
{
    menu.Bind(wxEVT_MENU,
              [&menu](wxCommandEvent& event)
              {
                  // Finds items of submenus too. For an unknown id it gives null, which has no
                  // record, so the event is skipped like that of an unnamed item.
                  const wxMenuItem* item = menu.FindChildItem(event.GetId());
                  if (FindComponent(item))
                      Click(item);
                  else
                      event.Skip();
              });
}
} // namespace

wxWindow* Component::GetWindow() const
{
    return dynamic_cast<wxWindow*>(object);
}

// With an `owner` that has no record itself, the new component is neither owned nor a form: it can
// be found by its object, but not by a path.
Component& AddComponent(wxObject* owner, const wxString& name, wxObject& object, const wxString& class_name)
{
    // A second record would replace and free the first, to which its owner's list still points.
    ASSERT_LOGIC(!entries.contains(&object), "named twice: " + name);
    const Kind& kind = KindOf(object);
    Entry& entry = *(entries[&object] = std::make_unique<Entry>());
    entry.object = &object;
    entry.owner = FindComponent(owner);
    entry.Name = name;
    entry.ClassName = class_name.empty() ? wxString(kind.class_name) : class_name;
    if (entry.owner)
        entry.owner->owned.push_back(&entry);
    else if (!owner)
        forms.push_back(&entry);

    entry.tracked = dynamic_cast<wxEvtHandler*>(&object);
    if (entry.tracked)
        entry.tracked->AddNode(&entry);
    if (wxWindow* window = entry.GetWindow())
    {
        Forward(*window, kind.click, Click);
        Forward(*window, kind.change, Change);
        OpenPopupMenuOnRightClick(*window);
    }
    else if (auto* menu = dynamic_cast<wxMenu*>(&object))
    {
        ClickChosenItems(*menu);
    }
    return entry;
}

void RemoveComponent(const wxObject& object)
{
    // Takes the record out of the map but keeps it alive until the function returns, so that its
    // links can still be read.
    const auto node = entries.extract(&object);
    if (!node)
        return;
    Entry& entry = *node.mapped();
    // Here the object lives on and must not keep a pointer to a node that is about to be freed.
    if (entry.tracked)
        entry.tracked->RemoveNode(&entry);
    std::erase(entry.owner ? entry.owner->owned : forms, &entry);
    // Their records stay, so they must not point at the freed owner.
    for (Component* owned : entry.owned)
        owned->owner = nullptr;
}

wxWindow& OwnerFor(wxWindow& parent)
{
    const Component* component = FindComponent(&parent);
    // An edit in a panel on a form climbs past the panel to the form. If a chat tab with
    // `owns_its_controls` lies between, the climb ends at the tab. The window that was passed in
    // is tested first.
    const bool owns = parent.IsTopLevel() || !parent.GetParent() || (component && component->owns_its_controls);
    return owns ? parent : OwnerFor(*parent.GetParent());
}

Component* FindComponent(const wxObject* object)
{
    const auto found = entries.find(object);
    return found == entries.end() ? nullptr : found->second.get();
}

Component& ComponentOf(const wxObject* object)
{
    Component* component = FindComponent(object);
    ASSERT_LOGIC(component, "a control without a name");
    return *component;
}

const std::vector<Component*>& AllForms()
{
    return forms;
}

Component* FindOwnedComponent(const Component* owner, const wxString& name)
{
    // The first match in order of creation wins when names are repeated. An empty name matches
    // nothing, not even a component without a name.
    for (Component* component : owner ? owner->owned : forms)
        if (!name.empty() && component->Name.IsSameAs(name, false))
            return component;
    return nullptr;
}

Component* FindComponentByPath(const wxString& path)
{
    Component* component = nullptr;
    // The first name is looked up among the forms, each later one among what the component before
    // it owns. Empty parts are kept, so "MainForm..ConnectButton" finds nothing instead of passing
    // for the path with one dot.
    for (const wxString& name : wxStringTokenize(path, ".", wxTOKEN_RET_EMPTY_ALL))
    {
        component = FindOwnedComponent(component, name);
        // Without this stop the null would mean "among the forms" in the next round, and
        // "Nowhere.MainForm" would find the main form.
        if (!component)
            break;
    }
    return component;
}

wxString ComponentPath(const Component* component)
{
    if (!component)
        return {};
    return component->owner ? ComponentPath(component->owner) + "." + component->Name : component->Name;
}

void Click(const wxObject* object)
{
    Run(object, &Component::OnClick);
}

void Change(const wxObject* object)
{
    Run(object, &Component::OnChange);
}
