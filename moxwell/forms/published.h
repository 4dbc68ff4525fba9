#pragma once

// The properties of controls and menu items that scripts and the customizer read and change by name.

#include "moxwell/forms/component.h"

#include <variant>

/// Who has properties: a component, or what one of its properties holds, its "Font".
struct PropertyHolder
{
    PropertyHolder(Component& whole, const wxString& property = {}) : component(&whole), part(property) {}

    wxString GetClassName() const;
    bool operator==(const PropertyHolder&) const = default;

    Component* component;
    /// Empty for the component itself.
    wxString part;
};

/// Enumerations are read as the name of their value ("True", "alTop"), sets as their members with "," between them, and
/// events as the name of their type.
using PropertyValue = std::variant<int, double, wxString, PropertyHolder>;

struct PropertyInfo
{
    wxString name;
    /// "Integer", "TColor", "tkEnumeration", "tkString", "tkWString", "tkSet", "tkClass" or "tkMethod".
    wxString kind;
    /// Those of an enumeration or a set.
    std::vector<wxString> value_names;

    /// Whether this component has it.
    std::function<bool(const Component&)> applies;
    std::function<PropertyValue(Component&)> get;
    /// Empty for what can't be set.
    std::function<void(Component&, const PropertyValue&)> set;
};

struct Property
{
    wxString name;
    PropertyValue value;
    wxString kind;
};

/// The name in any case. None when it has no such property.
const PropertyInfo* GetPerpertyInfo(const PropertyHolder& holder, const wxString& name);
/// In the order of their names.
std::vector<Property> GetProperties(const PropertyHolder& holder);
/// Every value may also come as text. One that doesn't fit throws `std::invalid_argument`; an unknown name does
/// nothing.
void SetProperty(const PropertyHolder& holder, const wxString& name, const PropertyValue& value);
/// The name in its exact case.
std::vector<wxString> GetEnumPropertyList(const PropertyHolder& holder, const wxString& name);

/// An object gives its class name.
wxString PropertyText(const PropertyValue& value);

/// Forms and panels can; a notebook holds only pages.
bool CanHoldControls(const wxWindow& window);
/// Moves a control into another window, where it keeps its bounds and alignment. False for a move into itself.
bool SetParent(wxWindow& control, wxWindow& parent);
