/*
 * Shows a scaled map picture and draws the start rectangles over it. The setters store their value
 * and call Refresh; OnPaint then does the work, reading the rectangles from StartRects at that
 * moment, so a change there shows with the next repaint. PictureRect is the one source for the
 * picture's place: painting and ToPerCent both use it, which keeps mouse positions and drawing in
 * step.
 */
#include "moxwell/battle/map_picture.h"

#include "moxwell/battle/start_rects.h"

#include <wx/dcclient.h>

#include <cmath>

namespace
{
// Multiplies as double, so the product can't overflow, and rounds to the nearest integer:
// Share(300, 1, 4) is 75. Parts of zero or less give 0 instead of a division by zero.
int Share(int whole, int part, int parts)
{
    return parts > 0 ? static_cast<int>(std::lrint(static_cast<double>(whole) * part / parts)) : 0;
}
} // namespace

// A new size changes the scale of the whole content, hence the full repaint on resize.
MapPicture::MapPicture(wxWindow* parent)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxFULL_REPAINT_ON_RESIZE)
{
    SetCanFocus(false);
    DisableFocusFromKeyboard();
    SetFont(GetFont().Bold().Smaller());
    Bind(wxEVT_PAINT, &MapPicture::OnPaint, this);
}

void MapPicture::SetPicture(const wxImage& picture)
{
    m_picture = picture;
    // OnPaint compares just the size of the stretched copy, so without this a new picture would
    // not appear until the control is resized.
    m_stretched = {};
    Refresh();
}

void MapPicture::SetProportions(std::optional<wxSize> proportions)
{
    m_proportions = proportions;
    Refresh();
}

// Tries the full height first, and the full width if that is too wide. With 2:1 in a room of 400
// by 300, 600 by 300 doesn't fit, so it becomes 400 by 200 at (0, 50). A zero in the proportions
// gives an empty rectangle, and OnPaint draws nothing.
wxRect MapPicture::PictureRect() const
{
    const wxRect room = GetClientRect();
    if (!m_proportions)
        return room;
    const wxSize as_high(Share(room.height, m_proportions->x, m_proportions->y), room.height);
    const wxSize as_wide(room.width, Share(room.width, m_proportions->y, m_proportions->x));
    return wxRect(as_high.x <= room.width ? as_high : as_wide).CentreIn(room);
}

// Not limited: a point beside the picture gives less than 0 or more than 100. With the picture at
// (0, 50) and 400 by 200 in size, (100, 150) gives (25, 50).
wxPoint MapPicture::ToPerCent(const wxPoint& point) const
{
    const wxRect picture = PictureRect();
    return {Share(100, point.x - picture.x, picture.width), Share(100, point.y - picture.y, picture.height)};
}

void MapPicture::ShowStartRects(int highlighted_slot, bool map_is_missing)
{
    m_highlighted_slot = highlighted_slot;
    m_map_is_missing = map_is_missing;
    Refresh();
}

void MapPicture::OnPaint(wxPaintEvent&)
{
    // Must exist even if nothing is drawn, or the window would stay invalid and be asked to paint
    // again.
    wxPaintDC dc(this);
    const wxRect place = PictureRect();
    if (!m_picture.IsOk() || place.IsEmpty())
        return;
    if (!m_stretched.IsOk() || m_stretched.GetSize() != place.GetSize())
        m_stretched = m_picture.Scale(place.width, place.height, wxIMAGE_QUALITY_HIGH);

    // Tinting writes into the pixels. On the cached image itself, the marks of moved rectangles
    // would stay.
    wxImage tinted = m_stretched.Copy();
    for (int slot = 0; slot < MaxTeams; ++slot)
        if (HasStartRect(slot) && !IsOpaque(slot))
            TintStartRect(tinted, StartRectOnPicture(slot, place.GetSize()));
    // From here on (0, 0) is the picture's corner, which DrawStartRect expects.
    dc.SetDeviceOrigin(place.x, place.y);
    dc.DrawBitmap(tinted, 0, 0);
    for (int slot = 0; slot < MaxTeams; ++slot)
        if (HasStartRect(slot))
            DrawStartRect(dc, slot);
}

void MapPicture::DrawStartRect(wxDC& dc, int slot) const
{
    const wxSize picture = PictureRect().GetSize();
    const wxRect area = StartRectOnPicture(slot, picture);
    if (area.IsEmpty())
        return;
    if (IsOpaque(slot))
    {
        dc.SetPen(*wxRED_PEN);
        dc.SetBrush(slot == m_highlighted_slot ? wxColour(238, 238, 255) : wxColour(201, 201, 217));
        dc.DrawRectangle(area);
    }

    // A narrow rectangle has room for its label in two lines.
    wxString label = StartRectLabel(slot, ShownMetalMap);
    if (dc.GetTextExtent(label).x > area.width)
        label.Replace("/", "/\n");
    // Cuts off a label that is still too large, so that it can't run over the map or a neighbour.
    const wxDCClipper clipper(dc, area);
    dc.SetTextForeground(IsOpaque(slot) ? *wxBLUE : *wxWHITE);
    dc.DrawLabel(label, area, wxALIGN_CENTER);
}

// The rectangles are kept in per cent: Left 25 and Right 75 on a picture 200 wide give x 50 and
// width 100. A slot without a rectangle is treated as a default TRect.
wxRect StartRectOnPicture(int slot, const wxSize& picture)
{
    TRect rect = StartRects.at(slot).value_or(TRect());
    NormalizeRect(rect);
    LimitRect(rect, WholeMap);
    return {Share(picture.x, rect.Left, 100), Share(picture.y, rect.Top, 100),
            Share(picture.x, rect.Right - rect.Left, 100), Share(picture.y, rect.Bottom - rect.Top, 100)};
}

void TintStartRect(wxImage& picture, const wxRect& area)
{
    // Keeps the writes below inside the pixel buffer. If nothing is left, GetBottom() lies above y
    // and the loop doesn't run.
    const wxRect inside = area.Intersect(wxRect(picture.GetSize()));
    for (int y = inside.y; y <= inside.GetBottom(); ++y)
    {
        unsigned char* pixel = picture.GetData() + 3 * (y * picture.GetWidth() + inside.x);
        for (int x = inside.x; x <= inside.GetRight(); ++x, pixel += 3)
        {
            // Red stays as it is: (90, 120, 60) becomes (90, 120, 255) inside and (90, 255, 255)
            // on the frame.
            if (x == inside.x || x == inside.GetRight() || y == inside.y || y == inside.GetBottom())
                pixel[1] = 255;
            pixel[2] = 255;
        }
    }
}
