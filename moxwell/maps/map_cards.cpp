/*
 * Shows the maps as a scrolling grid of painted cards and turns mouse positions back into cards
 * and their parts. `Arrange` sets the number of columns, on which `CardRect`, `SpotAt` and
 * `OnPaint` all rely, so it has to follow each change of the items or of the column count. A press
 * opens a tab or marks a spot, and the release decides whether a callback runs. The single text
 * box is laid over the open text page, and what is typed there goes straight into the item while
 * `m_commented` is set.
 */
#include "moxwell/maps/map_cards.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/mainwindow/main_form.h"

#include <wx/dcclient.h>
#include <wx/renderer.h>
#include <wx/settings.h>

namespace
{
constexpr int hovered_color = 0x8FF8BC;
constexpr int font_pixels = 14;
constexpr int line_height = 16;

// Places on a card
const wxRect frame_rect(2, 2, MapCards::card_width - 4, MapCards::card_height - 3);
const wxRect title_rect(7, 3, MapCards::card_width - 14, line_height);
const wxRect minimap_rect(7, 20, TMapItem::MinimapSize, TMapItem::MinimapSize);
const wxRect grade_button_rect(112, 20, 86, 26);
const wxRect global_grade_rect(113, 54, 88, line_height);
// The tabs sit right on top of the page: they end at 20 + 22 = 42, and their widths 55 + 77 + 73
// make up its 205.
const wxRect page_rect(203, 42, 205, 78);

struct Tab
{
    const char* caption;
    wxRect rect;
};
// Indexed by the first three values of `Area`, so both must keep the same order.
const Tab tabs[] = {
    {"Details", {203, 20, 55, 22}}, {"Description", {258, 20, 77, 22}}, {"Comments", {335, 20, 73, 22}}};

wxColour SystemColour(wxSystemColour colour)
{
    return wxSystemSettings::GetColour(colour);
}

wxColour LineColour()
{
    // Above 100 is lighter and below it darker, so the line stands out from the face in dark and
    // light themes alike.
    return SystemColour(wxSYS_COLOUR_BTNFACE).ChangeLightness(wxSystemSettings::GetAppearance().IsDark() ? 118 : 80);
}

/// Laying out text takes most of a card's time, and `DrawLabel` with `Ellipsize` would do it twice as often.
void DrawLine(wxDC& dc, const wxString& text, const wxRect& rect, wxAlignment alignment = wxALIGN_LEFT)
{
    if (text.empty())
        return;
    const wxSize size = dc.GetTextExtent(text);
    const wxPoint centred = wxRect(size).CentreIn(rect).GetPosition();
    // Only text that is too wide pays for being shortened. It starts at the left edge whatever the
    // alignment, since it fills the width.
    if (size.x > rect.width)
        dc.DrawText(wxControl::Ellipsize(text, dc, wxELLIPSIZE_END, rect.width, wxELLIPSIZE_FLAGS_NONE), rect.x,
                    centred.y);
    else
        dc.DrawText(text, alignment == wxALIGN_LEFT ? rect.x : centred.x, centred.y);
}

void DrawDetails(wxDC& dc, const TMapInfo& info)
{
    constexpr int first_column = 108;
    const std::pair<wxString, wxString> lines[] = {
        {wxString::Format("Tidal strength: %d", info.TidalStrength), wxString::Format("Gravity: %d", info.Gravity)},
        {wxString::Format("Min. wind: %d", info.MinWind), wxString::Format("Max. wind: %d", info.MaxWind)},
        {wxString::Format("Max. metal: %.5g", info.MaxMetal), ""},
        {wxString::Format("Extractor radius: %d", info.ExtractorRadius), ""}};

    // Deflating leaves 78 - 12 = 66 pixels of height, enough for the four lines of 16.
    wxRect line = wxRect(page_rect).Deflate(5, 6);
    line.height = line_height;
    for (const auto& [left, right] : lines)
    {
        // A line without a right half may use the whole width.
        DrawLine(dc, left, right.empty() ? line : wxRect(line.x, line.y, first_column, line.height));
        DrawLine(dc, right, {line.x + first_column, line.y, line.width - first_column, line.height});
        line.y += line_height;
    }
}

void DrawGradeButton(wxWindow& window, wxDC& dc, const TMapItem& item, bool pressed)
{
    wxRendererNative::Get().DrawPushButton(&window, dc, grade_button_rect,
                                           pressed ? wxCONTROL_PRESSED : wxCONTROL_NONE);
    const wxRect inside = wxRect(grade_button_rect).Deflate(6, 0);
    dc.SetTextForeground(SystemColour(wxSYS_COLOUR_BTNTEXT));
    DrawLine(dc, "my grade:", inside);
    const PictureList& grades = MainForm->GradesImageList;
    grades.Draw(dc, inside.GetRight() - grades.Width() + 2, inside.y + (inside.height - grades.Height()) / 2,
                item.MyGrade);
}
} // namespace

