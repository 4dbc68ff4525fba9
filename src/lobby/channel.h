#pragma once

#include "lobby/user_list.h"

#include <wx/regex.h>

#include <set>

class ChatPanel;
class Server;
class Ui;

/// A chat channel that the player has joined: who is in it, its topic, and the player's own ban rules for it.
/// The server owns its channels; the users belong to the server too.
class Channel : public UserList
{
public:
    Channel(Server& server, Ui& ui);
    virtual ~Channel();
    Channel(const Channel&) = delete;
    Channel& operator=(const Channel&) = delete;

    /// The page that shows the channel, null while there is none.
    ChatPanel* panel = nullptr;

    wxString GetName() const { return m_name; }
    void SetName(const wxString& name) { m_name = name; }
    wxString GetTopic() const { return m_topic; }
    wxString GetTopicSetBy() const { return m_topic_nick; }
    wxString GetPassword() const { return m_password; }
    void SetPassword(const wxString& password) { m_password = password; }
    Server& GetServer() const { return m_serv; }
    User& GetMe() const;

    void Say(const wxString& text);
    void DoAction(const wxString& text);
    void Leave();

    void AddUser(User& user);

    // What the server reports. A kick for a banned user goes out before the page shows him.
    void OnChannelJoin(User& user);
    void Joined(User& user);
    void Left(User& user, const wxString& reason);
    void SetTopic(const wxString& topic, const wxString& nick);
    void Said(User& user, const wxString& text);
    void DidAction(User& user, const wxString& text);

    bool IsBanned(const wxString& nick) const;
    void CheckBanned(const wxString& nick);

    /// Carries out a line such as "/me waves"; false when it is no command of a channel.
    bool ExecuteSayCommand(const wxString& line);

private:
    struct Command;

    bool IsBannedByPattern(const wxString& nick) const;
    void Kick(const wxString& nick);
    void Echo(const wxString& text);
    void UsePattern(wxRegEx& regex, bool& in_use, const wxString& pattern);

    Server& m_serv;
    Ui& m_ui;
    std::set<wxString> m_banned_users;
    bool m_do_ban_regex = false;
    wxRegEx m_ban_regex;
    bool m_do_unban_regex = false;
    wxRegEx m_unban_regex;
    wxString m_ban_regex_msg;
    wxString m_topic;
    wxString m_topic_nick;
    wxString m_name;
    wxString m_password;
};
