/*
 * Paints the control in layers: the ground, then the map image or the sign for a missing one, then
 * start boxes, users or markers according to the start type. OnPaint chooses the layers, and the
 * helpers for pictures, striped boxes and halo text also serve the user boxes. The hovered and
 * pressed parts are set by the mouse code and only change the look here. The button rectangles and
 * BoxToPixels are used for hit testing too, so a change to them moves both the picture and the
 * place that reacts.
 */
#include "maps/map_ctrl.h"

#include "base/checks.h"
#include "base/convert.h"
#include "battle/ibattle.h"
#include "common/resource_pictures.h"
#include "maps/map_ground.h"

#include <wx/dcclient.h>
#include <wx/intl.h>

#include <algorithm>

namespace
{
constexpr int start_box_alpha = 70;

/// The light form of the colour, with every third row a little more opaque than the others.
wxImage MakeStripes(const wxSize& size, const wxColour& colour, int alpha)
{
    // Channels end up between 100 and 200: the red (200, 0, 0) becomes (200, 100, 100).
    const auto light = [](int channel) { return std::min(channel + 100, 200); };
    // The image is not cleared, and SetAlpha allocates its channel without setting values, so
    // SetRGB and the loop have to write each pixel.
    wxImage stripes(size, false);
    stripes.SetRGB(wxRect(size), light(colour.Red()), light(colour.Green()), light(colour.Blue()));
    stripes.SetAlpha();
    // With alpha 70 the rows 0, 3 and 6 get 70 and those between them 30.
    for (int y = 0; y < size.y; ++y)
        std::fill_n(stripes.GetAlpha() + y * size.x, size.x, y % 3 == 0 ? alpha : std::max(0, alpha - 40));
    return stripes;
}
} // namespace

void MapCtrl::OnPaint(wxPaintEvent&)
{
    LOG_ENTRY();
    // A paint handler has to create a wxPaintDC even if nothing is drawn, or on some platforms the
    // paint event keeps coming back.
    wxPaintDC dc(this);
    DrawMapImage(dc);
    if (!m_battle || !HasMinimap() || !m_show_starts || !m_battle->MapExists())
        return;

    if (GetStartType() == StartType::Boxes)
        DrawBoxes(dc);
    else if (GetStartType() == StartType::Pick)
        DrawUserPositions(dc);
    else
        DrawMapStartPositions(dc);
}

void MapCtrl::DrawMapImage(wxDC& dc)
{
    dc.SetBackground(MapGroundColour());
    dc.Clear();
    if (!m_battle)
        return;
    if (m_images[m_overlay].IsOk())
        return dc.DrawBitmap(m_images[m_overlay], GetImageRect().GetPosition());
    if (m_single_player)
        return;

    // Going back 32 pixels each way from the middle centres a picture of 64 by 64.
    DrawPicture(dc, "missing", wxPoint(-32, -32) + GetClientSize() / 2);
    dc.SetFont(wxFontInfo(9));
    DrawButton(dc, HA_Refresh, RefreshButtonRect(), "refresh", _("Refresh"));
    DrawButton(dc, HA_Download, DownloadButtonRect(), "download", _("Download"));
}

void MapCtrl::DrawButton(wxDC& dc, HitArea button, const wxRect& rect, const char* icon, const wxString& label)
{
    const bool is_hovered = m_hover_area == button;
    // A hovered button sits one pixel up and to the right; pressing it puts it back.
    const bool is_raised = is_hovered && m_press_area != button;
    DrawPicture(dc, icon, rect.GetPosition() + (is_raised ? wxPoint(1, -1) : wxPoint()));
    // Under the pointer the label swaps its colours.
    const bool dark_text = is_hovered == wxSystemSettings::GetAppearance().IsDark();
    // In a light theme this gives dark text at rest and white text under the pointer; in a dark
    // theme it is the reverse.
    DrawHaloText(dc, label, rect.GetPosition() + wxPoint(23, 2), dark_text);
}

void MapCtrl::DrawBoxes(wxDC& dc)
{
    const int own_ally = m_battle->GetMe().GetBattleStatus().ally;
    for (int index = 0; index < static_cast<int>(m_battle->GetNumRects()); ++index)
        DrawStartBox(dc, index, BoxToPixels(index), index == own_ally ? wxColour(0, 200, 0) : wxColour(200, 0, 0),
                     index == m_hover_box);
    if (m_new_box)
        DrawStartBox(dc, m_new_box->ally, ::BoxToPixels(*m_new_box, GetImageRect()), *wxWHITE, false);
}

