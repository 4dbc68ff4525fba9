#pragma once

#include "moxwell/forms/form.h"

/// Edits the team colours with a spectrum. Only scripts open it.
class TCustomColorForm : public Form<wxDialog>
{
public:
    TCustomColorForm();

    /// The entry of `TeamColorTable` that takes the colour chosen in the spectrum, or -1.
    int LinkedTeamColor = -1;
};

inline TCustomColorForm* CustomColorForm = nullptr;
