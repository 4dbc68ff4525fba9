#pragma once

#include "content/map_info.h"

#include <wx/dialog.h>

class Ui;

/// The modal dialog in which the player picks a map from a grid of minimaps.
class MapSelectDialog : public wxDialog
{
public:
    MapSelectDialog(wxWindow* parent, Ui& ui);

    /// Null when none is selected, which can also be after OK. The record lives as long as the dialog.
    const GarvikMap* GetSelectedMap() const;
};
