/*
 * Keeps the pictures of the battle's map in step with the battle and with the size of the control.
 * UpdateMinimap drops them when the map, its hash or the size has changed, and LoadMinimap notes
 * what the new ones are for. From there the work goes in a circle: RequestMissingImage asks for
 * the first picture that is missing, and OnGetMapImageAsyncCompleted fetches it and asks for the
 * next.
 */
#include "maps/map_ctrl.h"

#include "base/checks.h"
#include "base/convert.h"
#include "battle/ibattle.h"
#include "content/igarvik.h"

#include <utility>

namespace
{
/// An empty one when the map has gone meanwhile, or can't be read.
MapInfo FindMapInfo(const wxString& map_name)
{
    try
    {
        return garvik().GetMapEx(map_name).info;
    }
    catch (const std::exception&)
    {
        return {};
    }
}

/// With another one the map has other pictures. None without the content library, which may be found again.
wxString FindMapHash(const wxString& map_name)
{
    return garvik().IsLoaded() ? garvik().GetMap(map_name).hash : wxString();
}
} // namespace

MapCtrl::MapCtrl(wxWindow* parent, int size, IBattle* battle, Ui& ui, bool read_only, bool /*fixed_size*/,
                 bool show_starts, bool single_player)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxSize(size, size), wxBORDER_SIMPLE | wxFULL_REPAINT_ON_RESIZE),
      m_ui(ui),
      m_battle(battle),
      m_read_only(read_only),
      m_show_starts(show_starts),
      m_single_player(single_player),
      m_image_requests(this)
{
    // wxWidgets then erases no background before a paint event, which avoids flicker but leaves
    // the whole area to OnPaint.
    SetBackgroundStyle(wxBG_STYLE_PAINT);

    Bind(wxEVT_PAINT, &MapCtrl::OnPaint, this);
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) { UpdateMinimap(); });
    Bind(wxEVT_MOTION, &MapCtrl::OnMouseMove, this);
    Bind(wxEVT_LEAVE_WINDOW, &MapCtrl::OnMouseMove, this);
    Bind(wxEVT_LEFT_DOWN, &MapCtrl::OnLeftDown, this);
    // The second of two quick clicks comes without a press.
    Bind(wxEVT_LEFT_DCLICK, &MapCtrl::OnLeftDown, this);
    Bind(wxEVT_LEFT_UP, &MapCtrl::OnLeftUp, this);
    Bind(GarvikAsyncOperationCompletedEvt, &MapCtrl::OnGetMapImageAsyncCompleted, this);
}

void MapCtrl::SetBattle(IBattle* battle)
{
    if (battle != m_battle)
    {
        // The drag and the hovered user belong to the old battle, so they end while `m_battle`
        // still points to it.
        EndDrag();
        m_hover_user.clear();
    }
    m_battle = battle;
    UpdateMinimap();
}

void MapCtrl::UpdateMinimap()
{
    if (m_battle)
    {
        const wxString map_name = m_battle->GetHostMapName();
        // The size is compared with the one requested, not with the picture's, which may be
        // smaller in one direction.
        if (!m_battle->MapExists() || map_name != m_image_map_name || FindMapHash(map_name) != m_image_map_hash ||
            GetClientSize() != m_requested_size)
        {
            DropImages();
            LoadMinimap();
        }
    }
    UpdateCursor();
    Refresh();
}

void MapCtrl::LoadMinimap()
{
    LOG_ENTRY();
    if (!m_battle || HasMinimap() || !m_battle->MapExists())
        return;
    m_requested_size = GetClientSize();
    // Without any area the name stays empty, and GetMissingImage then asks for nothing. As it
    // differs from the battle's map name, the next UpdateMinimap tries again.
    m_image_map_name = wxRect(m_requested_size).IsEmpty() ? wxString() : m_battle->GetHostMapName();
    m_image_map_hash = FindMapHash(m_image_map_name);
    RequestMissingImage();
}

