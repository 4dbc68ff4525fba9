/*
 * Paints and measures the tabs and buttons of a wxAUI notebook. The setters, SetSizingInfo and
 * UpdateColoursFromSystem store the state that the later measuring and drawing calls read.
 * GetTabSize decides a tab's width for the layout, and DrawTab asks it again, so the two agree.
 * DrawTab then fills the tab, outlines it and places picture, caption and close button around the
 * middle that DrawOutline returns. The shades derive from one system face colour, which is
 * adjusted first.
 */
#include "controls/art/qn_art_provider.h"

#include "common/resource_pictures.h"
#include "common/shorten.h"
#include "controls/art/image_utils.h"

#include <wx/dcclient.h>
#include <wx/menu.h>
#include <wx/settings.h>

#include <algorithm>
#include <array>

namespace
{

const int glyph_size = 16;

/// Blends towards white above 100 percent, towards black below.
wxColour ShadeColour(const wxColour& colour, int percent)
{
    // The distance from 100 is the share of white or black. At 150 percent a channel of 55 becomes
    // 255 - 200 * 0.5 = 155; at 75 percent 200 becomes 150. Percentages outside 0 to 200 are
    // clamped.
    const double strength = (std::clamp(percent, 0, 200) - 100) / 100.0;
    const double target = strength > 0 ? 255 : 0;
    const double share = 1 - std::abs(strength);
    const auto shade = [&](double channel)
    { return static_cast<unsigned char>(std::clamp(target + (channel - target) * share, 0.0, 255.0)); };
    return wxColour(shade(colour.Red()), shade(colour.Green()), shade(colour.Blue()));
}

wxColour LightenForContrast(const wxColour& colour)
{
    // One channel of 128 or more is enough to count as bright. Darker colours need the larger step
    // to look different at all.
    const bool bright = colour.Red() >= 128 || colour.Green() >= 128 || colour.Blue() >= 128;
    return ShadeColour(colour, bright ? 120 : 160);
}

bool IsDark(const wxColour& colour)
{
    return colour.GetLuminance() < 0.5;
}

/// One of the built-in black pictures in another colour.
wxBitmap GlyphBitmap(std::string_view name, const wxColour& colour)
{
    wxImage glyph = ResourceBitmap(name).ConvertToImage();
    // SetRGB leaves the alpha alone, and the alpha carries the shape of the glyph.
    glyph.SetRGB(wxRect(glyph.GetSize()), colour.Red(), colour.Green(), colour.Blue());
    return wxBitmap(glyph);
}

/// The start of the text that fits, with "..." behind it.
wxString ShortenToWidth(wxDC& dc, const wxString& text, int width)
{
    // Measures with the font now selected in the DC, so the caller must set the drawing font
    // first. If not even one character fits, the result is "..." alone, which may be wider than
    // the limit.
    if (dc.GetTextExtent(text).x <= width)
        return text;
    size_t length = 0;
    while (length < text.length() && dc.GetTextExtent(text.Left(length + 1) + "...").x <= width)
        ++length;
    return text.Left(length) + "...";
}

void OffsetIfPressed(wxRect& rect, int button_state)
{
    if (button_state == wxAUI_BUTTON_STATE_PRESSED)
        rect.Offset(1, 1);
}

void DrawDottedRect(wxDC& dc, const wxRect& rect, const wxColour& colour)
{
    dc.SetPen(wxPen(colour, 1, wxPENSTYLE_DOT));
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    dc.DrawRectangle(rect);
}

/// Keeps the command of a popup menu instead of passing it on.
class wxAuiCommandCapture : public wxEvtHandler
{
public:
    int GetCommandId() const { return m_last_id; }

    bool ProcessEvent(wxEvent& event) override
    {
        // A menu command ends here with its id noted. Other events go on to the next handler, so
        // the window keeps working while the menu is open.
        if (event.GetEventType() == wxEVT_MENU)
        {
            m_last_id = event.GetId();
            return true;
        }
        return GetNextHandler() && GetNextHandler()->ProcessEvent(event);
    }

private:
    // Stays 0 when the menu is closed without a choice. ShowDropDown relies on 0 lying below its
    // first id.
    int m_last_id = 0;
};

} // namespace

