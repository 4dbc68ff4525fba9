#pragma once

#include <wx/app.h>

/// Does a step whose failure must not keep the next one from being done. An exception ends the step, and is reported
/// like one that ends an event handler.
template <typename Step>
void Guarded(Step step)
{
    try
    {
        step();
    }
    catch (...)
    {
        wxTheApp->OnExceptionInMainLoop();
    }
}

/// Does all of them, whichever fails.
template <typename... Steps>
void EachGuarded(Steps... steps)
{
    (Guarded(steps), ...);
}
