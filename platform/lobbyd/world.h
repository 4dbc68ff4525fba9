/*
 * Declares the practice world and the records it keeps of players, channels and battles. The line
 * server reports connections and lines through the three public methods; a line then passes
 * through Run to one of the private handlers, which share a signature so that one table can hold
 * them. The records refer to each other by plain pointers into maps owned by the world, so whoever
 * removes a player or a battle must first clear the pointers to it. The handlers take no lock and
 * expect to be called from one thread at a time.
 */
#pragma once

#include "lobbyd/accounts.h"
#include "lobbyd/arguments.h"
#include "lobbyd/line_server.h"
#include "lobbyd/nat_helper.h"

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

// Each field has a default, so a test names only what it needs. World takes the options by value
// and keeps them, so later changes to the caller's copy have no effect.
struct WorldOptions
{
    std::filesystem::path accounts_file = {}; ///< None: forgotten when the server ends.
    std::string engine_version = "*";         ///< What the greeting asks for; "*" is any.
    std::string motd = "Welcome to the practice world.";
    std::string agreement = {}; ///< RTF; asked once of each account when there is one.
    std::set<std::string> moderators = {};
    std::string country = "DE"; ///< Of all who log in: an address on this machine tells nothing.
    /// With the engine, maps and games of the residents. None: nobody lives here.
    std::filesystem::path residents_folder = {};
};

/// The practice world: accounts, channels with their service "ChanServ", private messages and battles.
class World : public LineServer::Events
{
public:
    // The server is kept by reference and has to outlive the world. The UDP port is the one for
    // the NAT helper; the greeting tells clients which port that helper really has, so it may
    // differ from the number given here.
    World(boost::asio::io_context& context, LineServer& server, const std::string& address, uint16_t udp_port,
          WorldOptions options);
    // Not defaulted here, because Residents is only declared in this header and the unique_ptr
    // could not delete it.
    ~World() override;

    void OnConnected(int client, const std::string& address) override;
    void OnLine(int client, const std::string& line) override;
    void OnDisconnected(int client) override;

private:
    struct Battle;
    class Residents;

    // One for each connection, made when the client connects and not at the login. m_players owns
    // them; the service's own record is m_chan_serv.
    struct Player
    {
        int client = 0; ///< 0 for who lives in the server.
        std::string address;
        std::string country;
        std::string nick; ///< Empty until the login.
        // Null until the login. Run refuses commands that need a login before a handler could read
        // it.
        Account* account = nullptr;
        int cpu = 0;
        bool in_game = false;
        bool away = false;
        std::chrono::steady_clock::time_point in_game_since;
        // Where the player's last UDP ping came from; 0 until the first one arrives.
        uint16_t udp_port = 0;
        // Null outside a battle. It points into m_battles and has to agree with the battle's
        // `members`: OpenBattle and JoinBattle set both, TakeOutOfBattle clears both.
        Battle* battle = nullptr;
    };

    struct Channel
    {
        std::string name;
        // By nick, so whoever changes a nick has to change the key as well.
        std::map<std::string, Player*> members;
        std::string topic;
        std::string topic_author;
        long long topic_time = 0; ///< Milliseconds since 1970.
        std::string key;
        std::string founder; ///< Empty for a channel that is not registered.
        std::set<std::string> operators;
        std::map<std::string, std::optional<std::time_t>> muted_until; ///< Without a time: until someone ends it.
        bool spam_protection = false;
        std::map<std::string, std::vector<std::time_t>> recent_lines;
    };

    struct BattleStatus
    {
        // Several values packed into one number. The constants of battle_status_bits.h read and
        // replace single parts, such as the handicap or the team.
        int status = 0;
        int colour = 0;
    };

    // A bot carries the same status and colour as a member but is kept in a map of its own, so
    // StatusIn does not find it and the host's FORCE commands do not reach it.
    struct BattleBot : BattleStatus
    {
        std::string owner;
        std::string ai;
    };

    struct Battle
    {
        int id = 0;
        // Also the first of `members`. The battle does not outlive the founder's stay: when he is
        // taken out, it is closed.
        Player* founder = nullptr;
        int type = 0;
        // From 0 to 2. With 0 no ports are passed on; with 1 and 2 the host hears of the clients'
        // ports, and with 1 the clients also hear of the host's.
        int nat_type = 0;
        // "*" stands for no password, both in JoinBattle and in what ShowBattle tells the others.
        std::string password;
        int port = 0;
        int max_players = 0;
        int game_hash = 0;
        int rank_needed = 0;
        int map_hash = 0;
        std::string map;
        std::string title;
        std::string game;
        // The number that the host reports, not one counted from `members`.
        int spectators = 0;
        bool locked = false;
        // In the order of joining. References to a status inside hold only until someone joins or
        // leaves, since the vector may move its elements.
        std::vector<std::pair<Player*, BattleStatus>> members;
        std::map<std::string, BattleBot> bots;
        // Keys are in small letters: SetScriptTags converts them, and whoever looks one up has to
        // do the same.
        std::map<std::string, std::string> script_tags;
        // By ally team, 0 to 15; the value is the four edges as text, "left top right bottom",
        // ready to be sent.
        std::map<int, std::string> start_rects;
        std::set<std::string> disabled_units;
        std::string details;
        // Lines collected between SCRIPTSTART and SCRIPTEND, kept afterwards for those who join
        // later.
        std::vector<std::string> replay_script;
    };

