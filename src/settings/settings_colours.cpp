#include "settings/settings.h"

#include "base/convert.h"
#include "base/safe_text.h"

#include <wx/colourdata.h>

namespace
{
wxString PaletteKey(const wxString& palette, int index)
{
    return wxString::Format("/CustomColors/%s/%d", SettingsKeyPart(palette), index);
}
} // namespace

wxFont Settings::GetChatFont()
{
    const wxString description = ReadText("/Chat/Font");
    if (description.empty())
        return wxFont(8, wxFONTFAMILY_DEFAULT, wxFONTSTYLE_NORMAL, wxFONTWEIGHT_NORMAL);
    wxFont font;
    font.SetNativeFontInfo(description);
    return font;
}

void Settings::SetChatFont(const wxFont& font)
{
    WriteText("/Chat/Font", font.GetNativeFontInfoDesc());
}

wxColourData Settings::GetCustomColours(const wxString& palette)
{
    wxColourData colours;
    for (int i = 0; i < wxColourData::NUM_CUSTOM; ++i)
        colours.SetCustomColour(i, ReadColour(PaletteKey(palette, i), "#FFFFFF"));
    return colours;
}

void Settings::SaveCustomColours(const wxColourData& colours, const wxString& palette)
{
    for (int i = 0; i < wxColourData::NUM_CUSTOM; ++i)
    {
        const wxColour colour = colours.GetCustomColour(i);
        WriteHexColour(PaletteKey(palette, i), colour.IsOk() ? colour : *wxWHITE);
    }
}

wxColour ColourFromOldString(wxString text)
{
    // Only the low eight bits of each number count.
    const auto red = static_cast<unsigned char>(TakeIntWord(text));
    const auto green = static_cast<unsigned char>(TakeIntWord(text));
    const auto blue = static_cast<unsigned char>(TakeIntWord(text));
    return {red, green, blue};
}
