#pragma once

#include "moxwell/forms/component.h"

/// For a window of which there may be several: "MuteListForm", else "MuteListForm_1", and so on.
inline wxString UnusedFormName(const wxString& first)
{
    wxString name = first;
    for (int number = 1; FindOwnedComponent(nullptr, name); ++number)
        name.Printf("%s_%d", first, number);
    return name;
}
