#pragma once

#include <boost/asio/ip/udp.hpp>

/// A UDP port of this machine that nobody uses: other tests run at the same time.
inline int FindFreeUdpPort()
{
    using boost::asio::ip::udp;
    boost::asio::io_context context;
    return udp::socket(context, udp::endpoint(boost::asio::ip::address_v4::loopback(), 0)).local_endpoint().port();
}
