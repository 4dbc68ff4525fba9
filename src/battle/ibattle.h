#pragma once

#include "battle/battle_options.h"
#include "battle/battle_start_rect.h"
#include "battle/options_wrapper.h"
#include "content/map_info.h"
#include "lobby/user.h"
#include "lobby/user_list.h"

#include <wx/arrstr.h>
#include <wx/colour.h>

#include <algorithm>
#include <map>
#include <vector>

/// A team of a recorded game.
struct TeamInfo
{
    /// The replay's script had a section for this team, and it was read.
    bool read = false;
    int leader = 0;
    int start_x = 0;
    int start_y = 0;
    int ally = 0;
    wxColour colour;
    wxString side_name;
    int handicap = 0;
    /// Index of the side name among the game's sides, -1 when it is none of them.
    int side = 0;
};

/// An ally team of a recorded game.
struct AllyInfo
{
    bool read = false;
    int num_allies = 0;
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;
};

/// A battle: the room in which players, bots, teams, colours, start rectangles, restrictions and options come
/// together before the engine starts. It is the list of its members, bots included. It owns its bots; the other
/// members belong to the lobby server's model or to the kind of battle.
class IBattle : public UserList
{
public:
    IBattle() = default;
    /// The copy lists the same members; a kind of battle that is copied lists its own ones instead.
    IBattle(const IBattle&) = default;
    IBattle& operator=(const IBattle&) = default;
    virtual ~IBattle() = default;

    /// The local user in this battle.
    virtual User& GetMe() const = 0;
    /// True for the founder, and for the client that a relay host runs the battle for.
    virtual bool IsFounderMe() const;

    /// Tells the others what changed: a set of `HostInfo` bits, or one option by its tag (see `OptionTag`).
    virtual void SendHostInfo(int /*flags*/) {}
    virtual void SendHostInfo(const wxString& /*tag*/) {}
    virtual void SendUserPosition(User& /*user*/) {}
    virtual void SendMyBattleStatus() {}
    /// Tells the windows that the option with this tag changed.
    virtual void Update(const wxString& /*tag*/) {}

    // Members
    User& OnUserAdded(User& user);
    void OnUserRemoved(User& user);
    /// Takes out who may be taken out by this client: anybody by the founder, bots by everyone.
    void RemoveUserIfAllowed(User& user);
    User& OnBotAdded(const wxString& nick, const UserBattleStatus& status);
    void OnUserBattleStatusUpdated(User& user, UserBattleStatus status);
    void OnSelfLeftBattle();

    User& GetFounder() const;
    /// Null between his leaving and the end of the battle.
    User* FindFounder() const;
    unsigned GetNumBots() const { return m_bots.size(); }
    /// Members that are no bots, spectators included.
    unsigned GetNumPlayers() const { return GetNumUsers() - GetNumBots(); }
    /// Members that are no spectators, bots included: they take the places of the battle. The host may announce more
    /// spectators than there are members.
    int GetNumActivePlayers() const { return std::max(0, static_cast<int>(GetNumUsers()) - GetSpectators()); }
    int GetPlayerNum(const User& user) const;
    int GetMyPlayerNum() const;
    bool IsEveryoneReady() const;
    bool IsFull() const;

    /// The lowest number that no member holds.
    int GetFreeTeamNum(bool without_me) const;
    int GetFreeAlly(bool without_me) const;

    /// Change a member's status where this client may: as founder, or for a bot. Online the server hears of it.
    virtual void ForceTeam(User& user, int team);
    virtual void ForceAlly(User& user, int ally);
    virtual void ForceSide(User& user, int side);
    virtual void ForceColour(User& user, const wxColour& colour);
    virtual void ForceSpectator(User& user, bool spectator);
    virtual void SetHandicap(User& user, int handicap);

    // Colours
    const std::vector<wxColour>& GetFixColoursPalette() const;
    /// Index of the palette colour nearest to the given one, among those whose counter in `excluded` is 0.
    int GetClosestFixColour(const wxColour& colour, const std::vector<int>& excluded, int& difference) const;
    wxColour GetFixColour(int index) const;
    /// A colour that no player has yet.
    wxColour GetNewColour() const;
    /// The same for a member, whose own colour is left out.
    wxColour GetFreeColour(const User& user) const;
    /// The largest difference of the red, green and blue parts.
    int ColourDifference(const wxColour& a, const wxColour& b) const;

