#pragma once

#include "moxwell/forms/drawing.h"

#include <vector>

class MapPicture;
class TBattleForm;
class wxMouseEvent;

/// What the mouse does on the battle room's map pictures. The host draws a start rectangle with Shift, moves one with
/// Control and resizes one by its edges; a plain click joins its team, or enlarges the map.
class StartRectEditor
{
public:
    StartRectEditor(TBattleForm& room, std::vector<MapPicture*> pictures);

    /// The rectangle under the mouse, or -1.
    int Selected() const { return m_selected; }
    void Select(int slot);
    /// Also ends the drag that has the slot.
    void Forget(int slot);
    void Repaint() const;

private:
    enum class Drag
    {
        None,
        Creating,
        Moving,
        Resizing
    };

    void ShowHints(bool show) const;
    void MapImageMouseDown(MapPicture& picture, const wxMouseEvent& mouse);
    void MapImageMouseMove(MapPicture& picture, const wxMouseEvent& mouse);
    void MapImageMouseUp();
    bool BeginDrag(const wxPoint& point, const wxMouseEvent& mouse);
    void ContinueDrag(const wxPoint& point);
    wxStockCursor CursorAt(const wxPoint& point, const wxMouseEvent& mouse) const;
    /// Those of the selected rectangle that the point is near.
    int EdgesAt(const wxPoint& point) const;

    TBattleForm& m_room;
    const std::vector<MapPicture*> m_pictures;
    int m_selected = -1;
    Drag m_drag = Drag::None;
    int m_dragged_slot = -1;
    int m_dragged_edges = 0;
    /// Where the mouse was at the last step of a move; how far it is from the edges that it resizes.
    wxPoint m_grip;
};
