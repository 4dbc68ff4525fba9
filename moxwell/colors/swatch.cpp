/*
 * Makes small panels that show a colour and keep it as their own background colour, so that no
 * separate variable has to be held in step.
 */
#include "moxwell/colors/swatch.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"

wxPanel* NewSwatch(wxWindow* parent, const wxString& name, const wxSize& size)
{
    wxPanel* swatch = NewPanel(parent, name);
    swatch->SetMinSize(swatch->FromDIP(size));
    // Keeps the swatch out of the keyboard's tab order, as it only displays.
    swatch->SetCanFocus(false);
    swatch->Bind(wxEVT_PAINT,
                 [swatch](wxPaintEvent&)
                 {
                     wxPaintDC dc(swatch);
                     dc.SetPen(wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
                     dc.SetBrush(swatch->GetBackgroundColour());
                     dc.DrawRectangle(swatch->GetClientRect());
                 });
    return swatch;
}

int GetSwatchColor(const wxWindow* swatch)
{
    return FromColour(swatch->GetBackgroundColour());
}

void SetSwatchColor(wxWindow* swatch, int color)
{
    swatch->SetBackgroundColour(ToColour(color));
    // The paint handler reads the background colour, so a new one needs a repaint to show.
    swatch->Refresh();
}
