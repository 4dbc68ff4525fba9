/*
 * Keeps the list of servers with their addresses and accounts below /Server/Servers. The built-in
 * ones are entered there like others, with addresses from GetEndpoint, which also takes in what
 * the configuration holds for that endpoint. A server without a stored host or port gets the
 * official server's.
 */
#include "settings/settings.h"

#include "base/safe_text.h"
#include "settings/qn_win_conf.h"

namespace
{
struct BuiltInServer
{
    const char* name;
    const Endpoint& endpoint;
};

// The first row becomes the default server. ConvertOldServerSettings uses its name too, so the two
// have to change together.
constexpr BuiltInServer built_in_servers[] = {
    {"Official server", Endpoints::OfficialServer},
    {"Backup server 1", Endpoints::BackupServer1},
    {"Backup server 2", Endpoints::BackupServer2},
    {"Test server", Endpoints::TestServer},
};

wxString ServerKey(const wxString& server)
{
    return "/Server/Servers/" + SettingsKeyPart(server);
}
} // namespace

wxArrayString Settings::GetServers()
{
    return GetNameList("/Server/Servers");
}

bool Settings::ServerExists(const wxString& server)
{
    return Exists(ServerKey(server));
}

// Only the address is written, so a known server can be given a new one without losing its nick
// and password.
void Settings::SetServer(const wxString& server, const wxString& host, int port)
{
    WriteText(ServerKey(server) + "/Host", host);
    WriteNumber(ServerKey(server) + "/Port", port);
}

void Settings::DeleteServer(const wxString& server)
{
    m_config->DeleteGroup(ServerKey(server));
}

wxString Settings::GetServerHost(const wxString& server)
{
    return ReadText(ServerKey(server) + "/Host", GetEndpoint(Endpoints::OfficialServer).host);
}

int Settings::GetServerPort(const wxString& server)
{
    return ReadNumber(ServerKey(server) + "/Port", Endpoints::OfficialServer.port);
}

wxString Settings::GetServerAccountNick(const wxString& server)
{
    return ReadText(ServerKey(server) + "/Nick");
}

void Settings::SetServerAccountNick(const wxString& server, const wxString& nick)
{
    m_config->TakeAsOneValue(ServerKey(server));
    WriteText(ServerKey(server) + "/Nick", nick);
}

wxString Settings::GetServerAccountPass(const wxString& server)
{
    return ReadSecret(ServerKey(server) + "/Pass");
}

// Written with WriteSecret and read with ReadSecret: the two have to stay a pair.
void Settings::SetServerAccountPass(const wxString& server, const wxString& password)
{
    m_config->TakeAsOneValue(ServerKey(server));
    WriteSecret(ServerKey(server) + "/Pass", password);
}

bool Settings::GetServerAccountSavePass(const wxString& server)
{
    return ReadFlag(ServerKey(server) + "/savepass", false);
}

void Settings::SetServerAccountSavePass(const wxString& server, bool save)
{
    WriteFlag(ServerKey(server) + "/savepass", save);
}

bool Settings::ShouldAddDefaultServerSettings()
{
    // Looks at all of /Server, not just the list, so other entries below it keep the defaults out
    // as well.
    return !Exists("/Server");
}

void Settings::SetDefaultServerSettings()
{
    for (const BuiltInServer& server : built_in_servers)
    {
        const HostAndPort address = GetEndpoint(server.endpoint);
        SetServer(server.name, address.host, address.port);
    }
    SetDefaultServer(built_in_servers[0].name);
}

HostAndPort Settings::GetEndpoint(const Endpoint& endpoint)
{
    return ParseEndpoint(endpoint, PeekText(wxString("/Endpoints/") + endpoint.name, ""));
}