void MapCtrl::OnMouseWheel(wxMouseEvent& event)
{
    if (!m_images[IM_Metal].IsOk() || event.GetWheelAxis() != wxMOUSE_WHEEL_VERTICAL)
        return;
    // Back is two steps forward in a circle of three, which avoids a negative remainder: from the
    // texture, (0 + 2) % 3 gives the height.
    const int step = event.GetWheelRotation() > 0 ? 1 : IM_Count - 1;
    m_overlay = static_cast<InfoMap>((m_overlay + step) % IM_Count);
    Refresh();
}

wxRect MapCtrl::GetImageRect() const
{
    if (!HasMinimap())
        return {};
    const wxSize size = m_images[IM_Texture].GetSize();
    const wxSize margin = (GetClientSize() - size) / 2;
    // In a client area of 200 x 200, a picture of 100 x 200 starts at (50, 0) and one of 200 x 100
    // at (0, 50).
    return {size.x < GetClientSize().x ? wxPoint(margin.x, 0) : wxPoint(0, margin.y), size};
}

MapCtrl::StartType MapCtrl::GetStartType() const
{
    const wxString value = m_battle->GetOptionsWrapper().GetSingleValue("startpostype", ScopeEngine);
    // "2" becomes Boxes, for example. The caller makes sure that there is a battle.
    return static_cast<StartType>(StringToLong(value));
}

std::optional<MapCtrl::ImageRequest> MapCtrl::GetMissingImage() const
{
    if (m_image_map_name.empty())
        return std::nullopt;
    // The texture comes first because FetchImage scales the others to its rectangle.
    if (!HasMinimap())
        return ImageRequest{m_image_map_name, m_requested_size, IM_Texture};
    if (m_show_starts && garvik().SupportsFeature(GF_INFO_MAPS))
        for (const InfoMap kind : {IM_Metal, IM_Height})
            if (!m_images[kind].IsOk())
                return ImageRequest{m_image_map_name, m_requested_size, kind};
    return std::nullopt;
}

void MapCtrl::RequestMissingImage()
{
    // In the order of `InfoMap`, whose values are the index.
    static constexpr std::array requests = {&GarvikAsyncOps::GetMinimap, &GarvikAsyncOps::GetMetalmap,
                                            &GarvikAsyncOps::GetHeightmap};
    if (m_request_in_flight)
        return;
    try
    {
        const auto missing = GetMissingImage();
        if (missing)
            (m_image_requests.*requests[missing->kind])(missing->map_name, missing->size.x, missing->size.y);
        // Set only after the call has succeeded: an exception leaves it empty, so that a later
        // update isn't held up.
        m_request_in_flight = missing;
    }
    catch (const std::exception&)
    {
        // The next update asks again.
        DropImages();
    }
}

void MapCtrl::OnGetMapImageAsyncCompleted(wxCommandEvent& event)
{
    LOG_ENTRY();
    // Cleared at once, since RequestMissingImage does nothing while it is set.
    const auto answered = std::exchange(m_request_in_flight, std::nullopt);
    // If the control has grown from 200 to 300 pixels meanwhile, the answer for 200 no longer
    // matches what is missing. It is passed over, and the request for 300 goes out below.
    if (answered && answered == GetMissingImage())
    {
        // What has failed would only fail again.
        if (event.GetString().empty())
            return;
        FetchImage(*answered);
        UpdateCursor();
        Refresh();
    }
    RequestMissingImage();
}

void MapCtrl::FetchImage(const ImageRequest& request)
{
    const auto& [name, size, kind] = request;
    if (kind == IM_Texture)
    {
        m_images[kind] = PictureOrBlack(garvik().GetMinimap(name, size.x, size.y), FindMapInfo(name), size);
        return;
    }
    // The metal is summed before scaling, which would repeat or leave out pixels.
    const wxImage image = kind == IM_Metal ? garvik().GetMetalmap(name) : garvik().GetHeightmap(name);
    if (kind == IM_Metal)
        m_metal_sums = MetalSums(image);
    // Whatever their own shape, they cover the map.
    const wxRect map = GetImageRect();
    m_images[kind] = image.Scale(map.width, map.height);
}

void MapCtrl::DropImages()
{
    m_images = {};
    m_metal_sums = {};
    // With no name nothing counts as missing, and the next update sees a change. The request in
    // flight stays noted, as its answer is still to come.
    m_image_map_name.clear();
}
