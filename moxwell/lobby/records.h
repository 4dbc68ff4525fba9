#pragma once

// What Moxwell knows of the lobby: users, bots, battles and the player's groups. They know no window, and belong to
// the main thread. Colours are 0x00BBGGRR.

#include "moxwell/lobby/record_list.h"
#include "moxwell/lobby/status_words.h"

#include <wx/string.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

class TBattle;
class TBot;
class TClient;
class TClientGroup;
using BattlePtr = std::shared_ptr<TBattle>;
using BotPtr = std::shared_ptr<TBot>;
using ClientPtr = std::shared_ptr<TClient>;
using GroupPtr = std::shared_ptr<TClientGroup>;

/// What users and bots have alike in a battle.
class BattleMember
{
public:
    int GetTeamNo() const { return BattleStatusBits::Team.Read(BattleStatus); }
    int GetAllyNo() const { return BattleStatusBits::Ally.Read(BattleStatus); }
    int GetHandicap() const { return BattleStatusBits::Handicap.Read(BattleStatus); }
    int GetSide() const { return BattleStatusBits::Side.Read(BattleStatus); }
    void SetTeamNo(int team) { BattleStatus = BattleStatusBits::Team.With(BattleStatus, team); }
    void SetAllyNo(int ally) { BattleStatus = BattleStatusBits::Ally.With(BattleStatus, ally); }
    void SetHandicap(int handicap) { BattleStatus = BattleStatusBits::Handicap.With(BattleStatus, handicap); }
    void SetSide(int side) { BattleStatus = BattleStatusBits::Side.With(BattleStatus, side); }

    uint32_t BattleStatus = 0;
    int TeamColor = 0;
};

/// A user of the lobby.
class TClient : public BattleMember
{
public:
    /// Belongs to the first of `Groups` that lists the name.
    TClient(const wxString& name, uint32_t status, const wxString& country_code, int cpu);

    /// Told after each `SetStatus` and `SetInBattle`: the user's place in a sorted list may have changed.
    static inline std::function<void(const TClient& client)> OnStateChanged;

    void SetStatus(uint32_t status);
    void SetInBattle(bool in_battle);
    bool GetInGameStatus() const { return StatusBits::InGame.Read(Status); }
    bool GetAwayStatus() const { return StatusBits::Away.Read(Status); }
    bool GetAccess() const { return StatusBits::Access.Read(Status); }
    bool GetBotMode() const { return StatusBits::Bot.Read(Status); }
    /// The group's, when that replaces it. May be higher than the highest rank that has a name and a picture.
    int GetRank() const;
    void SetRank(int rank) { SetStatus(StatusBits::Rank.With(Status, rank)); }

    void SetBattleStatus(uint32_t battle_status) { BattleStatus = battle_status; }
    bool GetReadyStatus() const { return BattleStatusBits::Ready.Read(BattleStatus); }
    /// A `PlayMode`.
    int GetMode() const { return BattleStatusBits::Mode.Read(BattleStatus); }
    bool IsPlayer() const { return GetMode() == PlayerMode; }
    /// A `SyncState`.
    int GetSync() const { return BattleStatusBits::Sync.Read(BattleStatus); }
    void SetReadyStatus(bool ready) { BattleStatus = BattleStatusBits::Ready.With(BattleStatus, ready); }
    void SetMode(int mode) { BattleStatus = BattleStatusBits::Mode.With(BattleStatus, mode); }

    /// None also when the group was deleted.
    GroupPtr GetGroup() const { return m_group.lock(); }
    void SetGroup(const GroupPtr& group) { m_group = group; }
    /// Whether the user's group, if there is one, has this flag: `GroupHas(&TClientGroup::AutoKick)`.
    bool GroupHas(bool TClientGroup::*flag) const;

    /// -1 outside battles.
    int GetBattleId() const;
    /// 0 free, 1 in a battle, 2 in a game, 3 away.
    int GetStateImageIndex() const;
    int GetChatTextColor() const;
    /// Whether another player or a bot of `CurrentBattle` has the same team number.
    bool isComSharing() const;

    /// -1 for no icon, also of a type that this user has never been given.
    int GetCustomIconId(int icon_type) const;
    void SetCustomIconId(int icon_type, int id);
    int AddNewCustomIcon();

