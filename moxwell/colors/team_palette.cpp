/*
 * Draws the team colours as a grid, links the entry that is clicked, and writes new colours into
 * it. The index of the linked entry belongs to the owning form and is shared by reference, so a
 * form that changes it must refresh the palette itself. Changes to the table made here go through
 * `ShowChange`, which also updates the main window's colour images.
 */
#include "moxwell/colors/team_palette.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

namespace
{
constexpr int Columns = 5;
// The division drops a remainder, so the number of team colours must be a multiple of five for the
// grid to hold them all.
constexpr int Rows = TeamColorCount / Columns;
const wxSize SmallestCell(34, 26);
/// Between a cell's edge and its colour: the room of the mark.
constexpr int CellMargin = 3;
} // namespace

TeamPalette::TeamPalette(wxWindow* parent, int& linked, std::function<void()> on_click)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxFULL_REPAINT_ON_RESIZE), m_linked(linked)
{
    AddComponent(&OwnerFor(*parent), "TeamPalette", *this);
    SetMinSize(FromDIP(wxSize(SmallestCell.x * Columns, SmallestCell.y * Rows)));
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) { Paint(); });
    Bind(wxEVT_MOTION,
         [this](wxMouseEvent& mouse) { SetToolTip(wxString("Color ") << GetIndexAt(mouse.GetPosition())); });
    Bind(wxEVT_LEFT_DOWN,
         [this, on_click = std::move(on_click)](wxMouseEvent& mouse)
         {
             // The link is set before the handler runs, because the handlers look up the clicked
             // colour through it.
             m_linked = GetIndexAt(mouse.GetPosition());
             Refresh();
             on_click();
         });
}

void TeamPalette::SetLinkedColor(int color)
{
    // The test for -1 comes first, so the table is never indexed with it. `std::exchange` stores
    // the colour and returns the old one, and an equal colour ends here without updating the
    // images.
    if (m_linked < 0 || std::exchange(TeamColorTable[m_linked], color) == color)
        return;
    ShowChange();
}

wxButton* TeamPalette::NewResetButton()
{
    // The button is a child of the palette's parent, which can place it anywhere in its own
    // layout.
    return NewButton(GetParent(), "ResetColorsButton", "Reset all colors to default",
                     [this]
                     {
                         TeamColorTable = DefaultTeamColors;
                         ShowChange();
                     });
}

void TeamPalette::ShowChange()
{
    MainForm->UpdateColorImageList();
    Refresh();
}

wxSize TeamPalette::GetCellSize() const
{
    // At least one pixel each way, as `GetIndexAt` divides by the cell size even when the panel is
    // tiny.
    return {std::max(GetClientSize().x / Columns, 1), std::max(GetClientSize().y / Rows, 1)};
}

int TeamPalette::GetIndexAt(const wxPoint& point) const
{
    const wxSize cell = GetCellSize();
    // With cells of 34 by 26, the point (75, 30) lies in column 2 of row 1, which is index 2 + 5 *
    // 1 = 7. Points past the last cell count as that cell.
    return std::clamp(point.x / cell.x, 0, Columns - 1) + Columns * std::clamp(point.y / cell.y, 0, Rows - 1);
}

void TeamPalette::Paint()
{
    wxPaintDC dc(this);
    const wxSize size = GetCellSize();
    for (int index = 0; index < TeamColorCount; ++index)
    {
        const wxRect cell(wxPoint(index % Columns * size.x, index / Columns * size.y), size);
        // The highlight fills the whole cell. The colour drawn next is three pixels smaller on
        // each side, so the highlight remains as a border.
        if (index == m_linked)
        {
            dc.SetPen(*wxTRANSPARENT_PEN);
            dc.SetBrush(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT));
            dc.DrawRectangle(cell);
        }
        dc.SetPen(wxSystemSettings::GetColour(wxSYS_COLOUR_GRAYTEXT));
        dc.SetBrush(ToColour(TeamColorTable[index]));
        dc.DrawRectangle(cell.Deflate(CellMargin, CellMargin));
    }
}
