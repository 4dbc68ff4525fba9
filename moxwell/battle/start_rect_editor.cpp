/*
 * Lets the mouse select, draw, move and resize start rectangles on the battle room's map pictures,
 * which share one selection and one drag. A press selects the rectangle under the mouse and may
 * begin a drag, each motion then changes the room's rectangle, and the release checks the result
 * and sends it. Positions are turned into per cent of the map first, so that the rectangles don't
 * depend on a picture's size. A drag begins only for the host of a battle that isn't a replay.
 */
#include "moxwell/battle/start_rect_editor.h"

#include "moxwell/battle/after_click.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/map_picture.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/forms/controls.h"
#include "moxwell/maps/map_item.h"
#include "moxwell/maps/minimap_zoomed_form.h"

#include <gtk/gtk.h>

namespace
{
// In per cent of the map
constexpr int smallest_side = 10;
// An edge at 40 is caught from 38 to 42.
constexpr int edge_reach = 2;

// Single bits, so that a corner is the sum of its two edges: left and top give 3.
enum EdgeBit
{
    left_edge = 1,
    top_edge = 2,
    right_edge = 4,
    bottom_edge = 8
};

// Ties each edge to its member of the rectangle and to the mouse coordinate that moves it, which
// lets the loops treat the four edges alike.
constexpr struct
{
    EdgeBit bit;
    int TRect::*edge;
    int wxPoint::*axis;
} edges[] = {{left_edge, &TRect::Left, &wxPoint::x},
             {top_edge, &TRect::Top, &wxPoint::y},
             {right_edge, &TRect::Right, &wxPoint::x},
             {bottom_edge, &TRect::Bottom, &wxPoint::y}};

bool MayEdit()
{
    return TBattleForm::IsHosting() && !TBattleForm::IsReplayBattle();
}

wxStockCursor CursorForEdges(int edge_bits)
{
    switch (edge_bits)
    {
    case left_edge:
    case right_edge:
        return wxCURSOR_SIZEWE;
    case top_edge:
    case bottom_edge:
        return wxCURSOR_SIZENS;
    case left_edge | top_edge:
    case right_edge | bottom_edge:
        return wxCURSOR_SIZENWSE;
    case right_edge | top_edge:
    case left_edge | bottom_edge:
        return wxCURSOR_SIZENESW;
    default:
        return wxCURSOR_HAND;
    }
}
} // namespace

StartRectEditor::StartRectEditor(TBattleForm& room, std::vector<MapPicture*> pictures)
    : m_room(room), m_pictures(std::move(pictures))
{
    for (MapPicture* picture : m_pictures)
    {
        const auto on = [picture](const wxEventTypeTag<wxMouseEvent>& type, auto handler)
        {
            picture->Bind(type,
                          [handler](wxMouseEvent& mouse)
                          {
                              // Skipping lets wxWidgets pass the event on to further handlers and
                              // to the control's own processing.
                              mouse.Skip();
                              handler(mouse);
                          });
        };
        on(wxEVT_LEFT_DOWN, [this, picture](const wxMouseEvent& mouse) { MapImageMouseDown(*picture, mouse); });
        on(wxEVT_MOTION, [this, picture](const wxMouseEvent& mouse) { MapImageMouseMove(*picture, mouse); });
        on(wxEVT_LEFT_UP, [this](const wxMouseEvent&) { MapImageMouseUp(); });
        // This clears the selection but not a drag, which keeps its slot in m_dragged_slot and
        // goes on when the mouse returns.
        on(wxEVT_LEAVE_WINDOW, [this](const wxMouseEvent&) { Select(-1); });
    }
}

void StartRectEditor::Select(int slot)
{
    if (std::exchange(m_selected, slot) != slot)
        Repaint();
}

void StartRectEditor::Forget(int slot)
{
    if (m_selected == slot)
        m_selected = -1;
    // Otherwise the next motion would read a rectangle from a slot that may be empty by then.
    if (m_dragged_slot == slot)
        m_drag = Drag::None;
}

void StartRectEditor::Repaint() const
{
    // While a rectangle is moved or resized, the pictures are told of no selection.
    const bool is_changing = m_drag == Drag::Moving || m_drag == Drag::Resizing;
    for (MapPicture* picture : m_pictures)
        picture->ShowStartRects(is_changing ? -1 : m_selected, m_room.CurrentMapIndex < 0);
}

/// They would cover the rectangle that is being drawn.
void StartRectEditor::ShowHints(bool show) const
{
    for (MapPicture* picture : m_pictures)
        gtk_widget_set_has_tooltip(picture->GetHandle(), show);
}

// The first case that fits decides: a press beside the picture does nothing, a missing map can at
// most be downloaded, then come editing, joining the team of the rectangle, and enlarging the map.
void StartRectEditor::MapImageMouseDown(MapPicture& picture, const wxMouseEvent& mouse)
{
    if (!picture.PictureRect().Contains(mouse.GetPosition()))
        return;
    const std::shared_ptr<TMapItem> map = GetMapItem(m_room.CurrentMapIndex);
    if (!map)
    {
        if (BattleState == RoomState::Joined)
            AfterClick([this] { m_room.DownloadMapButtonClick(); });
        return;
    }

    const wxPoint point = picture.ToPerCent(mouse.GetPosition());
    // BeginDrag reads the selection, so it has to match this very point and not the last motion.
    Select(GetStartRectAtPos(point));
    if (MayEdit() && BeginDrag(point, mouse))
        return ShowHints(false);
    if (m_selected >= 0 && TBattleForm::IsBattleActive())
    {
        m_room.SetMyAllyNo(m_selected);
        m_room.SendMyBattleStatusToServer();
        return;
    }
    // The lambda holds the shared pointer, so the map item lives until it has run.
    AfterClick([map, image = picture.GetPicture()] { MinimapZoomedForm->ShowMap(image, map->MapName, map->MapInfo); });
}