// Measuring uses the bold font, the wider look of a tab, so a tab keeps its width when it becomes
// active.
QNArtProvider::QNArtProvider()
    : m_normal_font(*wxNORMAL_FONT), m_selected_font(m_normal_font.Bold()), m_measuring_font(m_selected_font)
{
    UpdateColoursFromSystem();
}

wxAuiTabArt* QNArtProvider::Clone()
{
    // The constructor reads the colours from the system again, so only the fonts are copied. Flags
    // and sizes start at their defaults and have to be set on the copy. The caller owns it.
    auto* copy = new QNArtProvider;
    copy->m_normal_font = m_normal_font;
    copy->m_selected_font = m_selected_font;
    copy->m_measuring_font = m_measuring_font;
    return copy;
}

void QNArtProvider::UpdateColoursFromSystem()
{
    m_base_colour = wxSystemSettings::GetColour(wxSYS_COLOUR_3DFACE);
    // White gloss would not show on a face that is nearly white.
    if (765 - m_base_colour.Red() - m_base_colour.Green() - m_base_colour.Blue() < 60)
        m_base_colour = ShadeColour(m_base_colour, 92);
    // The other colours derive from the base colour and must follow its adjustment. A face of
    // (240, 240, 240) is 45 short of white, below the limit of 60, and is first darkened to (220,
    // 220, 220).
    m_border_colour = ShadeColour(m_base_colour, 75);
    m_gloss_colour = IsDark(m_base_colour) ? ShadeColour(m_base_colour, 125) : *wxWHITE;
    m_text_colour = IsDark(m_base_colour) ? wxSystemSettings::GetColour(wxSYS_COLOUR_BTNTEXT) : *wxBLACK;
}

void QNArtProvider::SetSizingInfo(const wxSize& tab_control_size, size_t tab_count, wxWindow*)
{
    // What is left for tabs after the indent, a margin and the buttons that the flags ask for. The
    // flags must therefore be set before this call.
    int total = tab_control_size.x - GetIndentSize() - 4;
    for (const unsigned int button : {wxAUI_NB_CLOSE_BUTTON, wxAUI_NB_WINDOWLIST_BUTTON})
        if (m_flags & button)
            total -= glyph_size;

    // The cast keeps the division signed: a negative total divided by a size_t would turn into a
    // huge number.
    m_fixed_tab_width = tab_count > 0 ? total / static_cast<int>(tab_count) : 100;
    // Keeps a tab between 100 and 220 wide but within half the strip, which wins over the 100.
    // With a total of 575, three tabs get 191 each, ten get 100 and a single one 220. With a total
    // of 150 a tab gets 75.
    m_fixed_tab_width = std::min({std::max(m_fixed_tab_width, 100), total / 2, 220});
    m_tab_control_height = tab_control_size.y;
}

/// The notebook asks for all its tabs whenever one of them changes.
wxSize QNArtProvider::Measure(wxDC& dc, const wxString& text)
{
    // The stored sizes hold for one font only, so a changed measuring font empties the map.
    if (m_measured_with != m_measuring_font)
    {
        m_measured.clear();
        m_measured_with = m_measuring_font;
    }
    // Looks up and inserts in one step; a new entry is empty until it is measured below.
    const auto [entry, is_new] = m_measured.try_emplace(text);
    if (is_new)
    {
        // The font is selected only on a miss. After this call the DC may hold either font, so
        // code that draws text must set its own.
        dc.SetFont(m_measuring_font);
        entry->second = dc.GetTextExtent(text);
    }
    return entry->second;
}

