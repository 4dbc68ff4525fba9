/*
 * Turns mouse events into hover marks, drags and clicks on the map. Pointer positions go through
 * MovePointer, which asks GetMouseMode what the control offers at the moment and then either
 * updates the hovered part or carries on the drag. A press remembers place, box and area and may
 * start a drag; the release ends the drag first and then acts on the values it saved. The mode is
 * worked out anew each time, so a change in the battle takes effect even in the middle of a
 * gesture. Resizing changes the battle at each motion, while SendHostInfo waits for the release.
 */
#include "maps/map_ctrl.h"

#include "base/checks.h"
#include "battle/ibattle.h"
#include "ui/ui.h"

#include <wx/weakref.h>

MapCtrl::MouseMode MapCtrl::GetMouseMode() const
{
    // Without a battle the answer has to be Idle, since the other modes lead to methods that use
    // m_battle unchecked.
    if (!m_battle)
        return MouseMode::Idle;
    const bool shows_starts = m_show_starts && HasMinimap() && m_battle->MapExists();
    if (GetStartType() == StartType::Pick)
        return shows_starts ? MouseMode::Pick : MouseMode::Idle;
    // DrawMapImage paints no buttons in single player, so none may react there.
    if (!HasMinimap())
        return m_single_player ? MouseMode::Idle : MouseMode::Buttons;
    return shows_starts && GetStartType() == StartType::Boxes ? MouseMode::Boxes : MouseMode::Idle;
}

void MapCtrl::OnMouseMove(wxMouseEvent& event)
{
    if (event.GetPosition() != wxDefaultPosition)
        MovePointer(event.GetPosition());
}

void MapCtrl::OnLeftDown(wxMouseEvent& event)
{
    // What lies under the pointer may have changed since it last moved.
    MovePointer(event.GetPosition());
    // A drag whose release got lost ends with the next one.
    if (m_drag_action != DA_None)
        return;

    // Taken after MovePointer, so these hold what is under the pointer at the press. EndDrag keeps
    // the position and the box, which ReleaseOnBoxes still needs.
    m_press_position = m_pointer;
    m_press_box = m_hover_box;
    m_press_area = m_hover_area;
    if (GetMouseMode() == MouseMode::Boxes)
        PressOnBoxes();
    else if (GetMouseMode() == MouseMode::Pick && !m_read_only && m_press_area == HA_MoveHandle)
        m_drag_action = DA_MoveUser;
    Refresh();
}

void MapCtrl::OnLeftUp(wxMouseEvent& event)
{
    // The toolkit may leave out the last motion.
    if (event.GetPosition() != m_pointer)
        MovePointer(event.GetPosition());
    // Both values are read before EndDrag clears their sources. A click counts only if press and
    // release hit the same area; moving a user passes this test because DragUser leaves
    // m_hover_area at the handle.
    const DragAction action = m_drag_action;
    const HitArea clicked = m_hover_area == m_press_area ? m_press_area : HA_None;
    // First of all: what follows may ask the player, and the control may be gone afterwards.
    EndDrag();
    Refresh();

    // A pressed remove mark acts only when released on a remove mark; ReleaseOnBoxes then checks
    // that it belongs to the same box.
    if (GetMouseMode() == MouseMode::Buttons)
        ClickButton(clicked);
    else if (GetMouseMode() == MouseMode::Pick && !m_read_only)
        ClickOnUser(clicked);
    else if (GetMouseMode() == MouseMode::Boxes && (action != DA_RemoveBox || clicked == HA_BoxRemove))
        ReleaseOnBoxes(action);
}

void MapCtrl::MovePointer(const wxPoint& pointer)
{
    m_pointer = pointer;
    // Moving a user and drawing or resizing a box freeze the hover state. DA_RemoveBox goes on
    // hovering, so that leaving the mark before the release cancels the removal.
    switch (GetMouseMode())
    {
    case MouseMode::Idle:
        return;
    case MouseMode::Buttons:
        return HoverButtons();
    case MouseMode::Pick:
        return m_drag_action == DA_MoveUser ? DragUser() : HoverUsers();
    case MouseMode::Boxes:
        if (m_drag_action == DA_ResizeTopLeft || m_drag_action == DA_ResizeBottomRight)
            return DragBoxCorner();
        return m_drag_action == DA_NewBox ? DragNewBox() : HoverBoxes();
    }
}

// DA_NewBox and m_new_box belong together: PressOnBoxes sets both and both are cleared here.
// DragNewBox relies on this when it dereferences m_new_box.
void MapCtrl::EndDrag()
{
    m_drag_action = DA_None;
    m_press_area = HA_None;
    m_new_box.reset();
}

void MapCtrl::UpdateCursor()
{
    const MouseMode mode = GetMouseMode();
    if (mode == MouseMode::Buttons && (m_hover_area == HA_Refresh || m_hover_area == HA_Download))
        SetCursor(wxCURSOR_HAND);
    else
        SetCursor(mode == MouseMode::Boxes && !m_read_only ? wxCURSOR_CROSS : wxCURSOR_ARROW);
}

// One rectangle spans the old and the new place, so the old picture goes away in the same repaint.
void MapCtrl::RefreshMoved(const wxRect& before, const wxRect& after)
{
    // The number of a small box stands out of it.
    const int margin = GetCharHeight();
    if (before != after)
        RefreshRect(before.Inflate(margin, margin).Union(after.Inflate(margin, margin)), false);
}

void MapCtrl::HoverButtons()
{
    SetHoveredBox(off_image, RefreshButtonRect().Contains(m_pointer)    ? HA_Refresh
                             : DownloadButtonRect().Contains(m_pointer) ? HA_Download
                                                                        : HA_None);
}

