#pragma once

#include <wx/frame.h>

/// The toolkit, started once for all measurements, and a window to show things in.
wxFrame& OpenWindow();
