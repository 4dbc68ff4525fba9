#pragma once

#include "lobby/user_status.h"

class Battle;
class ChatPanel;
class Server;

/// Who a user is and what he is doing, without the lobby around him.
class CommonUser
{
public:
    explicit CommonUser(const wxString& nick = "", const wxString& country = "", int cpu = 0);
    virtual ~CommonUser() = default;

    const wxString& GetNick() const { return m_nick; }
    virtual void SetNick(const wxString& nick) { m_nick = nick; }

    /// Two letters, as the server sent them.
    const wxString& GetCountry() const { return m_country; }
    virtual void SetCountry(const wxString& country) { m_country = country; }

    /// The processor's clock in MHz.
    int GetCpu() const { return m_cpu; }
    void SetCpu(int cpu) { m_cpu = cpu; }

    UserStatus GetStatus() const { return m_status; }
    UserStatus& Status() { return m_status; }
    virtual void SetStatus(const UserStatus& status) { m_status = status; }

    const UserBattleStatus& GetBattleStatus() const { return m_battle_status; }
    UserBattleStatus& BattleStatus() { return m_battle_status; }

    bool Equals(const CommonUser& other) const { return m_nick == other.m_nick; }

private:
    wxString m_nick;
    wxString m_country;
    int m_cpu;
    UserStatus m_status;
    UserBattleStatus m_battle_status;
};

/// A user of a lobby server, or a bot in a battle.
class User : public CommonUser
{
public:
    explicit User(const wxString& nick = "", const wxString& country = "", int cpu = 0);
    User(const wxString& nick, const wxString& country, int cpu, Server& server);
    User(const wxString& nick, Server& server);
    explicit User(Server& server);
    /// The chat page stays with the original.
    User(const User& other);
    User& operator=(const User& other);
    /// Detaches the chat page.
    ~User() override;

    /// The page of the private chat with this user; null when none is open. `ChatPanel` sets and clears it.
    ChatPanel* chat_panel = nullptr;

    Server* GetServer() const { return m_server; }

    /// The online battle that the user is in; null when there is none, or no longer.
    Battle* GetBattle() const;
    void SetBattle(const Battle* battle);

    void SetCountry(const wxString& country) override;
    void SetStatus(const UserStatus& status) override;
    /// Takes over what the given status says; what it leaves open keeps its value.
    void UpdateBattleStatus(const UserBattleStatus& status);

    // These need a server.
    void Say(const wxString& text) const;
    void DoAction(const wxString& text) const;
    /// Handles "/me"; false when the text is another command.
    bool ExecuteSayCommand(const wxString& text) const;
    void SendMyUserStatus() const;

    // Places in the list of `icons()`.
    int GetFlagIconIndex() const;
    int GetRankIconIndex() const;
    int GetStatusIconIndex() const;

    int GetRank() const { return GetStatus().rank; }
    static wxString GetRankName(int rank);
    /// The user's weight when teams are balanced.
    float GetBalanceRank() const;
    /// The tag between the first brackets of the nick.
    wxString GetClan() const;

private:
    Server* m_server = nullptr;
    int m_battle_id = -1;         ///< no pointer: the battle may have gone
    mutable int m_flag_icon = -1; ///< -1 until somebody asks: each look-up of an unknown country is logged
};