/// True when the click was meant for editing, also if there is nothing to edit.
bool StartRectEditor::BeginDrag(const wxPoint& point, const wxMouseEvent& mouse)
{
    if (mouse.ShiftDown())
    {
        m_dragged_slot = GetFirstMissingStartRect();
        // MaxTeams means that no slot is free; no drag may start then, as ContinueDrag would use
        // it as an index.
        m_drag = m_dragged_slot < MaxTeams ? Drag::Creating : Drag::None;
        m_room.AddStartRect(m_dragged_slot, {point.x, point.y, point.x, point.y});
        return true;
    }

    m_dragged_edges = EdgesAt(point);
    if (m_selected < 0 || (!mouse.ControlDown() && m_dragged_edges == 0))
        return false;
    m_dragged_slot = m_selected;
    m_drag = mouse.ControlDown() ? Drag::Moving : Drag::Resizing;
    m_grip = point;
    // For resizing, the grip is the distance from the edge, so that the edge doesn't jump to the
    // mouse: a left edge at 20 gripped at 21 gives 1, and with the mouse at 35 the edge goes to
    // 34.
    for (const auto& [bit, edge, axis] : edges)
        if (m_drag == Drag::Resizing && m_dragged_edges & bit)
            m_grip.*axis = point.*axis - (*StartRects[m_selected]).*edge;
    Repaint();
    return true;
}

void StartRectEditor::MapImageMouseMove(MapPicture& picture, const wxMouseEvent& mouse)
{
    const wxPoint point = picture.ToPerCent(mouse.GetPosition());
    // The selection and the cursor stay as they are during a drag, even when the mouse crosses
    // another rectangle.
    if (m_drag != Drag::None)
        return ContinueDrag(point);
    Select(GetStartRectAtPos(point));
    picture.SetCursor(wxCursor(CursorAt(point, mouse)));
}

// Creating moves just the right and bottom edges, so the rectangle may be inverted until the
// release. Moving adds the step since the last motion to all four: from grip 30 to 33, an edge at
// 20 goes to 23.
void StartRectEditor::ContinueDrag(const wxPoint& point)
{
    TRect rect = *StartRects[m_dragged_slot];
    for (const auto& [bit, edge, axis] : edges)
    {
        if (m_drag == Drag::Creating && bit & (right_edge | bottom_edge))
            rect.*edge = point.*axis;
        else if (m_drag == Drag::Moving)
            rect.*edge += point.*axis - m_grip.*axis;
        else if (m_drag == Drag::Resizing && bit & m_dragged_edges)
            rect.*edge = point.*axis - m_grip.*axis;
    }
    // Must follow the loop, which needs the old grip; without it the next motion would add this
    // step again.
    if (m_drag == Drag::Moving)
        m_grip = point;
    m_room.ChangeStartRect(m_dragged_slot, rect);
}

void StartRectEditor::MapImageMouseUp()
{
    ShowHints(true);
    const Drag drag = std::exchange(m_drag, Drag::None);
    if (drag == Drag::None)
        return;

    const int slot = m_dragged_slot;
    TRect rect = *StartRects[slot];
    // A rectangle drawn to the left or upwards has its edges swapped, and the size test below
    // would take its negative sides for too small.
    NormalizeRect(rect);
    if (rect.Right - rect.Left < smallest_side || rect.Bottom - rect.Top < smallest_side)
        m_room.RemoveStartRect(slot);
    else
        m_room.ChangeStartRect(slot, rect);

    // An existing rectangle is first withdrawn and then sent anew. If it was removed for its size,
    // SendStartRect finds the slot empty and sends nothing, so the withdrawal stands alone; a new
    // rectangle that is too small causes no message.
    if (drag != Drag::Creating)
        SendRemoveStartRect(slot);
    else if (HasStartRect(slot))
        SetItemIndex(m_room.StartPosRadioGroup, StartPosChooseInGame);
    SendStartRect(slot);
}

// Tests the keys in the same order as BeginDrag, Shift before Control, so that the cursor tells
// what a press would do.
wxStockCursor StartRectEditor::CursorAt(const wxPoint& point, const wxMouseEvent& mouse) const
{
    if (!MayEdit())
        return wxCURSOR_HAND;
    if (mouse.ShiftDown())
        return wxCURSOR_CROSS;
    return mouse.ControlDown() ? wxCURSOR_SIZING : CursorForEdges(EdgesAt(point));
}

// Compares each edge on its own axis alone, so the callers select the rectangle under the point
// first. With Left 20 and Top 30, the point (21, 31) gives 3. Without a selection the result is 0.
int StartRectEditor::EdgesAt(const wxPoint& point) const
{
    int bits = 0;
    for (const auto& [bit, edge, axis] : edges)
        if (HasStartRect(m_selected) && std::abs(point.*axis - (*StartRects[m_selected]).*edge) <= edge_reach)
            bits |= bit;
    return bits;
}
