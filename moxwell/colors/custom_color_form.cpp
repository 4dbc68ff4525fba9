/*
 * Edits team colours with a palette and a spectrum that shows all hues at once. A click in the
 * palette links an entry and shows its colour in the swatch, and a drag on the spectrum then sets
 * both. Changes go straight into `TeamColorTable`, so "Done" has nothing left to store.
 */
#include "moxwell/colors/custom_color_form.h"

#include "moxwell/colors/gradient.h"
#include "moxwell/colors/swatch.h"
#include "moxwell/colors/team_palette.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/preferences/preferences.h"

namespace
{
/// A pixel for each degree of hue; downwards a pixel for each per cent, from white to the full colour and on to black.
const wxSize SpectrumSize(360, 201);

int SpectrumColorAt(const wxPoint& point)
{
    // Points dragged outside count as the nearest edge. Going down, saturation rises to 100 first
    // and then value falls: y = 0 is white, y = 50 has saturation 50 at value 100, y = 150 has
    // saturation 100 at value 50, and y = 200 is black.
    const int y = std::clamp(point.y, 0, SpectrumSize.y - 1);
    return HsvToColor(std::clamp(point.x, 0, SpectrumSize.x - 1), std::min(y, 100), std::min(200 - y, 100));
}

// Uses the same function as the mouse handler, so the colour that is picked is the one drawn under
// the pointer.
wxImage DrawSpectrum()
{
    wxImage spectrum(SpectrumSize);
    for (int y = 0; y < SpectrumSize.y; ++y)
    {
        for (int x = 0; x < SpectrumSize.x; ++x)
            SetPixel(spectrum, x, y, SpectrumColorAt({x, y}));
    }
    return spectrum;
}
} // namespace

TCustomColorForm::TCustomColorForm() : Form("CustomColorForm", "Custom color dialog", wxDefaultSize, fixed)
{
    wxPanel* foreground = NewSwatch(this, "ForegroundPanel", {81, 49});
    // The palette keeps a reference to `LinkedTeamColor` and sets it before it calls this handler,
    // so the index is valid here.
    auto* palette = new TeamPalette(
        this, LinkedTeamColor, [this, foreground] { SetSwatchColor(foreground, TeamColorTable[LinkedTeamColor]); });
    wxPanel* spectrum = NewGradient(this, "SpectrumPanel", SpectrumSize, DrawSpectrum,
                                    [foreground, palette](const wxPoint& point)
                                    {
                                        SetSwatchColor(foreground, SpectrumColorAt(point));
                                        // With no entry linked this does nothing, and the drag
                                        // changes the swatch alone.
                                        palette->SetLinkedColor(SpectrumColorAt(point));
                                    });
    wxButton* reset = palette->NewResetButton();
    wxButton* done = NewButton(this, "DoneButton", "Done", [this] { Close(); });
    done->SetDefault();
    SetContent(this, Column({NewParagraph(this, "Label1",
                                          "To adjust static color, select it in color grid and then choose a new color "
                                          "in the color menu at the right"),
                             Row({Tall(Column({Grow(palette), foreground})), spectrum}, layout_margin),
                             Row({reset, Spring(), done})},
                            layout_margin));
}
