/*
 * Draws a hint once into a bitmap, places it near the mouse and shows it; each later painting only
 * copies the bitmap. `ShowText` measures a text and passes its drawing to `ShowDrawn`, which does
 * the rest.
 */
#include "moxwell/forms/hint_window.h"

#include "common/shorten.h"
#include "moxwell/forms/drawing.h"

#include <wx/dcclient.h>
#include <wx/dcmemory.h>
#include <wx/display.h>

namespace
{
constexpr int margin = 6;
constexpr int widest_text = 480;
} // namespace

HintWindow::HintWindow(wxWindow* parent) : wxPopupWindow(parent)
{
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) { wxPaintDC(this).DrawBitmap(m_picture, 0, 0); });
}

void HintWindow::ShowDrawn(const wxSize& size, const std::function<void(wxDC&, const wxRect&)>& draw)
{
    wxRect bounds(size + 2 * wxSize(margin, margin));
    m_picture.CreateWithDIPSize(bounds.GetSize(), GetParent()->GetDPIScaleFactor());
    {
        // The inner block ends the life of this DC, which lets go of the bitmap before it is
        // painted.
        wxMemoryDC dc(m_picture);
        dc.SetPen(*wxBLACK);
        dc.SetBrush(wxColour(221, 221, 255));
        dc.DrawRectangle(bounds);
        dc.SetFont(GetParent()->GetFont());
        dc.SetTextForeground(*wxBLACK);
        draw(dc, {{margin, margin}, size});
    }

    // Never below the mouse, which would then have left the list.
    const wxPoint mouse = wxGetMousePosition();
    const wxRect screen = wxDisplay(GetParent()).GetGeometry();
    bounds.SetPosition(mouse + wxPoint(14, 20));
    // On a screen 1920 wide, with the mouse at 1800, a hint of 200 would end at 2013, so it starts
    // at 1592 instead.
    if (bounds.GetRight() > screen.GetRight())
        bounds.x = std::max(screen.x, mouse.x - 8 - bounds.width);
    if (bounds.GetBottom() > screen.GetBottom())
        bounds.y = std::max(screen.y, screen.GetBottom() - bounds.height);
    SetSize(bounds);
    Show();
}

void HintWindow::ShowText(const wxString& whole_text)
{
    const wxString text = Shorten(whole_text, longest_message);
    // Measured in the same font that `ShowDrawn` sets.
    ShowDrawn(TextSize(text, widest_text, GetParent()->GetFont()),
              [&](wxDC& dc, const wxRect& rect) { DrawMultilineText(text, dc, rect); });
}
