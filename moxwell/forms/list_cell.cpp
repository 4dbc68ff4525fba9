/*
 * Draws the contents of one list cell from left to right. Texts, pictures, swatches, check boxes
 * and buttons start at `x` and move it past what they drew, so the order of the calls is the order
 * on the screen. `Fill` has to come first: it paints over the whole cell and stores the background
 * against which `SetTextColour` then measures its contrast. In a selected cell both of these do
 * nothing, and the colours set beforehand stay.
 */
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/virtual_draw_tree.h"

#include <wx/renderer.h>
#include <wx/settings.h>

namespace
{
constexpr int padding = 4;
constexpr int gap = 3;

// Moves the colour away from the background, at most ten steps: lighter where white text would
// suit, darker elsewhere. On white, a grey of luminance 0.8 takes two steps, to 0.70 and 0.62, and
// then differs by more than 0.35.
wxColour Readable(wxColour colour, const wxColour& background)
{
    constexpr double least_difference = 0.35;
    const int step = TextColourOn(background) == *wxWHITE ? 112 : 88;
    for (int tries = 0; tries < 10 && std::abs(colour.GetLuminance() - background.GetLuminance()) < least_difference;
         ++tries)
        colour = colour.ChangeLightness(step);
    return colour;
}
} // namespace

ListCell::ListCell(wxWindow& window, wxDC& target, const wxRect& bounds, int row_number, int column_number,
                   bool is_selected, const wxColour& background)
    : dc(target),
      rect(bounds),
      row(row_number),
      column(column_number),
      selected(is_selected),
      x(bounds.x + padding),
      m_window(window),
      m_background(background)
{
}

void ListCell::DrawText(const wxString& text, wxAlignment alignment)
{
    // `GetRight` is the last pixel inside, hence the 1. A cell 100 wide at 0 leaves a first text
    // 99 + 1 - 4 - 4 = 92 pixels.
    const int room = rect.GetRight() + 1 - padding - x;
    if (text.empty() || room <= 0)
        return;
    // A text from the server may be of any length, and no letter is narrower than a pixel.
    wxString shown = text.Left(room + 1);
    wxSize size = dc.GetTextExtent(shown);
    if (size.x > room)
    {
        shown = wxControl::Ellipsize(shown, dc, wxELLIPSIZE_END, room, wxELLIPSIZE_FLAGS_NONE);
        // A shortened text counts as filling the room, so the alignment below shifts it by
        // nothing.
        size.x = room;
    }
    if (alignment & wxALIGN_RIGHT)
        x += room - size.x;
    else if (alignment & wxALIGN_CENTER_HORIZONTAL)
        x += (room - size.x) / 2;
    dc.DrawText(shown, x, rect.y + (rect.height - size.y) / 2);
    x += size.x + gap;
}

void ListCell::DrawPicture(const wxBitmap& picture)
{
    if (!picture.IsOk())
        return;
    dc.DrawBitmap(picture, x, rect.y + (rect.height - picture.GetHeight()) / 2, true);
    x += picture.GetWidth() + gap;
}

void ListCell::DrawSwatch(const wxColour& colour)
{
    // A row 18 high gets a swatch of 14; from 20 on it stays at 16.
    const int side = std::min(rect.height - padding, 16);
    dc.SetPen(colour.ChangeLightness(60));
    dc.SetBrush(colour);
    dc.DrawRoundedRectangle(x, rect.y + (rect.height - side) / 2, side, side, 2);
    x += side + gap;
}

void ListCell::DrawCheck(bool checked)
{
    wxRendererNative& renderer = wxRendererNative::Get();
    const wxSize size = renderer.GetCheckBoxSize(&m_window);
    renderer.DrawCheckBox(&m_window, dc, {{x, rect.y + (rect.height - size.y) / 2}, size},
                          checked ? wxCONTROL_CHECKED : wxCONTROL_NONE);
    x += size.x + gap;
}

void ListCell::DrawButton(const wxString& caption, bool enabled)
{
    const wxRect button(wxPoint(x - 2, rect.y + 1), wxPoint(rect.GetRight() - 2, rect.GetBottom() - 1));
    if (button.width < 2 * padding)
        return;
    wxRendererNative::Get().DrawPushButton(&m_window, dc, button, enabled ? wxCONTROL_NONE : wxCONTROL_DISABLED);
    dc.SetTextForeground(wxSystemSettings::GetColour(enabled ? wxSYS_COLOUR_BTNTEXT : wxSYS_COLOUR_GRAYTEXT));
    DrawText(caption, wxALIGN_CENTER_HORIZONTAL);
    // Leaves no room for a text after the button: `DrawText` would reckon 1 - 4 = -3 pixels and
    // return.
    x = rect.GetRight();
}

void ListCell::Skip(int pixels)
{
    x += pixels;
}

void ListCell::Fill(const wxColour& colour)
{
    if (selected)
        return;
    m_background = colour;
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(colour);
    dc.DrawRectangle(rect);
    dc.SetTextForeground(TextColourOn(colour));
}

void ListCell::SetTextColour(const wxColour& colour)
{
    if (!selected)
        dc.SetTextForeground(Readable(colour, m_background));
}
