#include "base/network.h"

#include <wx/app.h>

#include <algorithm>
#include <arpa/inet.h>
#include <cerrno>
#include <fcntl.h>
#include <fstream>
#include <future>
#include <ifaddrs.h>
#include <mutex>
#include <net/if.h>
#include <netdb.h>
#include <netpacket/packet.h>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace
{
bool HasPermanentAddress(const std::string& adapter)
{
    constexpr int permanent = 0;
    int origin = -1;
    return std::ifstream("/sys/class/net/" + adapter + "/addr_assign_type") >> origin && origin == permanent;
}

wxString Dotted(const sockaddr* address)
{
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(address)->sin_addr, text, sizeof text);
    return text;
}

sockaddr_in AnyAddress(int port)
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    return address;
}

/// The port that the socket got; 0 when it got none.
int Bind(int descriptor, int port)
{
    sockaddr_in local = AnyAddress(port);
    auto* const address = reinterpret_cast<sockaddr*>(&local);
    socklen_t length = sizeof local;
    const bool is_bound = bind(descriptor, address, length) == 0 && getsockname(descriptor, address, &length) == 0;
    return is_bound ? ntohs(local.sin_port) : 0;
}

constexpr std::chrono::milliseconds between_looks_for_stop(100);

/// Nothing interrupts a look-up: after a request to stop it ends by itself, for nobody.
wxString ResolveUnlessStopped(const wxString& host, const std::stop_token& stop)
{
    std::packaged_task<wxString()> look_up([host] { return ResolveHost(host); });
    std::future<wxString> address = look_up.get_future();
    std::thread(std::move(look_up)).detach();
    while (address.wait_for(between_looks_for_stop) != std::future_status::ready)
        if (stop.stop_requested())
            return "";
    return address.get();
}
} // namespace

std::vector<NetworkAdapter> GetAdapters()
{
    ifaddrs* adapters = nullptr;
    if (getifaddrs(&adapters) != 0)
        return {};
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owner(adapters, freeifaddrs);

    std::vector<NetworkAdapter> found;
    for (const ifaddrs* adapter = adapters; adapter; adapter = adapter->ifa_next)
    {
        if (!adapter->ifa_addr || adapter->ifa_addr->sa_family != AF_PACKET || adapter->ifa_flags & IFF_LOOPBACK)
            continue;
        const auto* address = reinterpret_cast<const sockaddr_ll*>(adapter->ifa_addr);
        const auto length = std::min<std::size_t>(address->sll_halen, sizeof address->sll_addr);
        found.push_back({address->sll_ifindex,
                         {address->sll_addr, address->sll_addr + length},
                         (adapter->ifa_flags & IFF_UP) != 0,
                         HasPermanentAddress(adapter->ifa_name)});
    }
    return found;
}

std::vector<std::uint8_t> GetAdapterAddress(std::vector<NetworkAdapter> adapters)
{
    std::erase_if(adapters,
                  [](const NetworkAdapter& adapter)
                  {
                      // Tunnels have zeros for an address.
                      const bool has_address = std::ranges::any_of(adapter.address, std::identity());
                      return !has_address || (!adapter.is_permanent && !adapter.is_up);
                  });
    const auto best = std::ranges::min_element(
        adapters, {}, [](const NetworkAdapter& adapter) { return std::pair(!adapter.is_permanent, adapter.number); });
    return best == adapters.end() ? std::vector<std::uint8_t>() : best->address;
}

wxString GetFirstIPv4Address()
{
    ifaddrs* adapters = nullptr;
    if (getifaddrs(&adapters) != 0)
        return "";
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owner(adapters, freeifaddrs);

    for (const ifaddrs* adapter = adapters; adapter; adapter = adapter->ifa_next)
    {
        const bool is_in_use = (adapter->ifa_flags & (IFF_UP | IFF_LOOPBACK)) == IFF_UP;
        if (is_in_use && adapter->ifa_addr && adapter->ifa_addr->sa_family == AF_INET)
            return Dotted(adapter->ifa_addr);
    }
    return "";
}