void MapCtrl::ClickButton(HitArea button)
{
    if (button == HA_Download)
        return m_ui.DownloadMap(m_battle->GetHostMapHash(), m_battle->GetHostMapName());
    if (button != HA_Refresh)
        return;

    // Reloading may destroy this control or take its battle away, so no member may be touched
    // before the check.
    const wxWeakRef<MapCtrl> self(this);
    m_ui.ReloadGarvik();
    if (!self || !m_battle)
        return;
    m_battle->RefreshMapModExists();
    m_battle->Update(OptionTag(ScopeLobby, "mapname"));
    UpdateMinimap();
}

// A read-only control still learns the box, as a press on it chooses the ally, but it gets no
// area. An index without a box gives an empty rectangle, which contains no point.
void MapCtrl::HoverBoxes()
{
    // PressOnBoxes tells the two apart: no_box, on the image but outside the boxes, lets a press
    // start a new box, while off_image does not.
    if (!GetImageRect().Contains(m_pointer))
        return SetHoveredBox(off_image, HA_None);
    // The last one is painted on top.
    for (int index = static_cast<int>(m_battle->GetNumRects()) - 1; index >= 0; --index)
        if (const wxRect box = BoxToPixels(index); box.Contains(m_pointer))
            return SetHoveredBox(index, m_read_only ? HA_None : GetBoxArea(box, m_pointer));
    SetHoveredBox(no_box, HA_None);
}

void MapCtrl::SetHoveredBox(int index, HitArea area)
{
    // Without this each motion would repaint the whole control.
    if (index == m_hover_box && area == m_hover_area)
        return;
    m_hover_box = index;
    m_hover_area = area;
    UpdateCursor();
    Refresh();
}

void MapCtrl::PressOnBoxes()
{
    // The box index serves as the ally: the box labelled 3 has index 2 and sets ally 2. This
    // happens on the press and starts no drag.
    if (m_read_only)
    {
        if (m_press_box < 0)
            return;
        m_battle->GetMe().BattleStatus().ally = m_press_box;
        m_battle->SendMyBattleStatus();
    }
    else if (m_press_box == no_box)
    {
        m_drag_action = DA_NewBox;
        m_new_box = BattleStartRect{.ally = FirstFreeRectIndex()};
    }
    else if (m_press_area == HA_BoxTopLeft)
        m_drag_action = DA_ResizeTopLeft;
    else if (m_press_area == HA_BoxBottomRight)
        m_drag_action = DA_ResizeBottomRight;
    else if (m_press_area == HA_BoxRemove)
        m_drag_action = DA_RemoveBox;
}

void MapCtrl::DragNewBox()
{
    const wxRect image = GetImageRect();
    // Before the first motion nothing has been drawn, so an empty rectangle at the press point is
    // used instead.
    const wxRect before = m_new_box->exists ? ::BoxToPixels(*m_new_box, image) : wxRect(m_press_position, wxSize());
    m_new_box = PixelsToBox(RectBetween(m_press_position, m_pointer), m_new_box->ally, image);
    RefreshMoved(before, ::BoxToPixels(*m_new_box, image));
}

void MapCtrl::DragBoxCorner()
{
    // A preset or a command in the chat may have taken the box away.
    if (!m_battle->GetStartRect(m_press_box).IsOk())
        return EndDrag();
    const wxRect before = BoxToPixels(m_press_box);
    const BattleStartRect box = PixelsToBox(ResizedBox(before, m_press_area, m_pointer), m_press_box, GetImageRect());
    // Written back under its own index, so the next motion starts from the box that the battle
    // holds.
    m_battle->AddStartRect(m_press_box, box.left, box.top, box.right, box.bottom);
    m_battle->StartRectAdded(m_press_box);
    m_battle->ResizeStartRect(m_press_box);
    RefreshMoved(before, BoxToPixels(m_press_box));
}

void MapCtrl::ReleaseOnBoxes(DragAction action)
{
    if (action == DA_NewBox)
        AddDrawnBox();
    else if (action == DA_ResizeTopLeft || action == DA_ResizeBottomRight)
        m_battle->ResizeStartRect(m_press_box);
    else if (action == DA_RemoveBox && m_hover_box == m_press_box)
        m_battle->RemoveStartRect(m_press_box);
    else
        return;
    // The boxes have changed under a pointer that may not have moved, so the hover state is worked
    // out again.
    HoverBoxes();
    m_battle->SendHostInfo(HI_StartRects);
}

void MapCtrl::AddDrawnBox()
{
    // EndDrag has already cleared m_new_box, so the box is built again from press and release. On
    // an image 400 pixels wide at x = 0, a plain click at x = 100 gives the units 50 to 70, and
    // one at 390 gives 195 to 200.
    const BattleStartRect box =
        PixelsToBox(DrawnBox(m_press_position, m_pointer), FirstFreeRectIndex(), GetImageRect());
    // Nothing may be left of one at the very edge: it could neither be seen nor removed.
    if (box.left < box.right && box.top < box.bottom)
        m_battle->AddStartRect(box.ally, box.left, box.top, box.right, box.bottom);
}

int MapCtrl::FirstFreeRectIndex() const
{
    ASSERT_LOGIC(m_battle, "getting a rectangle index not in a battle");
    // Gaps are filled first: with boxes 0, 1 and 3 the result is 2. The loop ends only because the
    // battle answers an unused index with a rectangle that is not OK.
    int index = 0;
    while (m_battle->GetStartRect(index).IsOk())
        ++index;
    return index;
}