wxSize QNArtProvider::GetTabSize(wxDC& dc, wxWindow* window, const wxString& caption, const wxBitmapBundle& bitmap,
                                 bool, int close_button_state, int* x_extent)
{
    // The height comes from a fixed sample, so it does not vary with the letters of a caption. A
    // caption 80 wide and 14 high with a 16 x 16 picture and a close button gives 80 + 19 + 19 +
    // 16 = 134 by 16 + 10 = 26.
    wxSize size(Measure(dc, Shorten(caption)).x, Measure(dc, "ABCDEFXj").y);
    if (close_button_state != wxAUI_BUTTON_STATE_HIDDEN)
        size.x += glyph_size + 3;
    if (bitmap.IsOk())
    {
        const wxSize picture = bitmap.GetPreferredLogicalSizeFor(window);
        size.x += picture.x + 3;
        size.y = std::max(size.y, picture.y);
    }
    size += wxSize(16, 10);
    // Replaces the measured width, so this must come after all additions. The height stays as
    // measured.
    if (m_flags & wxAUI_NB_TAB_FIXED_WIDTH)
        size.x = m_fixed_tab_width;
    *x_extent = size.x;
    return size;
}

int QNArtProvider::GetBestTabCtrlSize(wxWindow* window, const wxAuiNotebookPageArray& pages,
                                      const wxSize& required_bitmap_size)
{
    wxClientDC dc(window);
    // Only heights count here, so a fixed caption without a close button will do for each page.
    // The tallest tab sets the height of the strip; without pages the result is 2.
    int height = 0;
    for (size_t i = 0; i < pages.GetCount(); ++i)
    {
        // A fully specified size stands in for the page's own picture, so the strip gets room for
        // pictures of that size.
        const wxBitmapBundle bitmap =
            required_bitmap_size.IsFullySpecified() ? wxBitmap(required_bitmap_size) : pages.Item(i).bitmap;
        int x_extent;
        const wxSize tab = GetTabSize(dc, window, "ABCDEFGHIj", bitmap, true, wxAUI_BUTTON_STATE_HIDDEN, &x_extent);
        height = std::max(height, tab.y);
    }
    return height + 2;
}

void QNArtProvider::DrawBackground(wxDC& dc, wxWindow*, const wxRect& rect)
{
    const bool bottom = m_flags & wxAUI_NB_BOTTOM;
    const wxColour top_colour = ShadeColour(m_base_colour, 90);
    const wxColour bottom_colour = ShadeColour(m_base_colour, IsDark(m_base_colour) ? 110 : 170);
    dc.GradientFillLinear(wxRect(rect.x, rect.y, rect.width + 2, rect.height - (bottom ? 0 : 3)), top_colour,
                          bottom_colour, wxSOUTH);

    dc.SetPen(m_border_colour);
    dc.SetBrush(bottom ? bottom_colour : m_base_colour);
    // The band of four pixels lies on the side of the page: at the top for bottom tabs, else at
    // the foot. Starting at -1 and being two wider puts its side borders outside the strip.
    dc.DrawRectangle(-1, bottom ? 0 : rect.height - 4, rect.width + 2, 4);
}

void QNArtProvider::DrawTab(wxDC& dc, wxWindow* window, const wxAuiNotebookPage& page, const wxRect& in_rect,
                            int close_button_state, wxRect* out_tab_rect, wxRect* out_button_rect, int* x_extent)
{
    const int width = GetTabSize(dc, window, page.caption, page.bitmap, page.active, close_button_state, x_extent).x;
    const int height = m_tab_control_height - 3;
    // The tab stands on the foot of its rectangle. With a strip and rectangle 28 high, it is 25
    // high and starts 3 below the top.
    const wxRect tab(in_rect.x, in_rect.y + in_rect.height - height, width, height);
    const int clip_width = std::min(width, in_rect.x + in_rect.width - tab.x);
    // Cuts a tab that runs past the right edge. The clip ends with the row of the outline's foot
    // and lasts until the function returns.
    const wxDCClipper clipper(dc, tab.x, tab.y, clip_width + 1, height - 3);

    if (page.active)
        FillActiveTab(dc, tab);
    else
        FillInactiveTab(dc, tab);
    // The outline goes over the fill, which would otherwise cover its edges.
    const int middle = DrawOutline(dc, tab, page.active);

    int text_x = tab.x + 8;
    wxRect marked;
    if (page.bitmap.IsOk())
    {
        const wxBitmap picture = page.bitmap.GetBitmapFor(window);
        const wxSize size = picture.GetLogicalSize();
        marked = wxRect(wxPoint(text_x, middle - size.y / 2), size);
        dc.DrawBitmap(picture, marked.GetPosition(), true);
        text_x += size.x + 3;
    }

    const bool closable = close_button_state != wxAUI_BUTTON_STATE_HIDDEN;
    // Measuring may have left another font in the DC. The caption is shortened and drawn with this
    // one.
    dc.SetFont(page.active ? m_selected_font : m_normal_font);
    wxString caption = Shorten(page.caption);
    const int text_height = dc.GetTextExtent(caption.empty() ? wxString("Xj") : caption).y;
    // The caption gets what picture and close button leave. In a tab 134 wide with a 16 pixel
    // picture, the text starts at 27 and has 134 - 27 - 16 = 91.
    caption = ShortenToWidth(dc, caption, tab.width - (text_x - tab.x) - (closable ? glyph_size : 0));
    const wxPoint text_position(text_x, middle - text_height / 2 - 1);
    const wxDCTextColourChanger colour(dc, GetCaptionColour(page.active));
    dc.DrawText(caption, text_position);

    if (closable)
        *out_button_rect = DrawCloseButton(dc, tab, close_button_state);
    *out_tab_rect = tab;

    if (page.active && window->HasFocus())
    {
        // Without a picture the marked rectangle is still empty, and the union is just the
        // caption's rectangle.
        if (!caption.empty())
            marked.Union(wxRect(text_position, dc.GetTextExtent(caption)));
        DrawDottedRect(dc, marked.Inflate(2), wxColour(128, 128, 128));
    }
}

