/*
 * Binds a UDP socket to a port that the system picks, tells its number and hands over what
 * arrives. One address field serves both for the own port and for the sender of each datagram.
 */
#pragma once

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <unistd.h>

#include <string>

/// A UDP port of this machine, and what comes to it.
class UdpListener
{
public:
    struct Datagram
    {
        std::string text;
        int source_port;
    };

    UdpListener() { EXPECT_EQ(bind(m_socket, m_plain_address, m_length), 0); }
    UdpListener(const UdpListener&) = delete;
    ~UdpListener() { close(m_socket); }

    int Port()
    {
        getsockname(m_socket, m_plain_address, &m_length);
        return ntohs(m_address.sin_port);
    }

    /// Waits for the next one.
    Datagram Receive()
    {
        char text[100];
        // Blocks until something comes. A datagram is cut after 100 bytes, and a failure gives -1
        // and so an empty text.
        const ssize_t length = recvfrom(m_socket, text, sizeof text, 0, m_plain_address, &m_length);
        return {std::string(text, std::max<ssize_t>(length, 0)), ntohs(m_address.sin_port)};
    }

private:
    const int m_socket = socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in m_address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {}, .sin_zero = {}};
    sockaddr* const m_plain_address = reinterpret_cast<sockaddr*>(&m_address);
    socklen_t m_length = sizeof m_address;
};
