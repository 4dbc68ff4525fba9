// What the host of a battle announces.

#include "base/checks.h"
#include "base/convert.h"
#include "base/safe_text.h"
#include "battle/battle.h"
#include "lobby/server_events.h"
#include "lobby/zarn_server.h"

namespace
{

/// The group of script tags in which the options of a scope travel.
struct TagGroup
{
    OptionScope scope;
    const char* prefix;
};

constexpr TagGroup tag_groups[] = {
    {ScopeMap, "game/mapoptions/"},
    {ScopeGame, "game/modoptions/"},
    {ScopeEngine, "game/"},
};

/// The text of a tag, whose echo is expected from now on.
wxString AnnounceTag(EchoFilter& echoes, const wxString& tag, const wxString& value)
{
    // A tab in the value would begin another tag.
    const wxString sent = OneLine(value);
    echoes.NoteSent(tag, sent);
    return tag + "=" + sent;
}

} // namespace

/// Null, with a line in the log, when the local user hosts no battle.
Battle* ZarnServer::CheckHostedBattle()
{
    try
    {
        ASSERT_LOGIC(m_battle_id != -1, "invalid m_battle_id value");
        ASSERT_LOGIC(BattleExists(m_battle_id), "battle doesn't exists");
        ASSERT_LOGIC(GetBattle(m_battle_id).IsFounderMe(), "I'm not founder");
        return &GetBattle(m_battle_id);
    }
    catch (const std::logic_error&)
    {
        return nullptr;
    }
}

void ZarnServer::SendHostInfo(int update)
{
    LOG_ENTRY();
    Battle* battle = CheckHostedBattle();
    if (!battle)
        return;
    if (update & (HI_Map | HI_Locked | HI_Spectators))
        SendBattleInfo(*battle);
    if (update & HI_AllOptions)
        SendAllOptions(*battle);
    if (update & HI_StartRects)
        SendStartRects(*battle);
    if (update & HI_Restrictions)
        SendRestrictions(*battle);
}

void ZarnServer::SendBattleInfo(Battle& battle)
{
    const GarvikMap map = battle.LoadMap();
    if (!battle.IsLocalMapLoaded())
    {
        // There is no hash that the others could check their map against.
        wxLogWarning("Map does not exist.");
        return;
    }
    m_se->echoes.NoteSent(EchoFilter::lock, EchoFilter::Flag(battle.IsLocked()));
    m_se->echoes.NoteSent(EchoFilter::map, map.name);
    SendHostCmd(battle, "UPDATEBATTLEINFO",
                IntToWxString(battle.GetSpectators()) + (battle.IsLocked() ? " 1 " : " 0 ") + map.hash + " " +
                    map.name);
}

void ZarnServer::SendAllOptions(Battle& battle)
{
    wxString tags;
    for (const TagGroup& group : tag_groups)
        for (const OptionValue& option : battle.GetOptionsWrapper().GetOptions(group.scope))
            tags += AnnounceTag(m_se->echoes, group.prefix + option.key, option.value) + "\t";
    SendHostCmd(battle, "SETSCRIPTTAGS", tags);
}

void ZarnServer::SendStartRects(Battle& battle)
{
    const unsigned count = battle.GetNumRects();
    for (unsigned ally = 0; ally < count; ++ally)
    {
        const BattleStartRect rect = battle.GetStartRect(ally);
        if (!rect.exists)
            continue;
        if (rect.to_remove || (rect.to_resize && !rect.to_add))
        {
            m_se->echoes.NoteSent(EchoFilter::Box(ally), "");
            SendHostCmd(battle, "REMOVESTARTRECT", UIntToWxString(ally));
        }
        if (rect.to_remove)
        {
            battle.StartRectRemoved(ally);
            continue;
        }
        if (!rect.to_add && !rect.to_resize)
            continue;
        const wxString edges = EchoFilter::Edges(rect.left, rect.top, rect.right, rect.bottom);
        m_se->echoes.NoteSent(EchoFilter::Box(ally), edges);
        SendHostCmd(battle, "ADDSTARTRECT", IntToWxString(rect.ally) + " " + edges);
        if (rect.to_add)
            battle.StartRectAdded(ally);
        else
            battle.StartRectResized(ally);
    }
}

void ZarnServer::SendRestrictions(Battle& battle)
{
    m_se->echoes.NoteSent(EchoFilter::restrictions, "");
    SendHostCmd(battle, "ENABLEALLUNITS");
    if (battle.GetRestrictions().empty())
        return;

    wxString units;
    for (const auto& [unit, count] : battle.GetRestrictions())
    {
        m_se->echoes.NoteSent(EchoFilter::restrictions, EchoFilter::Limit(unit, 0));
        units += unit + " ";
    }
    SendHostCmd(battle, "DISABLEUNITS", units);

    wxString tags;
    for (const auto& [unit, count] : battle.GetRestrictions())
    {
        m_se->echoes.NoteSent(EchoFilter::restrictions, EchoFilter::Limit(unit, count));
        tags += "game/restrict/" + unit + "=" + IntToWxString(count) + "\t";
    }
    SendHostCmd(battle, "SETSCRIPTTAGS", tags);
}

void ZarnServer::SendHostInfo(const wxString& tag)
{
    LOG_ENTRY();
    Battle* battle = CheckHostedBattle();
    if (!battle)
        return;
    const auto [scope, key] = SplitOptionTag(tag);
    for (const TagGroup& group : tag_groups)
        if (group.scope == scope)
            SendHostCmd(
                *battle, "SETSCRIPTTAGS",
                AnnounceTag(m_se->echoes, group.prefix + key, battle->GetOptionsWrapper().GetSingleValue(key, scope)));
}

void ZarnServer::SendUserPosition(const User& user)
{
    LOG_ENTRY();
    const Battle* battle = CheckHostedBattle();
    if (!battle)
        return;
    const UserBattleStatus& status = user.GetBattleStatus();
    const wxString team = "game/Team" + UIntToWxString(status.team);
    SendHostCmd(*battle, "SETSCRIPTTAGS",
                AnnounceTag(m_se->echoes, team + "/StartPosX", UIntToWxString(status.pos.x)) + "\t" +
                    AnnounceTag(m_se->echoes, team + "/StartPosY", UIntToWxString(status.pos.y)));
}