int QNArtProvider::DrawOutline(wxDC& dc, const wxRect& tab, bool active) const
{
    // The corners on the side away from the page are cut.
    const bool bottom = m_flags & wxAUI_NB_BOTTOM;
    const int right = tab.x + tab.width;
    // The foot is the edge at the page, the head the one away from it. For a top tab at y 3 with
    // height 25, foot is 24, head 3 and corner 5, so the returned middle is 14.
    const int foot = bottom ? tab.y : tab.y + tab.height - 4;
    const int head = bottom ? tab.y + tab.height - 4 : tab.y;
    const int corner = bottom ? head - 2 : head + 2;
    const std::array<wxPoint, 6> outline = {wxPoint(tab.x, foot),     wxPoint(tab.x, corner), wxPoint(tab.x + 2, head),
                                            wxPoint(right - 2, head), wxPoint(right, corner), wxPoint(right, foot)};
    dc.SetPen(m_border_colour);
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    // The polygon closes itself, which also draws the line along the foot.
    dc.DrawPolygon(outline.size(), outline.data());
    if (active)
    {
        // The line below the strip opens towards the page.
        dc.SetPen(bottom ? ShadeColour(m_base_colour, 170) : m_base_colour);
        // Paints over the foot line between the side borders; the end point of a line is not
        // drawn.
        dc.DrawLine(tab.x + 1, foot, right, foot);
    }
    return (foot + corner) / 2;
}

wxRect QNArtProvider::DrawCloseButton(wxDC& dc, const wxRect& tab, int button_state) const
{
    const bool lit = button_state == wxAUI_BUTTON_STATE_HOVER || button_state == wxAUI_BUTTON_STATE_PRESSED;
    // The returned rectangle is as high as the tab, more than the picture in it, and moves along
    // when pressed.
    wxRect button(tab.x + tab.width - glyph_size - 1, tab.y + tab.height / 2 - glyph_size / 2, glyph_size, tab.height);
    OffsetIfPressed(button, button_state);
    dc.DrawBitmap(GlyphBitmap("tabs/close.png", lit ? m_text_colour : wxColour(128, 128, 128)), button.GetPosition(),
                  true);
    return button;
}

void QNArtProvider::FillActiveTab(wxDC& dc, const wxRect& tab) const
{
    // The order matters: a base frame, the gloss inside it, two corner points set back to the base
    // to look rounded, then the lower half. That gradient runs upwards from the base colour to the
    // gloss, so the foot blends into the page.
    dc.SetPen(m_base_colour);
    dc.SetBrush(m_base_colour);
    dc.DrawRectangle(tab.x + 1, tab.y + 1, tab.width - 1, tab.height - 4);
    dc.SetPen(m_gloss_colour);
    dc.SetBrush(m_gloss_colour);
    dc.DrawRectangle(tab.x + 2, tab.y + 1, tab.width - 3, tab.height - 4);
    dc.SetPen(m_base_colour);
    dc.DrawPoint(tab.x + 2, tab.y + 1);
    dc.DrawPoint(tab.x + tab.width - 2, tab.y + 1);
    dc.GradientFillLinear(wxRect(tab.x + 2, tab.y + tab.height / 2 - 2, tab.width - 2, tab.height / 2), m_base_colour,
                          m_gloss_colour, wxNORTH);
}

