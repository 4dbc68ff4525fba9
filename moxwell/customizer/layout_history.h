#pragma once

#include "moxwell/scripts/script_controls.h"

#include <wx/weakref.h>
#include <wx/window.h>

#include <memory>
#include <vector>

/// One change of the layout.
class THistoryItem
{
public:
    explicit THistoryItem(wxWindow& changed) : control(&changed) {}
    virtual ~THistoryItem() = default;

    /// The lines of Python that make the change. That of a property is written by the template.
    virtual wxString ScriptText(const wxString& property_template) const = 0;
    virtual void Undo() = 0;

    const wxWeakRef<wxWindow> control;
};

/// What the customizer, and scripts that want it, have changed in the layout; oldest first. Entries about a control
/// that has been deleted are passed over.
class LayoutHistory
{
public:
    /// Sets the property and records that. Throws, and records nothing, when it can't be set.
    void Apply(const ControlProperty& property, const wxString& value);
    /// For a new form, tab or control.
    void RecordAddition(wxWindow& added);
    /// Only what was added here may get another name: a layout finds everything else by the name that it has.
    bool CanRename(const wxWindow& control) const;

    size_t Count() const { return m_items.size(); }
    wxString ScriptText(const wxString& property_template, size_t first = 0) const;

    /// Takes everything back, newest first, and forgets it.
    void Undo();
    void Clear() { m_items.clear(); }

private:
    void RecordChange(const ControlProperty& property, wxString old_value, const wxString& new_value);

    std::vector<std::unique_ptr<THistoryItem>> m_items;
};

inline LayoutHistory History;

/// A layout profile: the template with the code of its two functions put in.
wxString ProfileText(const wxString& profile_template, const wxString& load_code, const wxString& unload_code);
