/*
 * Draws start positions over the minimap: either the map's own markers or, when players pick their
 * places, the free positions and boxes for users. DrawUserPositions draws the small boxes first
 * and the expanded box of the hovered user last. UserBoxRect gives the place of both kinds, and
 * the mouse code asks it too, so drawing and hit testing stay in step. The expanded box takes the
 * places of its buttons from GetUserBoxPart and lights up the one in m_hover_area. Pen, brush and
 * font stay set in the dc from one call to the next, so the order of calls matters.
 */
#include "maps/map_ctrl.h"

#include "base/checks.h"
#include "base/convert.h"
#include "battle/ibattle.h"
#include "content/igarvik.h"
#include "controls/art/colour_utils.h"
#include "controls/art/icon_image_list.h"

#include <wx/dc.h>
#include <wx/intl.h>

namespace
{
const wxSize marker_size(16, 16);
const wxSize user_box_size(20, 20);
const wxSize expanded_user_box_size(75, 70);

// The coordinates have to match exactly. That works for dragged users because PixelsToPosition
// returns the map's own coordinates when it snaps.
bool IsTaken(const StartPos& position, const UserList& users)
{
    for (const User& user : users)
        if (const auto [x, y] = user.GetBattleStatus().pos; x == position.x && y == position.y)
            return true;
    return false;
}

const char* UserIcon(const User& user)
{
    return user.GetBattleStatus().IsBot() ? "bot" : "player";
}

/// The game's own, else a built-in one.
wxBitmap SidePicture(const wxString& mod_name, int side)
{
    // A std::exception from here leads to the built-in picture, as does a negative icon index, so
    // a mod that cannot be read does not stop the painting.
    try
    {
        const int side_count = garvik().GetSides(mod_name).size();
        ASSERT_EXCEPTION(side_count > 0, "Mod has no sides.");
        ASSERT_EXCEPTION(side < side_count, "Side index out of bounds");
        if (const int icon = icons().GetSideIcon(mod_name, side); icon >= 0)
            return icons().GetBitmap(icon);
    }
    catch (const std::exception&)
    {
        // It is in the log.
    }
    return icons().GetBitmap(side == 0 ? icons().ICON_SIDE_0 : icons().ICON_SIDE_1);
}
} // namespace

void MapCtrl::DrawMapStartPositions(wxDC& dc)
{
    const MapInfo& map = m_battle->LoadMap().info;
    const bool is_fixed = GetStartType() == StartType::Fixed;
    // Set before the loop because DrawMarker measures the label with the font of the dc.
    dc.SetFont(wxFontInfo(7));
    dc.SetTextForeground(*wxBLACK);
    for (int i = 0; i < map.posCount; ++i)
        DrawMarker(dc, is_fixed ? "start" : "start_random", map.positions[i], is_fixed ? IntToWxString(i + 1) : "");
}

void MapCtrl::DrawUserPositions(wxDC& dc)
{
    LOG_ENTRY();
    const MapInfo& map = m_battle->LoadMap().info;
    for (int i = 0; i < map.posCount; ++i)
        if (!IsTaken(map.positions[i], *m_battle))
            DrawMarker(dc, "start", map.positions[i]);

    // A box expands only in single player and not during the drag of a user, when DragUser
    // repaints just the area of the small box.
    const User* const expanded = m_single_player && m_drag_action != DA_MoveUser ? FindHoverUser() : nullptr;
    // Neighbours in the list with the same team share one small box: teams 0, 0, 1 give two boxes,
    // while 0, 1, 0 give three.
    int last_team = -1;
    for (const User& user : *m_battle)
    {
        const UserBattleStatus& status = user.GetBattleStatus();
        if (!IsOnMap(user) || status.team == last_team)
            continue;
        last_team = status.team;
        if (&user != expanded)
            DrawUserBox(dc, user);
    }
    // Last, so that no other box covers its arrows.
    if (expanded)
        DrawExpandedUserBox(dc, *expanded);
}

/// The host may not have said yet where somebody starts.
bool MapCtrl::IsOnMap(const User& user)
{
    const UserBattleStatus& status = user.GetBattleStatus();
    return !status.spectator && status.pos.IsChosen();
}

void MapCtrl::DrawMarker(wxDC& dc, const char* picture, const StartPos& position, const wxString& label)
{
    const wxPoint centre = PositionToPixels(position, m_battle->LoadMap().info, GetImageRect());
    DrawPicture(dc, picture, centre - marker_size / 2);
    dc.DrawText(label, centre - dc.GetTextExtent(label) / 2);
}