void QNArtProvider::FillInactiveTab(wxDC& dc, const wxRect& tab) const
{
    wxRect half(tab.x + 3, tab.y + 2, tab.width - 4, (tab.height - 3) / 2 - 1);
    dc.GradientFillLinear(half, ShadeColour(m_base_colour, IsDark(m_base_colour) ? 110 : 160), m_base_colour, wxNORTH);
    // Moving down by one less than the height makes the halves share a row and leaves no gap. For
    // a tab at y 3 with height 25, the gradient covers rows 5 to 14 and the plain half 14 to 23.
    half.y += half.height - 1;
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(m_base_colour);
    dc.DrawRectangle(half);
}

/// Inactive captions are paler.
wxColour QNArtProvider::GetCaptionColour(bool active) const
{
    if (active)
        return m_text_colour;
    // Light text on a dark face moves towards black. On a light face the text is black and becomes
    // (153, 153, 153).
    return IsDark(m_base_colour) ? ShadeColour(m_text_colour, 75) : LightenForContrast(m_text_colour);
}

void QNArtProvider::DrawButton(wxDC& dc, wxWindow*, const wxRect& in_rect, int button, int button_state,
                               int orientation, wxRect* out_rect)
{
    const char* glyph = nullptr;
    switch (button)
    {
    case wxAUI_BUTTON_CLOSE:
        glyph = "tabs/close.png";
        break;
    case wxAUI_BUTTON_WINDOWLIST:
        glyph = "tabs/window_list.png";
        break;
    case wxAUI_BUTTON_LEFT:
        glyph = "tabs/left.png";
        break;
    case wxAUI_BUTTON_RIGHT:
        glyph = "tabs/right.png";
        break;
    default:
        // For other buttons nothing is drawn and the caller's rectangle keeps its value.
        return;
    }
    const bool disabled = button_state & wxAUI_BUTTON_STATE_DISABLED;
    wxRect rect(orientation == wxLEFT ? in_rect.x : in_rect.x + in_rect.width - glyph_size,
                (in_rect.y + in_rect.height) / 2 - glyph_size / 2, glyph_size, glyph_size);
    OffsetIfPressed(rect, button_state);
    dc.DrawBitmap(GlyphBitmap(glyph, disabled ? wxColour(128, 128, 128) : m_text_colour), rect.GetPosition(), true);
    *out_rect = rect;
}

int QNArtProvider::ShowDropDown(wxWindow* window, const wxAuiNotebookPageArray& pages, int active_page)
{
    const int first_id = 1000;
    wxMenu menu;
    for (size_t i = 0; i < pages.GetCount(); ++i)
    {
        const wxString caption = Shorten(pages.Item(i).caption);
        // wxMenu expects a label for ids that are not stock ones, hence the blank. Escaping keeps
        // an "&" in a caption from becoming a shortcut mark.
        menu.AppendCheckItem(first_id + i, caption.empty() ? wxString(" ") : wxControl::EscapeMnemonics(caption));
    }
    if (active_page != -1)
        menu.Check(first_id + active_page, true);

    auto* capture = new wxAuiCommandCapture;
    // Pushed on top of the window's handlers, so it sees the menu command first. PopupMenu returns
    // after the menu has closed.
    window->PushEventHandler(capture);
    window->PopupMenu(&menu, window->ScreenToClient(wxGetMousePosition()).x, window->GetClientSize().y);
    const int id = capture->GetCommandId();
    // This also deletes the handler, so the id has to be read before.
    window->PopEventHandler(true);
    // Turns the id back into a page index: 1002 is page 2, and 0 for no choice gives -1.
    return id >= first_id ? id - first_id : -1;
}
