#include "moxwell/customizer/customize_gui_form.h"

#include "moxwell/customizer/layout_history.h"
#include "moxwell/customizer/property_list.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"

#include <wx/scopeguard.h>
#include <wx/treectrl.h>

namespace
{

constexpr int controls_panel_width = 340;

struct AddItem
{
    const char* caption;
    /// None for the tab, which is made in its own way.
    const char* class_name;
};

constexpr AddItem add_items[] = {
    {"Panel", "TSpTBXPanel"},
    {"Tabs", "TSpTBXTabControl"},
    {"Tab", nullptr},
    {"InputBox", "TSpTBXEdit"},
    {"Label", "TSpTBXLabel"},
    {"CheckBox", "TSpTBXCheckBox"},
    {"RadioButton", "TSpTBXRadioButton"},
    {"Button", "TSpTBXButton"},
    {"ProgressBar", "TSpTBXProgressBar"},
    {"TrackBar", "TSpTBXTrackBar"},
    {"Splitter", "TSpTBXSplitter"},
    {"GroupBox", "TSpTBXGroupBox"},
    {"SpinEdit", "TSpTBXSpinEdit"},
    {"ComboBox", "TSpTBXComboBox"},
    {"ListBox", "TSpTBXListBox"},
    {"CheckListBox", "TSpTBXCheckListBox"},
    {"WebBrowser", "TWebBrowserWrapper"},
    {"ScrollBox", "TTntScrollBox"},
};

struct ControlNode : wxTreeItemData
{
    explicit ControlNode(wxWindow& shown) : control(&shown) {}

    const wxWeakRef<wxWindow> control;
};

wxWindow* ControlOf(const wxTreeCtrl& tree, const wxTreeItemId& node)
{
    return node.IsOk() ? static_cast<ControlNode*>(tree.GetItemData(node))->control.get() : nullptr;
}

wxTreeItemId FindNode(const wxTreeCtrl& tree, const wxTreeItemId& from, const wxWindow& control)
{
    if (!from.IsOk() || ControlOf(tree, from) == &control)
        return from;
    wxTreeItemIdValue cookie;
    for (auto child = tree.GetFirstChild(from, cookie); child.IsOk(); child = tree.GetNextChild(from, cookie))
        if (const wxTreeItemId found = FindNode(tree, child, control); found.IsOk())
            return found;
    return {};
}

bool HasNode(const wxWindow& child)
{
    const Component* component = FindComponent(&child);
    return component && !component->Name.empty() && !child.IsTopLevel();
}

/// The last child lies on top.
wxWindow& DeepestAt(wxWindow& window, const wxPoint& point)
{
    wxWindow* under = nullptr;
    for (wxWindow* child : window.GetChildren())
        if (HasNode(*child) && child->IsShownOnScreen() && child->GetScreenRect().Contains(point))
            under = child;
    return under ? DeepestAt(*under, point) : window;
}

void ShowRefusal(const std::function<void()>& change)
{
    try
    {
        change();
    }
    catch (const std::invalid_argument& refusal)
    {
        MessageDlg(wxString::FromUTF8(refusal.what()), MessageKind::Error);
    }
}

} // namespace

TCustomizeGUIForm::TCustomizeGUIForm()
    : Form("CustomizeGUIForm", "Poweruser window", {780, 560}),
      ResizerControl([this](const wxRect& bounds) { ResizerControlControlResize(bounds); })
{
    GiveTaskbarButton(*this);
    auto* menus = new wxMenuBar;
    menus->Append(MakeFileMenu(), "File");
    menus->Append(MakeControlMenu(), "Control");
    SetMenuBar(menus);

    MakeControlsPanel();
    NewSplitter(this, "VerticalSplitter", Align::Left);
    MakePropertiesPanel();
    SetExtraStyle(GetExtraStyle() | wxWS_EX_PROCESS_IDLE);
    Bind(wxEVT_IDLE,
         [this](wxIdleEvent& event)
         {
             event.Skip();
             ResizerControl.Follow();
         });
}

