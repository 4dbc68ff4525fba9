// What the server sends: each command word with its parameters and the one event that comes of it.

#include "base/convert.h"
#include "base/safe_text.h"
#include "base/text_util.h"
#include "base/version.h"
#include "battle/battle.h"
#include "common/lobby_commands.h"
#include "content/igarvik.h"
#include "lobby/server_events.h"
#include "lobby/status_words.h"
#include "lobby/zarn_server.h"
#include "settings/settings.h"

#include <wx/log.h>
#include <wx/platinfo.h>
#include <wx/tokenzr.h>

#include <functional>
#include <tuple>
#include <unordered_map>

namespace
{

// Looks up a command word and turns the rest of the line into typed values for ServerEvents.
// ExecuteCommand finds the handler in one shared table and wraps the parameters in a Line, from
// which small parameter kinds cut value after value. Simple commands need just a table entry built
// from such kinds; those that change login, relay or battle state mostly have a function of their
// own. These share the server's fields, so order counts: the battle id must be set before lines
// about the current battle come, and the relay bot's name before its login and its battle are
// seen.
constexpr int default_port = 8200;

const char* const relay_host_manager_list = "RelayHostManagerList";
// SayPrivate compares with both entries by index. A further bot would get its report, but the echo
// would be shown to the user unless that test grows, too.
const char* const statistics_bots[] = {"velkabot", "QN_bot"};

// The kinds of parameters. Each is taken from the front of the text; what is missing is empty or 0.

struct Word
{
    static wxString Take(wxString& text) { return TakeWord(text); }
};

struct Int
{
    static int Take(wxString& text) { return static_cast<int>(TakeIntWord(text)); }
};

struct Flag
{
    static bool Take(wxString& text) { return TakeBoolWord(text); }
};

/// Up to the next tab.
struct Sentence
{
    static wxString Take(wxString& text) { return TakeTabField(text); }
};

// Does not use up the text, so it has to be the last kind in a list: one after it would read the
// same text again. Blanks and tabs stay, as chat needs them.
struct Rest
{
    static wxString Take(wxString& text) { return text; }
};

struct Nat
{
    static NatType Take(wxString& text) { return NatTypeFromInt(Int::Take(text)); }
};

struct Status
{
    static UserStatus Take(wxString& text) { return UserStatusFromInt(Int::Take(text)); }
};

struct BattleStatus
{
    // Uses up two numbers, the status and then the colour. They must stay separate statements in
    // this order, since the second reads what the first has left.
    static UserBattleStatus Take(wxString& text)
    {
        UserBattleStatus status = BattleStatusFromInt(Int::Take(text));
        status.colour = ColourFromInt(Int::Take(text));
        return status;
    }
};

/// The pieces of a list, up to an empty one.
wxArrayString TakeAll(const wxString& text, wxUniChar separator)
{
    // The '\0' switches escaping off, so a backslash in a piece is kept.
    wxArrayString pieces = wxSplit(text, separator, '\0');
    // Split at blanks, "a b  c" gives a, b, an empty piece and c. Index returns 2, so a and b
    // remain and c is dropped. A separator at the end adds nothing, and an empty text gives an
    // empty list.
    const int end = pieces.Index("");
    if (end != wxNOT_FOUND)
        pieces.resize(end);
    return pieces;
}

/// The braces take the parameters in their order.
template <typename... Kinds>
auto Take(wxString& text)
{
    // Braced initialisers are evaluated from left to right, whereas the arguments of a function
    // call have no fixed order. With std::make_tuple, the second kind might read the first
    // parameter.
    return std::tuple{Kinds::Take(text)...};
}

} // namespace

/// The handlers of all command words.
struct ZarnServer::Incoming
{
    // Lives for one handler call. The parameters are a copy, so the kinds can use them up without
    // touching the caller's text.
    struct Line
    {
        ZarnServer& server;
        ServerEvents& events;
        wxString parameters;
        long reply_id;
    };