    // Map and game: what the host announced, and the record of the same in the local content
    void SetHostMap(const wxString& name, const wxString& hash);
    void SetHostMod(const wxString& name, const wxString& hash);
    void SetLocalMap(const GarvikMap& map);
    void SetLocalMod(const GarvikMod& mod);
    /// The local record of the host's map, empty or the one before when the map is not installed.
    const GarvikMap& LoadMap();
    const GarvikMod& LoadMod();
    /// Whether `LoadMap` has the host's map.
    bool IsLocalMapLoaded() const { return m_map.is_loaded; }
    wxString GetHostMapName() const { return m_map.host.name; }
    wxString GetHostMapHash() const { return m_map.host.hash; }
    wxString GetHostModName() const { return m_mod.host.name; }
    wxString GetHostModHash() const { return m_mod.host.hash; }
    bool MapExists() const { return m_map.exists; }
    bool ModExists() const { return m_mod.exists; }
    void RefreshMapModExists();
    bool IsSynced();
    /// The local user may still have the third side of another game: where there are but two, he takes the first.
    void TakeSideOfGame();

    // Start positions, of which each team has one
    /// The first start position of the map that no player has, else the middle of the map.
    UserPosition GetFreePosition();
    /// Gives everybody who plays the position of his team. The host finds one for each new team, on another map for all
    /// of them, and announces it.
    void AssignFreePositions();
    /// The team may still be without players.
    void SetStartPosition(int team, const UserPosition& position);
    UserPosition GetStartPosition(int team) const;

    // Start rectangles, by ally number. A number may have none: its record does not exist.
    void AddStartRect(unsigned ally, int left, int top, int right, int bottom);
    /// Marks, for the next announcement; `StartRectRemoved` and the like confirm it.
    void RemoveStartRect(unsigned ally);
    void ResizeStartRect(unsigned ally);
    void StartRectAdded(unsigned ally);
    void StartRectRemoved(unsigned ally);
    void StartRectResized(unsigned ally);
    BattleStartRect GetStartRect(unsigned ally) const;
    /// One more than the highest ally number that has a rectangle.
    unsigned GetNumRects() const { return m_start_rects.size(); }
    void ClearStartRects() { m_start_rects.clear(); }

    // How many units of a kind may be built
    void SetRestriction(const wxString& unit, int limit) { m_restrictions[unit] = limit; }
    void RemoveRestriction(const wxString& unit) { m_restrictions.erase(unit); }
    void ClearRestrictions() { m_restrictions.clear(); }
    std::map<wxString, int> GetRestrictions() const { return m_restrictions; }

    OptionsWrapper& GetOptionsWrapper() { return m_options_wrapper; }

    // Presets: named settings of a battle, kept in the program's settings
    bool LoadPreset(const wxString& name);
    void SavePreset(const wxString& name);
    void DeletePreset(const wxString& name);
    wxString GetPresetName() const { return m_preset_name; }
    wxArrayString GetPresetList() const;
    /// The stored name that equals the given one without regard to case, empty when there is none.
    wxString FindPreset(const wxString& name) const;

