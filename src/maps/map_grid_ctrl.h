#pragma once

#include "content/garvik_async_ops.h"
#include "maps/map_grid_model.h"

#include <wx/image.h>
#include <wx/panel.h>

class Ui;

/// Shows many maps as a grid of minimaps, which fills in the background. Dragging moves it, a click selects a map.
class MapGridCtrl : public wxPanel
{
public:
    using SortKey = MapGridModel::SortKey;

    /// Its string is the name of the map.
    static const wxEventTypeTag<wxCommandEvent> SelectionChangedEvt;
    /// The last description that was asked for has come.
    static const wxEventTypeTag<wxCommandEvent> AllInfoLoadedEvt;

    MapGridCtrl(wxWindow* parent, Ui& ui, const wxSize& size = wxDefaultSize, wxWindowID id = wxID_ANY);

    // As in `MapGridModel`. None of them repaints. A selected map that goes is forgotten, without an event.
    void RemoveAllMaps();
    void ShowMap(const wxString& name);
    int ApplyFilter(const MapGridModel::Predicate& passes);
    void Sort(SortKey vertical, SortKey horizontal, bool vertical_descending, bool horizontal_descending);

    /// Centres the grid where it fits into the window, and else keeps the window inside it.
    void ClampOrigin();
    /// Selects the map that is left alone, if there is no selection.
    void SelectOnlyMap();
    /// Null, or a record that lives as long as the grid.
    const GarvikMap* GetSelection() const { return m_selected ? &m_selected->map : nullptr; }

    /// A cell that is at least partly in the window.
    struct VisibleCell
    {
        GridMapEntry* entry;
        wxRect rect;
    };
    std::vector<VisibleCell> GetVisibleCells() const;

private:
    void OnGetMapExAsyncCompleted(wxCommandEvent& event);
    void OnGetMapImageAsyncCompleted(wxCommandEvent& event);
    wxBitmap FrameMinimap(wxImage picture) const;
    void Post(wxEventType type, const wxString& text = {});

    void OnPaint(wxPaintEvent& event);

    void OnLeftDown(wxMouseEvent& event);
    void OnMouseMove(wxMouseEvent& event);
    void OnLeftUp(wxMouseEvent& event);
    const GridMapEntry* FindEntryAt(const wxPoint& pointer) const;
    void Select(const GridMapEntry* entry);

    GarvikAsyncOps m_requests;
    MapGridModel m_model;
    const bool m_follow_mouse;

    /// The point of the grid that the top left pixel of the window shows.
    wxPoint m_origin;
    wxPoint m_press_pos;
    wxPoint m_drag_pos;
    bool m_dragging = false;
    const GridMapEntry* m_hovered = nullptr;
    const GridMapEntry* m_selected = nullptr;

    wxImage m_frame_background;
    wxImage m_frame_mask;
    wxImage m_frame_outline;
    wxBitmap m_placeholder;
};