    using Handler = std::function<void(Line&)>;

    /// The parameters are those of the event.
    template <typename... Kinds, typename... Arguments>
    static Handler Event(void (ServerEvents::*event)(Arguments...))
    {
        // All values are taken before the event is called, and std::apply spreads them as its
        // arguments: Event<Word, Status> on "nick 5" passes "nick" and the status made from 5.
        // Only the member pointer is captured, so an entry serves any server.
        return [event](Line& line) {
            std::apply([&](const auto&... values) { (line.events.*event)(values...); },
                       Take<Kinds...>(line.parameters));
        };
    }

    /// The same for a line about the current battle, which does not name it.
    template <typename... Kinds, typename... Arguments>
    static Handler BattleEvent(void (ServerEvents::*event)(int, Arguments...))
    {
        return [event](Line& line)
        {
            // The id is read when the line arrives, not when the table is built. It is still that
            // of the last battle after this has closed, so the event can get an id without a
            // battle.
            std::apply([&](const auto&... values) { (line.events.*event)(line.server.m_battle_id, values...); },
                       Take<Kinds...>(line.parameters));
        };
    }

    /// One event for each unit's name.
    static Handler Units(const std::function<void(ServerEvents&, int, const wxString&)>& event)
    {
        // A std::function accepts both a member pointer and a lambda. DISABLEUNITS needs the
        // lambda because its event takes one more number, for which it passes 0.
        return [event](Line& line)
        {
            for (const wxString& unit : TakeAll(line.parameters, ' '))
                event(line.events, line.server.m_battle_id, unit);
        };
    }

    // The stored handler keeps the bare pointer, so the text must live as long as the table, as a
    // string literal does.
    static Handler BattleRefused(const char* what)
    {
        return [what](Line& line) { line.events.OnBattleRefused(what + TakeTabField(line.parameters)); };
    }

    // Connection and login
    static void Greeting(Line& line);
    static void Accepted(Line& line);
    static void Denied(Line& line);
    static void Redirect(Line& line);
    static void Agreement(Line& line);
    static void AgreementEnd(Line& line);
    static void LoginInfoEnd(Line& line);
    static void ServerMessage(Line& line);

    // Users
    static void AddUser(Line& line);
    static void RemoveUser(Line& line);
    static void SayPrivate(Line& line);
    static void SaidPrivate(Line& line);
    // True when the message was an answer meant for the client itself; SaidPrivate then does not
    // show it as chat.
    static bool HandleRelayAnswer(Line& line, const wxString& nick, const wxString& message);

    // Channels
    static void Join(Line& line);
    static void JoinFailed(Line& line);
    static void Clients(Line& line);
    static void ChannelTopic(Line& line);
    static void Channel(Line& line);
    static void ForceLeaveChannel(Line& line);
    static void MutelistBegin(Line& line);
    static void Mutelist(Line& line);
    static void MutelistEnd(Line& line);

    // Battles
    static void BattleOpened(Line& line);
    static void BattleClosed(Line& line);
    static void JoinBattle(Line& line);
    static void OpenBattle(Line& line);
    static void AddBot(Line& line);
    static void SetScriptTags(Line& line);
    static void ForceQuitBattle(Line& line);
    static void UdpSourcePort(Line& line);

    static const std::unordered_map<std::string, Handler>& Handlers();
};

