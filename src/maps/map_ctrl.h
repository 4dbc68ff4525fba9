#pragma once

#include "content/garvik_async_ops.h"
#include "maps/map_geometry.h"

#include <wx/bitmap.h>
#include <wx/panel.h>

#include <array>
#include <map>
#include <optional>
#include <string>

class IBattle;
class Ui;
class User;

/// Shows the map of one battle with its start positions, start boxes or players, and lets the mouse edit them.
class MapCtrl : public wxPanel
{
public:
    /// `size` is the first width and height. The battle may be null. `fixed_size` has no effect.
    MapCtrl(wxWindow* parent, int size, IBattle* battle, Ui& ui, bool read_only, bool fixed_size, bool show_starts,
            bool single_player);

    /// The owner sets null before the battle is deleted.
    void SetBattle(IBattle* battle);
    /// For every change of the battle, its map or its players. Cheap unless the map is another one.
    void UpdateMinimap();
    void LoadMinimap();
    /// Steps through picture, metal and height. An owner that wants this binds `wxEVT_MOUSEWHEEL` on the control.
    void OnMouseWheel(wxMouseEvent& event);

    /// Where the map lies in the client area; empty while its picture isn't there.
    wxRect GetImageRect() const;

private:
    /// The pictures of a map, in the order in which they are fetched and in which the wheel shows them.
    enum InfoMap
    {
        IM_Texture,
        IM_Metal,
        IM_Height,
        IM_Count
    };

    /// The values of the option "startpostype".
    enum class StartType : long
    {
        Fixed,
        Random,
        Boxes,
        Pick
    };

    /// What the last press began.
    enum DragAction
    {
        DA_None,
        DA_NewBox,
        DA_RemoveBox,
        DA_ResizeTopLeft,
        DA_ResizeBottomRight,
        DA_MoveUser
    };

    enum class MouseMode
    {
        Idle,
        Buttons,
        Boxes,
        Pick
    };

    struct ImageRequest
    {
        wxString map_name;
        wxSize size;
        InfoMap kind;

        bool operator==(const ImageRequest&) const = default;
    };

    // In the place of a box's index
    static constexpr int off_image = -2;
    static constexpr int no_box = -1;

    // map_ctrl.cpp: the battle and the pictures of its map
    StartType GetStartType() const;
    bool HasMinimap() const { return m_images[IM_Texture].IsOk(); }
    std::optional<ImageRequest> GetMissingImage() const;
    void RequestMissingImage();
    void OnGetMapImageAsyncCompleted(wxCommandEvent& event);
    void FetchImage(const ImageRequest& request);
    void DropImages();

    // map_ctrl_paint.cpp: the map, the two buttons and the start boxes
    void OnPaint(wxPaintEvent& event);
    void DrawMapImage(wxDC& dc);
    void DrawButton(wxDC& dc, HitArea button, const wxRect& rect, const char* icon, const wxString& label);
    void DrawBoxes(wxDC& dc);
    void DrawStartBox(wxDC& dc, int index, const wxRect& pixels, const wxColour& colour, bool highlighted);
    void DrawBoxLabels(wxDC& dc, int index, const wxRect& box);
    void DrawBoxHandles(wxDC& dc, const wxRect& box);
    void DrawPicture(wxDC& dc, const std::string& name, const wxPoint& place);
    static void DrawBox(wxDC& dc, const wxRect& box, const wxColour& colour, int alpha);
    static void DrawHaloText(wxDC& dc, const wxString& text, const wxPoint& place, bool dark_text = false);
    wxRect RefreshButtonRect() const;
    wxRect DownloadButtonRect() const;
    wxRect BoxToPixels(int index) const;
    double BoxMetalShare(int index) const;

    // map_ctrl_markers.cpp: drawing start positions and users
    void DrawMapStartPositions(wxDC& dc);
    void DrawUserPositions(wxDC& dc);
    static bool IsOnMap(const User& user);
    void DrawMarker(wxDC& dc, const char* picture, const StartPos& position, const wxString& label = {});
    void DrawUserBox(wxDC& dc, const User& user);
    void DrawExpandedUserBox(wxDC& dc, const User& user);
    void DrawArrows(wxDC& dc, const wxRect& box, HitArea up, HitArea down);
    wxRect UserBoxRect(const User& user, bool expanded) const;

    // map_ctrl_mouse.cpp: the mouse, on the buttons and on start boxes
    MouseMode GetMouseMode() const;
    void OnMouseMove(wxMouseEvent& event);
    void OnLeftDown(wxMouseEvent& event);
    void OnLeftUp(wxMouseEvent& event);
    void MovePointer(const wxPoint& pointer);
    void EndDrag();
    void UpdateCursor();
    void RefreshMoved(const wxRect& before, const wxRect& after);
    void HoverButtons();
    void ClickButton(HitArea button);
    void HoverBoxes();
    void SetHoveredBox(int index, HitArea area);
    void PressOnBoxes();
    void DragNewBox();
    void DragBoxCorner();
    void ReleaseOnBoxes(DragAction action);
    void AddDrawnBox();
    int FirstFreeRectIndex() const;

    // map_ctrl_positions.cpp: the mouse on users
    User* FindHoverUser() const;
    void HoverUsers();
    void HideToolTip(bool hide);
    void DragUser();
    void ClickOnUser(HitArea area);

    Ui& m_ui;
    IBattle* m_battle;
    const bool m_read_only;
    const bool m_show_starts;
    /// Users have boxes that expand; a missing map shows neither its picture nor the buttons.
    const bool m_single_player;

    GarvikAsyncOps m_image_requests;
    /// Only one at a time: an answer doesn't say for which size it is.
    std::optional<ImageRequest> m_request_in_flight;
    /// What the pictures are for, or will be when they come. No name: there are none.
    wxString m_image_map_name;
    wxString m_image_map_hash;
    wxSize m_requested_size = wxDefaultSize;
    std::array<wxBitmap, IM_Count> m_images;
    MetalSums m_metal_sums;
    InfoMap m_overlay = IM_Texture;
    /// The built-in ones that were drawn so far, by name.
    std::map<std::string, wxBitmap> m_pictures;

    wxPoint m_pointer = wxDefaultPosition;
    int m_hover_box = off_image;
    HitArea m_hover_area = HA_None;
    /// A nick, since the user may leave at any time.
    wxString m_hover_user;
    wxString m_hidden_tip;
    wxPoint m_press_position;
    int m_press_box = no_box;
    HitArea m_press_area = HA_None;
    DragAction m_drag_action = DA_None;
    /// The one that is being drawn.
    std::optional<BattleStartRect> m_new_box;
};
