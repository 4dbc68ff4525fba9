#include "controls/color_button.h"

#include "base/checks.h"

ColorButton::ColorButton(wxWindow*, wxWindowID, const wxColour&, const wxPoint&, const wxSize&, long,
                         const wxValidator&, const wxString&)
{
    NotBuilt();
}

ColorButton::ColorButton(wxWindow*, wxWindowID, const wxBitmap&, const wxPoint&, const wxSize&, long,
                         const wxValidator&, const wxString&)
{
    NotBuilt();
}

void ColorButton::SetColor(const wxColour&)
{
    NotBuilt();
}

wxColour ColorButton::GetColor() const
{
    NotBuilt();
}

wxBitmap ColorButton::MakeSwatch(const wxColour&)
{
    NotBuilt();
}