MapCards::MapCards(wxWindow* parent)
    : wxScrolledCanvas(parent, wxID_ANY, wxDefaultPosition, wxSize(card_width, card_height), wxVSCROLL)
{
    // The places on a card are fixed in pixels, so the font is sized in pixels too.
    SetFont(wxFontInfo(wxSize(0, font_pixels)).FaceName(GetFont().GetFaceName()));
    // One scroll step is 25 pixels, a fifth of a card.
    SetScrollRate(0, card_height / 5);
    m_editor = NewMemo(this, "CommentsRichEdit", 1, {}, wxBORDER_NONE);
    m_editor->SetFont(GetFont());
    m_editor->Hide();
    m_editor->Bind(wxEVT_TEXT,
                   [this](wxCommandEvent& event)
                   {
                       event.Skip();
                       // Empty while the box shows a description, which must not be written into
                       // the comments.
                       if (!m_commented)
                           return;
                       m_commented->Comments = m_editor->GetValue();
                       m_commented->Changed = true;
                   });

    Bind(wxEVT_PAINT, [this](wxPaintEvent&) { OnPaint(); });
    Bind(wxEVT_MOTION, [this](wxMouseEvent& event) { Hover(SpotAt(event.GetPosition()).card); });
    Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { Hover(-1); });
    Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) { OnPress(event.GetPosition()); });
    Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) { OnRelease(event.GetPosition()); });
    Bind(wxEVT_SIZE,
         [this](wxSizeEvent& event)
         {
             event.Skip();
             // `Arrange` closes the editor and forgets the hovered card, so a resize that keeps
             // the column count leaves them alone.
             if (ColumnCount() != m_columns)
                 Arrange();
         });
}

void MapCards::SetItems(std::vector<Item> items)
{
    // Compares the pointers and their order. The same maps keep the open editor and are just
    // painted again, as their contents may have changed.
    if (items != m_items)
    {
        m_items = std::move(items);
        Arrange();
    }
    Refresh();
}

wxRect MapCards::CardRect(int card) const
{
    // With two columns, card 5 is in column 1 of row 2, so it lies at (415, 250) before scrolling
    // is taken off.
    return {CalcScrolledPosition({card % m_columns * card_width, card / m_columns * card_height}),
            wxSize(card_width, card_height)};
}

int MapCards::ColumnCount() const
{
    // At least one column, even in a narrower window, because other methods divide by this number.
    return std::max(1, GetClientSize().x / card_width);
}

void MapCards::Arrange()
{
    // Cards may get other numbers and places from here on, so whatever refers to the old ones is
    // dropped first.
    CloseEditor();
    m_hovered = -1;
    m_pressed = {};
    m_columns = ColumnCount();
    // Rounds up: five cards in two columns give (5 + 1) / 2 = 3 rows.
    const int rows = (static_cast<int>(m_items.size()) + m_columns - 1) / m_columns;
    SetVirtualSize(card_width, rows * card_height);
    Refresh();
}

