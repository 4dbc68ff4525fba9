/*
 * Tells a caller whether a TCP port of its own machine accepts a connection from this server.
 */
#include "webd/pages.h"
#include "webd/web_server.h"

#include <boost/asio/ip/tcp.hpp>

namespace
{
bool CanConnect(const std::string& address, uint16_t port)
{
    boost::asio::io_context context;
    boost::asio::ip::tcp::socket socket(context);
    bool connected = false;
    socket.async_connect({boost::asio::ip::make_address(address), port},
                         [&](boost::system::error_code error) { connected = !error; });
    // Returns once the attempt has ended, or when the time is up. In that case `connected` is
    // still false, and the port counts as closed.
    context.run_for(std::chrono::seconds(3));
    return connected;
}

WebAnswer TestPort(const WebRequest& request)
{
    const uint16_t port = request.PortField("port");
    if (port == 0)
        return WebAnswer::Text("Which port?\n", 400);
    return WebAnswer::Text(CanConnect(request.caller, port) ? "open\n" : "closed\n");
}
} // namespace

void AddPortTestPages(WebServer& web)
{
    web.AddPage(R"(/porttest\.php)", TestPort);
}
