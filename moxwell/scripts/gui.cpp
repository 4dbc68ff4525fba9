/*
 * Lets scripts read and change the properties of the program's controls, add tabs, forms and
 * controls, and delete them. Reading turns the properties into a dictionary; writing takes such a
 * dictionary back, compares it as text with the state at the start of the call and sets what
 * differs. While recording is on, property changes and additions go through the layout history.
 */
#include "moxwell/scripts/gui.h"

#include "moxwell/customizer/layout_history.h"
#include "moxwell/scripts/script_controls.h"

#include <wx/notebook.h>

namespace
{

ScriptValue ToScriptValue(const PropertyValue& value)
{
    if (const int* number = std::get_if<int>(&value))
        return *number;
    if (const double* number = std::get_if<double>(&value))
        return *number;
    return PropertyText(value);
}

/// Python 3 divides into fractions, and "Width" shall take half of another's.
wxString ToPropertyText(const ScriptValue& value, const Property& property)
{
    // A whole-number property that is given a float takes the text of `ToInteger`: half of 25
    // arrives as 12.5 and must not reach the setter with its fraction.
    const bool rounds = value.As<double>() && std::holds_alternative<int>(property.value);
    return rounds ? ScriptValue(value.ToInteger()).ToText() : value.ToText();
}

} // namespace

ScriptValue TGUI::GetControlProperties(const wxString& component, const wxString& property_path)
{
    wxWindow* control = FindControl(component);
    const auto holder = control ? FindHolder(*control, property_path) : std::nullopt;
    if (!holder)
        return {};

    ScriptValue::Dict dict;
    for (const Property& property : GetProperties(*holder))
        dict.emplace_back(property.name, ToScriptValue(property.value));
    // Added for nested paths too, but read from the control itself; `SetControlProperties` heeds
    // it only when the path is empty.
    dict.emplace_back(ParentProperty, ControlProperty{*control, "", ParentProperty}.Get());
    return dict;
}

// Scripts write back the whole dictionary that they have read. What is as it was when the call began is skipped: the
// old "Top" would undo a new "Align".
bool TGUI::SetControlProperties(const wxString& component, const wxString& property_path, const ScriptValue& properties)
{
    const auto* dict = properties.As<ScriptValue::Dict>();
    if (!dict)
        return true;
    // Weak, because a setter below may lead to the control's deletion; the reference then turns
    // null.
    const wxWeakRef<wxWindow> control = FindControl(component);
    const auto holder = control ? FindHolder(*control, property_path) : std::nullopt;
    if (!holder)
        return false;

    bool all_set = true;
    const auto set = [&](const wxString& name, const wxString& before, const wxString& value)
    {
        if (value == before)
            return;
        // A setter runs the control's handler, and that may do anything.
        all_set &= control && Attempt(
                                  [&]
                                  {
                                      // Once the control is gone, `control &&` keeps this from
                                      // running, and each later change counts as failed.
                                      const ControlProperty property{*control, property_path, name};
                                      m_recording ? History.Apply(property, value) : property.Set(value);
                                  });
    };

    const std::vector<Property> before = GetProperties(*holder);
    const wxString parent_before = ControlProperty{*control, "", ParentProperty}.Get();
    for (const auto& [key, value] : *dict)
    {
        const wxString name = key.ToText();
        if (name.IsSameAs(ParentProperty, false))
            continue;
        const auto property =
            std::ranges::find_if(before, [&](const Property& each) { return each.name.IsSameAs(name, false); });
        // An unknown name ends the call here; entries that came before it stay set.
        if (property == before.end())
            return false;
        // Nested holders are left alone: their properties are set by a call with their own path.
        if (!std::holds_alternative<PropertyHolder>(property->value))
            set(property->name, PropertyText(property->value), ToPropertyText(value, *property));
    }
    // The parent comes last, after the loop has set everything else under the old one.
    if (const ScriptValue* parent = properties.Find(ParentProperty); parent && property_path.empty())
        set(ParentProperty, parent_before, parent->ToText());
    if (control)
        control->Refresh();
    return all_set;
}

bool TGUI::AddTab(const wxString& caption, const wxString& name, const wxString& tabs)
{
    // The cast gives null both for an unknown name and for a window that isn't a notebook.
    auto* notebook = dynamic_cast<wxNotebook*>(FindControl(tabs));
    return notebook && Attempt([&] { Record(AddScriptTab(*notebook, name, caption)); });
}

bool TGUI::AddForm(const wxString& name, const wxString& caption, int style)
{
    return Attempt([&] { Record(AddScriptForm(name, caption, style)); });
}

bool TGUI::AddControl(const wxString& name, const wxString& parent, const wxString& class_name)
{
    wxWindow* container = FindControl(parent);
    return container && Attempt([&] { Record(AddScriptControl(*container, name, class_name)); });
}

void TGUI::DeleteControl(const wxString& name)
{
    if (wxWindow* control = FindControl(name))
        Attempt([&] { DeleteScriptControl(*control); });
}

void TGUI::StackLayoutChanges(bool record)
{
    m_recording = record;
}

void TGUI::Record(wxWindow& added) const
{
    if (m_recording)
        History.RecordAddition(added);
}