    // The lobby's settings
    const BattleOptions& GetBattleOptions() const { return m_options; }
    void SetBattleOptions(const BattleOptions& options) { m_options = options; }
    int GetBattleId() const { return m_options.battle_id; }
    bool IsSameBattle(const IBattle& other) const { return GetBattleId() == other.GetBattleId(); }
    bool IsInBattleList() const { return m_options.in_battle_list; }
    void SetInBattleList(bool in_list) { m_options.in_battle_list = in_list; }
    void SetIsReplay(bool replay) { m_options.replay = replay; }
    bool IsLocked() const { return m_options.locked; }
    void SetIsLocked(bool locked) { m_options.locked = locked; }
    bool IsPassworded() const { return m_options.passworded; }
    void SetIsPassworded(bool passworded) { m_options.passworded = passworded; }
    bool IsProxy() const { return m_options.proxy; }
    void SetIsProxy(bool proxy) { m_options.proxy = proxy; }
    NatType GetNatType() const { return m_options.nat_type; }
    void SetNatType(NatType type) { m_options.nat_type = type; }
    int GetHostPort() const { return m_options.host_port; }
    void SetHostPort(int port) { m_options.host_port = port; }
    wxString GetHostIp() const { return m_options.host_ip; }
    void SetHostIp(const wxString& ip) { m_options.host_ip = ip; }
    int GetExternalUdpSourcePort() const { return m_options.external_udp_source_port; }
    void SetExternalUdpSourcePort(int port) { m_options.external_udp_source_port = port; }
    int GetMyInternalUdpSourcePort() const { return m_options.my_internal_udp_source_port; }
    void SetMyInternalUdpSourcePort(int port) { m_options.my_internal_udp_source_port = port; }
    void SetFounder(const wxString& nick) { m_options.founder = nick; }
    int GetMaxPlayers() const { return m_options.max_players; }
    void SetMaxPlayers(int count) { m_options.max_players = count; }
    int GetSpectators() const { return m_options.spectators; }
    void SetSpectators(int count) { m_options.spectators = count; }
    int GetRankNeeded() const { return m_options.rank_needed; }
    void SetRankNeeded(int rank) { m_options.rank_needed = rank; }
    wxString GetDescription() const { return m_options.description; }
    void SetDescription(const wxString& description) { m_options.description = description; }

    bool GetInGame() const { return m_in_game; }
    void SetInGame(bool in_game) { m_in_game = in_game; }
    /// While this client writes its own start script, a battle on a relay host is not founded by it.
    void SetScriptGenerating(bool generating) { m_generating_script = generating; }

    // What a replay's script says about its teams, by number
    std::map<int, TeamInfo> GetTeamInfos() const { return m_team_infos; }
    void SetTeamInfos(const std::map<int, TeamInfo>& infos) { m_team_infos = infos; }
    std::map<int, AllyInfo> GetAllyInfos() const { return m_ally_infos; }
    void SetAllyInfos(const std::map<int, AllyInfo>& infos) { m_ally_infos = infos; }

protected:
    BattleOptions m_options;
    /// This client has joined the battle.
    bool m_joined = false;

private:
    /// A map or a game: what the host announced, and the record of the same in the local content.
    template <typename Record>
    struct Content
    {
        /// These say whether it is another one.
        bool SetHost(const wxString& name, const wxString& hash);
        bool SetLocal(const Record& record);
        void ForgetLocal();
        const Record& Load(const char* missing, Record (*read)(const wxString& name));

        Record host;
        Record local;
        bool is_loaded = false; ///< `local` is the host's
        bool exists = false;    ///< the local content has the host's
    };

    int GetFreeNumber(int UserBattleStatus::*field, bool without_me) const;
    template <typename Value>
    void Force(User& user, Value UserBattleStatus::*field, const Value& value) const;
    void UpdateSpectators();
    void RefreshMapExists();
    void RefreshModExists();
    void ForgetUnusedPositions();
    bool IsStartPosition(const UserPosition& position) const;

    // What presets hold beside the options
    void SaveStartRects(std::map<wxString, wxString>& values) const;
    void LoadPresetMap(const wxString& name);
    void LoadStartRects(const std::map<wxString, wxString>& values);
    void LoadRestrictions(const std::map<wxString, wxString>& values);

    Content<GarvikMap> m_map;
    Content<GarvikMod> m_mod;
    std::map<int, UserPosition> m_start_positions; ///< by team, as the host has announced them
    wxString m_positions_map_hash;                 ///< the map that the host has found them on
    std::vector<BattleStartRect> m_start_rects;
    std::map<wxString, int> m_restrictions;
    OptionsWrapper m_options_wrapper;
    bool m_in_game = false;
    bool m_generating_script = false;
    wxString m_preset_name;

    /// The member list points at these records: a node-based map never moves them.
    std::map<wxString, User> m_bots;

    std::map<int, TeamInfo> m_team_infos;
    std::map<int, AllyInfo> m_ally_infos;
};
