#pragma once

#include "battle/battle.h"
#include "common/socket.h"
#include "content/igarvik.h"
#include "lobby/server.h"
#include "lobbyd/world.h"
#include "support/line_client.h"
#include "support/program_test.h"
#include "ui/ui.h"

#include <boost/asio/ip/udp.hpp>

/// Somebody else in the lobby, who speaks the protocol by hand.
class Player : public LineClient
{
public:
    Player(uint16_t port, const std::string& nick) : LineClient(port)
    {
        Send("LOGIN " + nick + " Xr4ilOzQ4PCOq3aQ0qbuaQ== 3000 * Quennet 0.1\t1");
        EXPECT_TRUE(WaitForLine("LOGININFOEND"));
    }

    /// Waits for the line while the program goes on.
    bool Hears(const std::string& beginning)
    {
        bool heard = false;
        return WaitUntil([&] { return heard = heard || WaitForLine(beginning, std::chrono::milliseconds(10)); });
    }
};

/// The program as "ann", in a lobby that knows its business and where others may join.
class BattleTest : public ProgramTest
{
protected:
    explicit BattleTest(const WorldOptions& world = {}) : ProgramTest(std::make_unique<LobbyPeer>(world))
    {
        Configure("/Orvel/Paths/default/OrvelBinPath", content.AddEngine());
        Start();
        EXPECT_TRUE(WaitUntil([] { return ui().HasServer() && ui().GetServer().IsOnline(); }));
        ui().GetServer().GetSocket()->SetSendRateLimit(0);
    }

    /// Opens battle 1 with "Iron Dawn 1.2" on "Twin_Rivers.smf".
    Battle& Host(NatType nat_type = NAT_None)
    {
        BattleOptions options = Options();
        options.nat_type = nat_type;
        ui().GetServer().HostBattle(options, "");
        return Room();
    }

    BattleOptions Options() const
    {
        BattleOptions options;
        options.map_name = "Twin_Rivers.smf";
        options.map_hash = garvik().GetMap(options.map_name).hash;
        options.mod_name = "Iron Dawn 1.2";
        options.mod_hash = garvik().GetMod(options.mod_name).hash;
        options.host_port = game_port;
        options.max_players = 8;
        options.description = "come in";
        return options;
    }

    /// The battle that the windows show.
    Battle& Room()
    {
        EXPECT_TRUE(WaitUntil([] { return ui().GetRoomBattleId().has_value(); }));
        return ui().GetServer().GetBattle(*ui().GetRoomBattleId());
    }

    /// Of this test alone: others run at the same time.
    static int FindFreePort()
    {
        using boost::asio::ip::udp;
        boost::asio::io_context context;
        return udp::socket(context, udp::endpoint(boost::asio::ip::address_v4::loopback(), 0)).local_endpoint().port();
    }

    const int game_port = FindFreePort();
};

inline UserBattleStatus BotStatus(const wxString& ai_name, const wxString& ai_version, const wxString& owner)
{
    UserBattleStatus status;
    status.ai_name = ai_name;
    status.ai_version = ai_version;
    status.owner = owner;
    return status;
}