void TCustomizeGUIForm::MakeControlsPanel()
{
    wxPanel* panel = NewPanel(this, "ControlsPanel");

    wxPanel* forms = NewPanel(panel, "FormsPanel");
    FormSelectionComboBox = NewChoice(forms, "FormSelectionComboBox", {}, [this] { ListFormControls(); });
    SetContent(forms,
               Row({Grow(FormSelectionComboBox),
                    NewButton(forms, "RefreshFormListButton", "Refresh", [this] { RefreshFormListButtonClick(); })}),
               0);

    VDTControls =
        Own(*this, "VDTControls",
            new wxTreeCtrl(panel, wxID_ANY, wxDefaultPosition, {200, 200}, wxTR_DEFAULT_STYLE | wxBORDER_THEME),
            "TVirtualDrawTree");
    VDTControls->Bind(wxEVT_TREE_SEL_CHANGED, [this](wxTreeEvent&) { VDTControlsClick(); });
    // A click on the selected control leads back from its "Font" to itself.
    VDTControls->Bind(wxEVT_LEFT_DOWN,
                      [this](wxMouseEvent& event)
                      {
                          event.Skip();
                          if (VDTControls->HitTest(event.GetPosition()) == VDTControls->GetSelection())
                              VDTControlsClick();
                      });

    wxButton* pick = NewButton(panel, "PickButton", "Pick");
    pick->SetToolTip("Push that button then move your mouse cursor to one control in the current form then release "
                     "the mouse button to select that control in the list automaticaly.");
    // The toolkit tells a pressed button of the release, wherever that is.
    pick->Bind(wxEVT_LEFT_UP,
               [this](wxMouseEvent& event)
               {
                   event.Skip();
                   Pick(wxGetMousePosition());
               });

    SetContent(panel, Column({forms, Grow(VDTControls), pick}), layout_gap);
    Dock(panel, Align::Left, controls_panel_width);
}

void TCustomizeGUIForm::MakePropertiesPanel()
{
    wxPanel* panel = NewPanel(this, "PropertiesScrollBox");
    wxStaticText* path = NewBoldLabel(panel, "PathLabel", "", wxST_ELLIPSIZE_START | wxST_NO_AUTORESIZE);
    PropertiesListEditor = Own(*this, "PropertiesListEditor", new PropertyList(panel), "TValueListEditor");
    PropertiesListEditor->OnShown = [path](const wxString& shown) { path->SetLabelText(shown); };
    SetContent(panel, Column({path, Grow(PropertiesListEditor)}), layout_gap);
    Dock(panel, Align::Client);
}

wxMenu* TCustomizeGUIForm::MakeControlMenu()
{
    wxMenu* menu = Own(*this, "Control1", new wxMenu);
    wxMenu* add = AddSubmenu(menu, "Add1", "Add");
    AddMenuItem(add, "AddForm", "Form", [this] { AddFormClick(); });
    AddMenuItem(add, "AddControl", "Control",
                [this]
                {
                    if (wxString name; SelectedControl() && InputQuery("Add control", "Control class name :", name))
                        AddNamedControl(name);
                });
    for (const AddItem& item : add_items)
        AddMenuItem(add, wxString("Add") + item.caption, item.caption,
                    [this, item] { item.class_name ? AddNamedControl(item.class_name) : AddTabClick(); });

    Move1 = AddMenuItem(
        menu, "Move1", "Move\tCtrl+O", [this] { Move1Click(); }, wxITEM_CHECK);
    AddMenuItem(menu, "Delete1", "Delete\tCtrl+D", [this] { Delete1Click(); });
    DisplayResizer1 = AddMenuItem(
        menu, "DisplayResizer1", "Display Resizer\tCtrl+R", [this] { DisplayResizer1Click(); }, wxITEM_CHECK);
    return menu;
}

void TCustomizeGUIForm::FormShow()
{
    if (m_forms.empty())
        RefreshFormListButtonClick();
}

void TCustomizeGUIForm::RefreshFormListButtonClick()
{
    m_forms.clear();
    FormSelectionComboBox->Clear();
    for (const Component* form : AllForms())
    {
        if (!HasPath(form->GetWindow()))
            continue;
        m_forms.emplace_back(form->GetWindow());
        FormSelectionComboBox->Append(form->Name);
    }
    FormSelectionComboBox->SetSelection(0);
    ListFormControls();
}

wxWindow* TCustomizeGUIForm::ChosenForm() const
{
    const int index = FormSelectionComboBox->GetSelection();
    return index >= 0 && index < std::ssize(m_forms) && HasPath(m_forms[index]) ? m_forms[index].get() : nullptr;
}

void TCustomizeGUIForm::ListFormControls()
{
    HideResizer();
    PropertiesListEditor->ShowProperties(nullptr);

    m_listing = true;
    wxON_BLOCK_EXIT_SET(m_listing, false);
    VDTControls->DeleteAllItems();
    if (wxWindow* form = ChosenForm())
    {
        AddControlNode({}, *form);
        VDTControls->Expand(VDTControls->GetRootItem());
        VDTControls->UnselectAll();
    }
}

void TCustomizeGUIForm::AddControlNode(const wxTreeItemId& parent, wxWindow& control)
{
    const wxString& name = ComponentOf(&control).Name;
    const wxTreeItemId node = parent.IsOk() ? VDTControls->AppendItem(parent, name) : VDTControls->AddRoot(name);
    VDTControls->SetItemData(node, new ControlNode(control));
    for (wxWindow* child : control.GetChildren())
        if (HasNode(*child))
            AddControlNode(node, *child);
}

wxWindow* TCustomizeGUIForm::SelectedControl() const
{
    wxWindow* control = ControlOf(*VDTControls, VDTControls->GetSelection());
    return HasPath(control) ? control : nullptr;
}

