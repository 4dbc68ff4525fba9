/*
 * Fills the main window's picture lists from the program's resources, draws the team colour
 * swatches, and can lay the player's own pictures over the built-in ones. `LoadPictures` has to
 * run first and on empty lists: it appends in number order, so a picture's place is the number in
 * its file name, and it makes the places that `UpdateColorImageList` replaces.
 * `LoadImagesDynamically` reads the whole set of own pictures before it touches a list, so one
 * unreadable file leaves the window as it was. Flags are loaded on first use and kept in
 * `m_flags`.
 */
#include "common/resource_pictures.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/users/countries.h"

#include <wx/graphics.h>

namespace
{

constexpr int swatch_size = 16;

/// The team colours as `ColorImageList` shows them.
std::array<std::optional<int>, TeamColorCount> drawn_colors;

/// The pictures whose names are the prefix and a number from 0 on.
void LoadNumbered(PictureList& list, const std::string& prefix, int count)
{
    for (int number = 0; number < count; ++number)
        list.Add(ResourceBitmap(prefix + std::to_string(number) + ".png"));
}

enum class Swatch
{
    Dot,
    Square
};

wxBitmap DrawSwatch(Swatch shape, int color)
{
    wxImage image(swatch_size, swatch_size);
    image.InitAlpha();
    // `InitAlpha` leaves the image opaque; clearing it lets the background show around the shape.
    std::fill_n(image.GetAlpha(), swatch_size * swatch_size, wxIMAGE_ALPHA_TRANSPARENT);
    {
        // The drawing reaches the image when the context is destroyed, so this block has to end
        // before the image is returned.
        const std::unique_ptr<wxGraphicsContext> canvas(wxGraphicsContext::Create(image));
        canvas->SetPen(wxColour(128, 128, 128));
        canvas->SetBrush(ToColour(color));
        if (shape == Swatch::Dot)
            canvas->DrawEllipse(2, 2, 11, 11);
        else
            canvas->DrawRoundedRectangle(1, 1, 13, 13, 2);
    }
    return image;
}

/// The player's own pictures for the first places of a list, by their names in the folder "Graphics".
struct OwnPictures
{
    // Null for pictures that go into no list; they must be readable all the same.
    PictureList TMainForm::*list;
    std::vector<const char*> names;
};

// The order of the names decides the number in the list: "sync2" becomes picture 0 and "sync1"
// picture 1.
const OwnPictures own_pictures[] = {
    {&TMainForm::BattleStatusImageList,
     {"battlestate1", "battlestate2", "battlestate3", "battlestate4", "battlestate5", "battlestate6"}},
    {&TMainForm::ConnectionStateImageList, {"connect1", "connect2", "connect3"}},
    {&TMainForm::ButtonImageList, {"join1", "join2", "join3", "join4"}},
    {&TMainForm::ReadyStateImageList, {"ready1", "ready2"}},
    {&TMainForm::PlayerStateImageList, {"state1", "state2", "state3"}},
    {&TMainForm::SyncImageList, {"sync2", "sync1", "sync3"}},
    {nullptr, {"NoMap", "empty", "side_arm(small)", "side_core(small)"}},
};

/// Nothing unless all of them can be read.
std::optional<std::map<wxString, wxBitmap>> ReadOwnPictures()
{
    std::map<wxString, wxBitmap> pictures;
    for (const OwnPictures& own : own_pictures)
        for (const char* name : own.names)
        {
            std::vector<wxBitmap> read;
            if (!AddBitmapToImageList(read, ProgramFile(wxString("Graphics/") + name + ".bmp")))
                return std::nullopt;
            pictures[name] = read.front();
        }
    return pictures;
}

} // namespace

void TMainForm::LoadPictures()
{
    LoadNumbered(BattleStatusImageList, "moxwell/lists/battle", 23);
    LoadNumbered(ConnectionStateImageList, "moxwell/lists/connect", 3);
    LoadNumbered(PlayerStateImageList, "moxwell/lists/player", 6);
    LoadNumbered(RanksImageList, "icons/rank", 7);
    LoadNumbered(LadderCupsImageList, "moxwell/lists/cup", 3);
    LoadNumbered(ReadyStateImageList, "moxwell/lists/ready", 2);
    LoadNumbered(SyncImageList, "moxwell/lists/sync", 3);
    LoadNumbered(GradesImageList, "moxwell/lists/grade", 11);
    LoadNumbered(MiscImageList, "moxwell/lists/misc", 2);
    BotImage = ResourceBitmap("icons/bot.png");
    NoMapImage = ResourceBitmap("moxwell/no_map.png");
    // `Replace` needs a place that exists, so the dots and squares start as empty pictures.
    for (int picture = 0; picture < ColorSquaresOffset + TeamColorCount; ++picture)
        ColorImageList.Add(wxNullBitmap);
    // With no colour remembered, the call below draws each swatch.
    drawn_colors = {};
    UpdateColorImageList();
}

wxBitmap TMainForm::GetFlagBitmap(const wxString& code)
{
    // "de" becomes "DE" and loads "flags/DE.png". Codes without a flag share one entry, the
    // unknown flag.
    const wxString known_code = CountryHasFlag(code.Lower()) ? code.Upper() : wxString();
    wxBitmap& flag = m_flags[known_code];
    if (!flag.IsOk())
        flag = ResourceBitmap(known_code.empty() ? "icons/unknown_flag.png"
                                                 : "flags/" + known_code.utf8_string() + ".png");
    return flag;
}

void TMainForm::UpdateColorImageList()
{
    // Only what has changed: a host may force one colour after the other on the player.
    for (int index = 0; index < TeamColorCount; ++index)
    {
        const int color = TeamColorTable[index];
        // Stores the new colour and compares the one before it. An empty optional equals no
        // number, so a colour not drawn yet is never skipped.
        if (std::exchange(drawn_colors[index], color) == color)
            continue;
        ColorImageList.Replace(index, DrawSwatch(Swatch::Dot, color));
        ColorImageList.Replace(ColorSquaresOffset + index, DrawSwatch(Swatch::Square, color));
    }
}

bool TMainForm::LoadImagesDynamically()
{
    const auto pictures = ReadOwnPictures();
    if (!pictures)
        return false;

    for (const auto& [member, names] : own_pictures)
        for (int index = 0; member && index < std::ssize(names); ++index)
        {
            PictureList& list = this->*member;
            // Six own pictures replace numbers 0 to 5 of the 23 battle pictures and leave the
            // rest. `LoadPictures` puts nothing into `ButtonImageList`, so there the first call
            // appends.
            if (index < list.Count())
                list.Replace(index, pictures->at(names[index]));
            else
                list.Add(pictures->at(names[index]));
        }
    NoMapImage = pictures->at("NoMap");

    ClientsListBox->RefreshRows();
    VDTBattles->RefreshRows();
    // A connection that stands but has no login yet is still shown as connecting.
    const bool is_logging_in = ConnectionState == TConnectionState::Connected && !LoggedIn;
    ShowConnectionPicture(is_logging_in ? TConnectionState::Connecting : ConnectionState);
    return true;
}
