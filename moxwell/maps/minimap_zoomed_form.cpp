/*
 * Shows a map's picture enlarged in a modal window that a click closes. ShowMap scales the
 * picture, has DrawBoxes and DrawStartPositions paint on it, and fits the window to the result.
 * Both drawing functions are static and change the bitmap they are given, so they work without the
 * window.
 */
#include "moxwell/maps/minimap_zoomed_form.h"

#include "moxwell/battle/map_picture.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/forms/layout.h"

#include <wx/dcmemory.h>

namespace
{
constexpr int longer_side = 600;
constexpr int font_size = 9;

wxFontInfo NumberFont(int size)
{
    // A point size below 1 is raised to 1.
    return wxFontInfo(std::max(size, 1)).Family(wxFONTFAMILY_TELETYPE);
}

// Turns a map coordinate into a pixel: half way across the map on 600 pixels gives 300. The clamp
// keeps far-off positions outside the picture but the result within an int; a share of 50 becomes
// 2 and gives 1200. The number of squares must not be 0, which the caller checks.
int OnPicture(int map_units, int map_squares, int pixels)
{
    const double share = static_cast<double>(map_units) / map_squares / TMapInfo::UnitsPerSquare;
    return static_cast<int>(std::lrint(pixels * std::clamp(share, -1.0, 2.0)));
}
} // namespace

TMinimapZoomedForm::TMinimapZoomedForm() : Form("MinimapZoomedForm", "Minimap", wxDefaultSize, fixed)
{
    Image1 = NewImage(this, "Image1", wxBitmap(1, 1), [this] { Close(); });
    SetContent(this, Column({Grow(Image1)}), 0);
}

void TMinimapZoomedForm::ShowMap(const wxImage& picture, const wxString& map_name, const TMapInfo& info)
{
    if (info.Width <= 0 || info.Height <= 0 || !picture.IsOk())
        return;
    const wxSize size = info.PictureSize(WithinScreen({longer_side, longer_side}).y);
    wxBitmap zoomed(picture.Scale(size.x, size.y, wxIMAGE_QUALITY_BILINEAR));
    // The boxes go first, so that their tint doesn't cover the discs.
    DrawBoxes(zoomed);
    DrawStartPositions(info, zoomed, font_size);
    Image1->SetBitmap(zoomed);
    Image1->SetMinSize(size);

    SetTitle(wxString::Format("Minimap (%s, %d x %d)", map_name, info.ShownSize().x, info.ShownSize().y));
    SetMinClientSize(size);
    // Given the size that it has already, a hidden window of fixed size loses its width.
    if (size != GetClientSize())
        SetClientSize(size);
    CentreOnScreen();
    ShowModal();
}

void TMinimapZoomedForm::DrawStartPositions(const TMapInfo& info, wxBitmap& picture, int size)
{
    if (info.Width <= 0 || info.Height <= 0)
        return;
    wxMemoryDC dc(picture);
    dc.SetFont(NumberFont(size));
    dc.SetTextForeground(*wxYELLOW);
    dc.SetPen(*wxBLACK_PEN);
    dc.SetBrush(*wxBLACK_BRUSH);
    int number = 0;
    for (const wxPoint& position : info.StartPositions)
    {
        const wxPoint centre(OnPicture(position.x, info.Width, picture.GetWidth()),
                             OnPicture(position.y, info.Height, picture.GetHeight()));
        // Grows from an empty rectangle at the centre by size + 1 on each side: a font of 9 gives
        // a disc 20 pixels wide.
        const wxRect disc = wxRect(centre, wxSize()).Inflate(size + 1);
        dc.DrawEllipse(disc);
        dc.DrawLabel(std::to_string(++number), disc, wxALIGN_CENTER);
    }
}

void TMinimapZoomedForm::DrawBoxes(wxBitmap& picture)
{
    wxImage tinted = picture.ConvertToImage();
    for (int slot = 0; slot < MaxTeams; ++slot)
        if (HasStartRect(slot))
            TintStartRect(tinted, StartRectOnPicture(slot, tinted.GetSize()));
    // The tinted image replaces the bitmap before a DC is opened on it, so the numbers land on the
    // tinted one.
    picture = wxBitmap(tinted);

    wxMemoryDC dc(picture);
    dc.SetFont(NumberFont(font_size).Bold());
    // With a shadow, for maps of snow.
    for (const auto& [colour, shift] : {std::pair(*wxBLACK, 1), std::pair(*wxWHITE, 0)})
    {
        // Black is drawn first, one pixel to the right and down, and white then goes over it.
        dc.SetTextForeground(colour);
        dc.SetDeviceOrigin(shift, shift);
        for (int slot = 0; slot < MaxTeams; ++slot)
            if (HasStartRect(slot))
                dc.DrawLabel(std::to_string(slot + 1), StartRectOnPicture(slot, picture.GetSize()), wxALIGN_CENTER);
    }
}
