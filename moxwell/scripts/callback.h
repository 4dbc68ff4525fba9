#pragma once

#include "moxwell/scripts/script_value.h"

#include <optional>

/// All users, battles and groups at one moment. In Python their dictionaries point to each other; here the links are
/// indexes.
struct LobbyDicts
{
    struct User
    {
        ScriptValue dict;
        std::optional<size_t> battle;
        std::optional<size_t> group;
    };

    struct Battle
    {
        ScriptValue dict;
        /// The founder comes first.
        std::vector<size_t> members;
    };

    struct Group
    {
        ScriptValue dict;
        /// By name; a member who is offline is no user.
        std::vector<std::pair<wxString, std::optional<size_t>>> members;
    };

    std::vector<User> users;
    std::vector<Battle> battles;
    std::vector<Group> groups;

    /// The player's own battle, and the values of the battle room.
    std::optional<size_t> current_battle;
    ScriptValue room;
};

/// What `lobbyscript.Callback` does: tells the lobby's state, and acts in it. All of it runs on the main thread.
class TCallback
{
public:
    static LobbyDicts BuildLobbyDicts();
    static ScriptValue GetMyUser();
    static ScriptValue GetReplays();
    static ScriptValue GetMaps();
    static ScriptValue GetMods();
    static ScriptValue GetServers();

    static void ShowDebugWindow();
    static void ExitLobby();
    static void SocketConnect(const wxString& address, int port);
    static void PerformConnected();
    static void PerformDisconnected();
    static void Disconnect();
    static void LoadScripts();
    static void ReloadScripts();
    static void ReloadScript(const wxString& name);
    static void SendProtocol(const wxString& data);
    static void HandleProtocol(const wxString& data);
    static void SetGroups(const ScriptValue& groups);
    static bool HostBattle(int players, int rank_limit, const wxString& game, const wxString& description,
                           const wxString& password, int port, int nat_traversal);
    static bool HostReplay(const wxString& replay_file, int players, int rank_limit, const wxString& description,
                           const wxString& password, int port, int nat_traversal);
    static bool JoinBattle(int battle_id, const wxString& password);
    static void LeaveBattle();
    static bool StartBattle();
    /// Gives the new state.
    static bool SetMyReadyStatus(bool ready);
    static void SetMyBattleStatus(bool spectator);
    static void SetServers(const ScriptValue& servers);
    static bool ChangeMap(const wxString& map_name);
};
