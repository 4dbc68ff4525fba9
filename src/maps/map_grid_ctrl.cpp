/*
 * Draws a movable grid of framed minimaps and turns mouse input into a selection. The model
 * decides which map stands in which cell and when to ask for data; the answers come back as events
 * to this window, and each is counted, whether it brought data or not, before the next request
 * goes out. Painting asks for the pictures of the visible cells, so what is in the window drives
 * the loading. All positions depend on `m_origin`, which has to be clamped again when the number
 * of cells or the size of the window changes.
 */
#include "maps/map_grid_ctrl.h"

#include "base/checks.h"
#include "common/resource_pictures.h"
#include "content/igarvik.h"
#include "controls/art/image_utils.h"
#include "maps/map_geometry.h"
#include "maps/map_ground.h"
#include "settings/settings.h"

#include <wx/dcbuffer.h>
#include <wx/settings.h>

#include <algorithm>
#include <cmath>

const wxEventTypeTag<wxCommandEvent> MapGridCtrl::SelectionChangedEvt(wxNewEventType());
const wxEventTypeTag<wxCommandEvent> MapGridCtrl::AllInfoLoadedEvt(wxNewEventType());

namespace
{
const wxSize minimap_size(98, 98);
// One pixel more than a picture, which leaves a line of ground between neighbours.
constexpr int cell_pitch = 99;
constexpr int selection_width = 3;
/// A longer way between press and release is a drag.
constexpr double longest_click = 3;

// If the cells don't fit, the origin may go from -1, which shows a line of ground before the first
// picture, to the overhang. Else it is half the negative overhang: 3 cells in 400 pixels give 297
// - 400 = -103, so the origin is -51 and the grid begins 51 pixels inside the window.
int ClampAxis(int origin, int cells, int window)
{
    const int overhang = cells * cell_pitch - window;
    return overhang > 0 ? std::clamp(origin, -1, overhang) : overhang / 2;
}

/// A dark desktop's own is made for filling, and as a line can hardly be seen.
wxColour SelectionColour()
{
    const wxColour highlight = wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT);
    return wxSystemSettings::GetAppearance().IsDark() ? highlight.ChangeLightness(150) : highlight;
}
} // namespace

MapGridCtrl::MapGridCtrl(wxWindow* parent, Ui&, const wxSize& size, wxWindowID id)
    : wxPanel(parent, id, wxDefaultPosition, size, wxBORDER_SIMPLE | wxFULL_REPAINT_ON_RESIZE),
      m_requests(this),
      m_model([this](const wxString& name) { m_requests.GetMapEx(name); },
              [this](const wxString& name) { m_requests.GetMinimap(name, minimap_size.x, minimap_size.y); }),
      m_follow_mouse(settings().GetMapSelectorSelectionFollowsMouse()),
      m_frame_background(minimap_size),
      m_frame_mask(ResourceBitmap("map/map_select_1.png").ConvertToImage()),
      m_frame_outline(ResourceBitmap("map/map_select_2.png").ConvertToImage())
{
    const wxColour ground = MapGroundColour();
    // The buffered DC in `OnPaint` needs this style.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetBackgroundColour(ground);
    m_frame_background.SetRGB(wxRect(minimap_size), ground.Red(), ground.Green(), ground.Blue());
    // `FrameMinimap` reads the mask's alpha bytes through a pointer, which is null for an image
    // without them.
    ASSERT_EXCEPTION(m_frame_mask.HasAlpha(), "map_select_1_png must have an alpha channel");
    ASSERT_EXCEPTION(m_frame_outline.HasAlpha(), "map_select_2_png must have an alpha channel");
    m_placeholder = BlendImage(m_frame_outline, m_frame_background, false);

    Bind(wxEVT_PAINT, &MapGridCtrl::OnPaint, this);
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) { ClampOrigin(); });
    Bind(wxEVT_MOTION, &MapGridCtrl::OnMouseMove, this);
    Bind(wxEVT_LEFT_DOWN, &MapGridCtrl::OnLeftDown, this);
    Bind(wxEVT_LEFT_UP, &MapGridCtrl::OnLeftUp, this);
    Bind(GarvikAsyncOperationCompletedEvt, &MapGridCtrl::OnGetMapImageAsyncCompleted, this, REQ_SCALED_MAP_IMAGE);
    Bind(GarvikAsyncOperationCompletedEvt, &MapGridCtrl::OnGetMapExAsyncCompleted, this, REQ_MAP_EX);
}

