/*
 * Connects the program with the network, the registry, the processor data, child processes, the
 * browser and the sounds. Both UDP functions share SendText and differ only in the time-to-live,
 * and the user id that GenerateAndSaveLobbyUserID stores is what GetLobbyUserID reads. Failures
 * end in different ways: UDP errors are thrown, registry errors become 0 or are dropped, and a
 * link that can't be opened becomes a log line.
 */
#include "moxwell/misc/system.h"

#include "base/convert.h"
#include "base/network.h"
#include "base/password_hash.h"
#include "base/process.h"
#include "base/safe_text.h"
#include "base/system_util.h"
#include "common/socket.h"
#include "common/sound_player.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/registry.h"
#include "moxwell/misc/report.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/text.h"

#include <wx/app.h>
#include <wx/regex.h>
#include <wx/tokenzr.h>

#include <random>

namespace
{
constexpr const char* user_id_key = "\\Software\\Qerbast";
constexpr const char* user_id_value = "UserId";

void SendText(const wxString& host, int remote_port, int& local_port, const wxString& text,
              std::optional<int> time_to_live)
{
    ReportDebug(wxString::Format("UDP to %s from port %d to port %d has been sent.", host, local_port, remote_port));
    const wxString address = IsIPv4Address(host) ? host : ResolveHost(host);
    const DatagramResult result = SendDatagram(address, remote_port, local_port, text.utf8_string(), time_to_live);
    // Stored before the error is thrown, so the caller learns the port even when the sending
    // failed.
    if (result.source_port != 0)
        local_port = result.source_port;
    if (result.error)
        throw std::system_error(result.error, "UDP to " + host.utf8_string());
}

/// Empty when the address has none. What stands before a port is a host: "localhost:8080/maps".
wxString SchemeOf(const wxString& url)
{
    // The lookahead refuses a colon followed by digits up to a slash or the end:
    // "localhost:8080/maps" has no scheme, "mailto:someone" has "mailto".
    const wxRegEx scheme("^([a-z][a-z0-9+.-]*):(?![0-9]+(/|$))", wxRE_ICASE);
    return scheme.Matches(url) ? scheme.GetMatch(url, 1).Lower() : wxString();
}
} // namespace

void SendUDPStr(const wxString& host, int remote_port, int& local_port, const wxString& text)
{
    SendText(host, remote_port, local_port, text, std::nullopt);
}

void SendUDPStrEx(const wxString& host, int remote_port, int& local_port, const wxString& text)
{
    SendText(host, remote_port, local_port, text, 128);
}

wxString GetLocalIP(Socket* connection)
{
    const wxString address = connection ? connection->GetLocalAddress() : wxString();
    return address.empty() ? GetFirstIPv4Address() : address;
}

wxString GetMD5Hash(const wxString& text)
{
    return HashPassword(text);
}

int GetCPUSpeed()
{
    return RateProcessor(GetCPUName(), static_cast<int>(StringToLong(GetCPUSpeedMHz())));
}

int RateProcessor(const wxString& name, int clock)
{
    constexpr size_t digits = 4;
    int rating = 0;
    // Drops the last character and reads the four before it: "Processor 3200+" gives 3200. The
    // test for "AMD" comes first, so an empty name never reaches the length minus one. Without
    // four digits there, the clock is returned.
    const bool is_rated = name.Upper().StartsWith("AMD") && name.Left(name.length() - 1).Right(digits).ToInt(&rating);
    return is_rated ? rating : clock;
}

int GetLobbyUserID()
{
    try
    {
        // A value stored as text makes std::get throw std::bad_variant_access, which is no
        // std::runtime_error; hence the wider catch.
        return std::get<int>(GetRegistryData(RegistryRoot::LocalMachine, user_id_key, user_id_value));
    }
    catch (const std::exception&)
    {
        return 0;
    }
}

void GenerateAndSaveLobbyUserID()
{
    std::random_device source;
    // The highest bit is set in each of these ids, so as an int they run from -2147483648 to -2.
    // None can be 0, which stands for a missing id.
    const auto id = std::uniform_int_distribution<std::uint32_t>(0x80000000, 0xFFFFFFFE)(source);
    try
    {
        SetRegistryData(RegistryRoot::LocalMachine, user_id_key, user_id_value, static_cast<int>(id));
    }
    catch (const std::runtime_error&)
    {
        // The server gets the old id.
    }
}

std::vector<wxString> CaptureProgramOutput(const std::vector<wxString>& arguments)
{
    const auto run_events = []
    {
        // Passing true lets a Yield inside another Yield return quietly instead of raising an
        // assertion.
        if (wxTheApp)
            wxTheApp->Yield(true);
    };
    const std::string output = ReadProcessOutput(arguments, ProgramFolder(), std::chrono::seconds(10), run_events);
    // Both characters separate lines and empty tokens are skipped, so "\r\n" makes one break and
    // blank lines disappear.
    const wxArrayString lines = wxStringTokenize(DecodeText(output), "\r\n");
    return {lines.begin(), lines.end()};
}

std::optional<wxString> GetOrvelVersionFromEXE()
{
    wxString output = MakeSentence(CaptureProgramOutput({ProgramFile("orvel.exe"), "/V"}), 0);
    const std::vector<wxString> words = ParseDelimited(output.Trim().Trim(false), " ");
    // The version is the second word of the joined lines. An empty output still splits into one
    // empty word, so the count must be at least two.
    if (words.size() >= 2)
        return words[1];
    MessageDlg("Unable to acquire Orvel version from \"orvel.exe\". Make sure \"orvel.exe\" is located in the same "
               "folder as Moxwell. If you think this is an error, please report it to " +
                   SupportAddress(),
               MessageKind::Error);
    return std::nullopt;
}

void OpenURLInDefaultBrowser(const wxString& url)
{
    const wxString scheme = SchemeOf(url);
    if (!Contains(scheme, {"", "http", "https", "ftp", "mailto"}))
        ReportError("This kind of link is not opened: " + OneLine(url));
    else if (!StartDetachedProcess({"xdg-open", scheme.empty() ? "http://" + url : url}))
        ReportError("Unable to start the web browser for " + OneLine(url));
}

void PlayResSound(const wxString& name)
{
    // The list is matched in any case, but the file name is in lower case. Other names play
    // nothing.
    if (Contains(name, {"battle", "connect", "disconnect", "notify", "ring"}))
        sound().Play("moxwell/sounds/" + name.Lower().utf8_string() + ".wav");
}
