/*
 * Takes the endpoint's port for an unusable one too: "host:70000" and "host:abc" get it just like
 * "host".
 */
#include "base/endpoints.h"

HostAndPort ParseEndpoint(const Endpoint& endpoint, const wxString& text)
{
    wxString port;
    const wxString host = text.BeforeFirst(':', &port);
    unsigned long number = 0;
    if (!port.ToULong(&number) || number < 1 || number > 65535)
        number = endpoint.port;
    return {host.empty() ? wxString(endpoint.host) : host, static_cast<int>(number)};
}
