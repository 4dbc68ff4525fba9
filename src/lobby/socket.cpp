/*
 * Defines the members of Socket with bodies that only call NotBuilt(), the destructor excepted.
 */
#include "lobby/socket.h"

#include "base/checks.h"

Socket::Socket(iNetClass&, bool)
{
    NotBuilt();
}
// Has nothing to release, since the class declares no data members.
Socket::~Socket() = default;
void Socket::Connect(const wxString&, uint16_t)
{
    NotBuilt();
}
void Socket::Disconnect()
{
    NotBuilt();
}
// NotBuilt() must not return here: running off the end of a function with a result is undefined
// behaviour.
SockState Socket::State()
{
    NotBuilt();
}
bool Socket::Send(const wxString&)
{
    NotBuilt();
}
wxString Socket::Receive()
{
    NotBuilt();
}
void Socket::OnTimer(int)
{
    NotBuilt();
}
void Socket::SetSendRateLimit(int)
{
    NotBuilt();
}
void Socket::SetTimeout(int)
{
    NotBuilt();
}
void Socket::SetPingInfo(const wxString&, int)
{
    NotBuilt();
}
int Socket::GetPingInterval() const
{
    NotBuilt();
}
bool Socket::GetPingEnabled() const
{
    NotBuilt();
}
void Socket::Ping()
{
    NotBuilt();
}
wxString Socket::GetLocalAddress() const
{
    NotBuilt();
}
wxString Socket::GetMacAddress()
{
    NotBuilt();
}
