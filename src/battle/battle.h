#pragma once

#include "battle/auto_host.h"
#include "battle/ibattle.h"

#include <set>

class Server;

/// A battle on the lobby server. Almost everything done to it is a request to the server; the model changes when the
/// server answers.
class Battle : public IBattle
{
public:
    Battle(Server& server, int battle_id);
    ~Battle() override;
    Battle(const Battle&) = delete;
    Battle& operator=(const Battle&) = delete;

    void Join(const wxString& password);
    void Leave();

    User& GetMe() const override;
    void SetImReady(bool ready);
    /// The server asks for this client's status: a free team, and the colour of the last battle.
    void SetColourFromSettings();

    void Say(const wxString& text);
    /// An action line of the local user, which every member sees.
    void DoAction(const wxString& text);

    void ForceSide(User& user, int side) override;
    void ForceTeam(User& user, int team) override;
    void ForceAlly(User& user, int ally) override;
    void ForceColour(User& user, const wxColour& colour) override;
    void ForceSpectator(User& user, bool spectator) override;
    void KickPlayer(User& user);
    /// A resource bonus in percent.
    void SetHandicap(User& user, int handicap) override;
    void AddBot(const wxString& nick, const UserBattleStatus& status);

    void SendHostInfo(int flags) override;
    void SendHostInfo(const wxString& tag) override;
    void SendUserPosition(User& user) override;
    void SendMyBattleStatus() override;
    void Update();
    void Update(const wxString& tag) override;

    /// The host locks or opens the battle himself.
    void Lock(bool locked);
    /// Lock the battle when its game starts, and open it again when the engine ends.
    bool GetAutoLockOnStart() const { return m_auto_lock_on_start; }
    void SetAutoLockOnStart(bool lock) { m_auto_lock_on_start = lock; }
    void LockForGame();
    /// Unless the host had locked it himself.
    void UnlockAfterGame();
    bool GetLockExternalBalanceChanges() const { return m_options.lock_external_balance_changes; }
    void SetLockExternalBalanceChanges(bool locked);

    /// The founder, and the local user while a relay host founds the battle for him.
    bool IsHost(const User& user) const;
    /// Whose engine is the game's host needn't say that he is ready.
    bool AmIAlwaysReady() const { return IsFounderMe() && !IsProxy(); }
    void RingNotReadyPlayers();

    User& OnUserAdded(User& user);
    void OnUserRemoved(User& user);
    void OnUserBattleStatusUpdated(User& user, UserBattleStatus status);

    /// Spreads the control teams over so many alliances of about the same strength; 0 takes as many as there are start
    /// rectangles. Type 1 places them in random order, any other type the strongest first.
    void Autobalance(int type, bool clans, bool strong_clans, int num_alliances);
    /// Spreads the players over so many control teams, or only makes the team numbers unique when there are enough.
    void FixTeamIDs(int type, bool clans, bool strong_clans, int num_control_teams);
    void FixColours();

    /// Carries out a line like "/ban Bob"; false when it is no command of the battle.
    bool ExecuteHostCommand(const wxString& line);
    /// Kicks a banned member, and says whether it did.
    bool CheckBan(User& user);
    void ForceUnsyncedToSpectate();

    Server& GetServer() const { return m_server; }
    AutoHost& GetAutoHost() { return m_auto_host; }
    int GetBattleIdMember() const { return m_battle_id; }

private:
    // The founder's commands
    void Ban(const wxString& nick);
    void BanWithAddress(const wxString& nick);
    void Unban(const wxString& nick_or_ip);
    void ShowBanList(const wxString&);

    void ForgetBots();
    bool ApplyRankLimit(User& user);
    void MakeTeamsUnique(const std::vector<User*>& players, const std::set<int>& bot_teams);
    /// A line that only this client sees.
    void ShowNotice(const wxString& text, const wxString& actor = " ");

    std::set<wxString> m_banned_nicks;
    std::set<wxString> m_banned_ips;
    Server& m_server;
    AutoHost m_auto_host;
    bool m_auto_lock_on_start = false;
    bool m_is_locked_for_game = false;
    const int m_battle_id;
};