bool IsIPv4Address(const wxString& text)
{
    in_addr address;
    return inet_pton(AF_INET, text.utf8_str(), &address) == 1;
}

wxString ResolveHost(const wxString& host)
{
    addrinfo hints{};
    hints.ai_family = AF_INET;
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (host.empty() || getaddrinfo(host.utf8_str(), nullptr, &hints, &found) != 0)
        return "";
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> owner(found, freeaddrinfo);
    return Dotted(found->ai_addr);
}

bool WaitForDescriptor(int descriptor, short events, std::chrono::steady_clock::time_point deadline,
                       const std::stop_token& stop)
{
    using std::chrono::milliseconds;
    pollfd data{descriptor, events, 0};
    while (!stop.stop_requested())
    {
        const auto left = std::chrono::ceil<milliseconds>(deadline - std::chrono::steady_clock::now());
        const auto wait = std::clamp(left, milliseconds(0), between_looks_for_stop);
        const int ready = poll(&data, 1, static_cast<int>(wait.count()));
        if (ready == 1)
            return true;
        if (left <= milliseconds(0) || (ready < 0 && errno != EINTR))
            return false;
    }
    return false;
}

int ConnectToHost(const wxString& host, int port, int timeout_seconds, const std::stop_token& stop)
{
    sockaddr_in target = AnyAddress(port);
    if (inet_pton(AF_INET, ResolveUnlessStopped(host, stop).utf8_str(), &target.sin_addr) != 1)
        return -1;

    const int descriptor = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (descriptor < 0)
        return -1;
    if (connect(descriptor, reinterpret_cast<const sockaddr*>(&target), sizeof target) == 0)
        return descriptor;

    int error = errno;
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(timeout_seconds);
    socklen_t length = sizeof error;
    if (error == EINPROGRESS && WaitForDescriptor(descriptor, POLLOUT, deadline, stop))
        getsockopt(descriptor, SOL_SOCKET, SO_ERROR, &error, &length);
    if (error == 0)
        return descriptor;
    close(descriptor);
    return -1;
}

DatagramResult SendDatagram(const wxString& address, int port, int source_port, const std::string& bytes,
                            std::optional<int> time_to_live)
{
    sockaddr_in target = AnyAddress(port);
    if (inet_pton(AF_INET, address.utf8_str(), &target.sin_addr) != 1)
        return {0, std::make_error_code(std::errc::host_unreachable)};
    const int descriptor = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (descriptor < 0)
        return {0, {errno, std::generic_category()}};

    if (time_to_live)
        setsockopt(descriptor, IPPROTO_IP, IP_TTL, &*time_to_live, sizeof *time_to_live);
    DatagramResult result{Bind(descriptor, source_port), {}};
    const auto* const to = reinterpret_cast<const sockaddr*>(&target);
    if (result.source_port == 0 || sendto(descriptor, bytes.data(), bytes.size(), 0, to, sizeof target) < 0)
        result.error = {errno, std::generic_category()};
    close(descriptor);
    return result;
}

struct HostLookUp::Question
{
    std::mutex lock;
    /// Empty once nobody waits for the answer any more.
    std::function<void(const wxString&)> callback;

    void Answer(const wxString& address)
    {
        std::unique_lock guard(lock);
        const auto call = std::exchange(callback, nullptr);
        guard.unlock();
        // This may well destroy the `HostLookUp`.
        if (call)
            call(address);
    }
};

HostLookUp::HostLookUp(const wxString& host, std::function<void(const wxString&)> callback)
    : m_question(std::make_shared<Question>())
{
    m_question->callback = std::move(callback);
    std::thread(
        [question = m_question, host]
        {
            const wxString address = ResolveHost(host);
            // While somebody waits, the application object is there, too.
            const std::lock_guard guard(question->lock);
            if (question->callback)
                wxTheApp->CallAfter([question, address] { question->Answer(address); });
        })
        .detach();
}

HostLookUp::~HostLookUp()
{
    const std::lock_guard guard(m_question->lock);
    m_question->callback = nullptr;
}