MapCards::Area MapCards::TabOf(const TMapItem& item) const
{
    // Kept by hash and not by card number, so a map keeps its open tab when the list is sorted or
    // filtered anew.
    const auto tab = m_tabs.find(item.MapHash);
    return tab == m_tabs.end() ? Area::Details : tab->second;
}

MapCards::Spot MapCards::SpotAt(const wxPoint& point) const
{
    const wxPoint place = CalcUnscrolledPosition(point);
    const int card = place.y / card_height * m_columns + place.x / card_width;
    // The space right of the last column has to be ruled out, or it would count as the next row:
    // with two columns, x = 900 gives column 2.
    if (!GetClientRect().Contains(point) || place.x >= m_columns * card_width || card >= std::ssize(m_items))
        return {};

    const wxPoint on_card(place.x % card_width, place.y % card_height);
    for (const Area tab : {Area::Details, Area::Description, Area::Comments})
        if (tabs[static_cast<int>(tab)].rect.Contains(on_card))
            return {card, tab};
    // The details have no text to edit, so their page counts as part of the card and a click there
    // selects the map.
    if (page_rect.Contains(on_card) && TabOf(*m_items[card]) != Area::Details)
        return {card, Area::TextPage};
    return {card, grade_button_rect.Contains(on_card) ? Area::GradeButton : Area::Card};
}

void MapCards::OnPaint()
{
    wxPaintDC dc(this);
    const int top = CalcUnscrolledPosition({0, 0}).y;
    // With two columns, scrolled by 130 in a window 250 high, the loop runs from card 2 up to (380
    // / 125 + 1) * 2 = 8, which is rows 1 to 3.
    const int end = std::min<int>(m_items.size(), ((top + GetClientSize().y) / card_height + 1) * m_columns);
    for (int card = top / card_height * m_columns; card < end; ++card)
    {
        const wxRect rect = CardRect(card);
        if (!IsExposed(rect))
            continue;
        // Moves the origin to the card's corner, so that the drawing methods can use the fixed
        // places on a card.
        dc.SetDeviceOrigin(rect.x, rect.y);
        DrawCard(dc, card);
    }
    dc.SetDeviceOrigin(0, 0);
}

void MapCards::DrawCard(wxDC& dc, int card)
{
    const TMapItem& item = *m_items[card];
    const bool hovered = card == m_hovered;
    // The card looks pressed only while the mouse is still over it, as letting go elsewhere
    // doesn't select it.
    const bool pressed = hovered && m_pressed == Spot{card, Area::Card};
    const wxColour face = hovered ? ToColour(hovered_color) : SystemColour(wxSYS_COLOUR_BTNFACE);
    dc.SetBrush(pressed ? face.ChangeLightness(90) : face);
    dc.SetPen(wxPen(hovered ? face.ChangeLightness(70) : LineColour(), hovered ? 2 : 1));
    dc.DrawRoundedRectangle(frame_rect, 4);

    // The hovered face has the same colour in any theme, so its text can't follow the theme's
    // colour.
    dc.SetTextForeground(hovered ? *wxBLACK : SystemColour(wxSYS_COLOUR_BTNTEXT));
    dc.SetFont(GetFont().Bold());
    const wxSize size = item.MapInfo.ShownSize();
    DrawLine(dc, wxString::Format("%s (Size: %d x %d)", item.Title(), size.x, size.y), title_rect);
    dc.SetFont(GetFont());
    DrawLine(dc, "Global grade:", global_grade_rect);
    DrawLine(dc, item.GlobalGradeText(), {global_grade_rect.GetBottomLeft(), global_grade_rect.GetSize()});
    {
        // Keeps a minimap larger than its square from covering the rest; the clipping ends with
        // this block.
        const wxDCClipper clip(dc, minimap_rect);
        dc.DrawBitmap(item.Minimap, wxRect(item.Minimap.GetSize()).CentreIn(minimap_rect).GetPosition());
    }
    DrawGradeButton(*this, dc, item, m_pressed == Spot{card, Area::GradeButton});
    DrawTabs(dc, item);
}