    const wxString Name;
    const wxString LowerName; ///< for sorting and filtering
    uint32_t Status;
    bool InBattle = false;
    int LastBattleId = -1; ///< opened or joined last; spares `GetBattleId` its search
    wxString CountryCode;  ///< lower case
    int CPU;
    bool HasBattleStatus = false; ///< one has come since the user joined the battle
    int LadderId = 0;             ///< for which rank and rating were fetched
    int LadderRank = -1;          ///< -1 not yet known, 0 or -2 none
    int LadderRating = -1;        ///< -1 not yet known, 0 no account
    std::vector<int> LadderCups;  ///< numbers of pictures
    wxString IP;
    int PublicPort = 0; ///< 0: the user's program can't do NAT traversal
    bool AwayMessageSent = false;
    int AutoKickMsgSent = 0;
    int AutoSpecMsgSent = 0;
    bool FilterMatch = true; ///< passes the filter above the user list
    std::vector<int> CustomIconIds;

private:
    std::weak_ptr<TClientGroup> m_group;
};

/// An AI in a battle.
class TBot : public BattleMember
{
public:
    TBot(const wxString& name, const wxString& owner_name, const wxString& ai_dll);

    /// Whether a player or another bot of `CurrentBattle` has the same team number.
    bool isComSharing() const;

    wxString Name;
    wxString OwnerName;
    wxString AIDll;
};

/// The values of `TBattle::BattleType`.
enum BattleKind
{
    NormalBattle = 0,
    ReplayBattle = 1,
};

/// The values of `TBattle::NATType`.
enum NatTechnique
{
    NoNatTraversal = 0,
    HolePunching = 1,
    FixedSourcePorts = 2,
};

/// An open battle.
class TBattle
{
public:
    /// None between the host's leaving and the end of the battle.
    ClientPtr GetFounder() const { return Clients.empty() ? nullptr : Clients.front(); }
    /// Empty without a founder.
    wxString GetFounderName() const;
    ClientPtr GetClient(const wxString& name) const;
    BotPtr GetBot(const wxString& name) const;
    void RemoveAllBots() { Bots.clear(); }
    /// By the clients' own modes, which only the members of a battle are told.
    int CountSpectators() const;

    bool IsBattleFull() const;
    bool IsBattleInProgress() const;
    bool AreAllClientsReady() const;
    /// No two bots share a team number.
    bool AreAllBotsSet() const;
    bool AreAllClientsSynced() const;
    bool IsLadderBattle() const;
    /// -1 when the description names none.
    int GetLadderId() const;
    /// The number of the battle's picture, 0 to 22.
    int GetState() const;
    wxString ClientsToString() const;

    int GetHighlightColor() const;
    /// Turns to the next of the groups that highlight this battle.
    void NextHighlight();

    int HighlightIndex = -1; ///< in `Groups`
    int Id = 0;
    int BattleType = NormalBattle;
    int NATType = NoNatTraversal;
    std::vector<ClientPtr> Clients; ///< the founder first
    std::vector<BotPtr> Bots;
    int RankLimit = 0;          ///< up to 255
    bool Visible = false;       ///< passes the filters
    bool ScriptVisible = false; ///< set when a script has *hidden* it
    bool GameLaunched = false;  ///< from here, and the ladder's result has not been taken in yet
    wxString Description;
    wxString Map;
    int MapHash = 0;
    int SpectatorCount = 0;
    bool Password = false;
    wxString IP;
    int Port = 0;
    int MaxPlayers = 0;
    wxString ModName;
    int HashCode = 0; ///< of the game
    bool Locked = false;
};

/// Users whom the player treats alike. Made with `std::make_shared`.
class TClientGroup : public std::enable_shared_from_this<TClientGroup>
{
public:
    TClientGroup(const wxString& name, int color);

    bool HasClient(const wxString& name) const;
    /// These two also tell the user's record, when he is logged in.
    void AddClient(const wxString& name);
    void RemoveClient(const wxString& name);
    /// Tells the scripts.
    static void GroupUpdated();

    wxString Name;
    int Color;
    std::vector<wxString> Clients;
    bool AutoKick = false;
    bool AutoSpec = false;
    bool NotifyOnHost = false;
    bool NotifyOnJoin = false;
    bool NotifyOnBattleEnd = false;
    bool NotifyOnConnect = false;
    bool HighlightBattles = false;
    bool EnableChatColor = false;
    int ChatColor;
    bool ReplaceRank = false;
    int Rank = 0;
    bool BalanceInSameTeam = false;
    bool Ignore = false;
};

/// Everybody who is logged in, by name.
inline RecordList<TClient, const wxString, &TClient::Name> AllClients;
/// By id.
inline RecordList<TBattle, int, &TBattle::Id> Battles;
/// In their stored order.
inline std::vector<GroupPtr> Groups;
/// The player's own record; none while logged out.
inline ClientPtr MyClient;
/// The battle that the player hosts or has joined; else none.
inline BattlePtr CurrentBattle;

/// The first of that name in the list, or none.
ClientPtr FindClient(const std::vector<ClientPtr>& clients, const wxString& name);