const std::unordered_map<std::string, ZarnServer::Incoming::Handler>& ZarnServer::Incoming::Handlers()
{
    using Events = ServerEvents;
    // Built on the first call and shared by all servers from then on, so an entry must take its
    // server from the Line and never capture one. The kinds must fit the event's arguments in
    // number and order. UPDATEBATTLEINFO casts to pick an overload, since OnBattleInfoUpdated also
    // exists with the id alone. ENDOFCHANNELS does nothing, but without an entry it would be
    // reported as unknown.
    static const std::unordered_map<std::string, Handler> handlers = {
        {"ZARNSERVER", Greeting},
        {"ACCEPTED", Accepted},
        {"DENIED", Denied},
        {"REDIRECT", Redirect},
        {"AGREEMENT", Agreement},
        {"AGREEMENTEND", AgreementEnd},
        {"LOGININFOEND", LoginInfoEnd},
        {"MOTD", Event<Rest>(&Events::OnMotd)},
        {"PONG", [](Line& line) { line.server.MatchPong(static_cast<int>(line.reply_id)); }},
        {"ACQUIREUSERID", [](Line& line) { line.server.SendCmd("USERID", line.server.UserIdText()); }},

        {"SERVERMSG", ServerMessage},
        {"BROADCAST", Event<Rest>(&Events::OnServerMessage)},
        {"SERVERMSGBOX", Event<Rest>(&Events::OnServerMessageBox)},

        {"ADDUSER", AddUser},
        {"REMOVEUSER", RemoveUser},
        {"CLIENTSTATUS", Event<Word, Status>(&Events::OnUserStatus)},
        {"SAYPRIVATE", SayPrivate},
        {"SAIDPRIVATE", SaidPrivate},
        {"RING", Event<Word>(&Events::OnRing)},

        {"JOIN", Join},
        {"JOINFAILED", JoinFailed},
        {"CLIENTS", Clients},
        {"JOINED", Event<Word, Word>(&Events::OnUserJoinChannel)},
        {"LEFT", Event<Word, Word, Sentence>(&Events::OnChannelPart)},
        {"FORCELEAVECHANNEL", ForceLeaveChannel},
        {"CHANNELTOPIC", ChannelTopic},
        {"SAID", Event<Word, Word, Rest>(&Events::OnChannelSaid)},
        {"SAIDEX", Event<Word, Word, Rest>(&Events::OnChannelAction)},
        {"CHANNELMESSAGE", Event<Word, Rest>(&Events::OnChannelMessage)},
        {"CHANNEL", Channel},
        {"ENDOFCHANNELS", [](Line&) {}},
        {"MUTELISTBEGIN", MutelistBegin},
        {"MUTELIST", Mutelist},
        {"MUTELISTEND", MutelistEnd},

        {"BATTLEOPENED", BattleOpened},
        {"BATTLECLOSED", BattleClosed},
        {"UPDATEBATTLEINFO", Event<Int, Int, Flag, Word, Sentence>(
                                 static_cast<void (Events::*)(int, int, bool, const wxString&, const wxString&)>(
                                     &Events::OnBattleInfoUpdated))},
        {"JOINEDBATTLE", Event<Int, Word>(&Events::OnUserJoinedBattle)},
        {"LEFTBATTLE", Event<Int, Word>(&Events::OnUserLeftBattle)},
        {"JOINBATTLE", JoinBattle},
        {"JOINBATTLEFAILED", BattleRefused("Failed to join battle. ")},
        {"OPENBATTLE", OpenBattle},
        {"OPENBATTLEFAILED", BattleRefused("Failed to host new battle on server. ")},
        {"FORCEQUITBATTLE", ForceQuitBattle},

        {"CLIENTBATTLESTATUS", BattleEvent<Word, BattleStatus>(&Events::OnClientBattleStatus)},
        {"REQUESTBATTLESTATUS", BattleEvent<>(&Events::OnRequestBattleStatus)},
        {"SAIDBATTLE", BattleEvent<Word, Rest>(&Events::OnSaidBattle)},
        {"SAIDBATTLEEX", BattleEvent<Word, Rest>(&Events::OnBattleAction)},
        {"ADDBOT", AddBot},
        {"UPDATEBOT", Event<Int, Word, BattleStatus>(&Events::OnBattleUpdateBot)},
        {"REMOVEBOT", Event<Int, Word>(&Events::OnBattleRemoveBot)},
        {"SETSCRIPTTAGS", SetScriptTags},
        {"ADDSTARTRECT", BattleEvent<Int, Int, Int, Int, Int>(&Events::OnBattleStartRectAdd)},
        {"REMOVESTARTRECT", BattleEvent<Int>(&Events::OnBattleStartRectRemove)},
        {"ENABLEALLUNITS", BattleEvent<>(&Events::OnBattleEnableAllUnits)},
        {"ENABLEUNITS", Units(&Events::OnBattleEnableUnit)},
        {"DISABLEUNITS", Units([](Events& events, int battle_id, const wxString& unit)
                               { events.OnBattleDisableUnit(battle_id, unit, 0); })},

        {"HOSTPORT", Event<Int>(&Events::OnHostExternalUdpPort)},
        {"UDPSOURCEPORT", UdpSourcePort},
        {"CLIENTIPPORT", Event<Word, Word, Int>(&Events::OnClientIPPort)},
    };
    return handlers;
}