    // What Run checks before it calls a handler. Everything but Anybody includes the login; Hosts
    // includes being in a battle, while Moderators does not.
    enum class Who
    {
        Anybody,
        Players,
        Moderators,
        Members, ///< of a battle
        Hosts,   ///< of a battle
    };

    struct Command
    {
        Who who;
        // A pointer to a member function, so the table can be static and shared, and Run supplies
        // the world.
        void (World::*run)(Player&, Arguments&);
        const char* refusal = nullptr; ///< The answer's word when it can't be done; otherwise a server message.
    };
    static const std::map<std::string, Command, std::less<>> commands;

    // Like Command, but its handlers are also given the channel that the command is about.
    struct ServiceCommand
    {
        bool for_operators;
        void (World::*run)(Player&, Channel&, Arguments&);
    };
    static const std::map<std::string, ServiceCommand, std::less<>> service_commands;

    // Takes the arguments by value: the handler gets a reference to Run's own copy and uses it up
    // by reading.
    void Run(Player& player, const std::string& word, Arguments arguments);
    // Adds the end of the line, so callers pass the text without one.
    void Send(const Player& player, const std::string& line);
    // `except` leaves out one player, usually the one whose own command caused the line; null
    // leaves out nobody.
    void SendToAll(const std::string& line, const Player* except = nullptr);
    void SendToChannel(const Channel& channel, const std::string& line, const Player* except = nullptr);
    void SendToBattle(const Battle& battle, const std::string& line, const Player* except = nullptr);
    void Tell(const Player& player, const std::string& text);
    Player& Online(const std::string& nick);
    Account& Known(const std::string& nick);

    // world_login.cpp
    void Login(Player& player, Arguments& arguments);
    void Register(Player& player, Arguments& arguments);
    void ConfirmAgreement(Player& player, Arguments& arguments);
    void Ping(Player& player, Arguments& arguments);
    void Exit(Player& player, Arguments& arguments);
    void TakeUserId(Player& player, Arguments& arguments);
    void SetStatus(Player& player, Arguments& arguments);
    void ChangePassword(Player& player, Arguments& arguments);
    void RenameAccount(Player& player, Arguments& arguments);
    void TellTimeInGame(Player& player, Arguments& arguments);
    void TellUptime(Player& player, Arguments& arguments);
    void RefuseUpdate(Player& player, Arguments& arguments);
    void ExchangeMapGrades(Player& player, Arguments& arguments);
    void KickUser(Player& player, Arguments& arguments);
    void Ban(Player& player, Arguments& arguments);
    void Unban(Player& player, Arguments& arguments);
    void ListBans(Player& player, Arguments& arguments);
    void TellAddress(Player& player, Arguments& arguments);
    void FindAddress(Player& player, Arguments& arguments);
    void TellLastLogin(Player& player, Arguments& arguments);
    void SetBotMode(Player& player, Arguments& arguments);
    void ChangeAccountPassword(Player& player, Arguments& arguments);
    void RemoveAccount(Player& player, Arguments& arguments);
    void Broadcast(Player& player, Arguments& arguments);
    void ShowWorld(Player& player);
    void End(Player& player, const std::string& farewell);
    static int StatusOf(const Player& player);
    static void CountTimeInGame(Player& player);

    // world_chat.cpp
    void JoinChannel(Player& player, Arguments& arguments);
    void LeaveChannel(Player& player, Arguments& arguments);
    void ListChannels(Player& player, Arguments& arguments);
    void Say(Player& player, Arguments& arguments);
    void SayAction(Player& player, Arguments& arguments);
    void SayPrivate(Player& player, Arguments& arguments);
    void SayPrivateAction(Player& player, Arguments& arguments);
    void SetTopic(Player& player, Arguments& arguments);
    void SetChannelKey(Player& player, Arguments& arguments);
    void SendChannelMessage(Player& player, Arguments& arguments);
    void Mute(Player& player, Arguments& arguments);
    void Unmute(Player& player, Arguments& arguments);
    void ListMutes(Player& player, Arguments& arguments);
    void Ring(Player& player, Arguments& arguments);
    Channel& ChannelOf(Player& player, const std::string& name);
    bool MaySpeak(Player& player, Channel& channel);
    bool IsOperator(const Player& player, const Channel& channel) const;
    void Leave(Player& player, Channel& channel, const std::string& reason);
    static std::string TopicLine(const Channel& channel);
    void SayTo(Player& player, const std::string& nick, const std::string& text);

