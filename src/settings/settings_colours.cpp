#include "settings/settings.h"

#include "base/convert.h"
#include "base/safe_text.h"

#include <wx/colourdata.h>

#include <algorithm>

namespace
{
/// A default is stored in this form, a colour that the player has chosen as "rgb(…)".
struct DefaultChatColour
{
    const char* name;
    const char* light;
    const char* dark;

    wxString GetKey() const { return wxString("/Chat/Colour/") + name; }
};

constexpr DefaultChatColour default_chat_colours[] = {
    {"Normal", "#000000", "#E6E6E6"}, {"Background", "#FFFFFF", "#232629"},   {"Highlight", "#FF0000", "#FF7070"},
    {"Mine", "#8A8A8A", "#9C9C9C"},   {"Notification", "#FF2828", "#FF7070"}, {"Server", "#005080", "#6FB3E0"},
    {"Client", "#14C819", "#54C75A"}, {"JoinPart", "#42CC42", "#5FB55F"},     {"Error", "#800000", "#F28B82"},
    {"Time", "#64648C", "#8C8CB4"},   {"Action", "#E600FF", "#DE94F0"},
};

wxString PaletteKey(const wxString& palette, int index)
{
    return wxString::Format("/CustomColors/%s/%d", SettingsKeyPart(palette), index);
}
} // namespace

wxColour Settings::ReadChatColour(const wxString& name)
{
    const DefaultChatColour& colour =
        *std::ranges::find_if(default_chat_colours, [&](const auto& entry) { return name == entry.name; });
    return ReadColour(colour.GetKey(), colour.light);
}

void Settings::FitChatColoursToDesktop(bool is_dark)
{
    const auto is_default = [this](const DefaultChatColour& colour)
    {
        const wxString stored = ReadText(colour.GetKey(), colour.light);
        return stored == colour.light || stored == colour.dark;
    };
    // One that was chosen was chosen to go with the others.
    if (!std::ranges::all_of(default_chat_colours, is_default))
        return;
    for (const DefaultChatColour& colour : default_chat_colours)
        WriteText(colour.GetKey(), is_dark ? colour.dark : colour.light);
}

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
