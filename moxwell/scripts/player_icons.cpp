/*
 * Keeps the icon types that scripts register and picks a user's pictures from them. A type's
 * position in the list is its number: `FindPlayerIconType` gives it, and `ScriptPlayerIcons` reads
 * a user's icon ids by the same position. Types are added at the end or cleared all together, so a
 * number holds until the next clear.
 */
#include "moxwell/scripts/player_icons.h"

#include "common/decode_picture.h"
#include "moxwell/misc/files.h"
#include "moxwell/scripts/console.h"
#include "moxwell/scripts/gui.h"
#include "moxwell/scripts/hooks.h"

#include <wx/filename.h>

namespace
{

struct PlayerIconType
{
    wxString name;
    std::vector<ScriptPlayerIcon> icons;
};

std::vector<PlayerIconType> icon_types;

// A single black pixel, with black as the mask, so nothing shows. It counts as a good image: a
// missing file doesn't make the whole type fail, while one that can't be decoded does.
wxImage EmptyImage()
{
    wxImage image(1, 1);
    image.SetMaskColour(0, 0, 0);
    return image;
}

/// Not `IsOk` when the file is no picture.
wxImage ReadImage(const wxString& file, int mask_color)
{
    const wxString path = wxIsAbsolutePath(file) ? file : ProgramFile(file);
    if (!wxFileExists(path))
    {
        ConsoleWrite("Icon file \"" + file + "\" not found.");
        return EmptyImage();
    }

    wxImage image = DecodePicture(ReadFile2(path));
    if (!image.IsOk())
        return image;

    if (!image.HasAlpha())
        image.InitAlpha();
    // `GetRGB` has red in the lowest byte, so a mask of 255 clears pure red. A mask of -1 matches
    // no pixel.
    for (int y = 0; y < image.GetHeight(); ++y)
        for (int x = 0; x < image.GetWidth(); ++x)
            if (wxColour(image.GetRed(x, y), image.GetGreen(x, y), image.GetBlue(x, y)).GetRGB() ==
                static_cast<wxUint32>(mask_color))
                image.SetAlpha(x, y, wxALPHA_TRANSPARENT);
    return image;
}

std::optional<ScriptPlayerIcon> ReadIcon(const wxString& type_name, const ScriptValue* entry)
{
    if (!entry || !entry->Find("File") || !entry->Find("MaskColor") || !entry->Find("Name"))
        return std::nullopt;
    const wxImage image = ReadImage(entry->Find("File")->ToText(), entry->Find("MaskColor")->ToInteger());
    if (!image.IsOk())
        return std::nullopt;
    return ScriptPlayerIcon{image, type_name + "=" + entry->Find("Name")->ToText()};
}

} // namespace

void TGUI::AddPlayerIconType(const wxString& name, const ScriptValue& icons)
{
    const auto* entries = icons.As<ScriptValue::Dict>();
    if (!entries)
        return ConsoleWrite("AddPlayerIconType error : second parameter is not a valid python dictionary.");

    PlayerIconType type{name, {}};
    // The keys must be the numbers from 0 up without a gap: three entries need 0, 1 and 2. The
    // type is added after all its icons have been read, so a failure leaves nothing half
    // registered.
    for (size_t number = 0; number < entries->size(); ++number)
    {
        const auto icon = ReadIcon(name, icons.Find(ScriptValue(number).ToText()));
        if (!icon)
            return ConsoleWrite("AddPlayerIconType failed.");
        type.icons.push_back(*icon);
    }
    icon_types.push_back(type);
}

// Of two types with the same name the first is found.
std::optional<int> FindPlayerIconType(const wxString& name)
{
    const auto type = std::ranges::find(icon_types, name, &PlayerIconType::name);
    return type == icon_types.end() ? std::nullopt : std::optional<int>(type - icon_types.begin());
}

void ForgetPlayerIconTypes()
{
    icon_types.clear();
}

std::vector<ScriptPlayerIcon> ScriptPlayerIcons(const std::vector<int>& custom_icon_ids)
{
    std::vector<ScriptPlayerIcon> icons;
    // An id outside its type's icons is skipped. Ids {-1, 2} give nothing for type 0 and the third
    // icon of type 1.
    for (size_t type = 0; type < std::min(icon_types.size(), custom_icon_ids.size()); ++type)
        if (const int id = custom_icon_ids[type]; id >= 0 && id < std::ssize(icon_types[type].icons))
            icons.push_back(icon_types[type].icons[id]);
    return icons;
}
