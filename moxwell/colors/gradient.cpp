/*
 * Converts between packed colours and hue, saturation and value, and makes panels that draw a
 * picture and report where the mouse chooses on it.
 */
#include "moxwell/colors/gradient.h"

#include "moxwell/forms/controls.h"

int HsvToColor(int hue, int saturation, int value)
{
    return HSL(hue, saturation, value);
}

HslColor ColorToHsv(int color)
{
    // Blue goes in first and red last, to match the scale of `HsvToColor`, on which hue 0 is blue.
    return RGBtoHSL(ColorToB(color), ColorToG(color), ColorToR(color));
}

void SetPixel(wxImage& image, int x, int y, int color)
{
    image.SetRGB(x, y, ColorToR(color), ColorToG(color), ColorToB(color));
}

wxPanel* NewGradient(wxWindow* parent, const wxString& name, const wxSize& size, std::function<wxImage()> draw,
                     std::function<void(const wxPoint&)> on_drag)
{
    wxPanel* panel = NewPanel(parent, name);
    panel->SetMinSize(size);
    panel->SetCursor(wxCURSOR_CROSS);
    // `draw` runs at each paint, so a costly picture should be cached by its owner.
    panel->Bind(wxEVT_PAINT, [panel, draw](wxPaintEvent&) { wxPaintDC(panel).DrawBitmap(draw(), 0, 0); });
    // While a button is down the desktop sends every move to the window in which it went down, and to no other.
    const auto follow = [on_drag](wxMouseEvent& mouse)
    {
        mouse.Skip();
        // Motion events also come while no button is down, and those must not choose anything.
        if (mouse.ButtonDown() || mouse.Dragging())
            on_drag(mouse.GetPosition());
    };
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_MIDDLE_DOWN, wxEVT_RIGHT_DOWN, wxEVT_MOTION})
        panel->Bind(type, follow);
    return panel;
}
