#pragma once

#include "common/steady_app.h"

/// Moxwell's start and end.
class MoxwellApp : public SteadyApp
{
public:
    /// Without a folder it is that of the executable.
    explicit MoxwellApp(const wxString& program_folder = {});

    bool OnInit() override;
};