// The word is matched exactly, including its case. The reply id matters to PONG alone, which finds
// its ping by it.
void ZarnServer::ExecuteCommand(const wxString& command, const wxString& parameters, long reply_id)
{
    const auto& handlers = Incoming::Handlers();
    const auto found = handlers.find(command.utf8_string());
    // An unknown word does not end the connection: it is logged, passed on as an event, and the
    // line is dropped.
    if (found == handlers.end())
    {
        // A peer that only echoes gives back the login: without its password it may be shown.
        const wxString shown = LineForLog(command + " " + parameters).AfterFirst(' ');
        wxLogMessage("??? Cmd: %s params: %s", OneLine(command), OneLine(shown));
        m_se->OnUnknownCommand(command, shown);
        return;
    }
    Incoming::Line line{*this, *m_se, parameters, reply_id};
    found->second(line);
}

void ZarnServer::Incoming::Greeting(Line& line)
{
    const auto [version, engine, nat_port, lan_mode] = Take<Word, Word, Int, Flag>(line.parameters);
    // Both fields are set before OnConnected, so whatever the event starts can use them. A version
    // that gives a number above 0 makes the third argument true.
    line.server.m_ser_ver = StringToDouble(version);
    line.server.m_nat_helper_port = nat_port;
    line.events.OnConnected("Zarn Server", version, line.server.m_ser_ver > 0, engine, lan_mode);
}

void ZarnServer::Incoming::Accepted(Line& line)
{
    // A repeated ACCEPTED must not run OnLogin a second time.
    if (line.server.m_online)
        return;
    line.server.m_online = true;
    // The nick is taken as the server writes it, because GetMe looks up the own user by it. It has
    // to be set before OnLogin.
    line.server.m_user = line.parameters;
    line.events.OnLogin();
}

void ZarnServer::Incoming::Denied(Line& line)
{
    // A refusal counts only while the login is open; once online, it must not cut the connection.
    if (line.server.m_online)
        return;
    line.events.OnServerMessage(TakeTabField(line.parameters));
    line.server.Disconnect();
}

void ZarnServer::Incoming::Redirect(Line& line)
{
    const auto [address, port] = Take<Word, Int>(line.parameters);
    if (line.server.m_online || address.empty())
        return;
    // Lines still waiting came from the old server and must not be run once the client has moved
    // on.
    line.server.m_lines.Clear();
    // A missing port is read as 0, so a line with just a host leads to port 8200.
    line.events.OnRedirect(address, port ? port : default_port);
}

void ZarnServer::Incoming::Agreement(Line& line)
{
    // The text comes as one command for each line and is collected until AGREEMENTEND. An empty
    // parameter gives an empty line.
    line.server.m_agreement += line.parameters + "\n";
}

void ZarnServer::Incoming::AgreementEnd(Line& line)
{
    // The exchange empties the field while handing over the text, so a later agreement does not
    // start with this one.
    line.events.OnAcceptAgreement(std::exchange(line.server.m_agreement, ""));
}

