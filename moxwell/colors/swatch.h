#pragma once

#include <wx/gdicmn.h>

class wxPanel;
class wxString;
class wxWindow;

/// A framed panel that shows a colour, which is its background colour.
wxPanel* NewSwatch(wxWindow* parent, const wxString& name, const wxSize& size);

int GetSwatchColor(const wxWindow* swatch);
void SetSwatchColor(wxWindow* swatch, int color);
