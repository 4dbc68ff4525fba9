// The classes of controls that scripts and the customizer can make.

#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"

#include <wx/statusbr.h>

namespace
{
using Name = const wxString&;

// Ties a class name, as a script writes it, to the function that makes such a control from no more
// than a parent and a name.
struct ControlClass
{
    const char* name;
    wxWindow* (*make)(wxWindow* parent, Name name);
};

// Gives a maker the signature that the table needs, with further arguments fixed at compile time:
// `Plain<NewProgressBar, 100>` calls `NewProgressBar(parent, name, 100)`. Default arguments are
// lost through a function pointer, so each remaining parameter has to be listed.
template <auto make, auto... arguments>
wxWindow* Plain(wxWindow* parent, Name name)
{
    return make(parent, name, arguments...);
}

// Like `Plain`, for makers whose last parameter is a handler: `WithHandler<NewTrackBar, 0, 10>`
// calls `NewTrackBar(parent, name, 0, 10, {})`. A `std::function` can't be a template argument, so
// the empty one is added here.
template <auto make, auto... arguments>
wxWindow* WithHandler(wxWindow* parent, Name name)
{
    return make(parent, name, arguments..., {});
}

// The constructor has to register the control under the name, because `NewControlOfClass` asks for
// its record right afterwards.
template <typename Control>
wxWindow* SelfNamed(wxWindow* parent, Name name)
{
    return new Control(parent, name);
}

wxWindow* MakeStatusBar(wxWindow* parent, Name name)
{
    return Own(*parent, name, new wxStatusBar(parent, wxID_ANY, wxSTB_ELLIPSIZE_END));
}

// A new control shows its name until it is given a caption.
const ControlClass classes[] = {
    {"TTntScrollBox", Plain<NewScrollBox>},
    {"TWebBrowserWrapper", SelfNamed<TWebBrowserWrapper>},
    {"TSpTBXDock", Plain<NewPanel>},
    {"TSpTBXMultiDock", Plain<NewPanel>},
    {"TSpTBXToolbar", Plain<NewPanel>},
    {"TSpTBXDockablePanel", Plain<NewPanel>},
    {"TSpTBXTabSet", WithHandler<NewTabControl>},
    {"TSpTBXTabControl", WithHandler<NewTabControl>},
    {"TSpTBXStatusBar", MakeStatusBar},
    {"TSpTBXLabel", [](wxWindow* parent, Name name) -> wxWindow* { return NewLabel(parent, name, name); }},
    {"TSpTBXCheckBox", [](wxWindow* parent, Name name) -> wxWindow* { return NewCheckBox(parent, name, name); }},
    {"TSpTBXRadioButton", [](wxWindow* parent, Name name) -> wxWindow* { return NewRadioButton(parent, name, name); }},
    {"TSpTBXProgressBar", Plain<NewProgressBar, 100>},
    {"TSpTBXTrackBar", WithHandler<NewTrackBar, 0, 10>},
    {"TSpTBXSplitter", Plain<NewSplitter, Align::Left>},
    {"TSpTBXPanel", Plain<NewPanel>},
    {"TSpTBXGroupBox", [](wxWindow* parent, Name name) -> wxWindow* { return NewGroupBox(parent, name, name); }},
    {"TSpTBXRadioGroup",
     [](wxWindow* parent, Name name) -> wxWindow* { return NewRadioGroup(parent, name, name, {name}); }},
    {"TSpTBXEdit", [](wxWindow* parent, Name name) -> wxWindow* { return NewEdit(parent, name, 12); }},
    {"TSpTBXSpinEdit", WithHandler<NewSpinEdit, 0, 100>},
    {"TSpTBXComboBox", [](wxWindow* parent, Name name) -> wxWindow* { return NewComboBox(parent, name); }},
    {"TSpTBXListBox", [](wxWindow* parent, Name name) -> wxWindow* { return NewListBox(parent, name); }},
    {"TSpTBXCheckListBox", WithHandler<NewCheckListBox>},
    {"TExRichEdit", SelfNamed<TExRichEdit>},
    {"TImage32", [](wxWindow* parent, Name name) -> wxWindow* { return NewImage(parent, name, wxNullBitmap); }},
    {"TSpTBXButton", [](wxWindow* parent, Name name) -> wxWindow* { return NewButton(parent, name, name); }},
};
} // namespace

// Ignores case in the class name, and gives null for an unknown one before anything has been
// changed. The parent must have a record, or `ComponentOf` throws.
wxWindow* NewControlOfClass(wxWindow& parent, const wxString& name, const wxString& class_name)
{
    const auto found =
        std::ranges::find_if(classes, [&](const ControlClass& each) { return class_name.IsSameAs(each.name, false); });
    if (found == std::end(classes))
        return nullptr;

    // It belongs to its parent, not to the form.
    bool& parent_owns = ComponentOf(&parent).owns_its_controls;
    // `OwnerFor` stops at the first window with this flag, so the control made next is owned by
    // the parent. The old value comes back afterwards, so that controls made there later find
    // their owner as before.
    const bool owned_before = std::exchange(parent_owns, true);
    wxWindow* control = found->make(&parent, name);
    parent_owns = owned_before;
    // Several names share a maker, as the docks and the toolbar share `NewPanel`. The record keeps
    // the class that was asked for, in the table's spelling.
    ComponentOf(control).ClassName = found->name;
    return control;
}

Texts ControlClassNames()
{
    Texts names;
    for (const ControlClass& each : classes)
        names.push_back(each.name);
    return names;
}