void ZarnServer::Incoming::LoginInfoEnd(Line& line)
{
    if (settings().GetReportStats())
    {
        wxString system = wxPlatformInfo::Get().GetOperatingSystemFamilyName();
        system.Replace(" ", "");
        wxString toolkit = wxVERSION_STRING;
        toolkit.Replace(" ", "");
        // The blanks were removed above so that toolkit and system are one word each and the
        // report's fields can be told apart.
        const wxString report = "stats.report " + GetQuennetVersion() + " " + toolkit + " " + system;
        for (const char* bot : statistics_bots)
            if (line.server.UserExists(bot))
                line.server.SayPrivate(bot, report);
    }
    // The answer fills m_relay_managers in HandleRelayAnswer. Without it, AskForRelayBot has no
    // names to choose from.
    if (line.server.UserExists(relay_host_manager_list))
        line.server.SayPrivate(relay_host_manager_list, "!listmanagers");
    line.events.OnLoginInfoComplete();
}

void ZarnServer::Incoming::ServerMessage(Line& line)
{
    // The only answer to "/rename": a refusal is worded otherwise.
    const wxString& text = line.parameters;
    // From "... <new>" this gets "new". Without a '<' the result is empty, and the nickname check
    // decides whether it counts.
    const wxString nick = text.AfterFirst('<').BeforeFirst('>');
    if (text.Contains("Your account has been renamed") && IsValidNickname(nick))
        line.events.OnAccountRenamed(nick);
    line.events.OnServerMessage(text);
}

void ZarnServer::Incoming::AddUser(Line& line)
{
    const auto [nick, country, cpu] = Take<Word, Word, Int>(line.parameters);
    line.events.OnNewUser(nick, country, cpu);
    // The bot that was asked for is there.
    if (!nick.empty() && nick == line.server.m_relay_bot)
        line.server.RelayCmd("OPENBATTLE", std::exchange(line.server.m_pending_open, ""));
}

void ZarnServer::Incoming::RemoveUser(Line& line)
{
    // The own nick is not passed on as a user who quit, because GetMe needs that user for as long
    // as the client is online.
    const wxString nick = TakeWord(line.parameters);
    if (nick != line.server.m_user)
        line.events.OnUserQuit(nick);
}

/// What the client has sent itself, confirmed by the server. Its talk with bots is nothing for the user.
void ZarnServer::Incoming::SayPrivate(Line& line)
{
    const auto [nick, message] = Take<Word, Rest>(line.parameters);
    // The echo of "!spawn" is hidden only while m_relay_manager is set, that is, until the
    // manager's answer has been handled. Whatever else the user writes to these bots is shown,
    // unless it starts like a command to them.
    const bool to_relay = nick == line.server.m_relay_bot || nick == line.server.m_relay_manager;
    const bool to_statistics = nick == statistics_bots[0] || nick == statistics_bots[1];
    if ((to_relay && message.StartsWith("!")) || (nick == relay_host_manager_list && message == "!listmanagers") ||
        (to_statistics && message.StartsWith("stats.report")))
        return;
    line.events.OnPrivateMessage(nick, message, true);
}

void ZarnServer::Incoming::SaidPrivate(Line& line)
{
    const auto [nick, message] = Take<Word, Rest>(line.parameters);
    if (!HandleRelayAnswer(line, nick, message))
        line.events.OnPrivateMessage(nick, message, false);
}

/// The bots that host battles for others answer in private messages.
bool ZarnServer::Incoming::HandleRelayAnswer(Line& line, const wxString& nick, const wxString& message)
{
    // The manager answers "!spawn" with an error marked by \1 or with the nick of the bot that
    // will host. That nick is the start of a chain: AddUser sends the bot the pending battle when
    // it logs in, and BattleOpened joins the battle it founds. The test for an empty nick is
    // needed because m_relay_manager is empty when no request is open.
    if (!nick.empty() && nick == line.server.m_relay_manager)
    {
        // One answer ends the request; later messages from this manager are normal chat again.
        line.server.m_relay_manager.clear();
        if (message.StartsWith("\1"))
            line.events.OnServerMessageBox(message.AfterFirst(' '));
        else
            line.server.m_relay_bot = message;
        return true;
    }
    if (nick == relay_host_manager_list && message.StartsWith("managerlist "))
    {
        // A new list replaces the old one. wxTOKEN_STRTOK skips empty tokens, so "a\t\tb" gives
        // just a and b.
        line.server.m_relay_managers = wxStringTokenize(message.AfterFirst(' '), "\t", wxTOKEN_STRTOK);
        return true;
    }
    return false;
}

