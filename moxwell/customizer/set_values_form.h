#pragma once

#include "moxwell/forms/form.h"

#include <functional>
#include <vector>

class wxPropertyGrid;

/// The customizer's drop-down editor of a property that is a set, such as a font's style.
class TSetValuesForm : public Form<wxDialog>
{
public:
    /// Gets the names of the set's members, joined by ",".
    using Listener = std::function<void(const wxString& set)>;

    TSetValuesForm();

    /// Opens below a button. The listener gets each change until the window closes.
    void Edit(wxWindow& button, const std::vector<wxString>& members, const wxString& set, Listener listener);

    wxPropertyGrid* SetValues = nullptr;

private:
    void FormHide() override { m_listener = {}; }
    void SetValuesChange();

    Listener m_listener;
};

inline TSetValuesForm* SetValuesForm = nullptr;
