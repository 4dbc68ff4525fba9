// Fetches maps and games from the content site into the folder that it lies in. It takes its orders from one key of the
// registry, and tells in another how far it has come. It ends when it is told to, or with the program that started it.

#include "base/endpoints.h"
#include "base/http.h"
#include "base/locale.h"
#include "base/safe_text.h"
#include "base/system_util.h"
#include "platform/registry/reg_key.h"

#include <wx/fileconf.h>
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/tokenzr.h>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <iostream>
#include <map>
#include <thread>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

namespace
{
constexpr auto between_looks = 200ms;
/// Whoever asked has to see a transfer at least once.
constexpr auto shortest_transfer = 1500ms;
constexpr int patience_seconds = 600;
constexpr std::uint64_t largest_file = 4ULL << 30;

struct Order
{
    wxString type;
    wxString hash;
    wxString name;
};

wxString OwnFolder()
{
    return WithSeparator(GetExecutableFolder());
}

RegKey OwnKey(const wxString& name)
{
    return RegKey("HKEY_CURRENT_USER\\Software\\OrvelDownloader\\" + OwnFolder().BeforeLast('/') + "\\" + name);
}

wxString ReadFilesAddress()
{
    const wxFileConfig settings("", "", OwnFolder() + "Moxwell.ini", "",
                                wxCONFIG_USE_LOCAL_FILE | wxCONFIG_USE_NO_ESCAPE_CHARACTERS);
    const HostAndPort site = ParseEndpoint(Endpoints::ContentSite, settings.Read("/Endpoints/ContentSite"));
    return wxString::Format("%s://%s:%d/files/", site.port == 443 ? "https" : "http", site.host, site.port);
}

/// A line of the site's index has type, name and file; a game has one for each file that it needs. The hash isn't
/// always known to who asks.
std::vector<wxString> FindFiles(const wxString& files, const Order& order, std::stop_token stop)
{
    const wxString index = wxString::FromUTF8(HttpGet(files + "index.txt", 5, 1 << 20, stop).body);
    std::vector<wxString> found;
    for (const wxString& line : wxStringTokenize(index, "\r\n"))
        if (line.BeforeLast('\t').IsSameAs(order.type + "\t" + order.name, false))
            found.push_back(line.AfterLast('\t'));
    return found;
}

void Tell(const Order& order, double percent, const wxString& remaining_time, const wxString& progress)
{
    OwnKey("transfer")
        .SetValue(order.name, std::vector{order.type, order.hash, order.name, wxString::FromCDouble(percent, 1),
                                          remaining_time, progress});
}

void TellProgress(const Order& order, const HttpProgress& progress, Clock::duration passed)
{
    const double share = progress.to_receive > 0 ? 1.0 * progress.received / progress.to_receive : 0;
    const double seconds = share > 0 ? std::chrono::duration<double>(passed).count() * (1 - share) / share : 0;
    Tell(order, share * 100, share > 0 && !progress.is_interrupted ? wxString::Format("%.0f s", seconds) : "??",
         wxString::Format("%ld of %ld KB%s", progress.received >> 10, progress.to_receive >> 10,
                          progress.is_interrupted ? ", waiting for the site" : ""));
}

/// A transfer whose value goes has succeeded: one that breaks keeps it.
void Fetch(std::stop_token stop, const Order& order, const wxString& files)
{
    const std::vector<wxString> needed = FindFiles(files, order, stop);
    if (needed.empty())
        return;

    const wxString folder = OwnFolder() + (order.type == "MAP" ? "maps/" : "mods/");
    EnsureDirectoryExists(folder);
    // Two games may need the same file at once: while it comes, it bears the name of its game.
    const wxString part = folder + SafeFileName(order.name) + ".part";
    const Clock::time_point start = Clock::now();
    TellProgress(order, {}, {});
    const auto tell = [&](const HttpProgress& progress) { TellProgress(order, progress, Clock::now() - start); };
    for (const wxString& file : needed)
    {
        const wxString target = folder + SafeFileName(file);
        const HttpResponse response = HttpSend({.url = files + file,
                                                .target_file = part,
                                                .patience_seconds = patience_seconds,
                                                .maximum_size = largest_file,
                                                .on_progress = tell},
                                               stop);
        if (!response.Succeeded() || !wxRenameFile(part, target))
            return Tell(order, 0, "??", "failed");
    }

    while (Clock::now() < start + shortest_transfer && !stop.stop_requested())
        std::this_thread::sleep_for(50ms);
    OwnKey("transfer").DeleteValue(order.name);
}

/// False when it is told to end.
bool TakeRequests(std::map<wxString, std::jthread>& transfers)
{
    RegKey requests = OwnKey("request");
    for (const wxString& name : requests.GetValueNames())
    {
        std::vector<wxString> words;
        requests.QueryValue(name, words);
        requests.DeleteValue(name);
        words.resize(3);
        if (words[0] == "exit")
            return false;

        if (words[0] == "display")
        {
            std::cout << "OrvelDownloader: " << name.utf8_string() << " comes from " << ReadFilesAddress() << std::endl;
        }
        else if (words[0] == "stop")
        {
            transfers.erase(name);
            OwnKey("transfer").DeleteValue(name);
        }
        else if (words[0] == "MAP" || words[0] == "MOD")
        {
            transfers.erase(name);
            transfers[name] = std::jthread(Fetch, Order{words[0], words[1], words[2]}, ReadFilesAddress());
        }
    }
    return true;
}
} // namespace

int main()
{
    const pid_t parent = getppid();
    UseProgramLocale();
    const wxInitializer toolkit;

    // One at a time in a folder: the next waits for its turn. The folder's own lock is that of `ReplaceFile`.
    const int turn = open((OwnFolder() + "/OrvelDownloader.lock").utf8_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
    while (getppid() == parent && flock(turn, LOCK_EX | LOCK_NB) != 0)
        std::this_thread::sleep_for(between_looks);
    if (getppid() != parent)
        return 0;

    OwnKey("transfer").DeleteSelf();
    std::map<wxString, std::jthread> transfers;
    while (getppid() == parent && TakeRequests(transfers))
        std::this_thread::sleep_for(between_looks);
}