void ZarnServer::Incoming::Join(Line& line)
{
    // Success and failure share this event; the first argument tells them apart.
    line.events.OnJoinChannelResult(true, TakeWord(line.parameters), "");
}

void ZarnServer::Incoming::JoinFailed(Line& line)
{
    const auto [channel, reason] = Take<Word, Sentence>(line.parameters);
    line.events.OnServerMessage("Failed to join channel #" + channel + ". " + reason);
    line.events.OnJoinChannelResult(false, channel, reason);
}

void ZarnServer::Incoming::Clients(Line& line)
{
    const wxString channel = TakeWord(line.parameters);
    for (const wxString& nick : TakeAll(line.parameters, ' '))
        line.events.OnChannelJoin(channel, nick);
    // Sent after the last name of this line, and also when the line has no names.
    line.events.OnChannelUsersComplete(channel);
}

void ZarnServer::Incoming::ChannelTopic(Line& line)
{
    auto [channel, author, milliseconds, topic] = Take<Word, Word, Int, Rest>(line.parameters);
    // Undoes what SetChannelTopic does to get several lines into one.
    topic.Replace("\\n", "\n");
    line.events.OnChannelTopic(channel, author, topic, milliseconds / 1000);
}

void ZarnServer::Incoming::Channel(Line& line)
{
    auto [channel, users, topic] = Take<Word, Int, Sentence>(line.parameters);
    topic.Replace("\\n", " "); // the list has one line for each channel
    line.events.OnChannelList(channel, users, topic);
}

void ZarnServer::Incoming::ForceLeaveChannel(Line& line)
{
    const auto [channel, kicker, reason] = Take<Word, Word, Sentence>(line.parameters);
    // To the receiver this is the client's own leaving, with the kick as its reason: "Kicked by
    // <op> spam".
    line.events.OnChannelPart(channel, line.server.GetMe().GetNick(), "Kicked by <" + kicker + "> " + reason);
}

void ZarnServer::Incoming::MutelistBegin(Line& line)
{
    // MUTELIST lines do not name their channel, so it is remembered here until MUTELISTEND.
    line.server.m_mutelist_channel = TakeWord(line.parameters);
    line.events.OnMutelistBegin(line.server.m_mutelist_channel);
}

void ZarnServer::Incoming::Mutelist(Line& line)
{
    const auto [nick, remaining] = Take<Word, Word>(line.parameters);
    line.events.OnMutelistItem(line.server.m_mutelist_channel, nick, remaining);
}

void ZarnServer::Incoming::MutelistEnd(Line& line)
{
    // The event still gets the channel, while the field is emptied for the next list.
    line.events.OnMutelistEnd(std::exchange(line.server.m_mutelist_channel, ""));
}

void ZarnServer::Incoming::BattleOpened(Line& line)
{
    // Kept as a tuple because two values are needed again after the event: position 0 is the id,
    // position 3 the founder. A kind added before them would shift both.
    const auto values =
        Take<Int, Flag, Nat, Word, Word, Int, Int, Flag, Int, Word, Sentence, Sentence, Sentence>(line.parameters);
    std::apply([&](const auto&... value) { line.events.OnBattleOpened(value...); }, values);

    const int battle_id = std::get<0>(values);
    const wxString& founder = std::get<3>(values);
    // Goes on only for the bot that was asked to host for this client. Without the test for an
    // empty founder, one would match whenever no bot is in use.
    if (founder.empty() || founder != line.server.m_relay_bot)
        return;
    // Must come after the event, as GetBattle needs a battle that is known, and before the join,
    // as SendHostCmd goes by this mark to send host commands to the bot.
    line.server.GetBattle(battle_id).SetIsProxy(true);
    line.server.JoinBattle(battle_id, settings().GetLastHostPassword());
}

