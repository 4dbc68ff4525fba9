#pragma once

#include <wx/string.h>

/// "0.0.1.10437"
wxString GetQuennetVersion();