    // chan_serv.cpp
    void AskService(Player& player, const std::string& text);
    void Answer(const Player& player, const std::string& text);
    void ServiceInfo(Player& player, Channel& channel, Arguments& arguments);
    void ServiceRegister(Player& player, Channel& channel, Arguments& arguments);
    void ServiceUnregister(Player& player, Channel& channel, Arguments& arguments);
    void ServiceKick(Player& player, Channel& channel, Arguments& arguments);
    void ServiceMute(Player& player, Channel& channel, Arguments& arguments);
    void ServiceUnmute(Player& player, Channel& channel, Arguments& arguments);
    void ServiceOp(Player& player, Channel& channel, Arguments& arguments);
    void ServiceDeop(Player& player, Channel& channel, Arguments& arguments);
    void ServiceTopic(Player& player, Channel& channel, Arguments& arguments);
    void ServiceMessage(Player& player, Channel& channel, Arguments& arguments);
    void ServiceLock(Player& player, Channel& channel, Arguments& arguments);
    void ServiceUnlock(Player& player, Channel& channel, Arguments& arguments);
    void ServiceSpamProtection(Player& player, Channel& channel, Arguments& arguments);

    // world_battle.cpp
    void OpenBattle(Player& player, Arguments& arguments);
    void JoinBattle(Player& player, Arguments& arguments);
    void LeaveBattle(Player& player, Arguments& arguments);
    void SetBattleStatus(Player& player, Arguments& arguments);
    void SayInBattle(Player& player, Arguments& arguments);
    void SayActionInBattle(Player& player, Arguments& arguments);
    void UpdateBattleInfo(Player& player, Arguments& arguments);
    void UpdateBattleDetails(Player& player, Arguments& arguments);
    void KickFromBattle(Player& player, Arguments& arguments);
    void SetHandicap(Player& player, Arguments& arguments);
    void ForceTeam(Player& player, Arguments& arguments);
    void ForceAlly(Player& player, Arguments& arguments);
    void ForceColour(Player& player, Arguments& arguments);
    void ForceSpectator(Player& player, Arguments& arguments);
    void AddBot(Player& player, Arguments& arguments);
    void UpdateBot(Player& player, Arguments& arguments);
    void RemoveBot(Player& player, Arguments& arguments);
    void AddStartRect(Player& player, Arguments& arguments);
    void RemoveStartRect(Player& player, Arguments& arguments);
    void DisableUnits(Player& player, Arguments& arguments);
    void EnableUnits(Player& player, Arguments& arguments);
    void EnableAllUnits(Player& player, Arguments& arguments);
    void SetScriptTags(Player& player, Arguments& arguments);
    void RemoveScriptTags(Player& player, Arguments& arguments);
    void StartReplayScript(Player& player, Arguments& arguments);
    void AddReplayScriptLine(Player& player, Arguments& arguments);
    void EndReplayScript(Player& player, Arguments& arguments);
    // Called by the NAT helper for a ping, not through the table of commands, so no check of Run
    // comes before it.
    void OnUdpPing(const std::string& nick, const std::string& address, uint16_t port);
    void ShowBattle(Player& player, const Battle& battle);
    void ShowBattleRoom(Player& player, const Battle& battle);
    void TellHostPort(const Battle& battle);
    void TellClientPort(const Player& player);
    void TakeOutOfBattle(Player& player);
    void Force(Player& host, const std::string& nick, const std::function<void(BattleStatus&)>& change);
    BattleBot& BotOf(Player& player, const std::string& nick);
    static BattleStatus& StatusIn(Battle& battle, const std::string& nick);

    // Has to stay before m_accounts, which is built from the file named in here.
    WorldOptions m_options;
    LineServer& m_server;
    Accounts m_accounts;
    NatHelper m_nat_helper;
    const std::chrono::steady_clock::time_point m_start = std::chrono::steady_clock::now();

    std::map<int, Player> m_players; ///< By client.
    // By nick, with the service among them. It owns nothing: the pointers lead into m_players or
    // to m_chan_serv.
    std::map<std::string, Player*> m_online;
    std::map<std::string, Channel> m_channels;
    std::map<int, Battle> m_battles;
    // Counted up before use, so the first battle is 1, and the number of a closed battle is not
    // given out again.
    int m_last_battle = 0;

    Player m_chan_serv;
    Account m_chan_serv_account;
    // Declared last and so destroyed first, while the rest of the world that it was given still
    // exists.
    std::unique_ptr<Residents> m_residents;
};