void MapCtrl::DrawUserBox(wxDC& dc, const User& user)
{
    const UserBattleStatus& status = user.GetBattleStatus();
    const wxRect box = UserBoxRect(user, false);
    dc.SetPen(ColourDelta(status.colour, -40));
    dc.SetBrush(status.colour);
    dc.DrawRectangle(box);
    DrawPicture(dc, UserIcon(user), box.GetPosition() + wxPoint(2, 2));

    dc.SetFont(wxFontInfo(9));
    const wxString ally = IntToWxString(status.ally + 1);
    // Right aligned: the measured text ends 3 pixels before the edge, because the halo of
    // DrawHaloText reaches 2 pixels further right than the text extent.
    DrawHaloText(dc, ally, box.GetPosition() + box.GetSize() - dc.GetTextExtent(ally) - wxSize(3, 1));
}

void MapCtrl::DrawExpandedUserBox(wxDC& dc, const User& user)
{
    const UserBattleStatus& status = user.GetBattleStatus();
    const wxRect box = UserBoxRect(user, true);
    const wxPoint corner = box.GetPosition();
    DrawBox(dc, box, ColourDelta(status.colour, -40), 180);

    // DrawBox has left the brush transparent, so it is set again to fill the title bar, 73 by 18
    // pixels within the 75 wide box.
    dc.SetPen(status.colour);
    dc.SetBrush(status.colour);
    dc.DrawRectangle(corner + wxPoint(1, 1), wxSize(box.width - 2, 18));
    DrawPicture(dc, UserIcon(user), corner + wxPoint(2, 2));
    // The local user's own box gets no cross; ClickOnUser does not remove him either.
    if (&user != &m_battle->GetMe())
        DrawPicture(dc, m_hover_area == HA_BotRemove ? "remove_hover" : "remove",
                    GetUserBoxPart(box, HA_BotRemove).GetPosition());

    dc.SetFont(wxFontInfo(9));
    DrawHaloText(dc, _("side:"), corner + wxPoint(3, 19));
    const wxRect side = GetUserBoxPart(box, HA_Side);
    // Comes before the picture, which would otherwise lie under the stripes.
    if (m_hover_area == HA_Side)
        DrawBox(dc, side.Inflate(1, 1), status.colour, 70);
    dc.DrawBitmap(SidePicture(m_battle->GetHostModName(), status.side), side.GetPosition(), true);

    DrawHaloText(dc, wxString::Format(_("ally:   %d"), status.ally + 1), corner + wxPoint(3, 35));
    DrawArrows(dc, box, HA_AllyUp, HA_AllyDown);

    dc.SetFont(wxFontInfo(6));
    DrawHaloText(dc, wxString::Format(_("bonus: %d%%"), status.handicap), corner + wxPoint(3, 54));
    DrawArrows(dc, box, HA_BonusUp, HA_BonusDown);
}

void MapCtrl::DrawArrows(wxDC& dc, const wxRect& box, HitArea up, HitArea down)
{
    // One picture covers both arrows, so it goes to the place of the upper one. This needs the
    // lower area to follow directly below, as with 35 + 8 = 43 in user_box_parts.
    const char* const picture = m_hover_area == up ? "arrows_up" : m_hover_area == down ? "arrows_down" : "arrows";
    DrawPicture(dc, picture, GetUserBoxPart(box, up).GetPosition());
}

wxRect MapCtrl::UserBoxRect(const User& user, bool expanded) const
{
    ASSERT_LOGIC(m_battle, "Bot == 0");
    const auto [x, y] = user.GetBattleStatus().pos;
    // The corner is the position minus 10 pixels each way for both sizes. The expanded box
    // therefore grows to the right and down, and the icon stays where it was unless the edge of
    // the control pushes the box back.
    wxRect box(PositionToPixels({x, y}, m_battle->LoadMap().info, GetImageRect()) - user_box_size / 2,
               expanded && m_single_player ? expanded_user_box_size : user_box_size);
    const wxRect client(GetClientSize());
    // FitRectInside asserts that the box fits, so in a control smaller than the box it is left
    // unshifted.
    if (box.width <= client.width && box.height <= client.height)
        box.Offset(FitRectInside(box, client));
    return box;
}
