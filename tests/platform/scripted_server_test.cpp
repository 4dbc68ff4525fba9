/*
 * Tests the scripted server that other tests rely on: how it splits and keeps what arrives, sends
 * slowly, cuts a connection and accepts the next.
 */
#include "lobbyd/scripted_server.h"

#include "support/line_client.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(ScriptedServer, SendsWhatItIsToldAndRemembersWhatArrives)
{
    ScriptedServer server;
    LineClient client(server.Port());
    EXPECT_EQ(client.WaitForLine("ZarnServer"), "ZarnServer 0.35 * 8201 0");

    // Covers both line ends and a line that comes in two parts. Waiting for PING first must not
    // lose LOGIN.
    client.SendBytes("LOGIN ann\nPING\r\nhal");
    client.SendBytes("f\n");
    EXPECT_EQ(server.WaitForLine("PING"), "PING");
    EXPECT_EQ(server.WaitForLine("LOGIN"), "LOGIN ann");
    EXPECT_EQ(server.WaitForLine("LOGIN", 20ms), std::nullopt) << "a line is taken once";
    EXPECT_EQ(server.WaitForLine("half"), "half");
    std::string bytes;
    for (const auto& received : server.Everything())
        bytes += received.bytes;
    EXPECT_EQ(bytes, "LOGIN ann\nPING\r\nhalf\n");

    const auto start = std::chrono::steady_clock::now();
    server.SendInPieces("SAID main bob hi\n", 6, 30ms);
    server.Send("PONG");
    EXPECT_EQ(client.WaitForLine("SAID"), "SAID main bob hi");
    // The 17 bytes make three pieces of at most 6, and 3 * 30 ms are 90 ms.
    EXPECT_GE(std::chrono::steady_clock::now() - start, 90ms);
    EXPECT_EQ(client.WaitForLine("PONG"), "PONG");

    server.Cut();
    EXPECT_EQ(client.WaitForLine("", 5s), std::nullopt);
    EXPECT_TRUE(server.WaitForDisconnect());

    LineClient second(server.Port());
    // The count includes the client that was cut off. Without the wait, MOTD could be sent before
    // the second one is accepted.
    EXPECT_TRUE(server.WaitForClients(2));
    server.Send("MOTD back");
    EXPECT_EQ(second.WaitForLine("MOTD"), "MOTD back");
}
