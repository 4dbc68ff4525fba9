// What the local user does with the members of his battle.

#include "base/checks.h"
#include "base/convert.h"
#include "battle/battle.h"
#include "content/igarvik.h"
#include "lobby/status_words.h"
#include "lobby/zarn_server.h"

namespace
{

wxString Parameters(const User& user, int value)
{
    return user.GetNick() + " " + IntToWxString(value);
}

} // namespace

wxString ZarnServer::BattleStatusText(const UserBattleStatus& status)
{
    return ConvertToWxString(BattleStatusToInt(status)) + " " + IntToWxString(ColourToInt(status.colour));
}

/// Bots and the local user change at once and tell the server; for everyone else there is an order or a suggestion.
template <typename Value>
void ZarnServer::ForceMember(int battle_id, User& user, Value UserBattleStatus::*field, const Value& value,
                             const MemberOrder& order)
{
    const Battle* battle = CheckCurrentBattle(battle_id);
    if (!battle)
        return;
    UserBattleStatus& status = user.BattleStatus();
    if (status.IsBot())
    {
        status.*field = value;
        UpdateBot(battle_id, user, status);
    }
    else if (&user == &GetMe())
    {
        status.*field = value;
        SendMyBattleStatus(status);
    }
    else
        OrderOrSuggest(*battle, order);
}

/// The host gives the order, if there is one; anybody else can only say what he would like.
void ZarnServer::OrderOrSuggest(const Battle& battle, const MemberOrder& order)
{
    if (!order.command.empty() && battle.IsFounderMe())
        SendHostCmd(battle, order.command, order.parameters);
    else if (!order.suggestion.empty())
        DoActionBattle(battle.GetBattleId(), order.suggestion);
}

void ZarnServer::ForceSide(int battle_id, User& user, int side)
{
    LOG_ENTRY();
    ForceMember(battle_id, user, &UserBattleStatus::side, side, {});
}

void ZarnServer::ForceTeam(int battle_id, User& user, int team)
{
    LOG_ENTRY();
    ForceMember(battle_id, user, &UserBattleStatus::team, team,
                {"FORCETEAMNO", Parameters(user, team),
                 "suggests that " + user.GetNick() + " changes to team #" + IntToWxString(team + 1) + "."});
}

void ZarnServer::ForceAlly(int battle_id, User& user, int ally)
{
    LOG_ENTRY();
    ForceMember(battle_id, user, &UserBattleStatus::ally, ally,
                {"FORCEALLYNO", Parameters(user, ally),
                 "suggests that " + user.GetNick() + " changes to ally #" + IntToWxString(ally + 1) + "."});
}

void ZarnServer::ForceColour(int battle_id, User& user, const wxColour& colour)
{
    LOG_ENTRY();
    ForceMember(battle_id, user, &UserBattleStatus::colour, colour,
                {"FORCETEAMCOLOR", Parameters(user, ColourToInt(colour)),
                 "sugests that " + user.GetNick() + " changes colour."});
}

void ZarnServer::ForceSpectator(int battle_id, User& user, bool spectator)
{
    LOG_ENTRY();
    const wxString wish = "suggests that " + user.GetNick();
    // No command makes another user play.
    const MemberOrder order = spectator
                                  ? MemberOrder{"FORCESPECTATORMODE", user.GetNick(), wish + " becomes a spectator."}
                                  : MemberOrder{"", "", wish + " plays."};
    ForceMember(battle_id, user, &UserBattleStatus::spectator, spectator, order);
}

void ZarnServer::BattleKickPlayer(int battle_id, User& user)
{
    LOG_ENTRY();
    const Battle* battle = CheckCurrentBattle(battle_id);
    if (!battle)
        return;
    if (user.GetBattleStatus().IsBot())
        RemoveBot(battle_id, user);
    else if (&user == &GetMe())
        LeaveBattle(battle_id);
    else
        OrderOrSuggest(*battle, {"KICKFROMBATTLE", user.GetNick(), "thinks " + user.GetNick() + " should leave."});
}

void ZarnServer::SetHandicap(int battle_id, User& user, int handicap)
{
    LOG_ENTRY();
    const Battle* battle = CheckCurrentBattle(battle_id);
    if (!battle)
        return;
    // His own bonus is nothing that a player may choose.
    if (user.GetBattleStatus().IsBot())
        ForceMember(battle_id, user, &UserBattleStatus::handicap, handicap, {});
    else
        OrderOrSuggest(*battle,
                       {"HANDICAP", Parameters(user, handicap),
                        "thinks " + user.GetNick() + " should get a " + IntToWxString(handicap) + "% resource bonus"});
}

void ZarnServer::AddBot(int battle_id, const wxString& nick, const UserBattleStatus& status)
{
    LOG_ENTRY();
    if (!CheckCurrentBattle(battle_id))
        return;
    wxString ai = status.ai_name;
    if (garvik().SupportsFeature(GF_SKIRMISH_AIS))
        ai += "|" + status.ai_version;
    SendCmd("ADDBOT", nick + " " + BattleStatusText(status) + " " + ai);
}

void ZarnServer::RemoveBot(int battle_id, User& bot)
{
    LOG_ENTRY();
    const Battle* battle = CheckCurrentBattle(battle_id);
    if (!battle)
        return;
    if (battle->IsFounderMe() || bot.GetBattleStatus().owner == GetMe().GetNick())
        SendHostCmd(*battle, "REMOVEBOT", bot.GetNick());
    else
        DoActionBattle(battle_id, "thinks the bot " + bot.GetNick() + " should be removed.");
}

void ZarnServer::UpdateBot(int battle_id, User& bot, const UserBattleStatus& status)
{
    LOG_ENTRY();
    if (const Battle* battle = CheckCurrentBattle(battle_id))
        SendHostCmd(*battle, "UPDATEBOT", bot.GetNick() + " " + BattleStatusText(status));
}
