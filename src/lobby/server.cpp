#include "lobby/server.h"

#include "base/checks.h"

Server::Server() : battles_iter(nullptr) {}
Server::~Server() = default;
void Server::SetSocket(Socket*)
{
    NotBuilt();
}
User& Server::_AddUser(const wxString&)
{
    NotBuilt();
}
void Server::_RemoveUser(const wxString&)
{
    NotBuilt();
}
Channel& Server::GetChannel(const wxString&)
{
    NotBuilt();
}
bool Server::ChannelExists(const wxString&)
{
    NotBuilt();
}
int Server::GetNumChannels()
{
    NotBuilt();
}
Channel& Server::GetChannelAt(int)
{
    NotBuilt();
}
Channel& Server::_AddChannel(const wxString&)
{
    NotBuilt();
}
void Server::_RemoveChannel(const wxString&)
{
    NotBuilt();
}
Battle& Server::GetBattle(int)
{
    NotBuilt();
}
bool Server::BattleExists(int)
{
    NotBuilt();
}
Battle& Server::_AddBattle(int)
{
    NotBuilt();
}
void Server::_RemoveBattle(int)
{
    NotBuilt();
}
wxString Server::GetChannelKey(const wxString&) const
{
    NotBuilt();
}
