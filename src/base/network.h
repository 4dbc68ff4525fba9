#pragma once

#include <wx/string.h>

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>
#include <system_error>
#include <vector>

struct NetworkAdapter
{
    int number;
    std::vector<std::uint8_t> address;
    bool is_up;
    bool is_permanent; ///< others get a new address whenever the machine starts
};

/// The machine's adapters, without the loopback.
std::vector<NetworkAdapter> GetAdapters();

/// The hardware address that stands for the machine: the first permanent one, else the first that is in use, else none.
std::vector<std::uint8_t> GetAdapterAddress(std::vector<NetworkAdapter> adapters = GetAdapters());

/// The address of the first adapter that is in use and no loopback, in dotted form; empty when there is none.
wxString GetFirstIPv4Address();

/// Whether the text is an address in dotted form, and no name.
bool IsIPv4Address(const wxString& text);

/// The host's IPv4 address in dotted form; empty when it has none. It waits for the network: for worker threads.
wxString ResolveHost(const wxString& host);

/// Waits until the descriptor is ready for these events, as `poll` names them. False when the time is up, or when a
/// stop is requested.
bool WaitForDescriptor(int descriptor, short events, std::chrono::steady_clock::time_point deadline,
                       const std::stop_token& stop = {});

/// Connects to a host and returns the descriptor; -1 when that fails, takes longer, or a stop is requested. It waits:
/// for worker threads.
int ConnectToHost(const wxString& host, int port, int timeout_seconds, const std::stop_token& stop = {});

struct DatagramResult
{
    /// The port that was bound; 0 when it didn't come to that.
    int source_port = 0;
    std::error_code error;
};

/// Sends one UDP datagram to a dotted address, without waiting. The source port 0 leaves the choice to the system.
DatagramResult SendDatagram(const wxString& address, int port, int source_port, const std::string& bytes,
                            std::optional<int> time_to_live = {});

/// Looks up a host while the program goes on, then calls back in the main thread with what `ResolveHost` gives.
/// Destroying the object takes the question back.
class HostLookUp
{
public:
    HostLookUp(const wxString& host, std::function<void(const wxString& address)> callback);
    ~HostLookUp();
    HostLookUp(const HostLookUp&) = delete;

private:
    struct Question;
    std::shared_ptr<Question> m_question;
};
