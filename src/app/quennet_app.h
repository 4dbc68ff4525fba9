#pragma once

#include "app/steady_app.h"

/// Quennet's application object.
class QuennetApp : public SteadyApp
{
public:
    bool OnInit() override;
};

wxDECLARE_APP(QuennetApp);
