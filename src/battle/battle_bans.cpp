/*
 * Carries out chat commands of the host, and removes or benches members who are banned, ranked too
 * low or unsynced. The ban commands fill two sets, of nicks and of addresses, which CheckBan
 * compares with a member's data; a ban of an absent player thus takes effect once CheckBan is
 * called for him. CheckBan and ApplyRankLimit return true when they kicked the user, so that the
 * caller can stop dealing with him.
 */
#include "battle/battle.h"
#include "lobby/server.h"
#include "lobby/user_actions.h"
#include "ui/ui.h"

#include <map>

bool Battle::ExecuteHostCommand(const wxString& line)
{
    static const std::map<wxString, void (Battle::*)(const wxString&)> founder_commands = {
        {"/ban", &Battle::Ban},
        {"/unban", &Battle::Unban},
        {"/banlist", &Battle::ShowBanList},
        {"/ipban", &Battle::BanWithAddress},
    };

    // Only the command word is lowered; the argument keeps its case, as the sets compare nicks
    // exactly. From "/IPBan Bob" come "/ipban" and "Bob".
    const wxString word = line.BeforeFirst(' ').Lower();
    const wxString argument = line.AfterFirst(' ');

    if (word == "/me")
    {
        DoAction(argument);
        return true;
    }
    if (word == "/replacehostip" && !argument.empty())
    {
        SetHostIp(argument);
        return true;
    }

    const auto command = founder_commands.find(word);
    // For anyone but the founder a ban command counts as unknown, and false leaves the line to the
    // caller.
    if (command == founder_commands.end() || !IsFounderMe())
        return false;
    (this->*command->second)(argument);
    return true;
}

void Battle::Ban(const wxString& nick)
{
    m_banned_nicks.insert(nick);
    if (UserExists(nick))
        KickPlayer(GetUser(nick));
    ShowNotice(nick + " banned");
}

void Battle::BanWithAddress(const wxString& nick)
{
    m_banned_nicks.insert(nick);
    ShowNotice(nick + " banned");
    if (!UserExists(nick))
        return;

    User& user = GetUser(nick);
    // An unknown address is not stored: an empty entry would match every member whose address is
    // empty too.
    if (const wxString ip = user.GetBattleStatus().ip; !ip.empty())
    {
        m_banned_ips.insert(ip);
        ShowNotice(ip + " banned");
    }
    KickPlayer(user);
}

void Battle::Unban(const wxString& nick_or_ip)
{
    // The argument is tried in both sets, since erasing what is not there does nothing. After an
    // ipban, nick and address each need their own unban.
    m_banned_nicks.erase(nick_or_ip);
    m_banned_ips.erase(nick_or_ip);
    ShowNotice(nick_or_ip + " unbanned");
}

void Battle::ShowBanList(const wxString&)
{
    ShowNotice("banlist:");
    for (const auto* banned : {&m_banned_nicks, &m_banned_ips})
        for (const wxString& nick_or_ip : *banned)
            ShowNotice(nick_or_ip, "  ");
}

bool Battle::CheckBan(User& user)
{
    if (!IsFounderMe())
        return false;

    const wxString nick = user.GetNick();
    const wxString ip = user.GetBattleStatus().ip;
    if (m_banned_nicks.count(nick) || useractions().UserHasAction(ActionAutokick, nick))
    {
        KickPlayer(user);
        ShowNotice(nick + " is banned, kicking");
        return true;
    }
    if (m_banned_ips.count(ip))
    {
        ShowNotice(ip + " is banned, kicking");
        KickPlayer(user);
        return true;
    }
    return false;
}

/// Whether the user was kicked for his rank.
bool Battle::ApplyRankLimit(User& user)
{
    // Bots have no rank, and the host sets the limit for others.
    const UserBattleStatus& status = user.GetBattleStatus();
    if (GetRankNeeded() <= 0 || user.GetRank() >= GetRankNeeded() || status.IsBot() || IsHost(user))
        return false;

    switch (m_options.rank_limit_action)
    {
    case RankLimitAction::Spectate:
        if (!status.spectator)
        {
            DoAction("Rank limit autospec: " + user.GetNick());
            ForceSpectator(user, true);
        }
        // He is still a member, so the answer is false even when he was just made a spectator.
        return false;
    case RankLimitAction::Kick:
        DoAction("Rank limit autokick: " + user.GetNick());
        KickPlayer(user);
        return true;
    }
    return false;
}

void Battle::ForceUnsyncedToSpectate()
{
    for (User& user : *this)
    {
        const UserBattleStatus& status = user.GetBattleStatus();
        if (!status.IsBot() && !status.spectator && status.sync == 0)
            ForceSpectator(user, true);
    }
}
