#pragma once

// The hint over the name of a map in a list: its picture, its figures and its description.

#include <wx/dc.h>

/// Empty for a map that isn't installed.
wxSize MapHintSize(wxDC& dc, const wxString& map_name);
void DrawMapHint(wxDC& dc, const wxRect& rect, const wxString& map_name);
