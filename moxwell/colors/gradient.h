#pragma once

// What the two windows share in which a colour is chosen with the mouse.

#include "moxwell/misc/color_math.h"

#include <wx/image.h>

#include <functional>

class wxPanel;
class wxWindow;

/// Their hues run from blue at 0 over green to red at 240; saturation and value are in per cent.
int HsvToColor(int hue, int saturation, int value);
HslColor ColorToHsv(int color);

void SetPixel(wxImage& image, int x, int y, int color);

/// A picture on which the mouse chooses. `on_drag` gets the point where a button goes down, and each one to which it is
/// dragged, also outside the picture.
wxPanel* NewGradient(wxWindow* parent, const wxString& name, const wxSize& size, std::function<wxImage()> draw,
                     std::function<void(const wxPoint&)> on_drag);
