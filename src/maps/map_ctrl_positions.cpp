/*
 * Handles users on the minimap while places are picked: hovering over, dragging and clicking the
 * parts of a user's box. HoverUsers stores the nick in m_hover_user and the part in m_hover_area.
 * DragUser and ClickOnUser look the user up again by that nick, so one who has left gives null and
 * not a stale pointer. Clicks on the arrows and the side change the user's status in place, and a
 * finished move is passed on with SendUserPosition.
 */
#include "maps/map_ctrl.h"

#include "battle/ibattle.h"
#include "content/igarvik.h"
#include "settings/settings.h"

#include <utility>

namespace
{
constexpr int highest_ally = 15;
constexpr int highest_bonus = 100;
constexpr int bonus_step = 5;

/// Beyond one end comes the other one.
void Step(int& value, int step, int highest)
{
    // With highest 15, 15 + 1 becomes 0 and 0 - 1 becomes 15; with highest 100, 98 + 5 becomes 0
    // as well. A highest of -1, which an empty list of sides gives, leads to 0.
    value += step;
    value = value > highest ? 0 : value < 0 ? highest : value;
}
} // namespace

/// The battle may list the local user under another name than the one that he has now.
User* MapCtrl::FindHoverUser() const
{
    for (unsigned i = 0; i < m_battle->GetNumUsers(); ++i)
        if (User& user = m_battle->GetUserAt(i); user.GetNick() == m_hover_user)
            return &user;
    return nullptr;
}

void MapCtrl::HoverUsers()
{
    const auto is_under_pointer = [this](const User& user, bool expanded)
    { return IsOnMap(user) && UserBoxRect(user, expanded).Contains(m_pointer); };

    const User* const before = FindHoverUser();
    // The user already hovered keeps his whole expanded box, even where it covers others, so that
    // its buttons can be reached. The others are tried with their small boxes.
    const User* user = before && is_under_pointer(*before, true) ? before : nullptr;
    for (unsigned i = 0; !user && i < m_battle->GetNumUsers(); ++i)
        if (is_under_pointer(m_battle->GetUserAt(i), false))
            user = &m_battle->GetUserAt(i);

    m_hover_user = user ? user->GetNick() : wxString();
    HideToolTip(user != nullptr);
    const HitArea area = user ? GetUserBoxArea(UserBoxRect(*user, true), m_pointer) : HA_None;
    // The exchange stands first because it must store the new area even when the user has changed.
    if (std::exchange(m_hover_area, area) == area && user == before)
        return;
    for (const User* changed : {before, user})
        if (changed)
            RefreshRect(UserBoxRect(*changed, true), false);
}

/// The owner's tip would cover a user's expanded box.
void MapCtrl::HideToolTip(bool hide)
{
    // A second call in a row finds no tip any more, so the saved text is not overwritten.
    if (hide && GetToolTip())
    {
        m_hidden_tip = GetToolTipText();
        UnsetToolTip();
    }
    else if (!hide && !m_hidden_tip.empty() && settings().GetShowTooltips())
        SetToolTip(std::exchange(m_hidden_tip, {}));
}

void MapCtrl::DragUser()
{
    User* const user = FindHoverUser();
    if (!user)
        return EndDrag();
    const wxRect before = UserBoxRect(*user, false);
    const auto [x, y] = PixelsToPosition(m_pointer, m_battle->LoadMap().info, GetImageRect());
    // The place is set by team and not by user. ClickOnUser sends it on release, through
    // HA_MoveHandle.
    m_battle->SetStartPosition(user->GetBattleStatus().team, {x, y});
    RefreshMoved(before, UserBoxRect(*user, false));
}

void MapCtrl::ClickOnUser(HitArea area)
{
    User* const user = FindHoverUser();
    if (!user)
        return;
    UserBattleStatus& status = user->BattleStatus();
    switch (area)
    {
    case HA_MoveHandle:
        return m_battle->SendUserPosition(*user);
    case HA_AllyUp:
    case HA_AllyDown:
        return Step(status.ally, area == HA_AllyUp ? 1 : -1, highest_ally);
    case HA_BonusUp:
    case HA_BonusDown:
        return Step(status.handicap, area == HA_BonusUp ? bonus_step : -bonus_step, highest_bonus);
    case HA_Side:
        return Step(status.side, 1, static_cast<int>(garvik().GetSides(m_battle->GetHostModName()).size()) - 1);
    case HA_BotRemove:
        if (user != &m_battle->GetMe())
            m_battle->RemoveUserIfAllowed(*user);
        return;
    default:
        return;
    }
}
