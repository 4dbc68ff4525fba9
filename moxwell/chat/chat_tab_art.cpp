/*
 * Draws the tabs of the chat notebook and tells how large they are. A paint begins with
 * DrawBackground, which drops the stored sizes when the window's font has changed. DrawTab then
 * takes a tab's width from GetTabSize, and lays the shape, the mark for news and the caption over
 * each other in that order. Measuring and drawing both go through Shortened, so a caption gets the
 * room that its drawn text needs.
 */
#include "moxwell/chat/chat_tab_art.h"

#include "common/shorten.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/preferences/preferences.h"

#include <wx/dc.h>
#include <wx/renderer.h>
#include <wx/settings.h>

namespace
{

constexpr int side_padding = 18; ///< the mark has its place in the left one
constexpr int top_padding = 8;
constexpr int underline_height = 3;
// Pixels. With the padding a tab gets no wider than 220 + 2 * 18 = 256.
constexpr int widest_caption = 220;
const wxColour mark_colour(240, 120, 20);

/// The desktop's background, with so much of its text colour in it.
wxColour Shade(double ink_share)
{
    // A share of 0 gives the plain background and 1 the plain text colour. Both are asked for at
    // each call, so a new desktop theme shows at the next paint.
    const wxColour ink = wxSystemSettings::GetColour(wxSYS_COLOUR_BTNTEXT);
    const wxColour paper = wxSystemSettings::GetColour(wxSYS_COLOUR_BTNFACE);
    return {wxColour::AlphaBlend(ink.Red(), paper.Red(), ink_share),
            wxColour::AlphaBlend(ink.Green(), paper.Green(), ink_share),
            wxColour::AlphaBlend(ink.Blue(), paper.Blue(), ink_share)};
}

// The transparent pen keeps an outline from being drawn around the shape. Pen and brush stay
// selected in the dc afterwards.
void Fill(wxDC& dc, const wxRect& rect, const wxColour& colour, double radius = 0)
{
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(colour);
    dc.DrawRoundedRectangle(rect, radius);
}

// Measures with the font that is selected in the dc, so the caller has to set it first.
wxString Shortened(const wxString& caption, const wxDC& dc)
{
    return wxControl::Ellipsize(Shorten(caption), dc, wxELLIPSIZE_END, widest_caption, wxELLIPSIZE_FLAGS_NONE);
}

} // namespace

/// Comes first whenever the tabs are drawn.
void ChatTabArt::DrawBackground(wxDC& dc, wxWindow* window, const wxRect& rect)
{
    if (const wxFont font = window->GetFont(); font != m_font)
    {
        m_font = font;
        m_sizes.clear();
    }
    Fill(dc, rect, Shade(0));
    Fill(dc, {rect.x, rect.GetBottom(), rect.width, 1}, Shade(0.2));
}

void ChatTabArt::DrawShape(wxDC& dc, wxWindow& window, const wxRect& rect, const wxAuiNotebookPage& page) const
{
    const wxRect button = rect.Deflate(2, 3);
    if (m_style == TabStyleButtons)
    {
        const int state = page.active ? wxCONTROL_PRESSED : page.hover ? wxCONTROL_CURRENT : wxCONTROL_NONE;
        wxRendererNative::Get().DrawPushButton(&window, dc, button, state);
    }
    else if (m_style == TabStyleFlatButtons)
    {
        if (page.active || page.hover)
            Fill(dc, button, Shade(page.active ? 0.16 : 0.07), 5);
    }
    else if (page.active || page.hover)
    {
        // GetBottom() is the last row inside. For a tab with y 0 and height 30 it is 29, so the
        // line starts at 27 and fills the rows 27 to 29.
        Fill(dc, {rect.x, rect.GetBottom() + 1 - underline_height, rect.width, underline_height},
             page.active ? wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT) : Shade(0.2));
    }
}

void ChatTabArt::DrawTab(wxDC& dc, wxWindow* window, const wxAuiNotebookPage& page, const wxRect& room,
                         int close_button_state, wxRect* tab_rect, wxRect*, int* extent)
{
    dc.SetFont(m_font);
    const wxSize size = GetTabSize(dc, window, page.caption, page.bitmap, page.active, close_button_state, extent);
    *tab_rect = {room.x, room.y, size.x, room.height};
    // A tab can be wider than the room that is left for it, and must not paint beyond that.
    const wxDCClipper inside_room(dc, room);
    DrawShape(dc, *window, *tab_rect, page);

    const auto* tab = dynamic_cast<const TMyTabSheet*>(page.window);
    const bool has_news = tab && tab->Highlighted;
    // A radius of 4 makes a circle of the 8 by 8 square. It ends 15 pixels from the tab's left
    // edge, within the padding of 18.
    if (has_news)
        Fill(dc, {tab_rect->x + 7, tab_rect->y + tab_rect->height / 2 - 4, 8, 8}, mark_colour, 4);
    dc.SetTextForeground(Shade(page.active || has_news ? 1 : 0.7));
    dc.DrawLabel(Shortened(page.caption, dc), *tab_rect, wxALIGN_CENTER);
}

wxSize ChatTabArt::GetTabSize(wxDC& dc, wxWindow* window, const wxString& caption, const wxBitmapBundle&, bool, int,
                              int* extent)
{
    // Adds an empty entry for an unknown caption and measures only then. A known one is returned
    // as it is, whatever the tab's state.
    const auto [size, is_new] = m_sizes.try_emplace(caption);
    if (is_new)
    {
        dc.SetFont(window->GetFont());
        size->second = {dc.GetTextExtent(Shortened(caption, dc)).x + 2 * side_padding,
                        dc.GetCharHeight() + 2 * top_padding};
    }
    *extent = size->second.x;
    return size->second;
}

// The same sum as for the height of a single tab: characters 16 high give 16 + 2 * 8 = 32.
int ChatTabArt::GetBestTabCtrlSize(wxWindow* window, const wxAuiNotebookPageArray&, const wxSize&)
{
    return window->GetCharHeight() + 2 * top_padding;
}