void ZarnServer::Incoming::BattleClosed(Line& line)
{
    const int battle_id = Int::Take(line.parameters);
    // Other battles closing must not cut the tie to the bot that hosts this one. The id itself
    // stays, and CheckCurrentBattle notices with BattleExists that the battle has gone.
    if (battle_id == line.server.m_battle_id)
        line.server.m_relay_bot.clear();
    line.events.OnBattleClosed(battle_id);
}

void ZarnServer::Incoming::JoinBattle(Line& line)
{
    const auto [battle_id, mod_hash] = Take<Int, Word>(line.parameters);
    // Set before the events, because GetCurrentBattle and the handlers made by BattleEvent go by
    // it.
    line.server.m_battle_id = battle_id;
    // The pings that opened the way were sent before there was a battle to note their port in.
    if (line.server.m_udp_source_port != 0)
        line.events.OnMyInternalUdpSourcePort(line.server.m_udp_source_port);
    line.events.OnJoinedBattle(battle_id, mod_hash);
    line.events.OnBattleInfoUpdated(battle_id);
}

void ZarnServer::Incoming::OpenBattle(Line& line)
{
    // Answers an OPENBATTLE that the client sent itself. A battle hosted by a relay bot is joined
    // like any other and so arrives as JOINBATTLE.
    line.server.m_battle_id = Int::Take(line.parameters);
    line.events.OnHostedBattle(line.server.m_battle_id);
}

void ZarnServer::Incoming::AddBot(Line& line)
{
    auto [battle_id, nick, owner, status, ai] = Take<Int, Word, Word, BattleStatus, Sentence>(line.parameters);
    status.owner = owner;
    // "Name|2" gives the name "Name" and the version "2". Without the feature, the name keeps the
    // whole "Name|2" and the version is still "2". With no '|', the version is empty.
    status.ai_name = garvik().SupportsFeature(GF_SKIRMISH_AIS) ? ai.BeforeFirst('|') : ai;
    status.ai_version = ai.AfterFirst('|');
    line.events.OnBattleAddBot(battle_id, nick, status);
}

void ZarnServer::Incoming::SetScriptTags(Line& line)
{
    for (const wxString& tag : TakeAll(line.parameters, '\t'))
    {
        wxString value;
        // Splits at the first '=' and puts what follows into value: "Game/Mode=a=B" gives the key
        // "game/mode" and the value "a=B". A tag without '=' gets an empty value.
        const wxString key = tag.BeforeFirst('=', &value).Lower();
        line.events.OnSetBattleInfo(line.server.m_battle_id, key, value);
    }
    // Sent once, after all tags of the line are set, not for each tag.
    line.events.OnBattleInfoUpdated(line.server.m_battle_id);
}

void ZarnServer::Incoming::ForceQuitBattle(Line& line)
{
    // If the name stayed, BattleOpened would join the next battle this bot opens, although the
    // client was put out. LeaveBattle forgets it, too.
    line.server.m_relay_bot.clear();
    line.events.OnKickedFromBattle();
}

void ZarnServer::Incoming::UdpSourcePort(Line& line)
{
    // JoinBattle sends five pings, and more than one may be answered. FinalizeJoinBattle clears
    // m_join_pending the first time, so JOINBATTLE goes out once. For a host no join is waiting,
    // since HostBattle has cancelled it, and just the port is noted.
    line.events.OnMyExternalUdpSourcePort(Int::Take(line.parameters));
    line.server.FinalizeJoinBattle();
}
