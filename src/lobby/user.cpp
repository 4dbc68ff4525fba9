/*
 * Ties a user's data to his server, his battle and the icons and chat page that show him. The
 * battle is kept as an id and looked up through the server at each GetBattle(), on which
 * SetStatus() and GetStatusIconIndex() rely. SetCountry() and SetStatus() let CommonUser store the
 * value first and then bring up to date what depends on it.
 */
#include "lobby/user.h"

#include "battle/battle.h"
#include "lobby/server.h"
#include "ui/ui.h"

#include <wx/intl.h>
#include <wx/log.h>

CommonUser::CommonUser(const wxString& nick, const wxString& country, int cpu)
    : m_nick(nick), m_country(country), m_cpu(cpu)
{
}

User::User(const wxString& nick, const wxString& country, int cpu) : CommonUser(nick, country, cpu) {}

User::User(const wxString& nick, const wxString& country, int cpu, Server& server)
    : CommonUser(nick, country, cpu), m_server(&server)
{
}

User::User(const wxString& nick, Server& server) : User(nick, "", 0, server) {}

User::User(Server& server) : User("", server) {}

// The flag index isn't copied either: it starts at -1 and is looked up when first asked for.
User::User(const User& other) : CommonUser(other), m_server(other.m_server), m_battle_id(other.m_battle_id) {}

// Leaves chat_panel alone, so the target keeps the page it had.
User& User::operator=(const User& other)
{
    CommonUser::operator=(other);
    m_server = other.m_server;
    m_battle_id = other.m_battle_id;
    m_flag_icon = other.m_flag_icon;
    return *this;
}

User::~User()
{
    Ui::DetachChatPanel(*this);
}

Battle* User::GetBattle() const
{
    // The order matters: the server pointer is tested before it is used, and GetBattle() is asked
    // only for an id that exists.
    if (!m_server || m_battle_id < 0 || !m_server->BattleExists(m_battle_id))
        return nullptr;
    return &m_server->GetBattle(m_battle_id);
}

void User::SetBattle(const Battle* battle)
{
    m_battle_id = battle ? battle->GetBattleId() : -1;
}

void User::SetCountry(const wxString& country)
{
    CommonUser::SetCountry(country);
    // The remembered index belongs to the old country; -1 forces a new look-up.
    m_flag_icon = -1;
}

void User::SetStatus(const UserStatus& status)
{
    CommonUser::SetStatus(status);
    Battle* battle = GetBattle();
    // Only the founder's status refreshes the battle, and it is stored by now, so Update() can see
    // the new one.
    if (battle && battle->GetBattleOptions().founder == GetNick())
        battle->Update();
}

void User::UpdateBattleStatus(const UserBattleStatus& status)
{
    // Must be a copy: the next lines overwrite the very object that GetBattleStatus() refers to.
    const UserBattleStatus previous = GetBattleStatus();
    UserBattleStatus& merged = BattleStatus();
    merged = status;

    // Empty texts, coordinates of 0 or less and port 0 count as left open; all other fields are
    // taken as given. An empty owner therefore can't erase a known one.
    for (const auto text :
         {&UserBattleStatus::owner, &UserBattleStatus::ai_name, &UserBattleStatus::ai_version, &UserBattleStatus::ip})
        if ((merged.*text).empty())
            merged.*text = previous.*text;
    for (const auto coordinate : {&UserPosition::x, &UserPosition::y})
        if (merged.pos.*coordinate <= 0)
            merged.pos.*coordinate = previous.pos.*coordinate;
    if (merged.udp_port == 0)
        merged.udp_port = previous.udp_port;
}

void User::Say(const wxString& text) const
{
    m_server->SayPrivate(GetNick(), text);
}

void User::DoAction(const wxString& text) const
{
    m_server->DoActionPrivate(GetNick(), text);
}

bool User::ExecuteSayCommand(const wxString& text) const
{
    // Case doesn't matter: "/ME waves" sends the action "waves". A bare "/me" is handled too, with
    // an empty text.
    if (text.BeforeFirst(' ').Lower() != "/me")
        return false;
    DoAction(text.AfterFirst(' '));
    return true;
}

void User::SendMyUserStatus() const
{
    m_server->SendMyUserStatus();
}

int User::GetFlagIconIndex() const
{
    if (m_flag_icon < 0)
        m_flag_icon = Ui::GetFlagIcon(GetCountry());
    return m_flag_icon;
}

int User::GetRankIconIndex() const
{
    return Ui::GetRankIcon(GetRank());
}

int User::GetStatusIconIndex() const
{
    return Ui::GetUserStateIcon(GetStatus(), GetBattle() != nullptr);
}

wxString User::GetRankName(int rank)
{
    constexpr const char* names[] = {wxTRANSLATE("Newbie"),      wxTRANSLATE("Beginner"),
                                     wxTRANSLATE("Average"),     wxTRANSLATE("Above average"),
                                     wxTRANSLATE("Experienced"), wxTRANSLATE("Highly experienced"),
                                     wxTRANSLATE("Veteran")};
    // Ranks 0 to 6 have names; anything else, 7 included, is "Unknown".
    const bool named = rank >= 0 && rank < static_cast<int>(std::size(names));
    return named ? wxGetTranslation(names[rank]) : _("Unknown");
}

float User::GetBalanceRank() const
{
    // Rank 0 weighs 1.0, rank 3 weighs 1.05 and rank 6 weighs 1.1.
    return static_cast<float>(1.0 + GetRank() * 0.1 / 6);
}

wxString User::GetClan() const
{
    // "[ABC]Joe" gives "ABC". Without a "[", or with no "]" after it, the result is empty.
    const wxString tag = GetNick().AfterFirst('[');
    return tag.Contains("]") ? tag.BeforeFirst(']') : wxString();
}
