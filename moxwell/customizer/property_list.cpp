#include "moxwell/customizer/property_list.h"

#include "base/convert.h"
#include "moxwell/colors/color_picker_form.h"
#include "moxwell/customizer/layout_history.h"
#include "moxwell/customizer/set_values_form.h"

namespace
{

const wxString enumeration_kind = "tkEnumeration";
const wxString object_kind = "tkClass";
const wxString set_kind = "tkSet";
const wxString event_kind = "tkMethod";
const wxString color_kind = "TColor";

/// A row whose text is one line: a line break is written "\n", a tab "\t", and so a backslash "\\".
class TextRow : public wxStringProperty
{
public:
    explicit TextRow(const wxString& name) : wxStringProperty(name, name) {}

    wxString ValueToString(wxVariant& value, int) const override
    {
        wxString text;
        return wxPropertyGrid::CreateEscapeSequences(text, value.GetString());
    }

    bool StringToValue(wxVariant& value, const wxString& typed, int flags) const override
    {
        wxString text;
        return wxStringProperty::StringToValue(value, wxPropertyGrid::ExpandEscapeSequences(text, typed), flags);
    }
};

class ButtonRow : public TextRow
{
public:
    ButtonRow(const wxString& name, bool read_only) : TextRow(name)
    {
        SetEditor(wxPGEditor_TextCtrlAndButton);
        ChangeFlag(wxPG_PROP_READONLY, read_only);
        ChangeFlag(wxPG_PROP_ACTIVE_BTN, true);
    }

    bool OnEvent(wxPropertyGrid* grid, wxWindow*, wxEvent& event) override
    {
        // Later, because the rows may be made anew.
        if (grid->IsMainButtonEvent(event))
            grid->CallAfter([grid, name = GetName()] { static_cast<PropertyList*>(grid)->EditButtonClick(name); });
        return false;
    }
};

wxPGProperty* MakeRow(const PropertyHolder& holder, const Property& property)
{
    if (property.kind == enumeration_kind)
    {
        wxPGChoices choices;
        for (const wxString& name : GetEnumPropertyList(holder, property.name))
            choices.Add(name);
        return new wxEnumProperty(property.name, property.name, choices);
    }
    if (property.kind == object_kind || property.kind == set_kind || property.kind == color_kind)
        return new ButtonRow(property.name, property.kind != color_kind);
    auto* row = new TextRow(property.name);
    row->ChangeFlag(wxPG_PROP_READONLY, property.kind == event_kind);
    return row;
}

wxString TextOf(const wxPGProperty& row)
{
    return dynamic_cast<const TextRow*>(&row) ? row.GetValue().GetString() : row.GetValueAsString();
}

} // namespace

PropertyList::PropertyList(wxWindow* parent)
    : wxPropertyGrid(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxPG_HIDE_MARGIN | wxPG_SPLITTER_AUTO_CENTER)
{
    SetExtraStyle(GetExtraStyle() | wxWS_EX_PROCESS_IDLE);
    // Or it would ask for the width of its longest text.
    SetMinSize({300, 200});
    SetColumnProportion(0, 1);
    SetColumnProportion(1, 2);
    Bind(wxEVT_PG_CHANGED,
         [this](wxPropertyGridEvent& event) { ApplyValue(event.GetPropertyName(), TextOf(*event.GetProperty())); });
}

void PropertyList::ShowProperties(wxWindow* control, const wxString& property_path)
{
    // What has been typed is still meant for the control that is shown.
    CommitChangesFromEditor();
    Clear();

    const auto holder = HasPath(control) ? FindHolder(*control, property_path) : std::nullopt;
    m_control = holder ? control : nullptr;
    m_property_path = property_path;
    if (holder)
        for (const Property& property : GetProperties(*holder))
            Append(MakeRow(*holder, property));
    if (holder && property_path.empty())
        SetPropertyReadOnly("Name", !History.CanRename(*control));
    RefreshValues();
    OnShown(holder ? ControlPath(control) + (property_path.empty() ? "" : ".") + property_path : wxString());
}

void PropertyList::ApplyValue(const wxString& name, const wxString& value)
{
    if (m_control && Attempt([&] { History.Apply({*m_control, m_property_path, name}, value); }))
        RefreshValues();
}

void PropertyList::EditButtonClick(const wxString& name)
{
    const auto holder = m_control ? FindHolder(*m_control, m_property_path) : std::nullopt;
    const PropertyInfo* info = holder ? GetPerpertyInfo(*holder, name) : nullptr;
    if (!info)
        return;

    const wxString value = ControlProperty{*m_control, m_property_path, name}.Get();
    if (info->kind == object_kind)
        ShowProperties(m_control, m_property_path.empty() ? name : m_property_path + "." + name);
    else if (info->kind == set_kind)
        SetValuesForm->Edit(GetEditorControl() ? *GetEditorControl() : *this, info->value_names, value,
                            [this, name](const wxString& set) { ApplyValue(name, set); });
    else
        ApplyValue(name, IntToWxString(InputColor(name, static_cast<int>(StringToLong(value)))));
}

void PropertyList::RefreshValues()
{
    const auto holder = m_control ? FindHolder(*m_control, m_property_path) : std::nullopt;
    if (!holder)
        return;
    for (const Property& property : GetProperties(*holder))
        if (wxPGProperty* row = GetPropertyByName(property.name))
            SetPropertyValue(row, wxVariant(PropertyText(property.value)));
}