void MapGridCtrl::RemoveAllMaps()
{
    m_hovered = m_selected = nullptr;
    m_model.RemoveAllMaps();
}

void MapGridCtrl::ShowMap(const wxString& name)
{
    m_model.ShowMap(name);
    ClampOrigin();
}

int MapGridCtrl::ApplyFilter(const MapGridModel::Predicate& passes)
{
    // The next movement then counts as entering a cell, whatever map has come to lie there.
    m_hovered = nullptr;
    // It also runs when the last descriptions come, and by then the player may have chosen.
    if (m_selected && !passes(m_selected->map))
        m_selected = nullptr;
    const int count = m_model.ApplyFilter(passes);
    ClampOrigin();
    return count;
}

void MapGridCtrl::Sort(SortKey vertical, SortKey horizontal, bool vertical_descending, bool horizontal_descending)
{
    m_model.Sort(vertical, horizontal, vertical_descending, horizontal_descending);
}

void MapGridCtrl::SelectOnlyMap()
{
    // While descriptions are under way, a single cell may be just the first of several.
    if (!m_selected && !m_model.IsWaitingForInfo() && m_model.GetShape() == wxSize(1, 1))
        Select(m_model.GetCell(0, 0));
}

void MapGridCtrl::ClampOrigin()
{
    const wxSize shape = m_model.GetShape();
    const wxSize window = GetClientSize();
    m_origin = {ClampAxis(m_origin.x, shape.x, window.x), ClampAxis(m_origin.y, shape.y, window.y)};
}

std::vector<MapGridCtrl::VisibleCell> MapGridCtrl::GetVisibleCells() const
{
    const wxPoint first = m_origin / cell_pitch;
    // Taken from the last visible pixel, not the one after it: 198 pixels from origin 0 end in
    // column 197 / 99 = 1. Cells outside the grid come back as null and are left out.
    const wxPoint last = (m_origin + GetClientSize() - wxSize(1, 1)) / cell_pitch;
    std::vector<VisibleCell> cells;
    for (int row = first.y; row <= last.y; ++row)
        for (int column = first.x; column <= last.x; ++column)
            if (GridMapEntry* const entry = m_model.GetCell(column, row))
                cells.push_back({entry, wxRect(wxPoint(column, row) * cell_pitch - m_origin, minimap_size)});
    return cells;
}

void MapGridCtrl::OnGetMapExAsyncCompleted(wxCommandEvent& event)
{
    LOG_ENTRY(event.GetString());
    try
    {
        if (!event.GetString().empty())
            m_model.InsertLoadedMap(garvik().GetMapEx(event.GetString()));
    }
    catch (const std::exception&)
    {
        // The map has gone meanwhile.
    }
    ClampOrigin();
    Refresh();

    // Stands outside the `try` so that a failed answer is counted too; otherwise the count would
    // never reach zero, and minimaps would stay blocked. Pumping comes before the test because it
    // may send queued requests.
    m_model.OnInfoAnswered();
    m_model.PumpRequests();
    if (!m_model.IsWaitingForInfo())
        Post(AllInfoLoadedEvt);
}

void MapGridCtrl::OnGetMapImageAsyncCompleted(wxCommandEvent& event)
{
    const wxString name = event.GetString();
    LOG_ENTRY(name);
    try
    {
        if (!name.empty())
            m_model.StoreMinimap(name,
                                 FrameMinimap(PictureOrBlack(garvik().GetMinimap(name, minimap_size.x, minimap_size.y),
                                                             garvik().GetMapEx(name).info, minimap_size)));
    }
    catch (const std::exception&)
    {
        // The map has gone meanwhile, and keeps its placeholder.
    }

    // Frees a place that a visible cell can take in the loop; only then may `PumpRequests` look
    // through the whole grid.
    m_model.OnMinimapAnswered();
    // What the player is waiting for goes first.
    for (const auto& [entry, rect] : GetVisibleCells())
    {
        m_model.RequestMinimap(*entry);
        if (entry->map.name == name)
            RefreshRect(rect.Inflate(selection_width, selection_width), false);
    }
    m_model.PumpRequests();
}

