/*
 * Serves a start script over UDP and fetches one. The asking side drives the exchange: it sends
 * the offset it has reached with its player name, and repeats that until a matching piece comes
 * back, so the answering side keeps no state between datagrams. A lost question or answer costs
 * just another round. An offset with no text after it marks the end, and both sides recognise it
 * by that.
 */
#include "handover.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace
{
// A question is "OFFSET NAME". An answer is the offset, a blank and a piece of the script, which is empty at its end;
// or a refusal: "! TEXT".
constexpr size_t piece_size = 30'000;
// Runs from the last accepted piece, not from the first question, so a long script may take longer
// in total.
constexpr auto patience = std::chrono::seconds(10);
// How long one question waits before it is sent again; it also bounds how late AskHost notices
// is_stopped.
constexpr int retry_milliseconds = 200;

sockaddr_in MakeAddress(const std::string& host, int port)
{
    // Has to come before the cast to 16 bits, which would turn 65536 into 0, and bind takes 0 as
    // any free port.
    if (port < 0 || port > 65535)
        throw std::runtime_error("there is no port " + std::to_string(port));
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    // inet_pton reads dotted numbers and resolves no names, so this one name is translated by
    // hand.
    const std::string number = host == "localhost" ? "127.0.0.1" : host;
    if (inet_pton(AF_INET, number.c_str(), &address.sin_addr) != 1)
        throw std::runtime_error("HostIP: \"" + host + "\" is no address");
    return address;
}

std::string Answer(const Section& game, const std::string& question)
{
    const size_t blank = question.find(' ');
    // Without a blank the name is empty and matches nobody, because Text throws rather than return
    // an empty name.
    const std::string name = blank == question.npos ? "" : question.substr(blank + 1);
    const std::vector<Section::Numbered> players = game.FindNumbered("PLAYER");
    if (std::ranges::none_of(players, [&](const auto& player) { return player.section->Text("Name") == name; }))
        return "! \"" + name + "\" is no player of this game";

    const std::string script = WriteScript(game);
    // An offset past the end is cut to the script's size, so substr can't throw and the answer is
    // the bare end mark. A script of 70,000 characters goes out as 30,000, 30,000 and 10,000 for
    // the offsets 0, 30000 and 60000; the offset 70000 gets "70000 ".
    const size_t offset = std::min<size_t>(std::strtoul(question.c_str(), nullptr, 10), script.size());
    return std::to_string(offset) + " " + script.substr(offset, piece_size);
}

std::string Receive(int handle, sockaddr_in& sender)
{
    // The extra room is for the offset and the blank in front of a full piece.
    std::string text(piece_size + 100, '\0');
    socklen_t size = sizeof sender;
    const ssize_t length =
        recvfrom(handle, text.data(), text.size(), MSG_DONTWAIT, reinterpret_cast<sockaddr*>(&sender), &size);
    // A failed recvfrom gives -1, which becomes an empty text; callers see it as nothing received.
    text.resize(std::max<ssize_t>(length, 0));
    return text;
}

void Send(int handle, const std::string& text, const sockaddr_in& receiver)
{
    sendto(handle, text.data(), text.size(), 0, reinterpret_cast<const sockaddr*>(&receiver), sizeof receiver);
}
} // namespace

UdpPort::UdpPort(const std::string& address, int port) : m_handle(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0))
{
    const sockaddr_in local = MakeAddress(address, port);
    if (bind(m_handle, reinterpret_cast<const sockaddr*>(&local), sizeof local) != 0)
    {
        // The destructor doesn't run when the constructor throws, so the handle has to be closed
        // here.
        close(m_handle);
        throw std::runtime_error("the UDP port " + std::to_string(port) + " is taken");
    }
}

UdpPort::~UdpPort()
{
    close(m_handle);
}

std::string AnswerPlayer(const UdpPort& port, const Section& game)
{
    sockaddr_in sender{};
    const std::string question = Receive(port.GetHandle(), sender);
    if (question.empty())
        return {};
    const std::string answer = Answer(game, question);
    Send(port.GetHandle(), answer, sender);
    // In "70000 " the first blank is at 5 and the size is 6, so this is the end. A refusal has
    // text after its blank and doesn't count. A player who repeats the last question is reported
    // again; Play keeps a set for that reason.
    const bool is_end = answer.find(' ') + 1 == answer.size();
    return is_end ? question.substr(question.find(' ') + 1) : "";
}

std::string AskHost(const Section& joined, const std::function<bool()>& is_stopped)
{
    const sockaddr_in host = MakeAddress(joined.Text("HostIP"), joined.Number("HostPort"));
    const std::string name = joined.Text("MyPlayerName");
    const UdpPort port("0.0.0.0", joined.Number("SourcePort", 0));

    std::string script;
    auto last_answer = std::chrono::steady_clock::now();
    while (std::chrono::steady_clock::now() - last_answer < patience && !is_stopped())
    {
        const std::string expected = std::to_string(script.size()) + " ";
        Send(port.GetHandle(), expected + name, host);
        pollfd event{port.GetHandle(), POLLIN, 0};
        if (poll(&event, 1, retry_milliseconds) <= 0)
            continue;

        sockaddr_in sender{};
        const std::string answer = Receive(port.GetHandle(), sender);
        if (sender.sin_addr.s_addr != host.sin_addr.s_addr || sender.sin_port != host.sin_port)
            continue;
        if (answer.starts_with("! "))
            throw std::runtime_error("the host refuses: " + answer.substr(2));
        // A late copy of an earlier answer carries an old offset and is dropped, or its piece
        // would be appended twice. The blank at the end of the expected text keeps offset 3 from
        // matching 30000.
        if (!answer.starts_with(expected))
            continue;
        if (answer.size() == expected.size())
            return script;
        script += answer.substr(expected.size());
        last_answer = std::chrono::steady_clock::now();
    }
    throw std::runtime_error("the host doesn't answer");
}
