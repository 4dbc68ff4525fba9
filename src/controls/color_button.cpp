/*
 * Keeps a colour next to the button's picture of it. SetColor stores the colour and draws a new
 * swatch from a template; GetColor returns the stored value and does not read the picture.
 */
#include "controls/color_button.h"

#include "common/resource_pictures.h"

#include <algorithm>

// Starts with an empty bitmap, which SetColor replaces at once.
ColorButton::ColorButton(wxWindow* parent, wxWindowID id, const wxColour& colour, const wxPoint& position,
                         const wxSize& size, long style, const wxValidator& validator, const wxString& name)
    : ColorButton(parent, id, wxNullBitmap, position, size, style, validator, name)
{
    SetColor(colour);
}

// Sets a picture but no colour, so GetColor gives an invalid one until SetColor is called.
ColorButton::ColorButton(wxWindow* parent, wxWindowID id, const wxBitmap& bitmap, const wxPoint& position,
                         const wxSize& size, long style, const wxValidator& validator, const wxString& name)
    : wxBitmapButton(parent, id, bitmap, position, size, style, validator, name)
{
}

void ColorButton::SetColor(const wxColour& colour)
{
    m_colour = colour;
    SetBitmapLabel(MakeSwatch(colour));
}

wxColour ColorButton::GetColor() const
{
    return m_colour;
}

wxBitmap ColorButton::MakeSwatch(const wxColour& colour)
{
    // Capped at the channel maximum: 100 becomes 180, and 200 becomes 255.
    const auto lighter = [](int channel) { return std::min(channel + 80, 255); };
    wxImage swatch = ResourceBitmap("swatch.png").ConvertToImage();
    swatch.Replace(1, 1, 1, colour.Red(), colour.Green(), colour.Blue());
    swatch.Replace(2, 2, 2, lighter(colour.Red()), lighter(colour.Green()), lighter(colour.Blue()));
    return wxBitmap(swatch);
}