void TCustomizeGUIForm::Select(wxWindow& control)
{
    RefreshFormListButtonClick();
    const auto form = std::ranges::find(m_forms, wxGetTopLevelParent(&control), &wxWeakRef<wxWindow>::get);
    if (form == m_forms.end())
        return;
    SetItemIndex(FormSelectionComboBox, static_cast<int>(form - m_forms.begin()));
    if (const wxTreeItemId node = FindNode(*VDTControls, VDTControls->GetRootItem(), control); node.IsOk())
    {
        VDTControls->EnsureVisible(node);
        VDTControls->SelectItem(node);
        VDTControls->SetFocus();
    }
}

void TCustomizeGUIForm::Pick(const wxPoint& point)
{
    wxWindow* form = ChosenForm();
    if (form && form->IsShown() && form->GetScreenRect().Contains(point))
        Select(DeepestAt(*form, point));
}

void TCustomizeGUIForm::VDTControlsClick()
{
    if (m_listing || IsBeingDeleted())
        return;
    HideResizer();
    if (!Move1->IsChecked())
        PropertiesListEditor->ShowProperties(SelectedControl());
    // Later, because the tree is made anew.
    else if (const wxWeakRef<wxWindow> parent = SelectedControl())
        CallAfter([this, parent] { FinishMove(parent); });
}

void TCustomizeGUIForm::Move1Click()
{
    SetMoving(SelectedControl());
    VDTControls->SetFocus();
}

void TCustomizeGUIForm::SetMoving(wxWindow* control)
{
    m_moving = control;
    Move1->Check(control != nullptr);
    for (size_t menu = 0; menu < GetMenuBar()->GetMenuCount(); ++menu)
        GetMenuBar()->EnableTop(menu, !control);
    PropertiesListEditor->GetParent()->Enable(!control);
}

void TCustomizeGUIForm::FinishMove(const wxWindow* parent)
{
    wxWindow* control = m_moving;
    SetMoving(nullptr);
    if (!HasPath(control))
        return;
    Attempt([&] { History.Apply({*control, "", ParentProperty}, ControlPath(parent)); });
    Select(*control);
}

void TCustomizeGUIForm::DisplayResizer1Click()
{
    if (wxWindow* control = SelectedControl(); control && DisplayResizer1->IsChecked())
    {
        PropertiesListEditor->ShowProperties(control);
        ResizerControl.Attach(*control);
    }
    else
        HideResizer();
}

void TCustomizeGUIForm::HideResizer()
{
    DisplayResizer1->Check(false);
    ResizerControl.Detach();
}

void TCustomizeGUIForm::ResizerControlControlResize(const wxRect& bounds)
{
    const std::pair<const char*, int> values[] = {
        {"Left", bounds.x}, {"Top", bounds.y}, {"Width", bounds.width}, {"Height", bounds.height}};
    for (const auto& [name, value] : values)
        if (wxWindow* control = SelectedControl())
            Attempt([&] { History.Apply({*control, "", name}, wxString() << value); });
    PropertiesListEditor->RefreshValues();
}

void TCustomizeGUIForm::AddFormClick()
{
    const wxString name = InputBox("Add form", "Control name:", "");
    if (name.empty())
        return;
    ShowRefusal(
        [&]
        {
            wxWindow& form = AddScriptForm(name, "Empty form");
            History.RecordAddition(form);
            Select(form);
        });
}

void TCustomizeGUIForm::AddTabClick()
{
    const wxWeakRef<wxNotebook> tabs = dynamic_cast<wxNotebook*>(SelectedControl());
    if (!tabs)
    {
        MessageDlg("You must select a TSpTBXTabControl first!", MessageKind::Error);
        return;
    }
    const wxString name = InputBox("Add tab", "Tab name :", "");
    if (!HasPath(tabs))
        return;
    ShowRefusal(
        [&]
        {
            wxWindow& page = AddScriptTab(*tabs, name, "Empty tab");
            if (name.empty())
                return;
            History.RecordAddition(page);
            Select(page);
        });
}

void TCustomizeGUIForm::AddNamedControl(const wxString& class_name)
{
    const wxWeakRef<wxWindow> parent = SelectedControl();
    const wxString name = parent ? InputBox("Add Panel", "Control name:", "") : wxString();
    if (name.empty() || !HasPath(parent))
        return;
    wxWindow* control = nullptr;
    if (!Attempt([&] { control = &AddScriptControl(*parent, name, class_name); }))
    {
        MessageDlg("Incorrect class name!", MessageKind::Error);
        return;
    }
    History.RecordAddition(*control);
    Select(*control);
}

void TCustomizeGUIForm::Delete1Click()
{
    wxWindow* control = SelectedControl();
    if (!control)
        return;
    ShowRefusal(
        [&]
        {
            DeleteScriptControl(*control);
            control->IsTopLevel() ? RefreshFormListButtonClick() : Select(*control->GetParent());
        });
}