void MapCards::DrawTabs(wxDC& dc, const TMapItem& item)
{
    dc.SetPen(LineColour());
    dc.SetBrush(SystemColour(wxSYS_COLOUR_LISTBOX));
    // The union with the first tab covers the whole strip of tabs as well: 205 by 100 pixels from
    // (203, 20).
    dc.DrawRectangle(page_rect.Union(tabs[0].rect));
    dc.DrawLine(page_rect.GetTopLeft(), page_rect.GetTopRight());

    const Area open = TabOf(item);
    const wxRect& open_rect = tabs[static_cast<int>(open)].rect;
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(SystemColour(wxSYS_COLOUR_HIGHLIGHT));
    // Three pixels high, from 40 to 42, so it also covers the page's top line under the open tab.
    dc.DrawRectangle(open_rect.x + 3, open_rect.GetBottom() - 1, open_rect.width - 6, 3);

    dc.SetTextForeground(SystemColour(wxSYS_COLOUR_LISTBOXTEXT));
    for (const Tab& tab : tabs)
        DrawLine(dc, tab.caption, tab.rect, wxALIGN_CENTER_HORIZONTAL);
    if (open == Area::Details)
        DrawDetails(dc, item.MapInfo);
    else
        DrawMultilineText(open == Area::Comments ? item.Comments : item.MapInfo.Description, dc,
                          wxRect(page_rect).Deflate(4));
}

void MapCards::Hover(int card)
{
    if (card == m_hovered)
        return;
    // The first value is the card left behind, the second the one entered; -1 stands for none and
    // needs no painting.
    for (const int changed : {std::exchange(m_hovered, card), card})
        if (changed >= 0)
            RefreshRect(CardRect(changed));
}

void MapCards::OnPress(const wxPoint& point)
{
    m_pressed = SpotAt(point);
    if (m_pressed.card < 0)
        return;
    RefreshRect(CardRect(m_pressed.card));
    // Clicking a drawn text opens its own tab again, which brings the text box there.
    if (m_pressed.area == Area::TextPage)
        OpenTab(m_pressed.card, TabOf(*m_items[m_pressed.card]));
    else if (m_pressed.area < Area::TextPage)
        OpenTab(m_pressed.card, m_pressed.area);
}

void MapCards::OnRelease(const wxPoint& point)
{
    // Cleared before the callbacks run, so the card is painted as released whatever they do.
    const Spot pressed = std::exchange(m_pressed, {});
    if (pressed.card < 0)
        return;
    RefreshRect(CardRect(pressed.card));
    const Spot released = SpotAt(point);
    // A copy of the shared pointer, which keeps the map alive even if a callback replaces the
    // items.
    const Item item = m_items[pressed.card];
    // A card accepts a release on any part of itself, but the grade button wants it on the button
    // again.
    if (pressed.area == Area::Card && released.card == pressed.card)
        OnSelect(item);
    else if (pressed.area == Area::GradeButton && released == pressed)
        OnGradeButton(item, CardRect(pressed.card).GetPosition() + grade_button_rect.GetBottomLeft());
}

void MapCards::OpenTab(int card, Area tab)
{
    const Item& item = m_items[card];
    m_tabs[item->MapHash] = tab;
    // Lets go of the map edited before, so that the new text can't end up in its comments.
    CloseEditor();
    if (tab == Area::Details)
        return;

    // `ChangeValue` sends no text event, so filling the box doesn't mark the map as changed.
    m_editor->ChangeValue(tab == Area::Comments ? item->Comments : item->MapInfo.Description);
    m_editor->SetEditable(tab == Area::Comments);
    if (tab == Area::Comments)
        m_commented = item;
    // The same inset as in `DrawTabs`, so the box covers the drawn text.
    wxRect place = wxRect(page_rect).Deflate(4);
    place.Offset(CardRect(card).GetPosition());
    m_editor->SetSize(place);
    m_editor->Show();
    m_editor->SetFocus();
}

void MapCards::CloseEditor()
{
    m_commented.reset();
    m_editor->Hide();
}
