#pragma once

#include "moxwell/forms/form.h"

#include <functional>

class wxPropertyGrid;

/// The customizer's drop-down editor of a property that is a set, such as a font's style.
class TSetValuesForm : public Form<wxDialog>
{
public:
    TSetValuesForm();

    /// Opens at the mouse. A set is the names of its members joined by ","; `on_change` gets each new one until the
    /// window closes.
    void Edit(const std::vector<wxString>& members, const wxString& set,
              std::function<void(const wxString&)> on_change);

    wxPropertyGrid* SetValues = nullptr;

private:
    void SetValuesChange();

    std::function<void(const wxString&)> m_on_change;
};

inline TSetValuesForm* SetValuesForm = nullptr;