void MapCtrl::DrawStartBox(wxDC& dc, int index, const wxRect& pixels, const wxColour& colour, bool highlighted)
{
    const wxRect box = pixels.Intersect(GetImageRect());
    // Stripes cannot be made for an empty size. An index without a box ends here too.
    if (box.IsEmpty())
        return;
    DrawBox(dc, box, colour, start_box_alpha);
    DrawBoxLabels(dc, index, box);
    if (!highlighted || m_read_only)
        return;
    // Pen and brush are still those of DrawBox, so this adds a second line inside the outline.
    // DrawBoxHandles then paints the outer one black.
    dc.DrawRectangle(box.Deflate(1, 1));
    DrawBoxHandles(dc, box);
}

void MapCtrl::DrawBoxLabels(wxDC& dc, int index, const wxRect& box)
{
    const wxPoint centre = box.GetPosition() + box.GetSize() / 2;
    const wxString number = IntToWxString(index + 1);
    DrawHaloText(dc, number, centre - dc.GetTextExtent(number) / 2 - wxSize(0, 1));

    const double share = BoxMetalShare(index);
    const wxString metal = wxString::Format(_("Metal: %.1f%%"), share * 100);
    const wxSize size = dc.GetTextExtent(metal);
    // The metal line needs room: with text 13 pixels high the box must be at least 78 high, and
    // the line starts 18 below the centre. A box still being drawn has an index that the battle
    // does not use yet, so its share is 0 and only the number appears.
    if (share != 0 && box.height >= 6 * size.y && box.width > size.x)
        DrawHaloText(dc, metal, centre + wxPoint(-size.x / 2, size.y / 2 + size.y - 1));
}

void MapCtrl::DrawBoxHandles(wxDC& dc, const wxRect& box)
{
    const wxSize handle(box_handle_size, box_handle_size);
    dc.SetPen(*wxBLACK_PEN);
    // Relies on the transparent brush that DrawBox left; the black one is set afterwards, for the
    // two handles.
    dc.DrawRectangle(box);
    dc.SetBrush(*wxBLACK_BRUSH);
    dc.DrawRectangle(box.GetPosition(), handle);
    dc.DrawRectangle(box.GetPosition() + box.GetSize() - handle, handle);
    // Has to stay in line with the remove area that GetBoxArea tests.
    DrawPicture(dc, m_hover_area == HA_BoxRemove ? "remove_hover" : "remove", {box.x + box.width - 16, box.y + 2});
}

void MapCtrl::DrawPicture(wxDC& dc, const std::string& name, const wxPoint& place)
{
    // Loaded on first use and kept under its name, so that repeated painting does not load it
    // again.
    wxBitmap& picture = m_pictures[name];
    if (!picture.IsOk())
        picture = ResourceBitmap("map/" + name + ".png");
    dc.DrawBitmap(picture, place, true);
}

/// Leaves the pen in the colour and the brush transparent.
void MapCtrl::DrawBox(wxDC& dc, const wxRect& box, const wxColour& colour, int alpha)
{
    dc.DrawBitmap(MakeStripes(box.GetSize(), colour, alpha), box.GetPosition());
    dc.SetPen(colour);
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    dc.DrawRectangle(box);
}

/// White in a dark halo, or the other way round: readable on any ground.
void MapCtrl::DrawHaloText(wxDC& dc, const wxString& text, const wxPoint& place, bool dark_text)
{
    const wxColour dark(50, 50, 50);
    dc.SetTextForeground(dark_text ? *wxWHITE : dark);
    // The text itself lands at (1, 1), in the middle of these copies, so the whole is 2 pixels
    // wider and higher than the text extent.
    for (const wxPoint& offset : {wxPoint(0, 0), {0, 1}, {1, 0}, {2, 0}, {0, 2}, {2, 2}})
        dc.DrawText(text, place + offset);
    dc.SetTextForeground(dark_text ? dark : *wxWHITE);
    dc.DrawText(text, place + wxPoint(1, 1));
}

wxRect MapCtrl::RefreshButtonRect() const
{
    return {5, GetClientSize().y - 27, 72, 22};
}

wxRect MapCtrl::DownloadButtonRect() const
{
    // Ends 30 pixels above the lower edge, which leaves 3 pixels to the refresh button.
    return {5, GetClientSize().y - 52, 87, 22};
}

wxRect MapCtrl::BoxToPixels(int index) const
{
    // The member hides the free function of the same name, hence the leading colons.
    return ::BoxToPixels(m_battle->GetStartRect(index), GetImageRect());
}

double MapCtrl::BoxMetalShare(int index) const
{
    return m_metal_sums.GetShare(m_battle->GetStartRect(index));
}
