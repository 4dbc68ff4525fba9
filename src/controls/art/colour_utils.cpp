/*
 * Free functions that compare, change, parse and ask for colours. They keep no state, except that
 * the colour dialog reads and writes the custom colours in the settings.
 */
#include "controls/art/colour_utils.h"

#include "settings/settings.h"

#include <wx/colordlg.h>
#include <wx/image.h>
#include <wx/tokenzr.h>

#include <algorithm>

bool AreColoursSimilar(const wxColour& a, const wxColour& b, int tolerance)
{
    return std::abs(a.Red() - b.Red()) <= tolerance && std::abs(a.Green() - b.Green()) <= tolerance &&
           std::abs(a.Blue() - b.Blue()) <= tolerance;
}

wxColour ColourDelta(const wxColour& colour, int delta)
{
    int channels[] = {colour.Red(), colour.Green(), colour.Blue()};
    int change = delta;
    for (int& channel : channels)
    {
        const int wanted = channel + change;
        channel = std::clamp(wanted, 0, 255);
        // The excess is added to the plain delta for the next channel. (250, 100, 100) with 10:
        // red wants 260, stays at 255 and passes on 5, green gets 15 and becomes 115, blue becomes
        // 110. What blue can't take is dropped.
        change = delta + wanted - channel;
    }
    return wxColour(channels[0], channels[1], channels[2]);
}

wxColour ScaleBrightness(const wxColour& colour, double factor)
{
    wxImage::HSVValue hsv = wxImage::RGBtoHSV({colour.Red(), colour.Green(), colour.Blue()});
    hsv.value = std::clamp(hsv.value * factor, 0.0, 1.0);
    const wxImage::RGBValue rgb = wxImage::HSVtoRGB(hsv);
    return {rgb.red, rgb.green, rgb.blue};
}

wxColour TextColourOn(const wxColour& background)
{
    return background.GetLuminance() < 0.5 ? *wxWHITE : *wxBLACK;
}

wxColour ColourFromFloatString(const wxString& text)
{
    wxStringTokenizer fields(text, " ", wxTOKEN_RET_EMPTY_ALL);
    unsigned char channels[3];
    for (unsigned char& channel : channels)
    {
        double fraction;
        // A missing or empty field fails to parse and counts as 0, so two spaces in a row make a
        // black channel. NaN would pass through the clamp, and its cast to int is undefined.
        if (!fields.GetNextToken().ToCDouble(&fraction) || std::isnan(fraction))
            fraction = 0;
        // 0.5 gives 128; 1.0 gives 256, which the minimum brings back to 255.
        channel = std::min(255, static_cast<int>(std::clamp(fraction, 0.0, 1.0) * 256));
    }
    return wxColour(channels[0], channels[1], channels[2]);
}

wxColour GetColourFromUser(wxWindow* parent, const wxColour& initial, const wxString& caption, const wxString& palette)
{
    wxColourData data = settings().GetCustomColours(palette);
    data.SetChooseFull(true);
    if (initial.IsOk())
        data.SetColour(initial);

    wxColourDialog dialog(parent, &data);
    if (!caption.empty())
        dialog.SetTitle(caption);
    const bool chosen = dialog.ShowModal() == wxID_OK;
    // Runs after a cancel too, before the result is chosen.
    settings().SaveCustomColours(dialog.GetColourData(), palette);
    return chosen ? dialog.GetColourData().GetColour() : wxColour();
}
