#pragma once

// What scripts and the customizer do to the program's windows. What can't be done throws `std::invalid_argument`.

#include "moxwell/forms/published.h"

#include <optional>

class wxNotebook;

/// False when the change can't be done.
bool Attempt(const std::function<void()>& change);

/// None unless the path names a window or a control.
wxWindow* FindControl(const wxString& path);
wxString ControlPath(const wxWindow* control);
/// False for none, and for a control that was deleted.
bool HasPath(const wxWindow* control);

/// What a path of properties like "Font" leads to; the control itself for an empty one.
std::optional<PropertyHolder> FindHolder(wxWindow& control, const wxString& property_path);

/// Stands beside the published properties: the path of the window that a control lies in.
inline constexpr const char* ParentProperty = "Parent";

/// A property of a control, or of an object that the control holds.
struct ControlProperty
{
    wxWindow& control;
    wxString path;
    wxString name;

    wxString Get() const;
    void Set(const wxString& value) const;
};

/// Whatever the preference "TaskbarButtons" says.
void GiveTaskbarButton(wxWindow& form);

/// Shows it, too. The border is an index into the values of "BorderStyle"; with any other the form is sizeable.
wxWindow& AddScriptForm(const wxString& name, const wxString& caption, int border = -1);
/// It belongs to its parent, and lies in its corner.
wxWindow& AddScriptControl(wxWindow& parent, const wxString& name, const wxString& class_name);
/// It belongs to the form, and may be left without a name.
wxWindow& AddScriptTab(wxNotebook& tabs, const wxString& name, const wxString& caption);

/// Throws unless the owner could give this name to something new.
void RequireFreeName(const Component* owner, const wxString& name);

/// The control vanishes and loses its name at once. It is destroyed, after the running handlers, only if the program
/// holds no pointer to it or into it. The program's forms and the chat tabs can't be deleted.
void DeleteScriptControl(wxWindow& control);

/// Before the forms are destroyed: each expects its own controls to be there, and no others.
void ReturnMovedControls();