/// Cut to a rounded shape, with an outline.
wxBitmap MapGridCtrl::FrameMinimap(wxImage picture) const
{
    const auto fitted = [size = picture.GetSize()](const wxImage& frame) { return ResizeImage(frame, size.x, size.y); };
    picture.SetAlpha();
    // There is one alpha byte per pixel, so the mask has to be brought to the picture's size,
    // which needn't be that of a full cell.
    std::copy_n(fitted(m_frame_mask).GetAlpha(), picture.GetWidth() * picture.GetHeight(), picture.GetAlpha());
    return BlendImage(fitted(m_frame_outline), BlendImage(picture, fitted(m_frame_background), false), false);
}

// Queues the event, so its handler runs after the current method and may find that the selection
// has changed again.
void MapGridCtrl::Post(wxEventType type, const wxString& text)
{
    wxCommandEvent event(type, GetId());
    event.SetEventObject(this);
    event.SetString(text);
    AddPendingEvent(event);
}

void MapGridCtrl::OnPaint(wxPaintEvent&)
{
    wxAutoBufferedPaintDC dc(this);
    dc.SetBackground(GetBackgroundColour());
    dc.Clear();
    wxRect selection;
    for (const auto& [entry, cell] : GetVisibleCells())
    {
        m_model.RequestMinimap(*entry);
        const wxBitmap& picture = entry->state == MINIMAP_READY ? entry->minimap : m_placeholder;
        const wxRect rect = wxRect(picture.GetSize()).CentreIn(cell);
        dc.DrawBitmap(picture, rect.GetPosition());
        if (entry == m_selected)
            selection = rect.Inflate(1, 1);
    }
    if (selection.IsEmpty())
        return;
    // Drawn after all pictures, so that no neighbour covers the frame.
    dc.SetPen(wxPen(SelectionColour(), selection_width));
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    dc.DrawRectangle(selection);
}

void MapGridCtrl::OnLeftDown(wxMouseEvent& event)
{
    SetCursor(wxCURSOR_HAND);
    m_press_pos = m_drag_pos = event.GetPosition();
    m_dragging = true;
}

void MapGridCtrl::OnMouseMove(wxMouseEvent& event)
{
    SetCursor(wxCURSOR_HAND);
    if (!m_dragging)
    {
        // Only entering another cell selects, so moving about within one map doesn't send the
        // event again and again.
        const GridMapEntry* const before = std::exchange(m_hovered, FindEntryAt(event.GetPosition()));
        if (m_follow_mouse && m_hovered && m_hovered != before)
            Select(m_hovered);
        return;
    }
    // It was released outside the window.
    if (!event.LeftIsDown())
        return OnLeftUp(event);
    // The origin moves against the pointer: from x = 100 to 110 it drops by 10, which takes the
    // grid 10 pixels to the right.
    m_origin -= event.GetPosition() - std::exchange(m_drag_pos, event.GetPosition());
    ClampOrigin();
    Refresh();
}

// Ends a drag, or selects if it was a click: a way of (2, 2) is 2.83 pixels long and counts as
// one, (3, 1) with 3.16 doesn't. A click beside the maps clears the selection.
void MapGridCtrl::OnLeftUp(wxMouseEvent& event)
{
    SetCursor(wxCURSOR_ARROW);
    m_dragging = false;
    // Not the hovered one: a filter or a sort may have brought another map under the resting pointer.
    if (const wxPoint way = event.GetPosition() - m_press_pos; std::hypot(way.x, way.y) <= longest_click)
        Select(FindEntryAt(m_drag_pos));
}

const GridMapEntry* MapGridCtrl::FindEntryAt(const wxPoint& pointer) const
{
    const wxPoint point = pointer + m_origin;
    // Integer division rounds towards zero, so -5 / 99 would give column 0; points left of the
    // grid or above it are therefore turned away first.
    return point.x < 0 || point.y < 0 ? nullptr : m_model.GetCell(point.x / cell_pitch, point.y / cell_pitch);
}

void MapGridCtrl::Select(const GridMapEntry* entry)
{
    m_selected = entry;
    if (entry)
    {
        wxLogMessage("MapGridCtrl: Selected map: %s", entry->map.name);
        Post(SelectionChangedEvt, entry->map.name);
    }
    Refresh();
}
