/*
 * Tries the helpers that deal with the system: copying folders, starting processes, fetching over
 * HTTP, reading endpoints, fitting sizes and choosing a network adapter. Files go to the working
 * folder, and the HTTP tests talk to servers on this machine, one of them a Python process and the
 * other a WebServer inside the test. Failures are provoked for real, with a folder in the way, a
 * file size limit or a connection that breaks off.
 */
#include "base/endpoints.h"
#include "base/http.h"
#include "base/make_fit.h"
#include "base/network.h"
#include "base/process.h"
#include "base/read_file.h"
#include "base/system_util.h"
#include "webd/web_server.h"

#include <gtest/gtest.h>
#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/utils.h>

#include <chrono>
#include <csignal>
#include <sys/resource.h>
#include <sys/stat.h>
#include <thread>

namespace
{
void WriteText(const wxString& file, const wxString& text)
{
    wxFFile(file, "w").Write(text);
}

wxString ReadText(const wxString& file)
{
    wxString text;
    wxFFile(file).ReadAll(&text);
    return text;
}
} // namespace

TEST(System, AFolderIsCopiedWithAllBelowIt)
{
    // An empty name must fail like a missing folder, and neither may leave a target behind.
    for (const char* missing : {"missing", ""})
        EXPECT_FALSE(CopyDir(missing, "target"));
    EXPECT_FALSE(wxDirExists("target"));

    wxFileName::Mkdir("source/empty/folder", 0777, wxPATH_MKDIR_FULL);
    WriteText("source/.hidden", "new");
    WriteText("source/kept", "new");
    wxMkdir("target");
    WriteText("target/kept", "old");
    // With false as the last argument a file that exists in the target stays; true replaces it
    // further down.
    EXPECT_TRUE(CopyDir("source", "target/", false));
    EXPECT_TRUE(wxDirExists("target/empty/folder"));
    EXPECT_EQ(ReadText("target/.hidden"), "new");
    EXPECT_EQ(ReadText("target/kept"), "old");
    EXPECT_TRUE(CopyDir("source", "target", true));
    EXPECT_EQ(ReadText("target/kept"), "new");
}

TEST(System, AFailedCopyIsReportedAndTheRestCopied)
{
    wxMkdir("source");
    WriteText("source/a", "a");
    WriteText("source/b", "b");
    // A folder stands where the file "a" belongs.
    wxFileName::Mkdir("target/a", 0777, wxPATH_MKDIR_FULL);
    // The copy of "a" fails, but the result is held back until "b" has been copied too.
    EXPECT_FALSE(CopyDir("source", "target"));
    EXPECT_EQ(ReadText("target/b"), "b");

    const rlimit unlimited{RLIM_INFINITY, RLIM_INFINITY};
    // Lowers just the soft limit to 1000 bytes. The hard one stays unlimited, so the process may
    // raise the soft one again.
    const rlimit full{1000, RLIM_INFINITY};
    // Going over the limit raises this signal, which would end the process. When it is ignored the
    // write fails with an error, as on a full disk.
    signal(SIGXFSZ, SIG_IGN);
    // Twice the limit, so the copy breaks off part of the way.
    WriteText("source/b", wxString('b', 2000));
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_FALSE(CopyDir("source", "target"));
    setrlimit(RLIMIT_FSIZE, &unlimited);
    EXPECT_EQ(ReadText("target/b"), "b") << "the old file is lost on a full disk";
}

TEST(System, KnowsTheMachineAndTheProgram)
{
    const wxInitializer toolkit;
    long clock = -1;
    EXPECT_TRUE(GetCPUSpeedMHz().ToLong(&clock));
    EXPECT_GE(clock, 0);
    EXPECT_TRUE(wxFileExists(GetExecutableFolder() + "/quennet_tests"));
    EXPECT_EQ(GetLibExtension(), ".so");
    EXPECT_TRUE(EnsureDirectoryExists("folder"));
    // A folder that is there already counts as success.
    EXPECT_TRUE(EnsureDirectoryExists("folder"));
    // Only the last folder of a path is made; its parent has to exist.
    EXPECT_FALSE(EnsureDirectoryExists("missing/folder"));
}

TEST(Process, GetsItsArgumentsAsTheyAre)
{
    wxMkdir("folder");
    // The shell takes "out" as $0 and the next argument as $1, so the script writes the text into
    // folder/out. Spaces, the dollar sign and quotes would change if a shell had read the
    // arguments on the way.
    const auto id = StartProcess({"sh", "-c", "printf '%s' \"$1\" > \"$0\"; exit 3", "out", "a b; $HOME\"'"}, "folder");
    ASSERT_TRUE(id);
    EXPECT_EQ(WaitForProcess(*id), 3);
    EXPECT_EQ(ReadText("folder/out"), "a b; $HOME\"'");
}

TEST(Process, InheritsNoConnection)
{
    // Only the three standard streams and the one that lists them are open.
    const auto id = StartProcess({"sh", "-c", "test $(ls /proc/self/fd | wc -l) -le 4"});
    ASSERT_TRUE(id);
    EXPECT_EQ(WaitForProcess(*id), 0);
}

TEST(Process, AMissingProgramIsNoSuccess)
{
    EXPECT_FALSE(StartProcess({"/no/such/program"}));
    // An empty list names no program and has to be refused, too.
    EXPECT_FALSE(StartProcess({}));
    EXPECT_FALSE(StartDetachedProcess({"no-such-program"}));
}

TEST(Http, FetchesFromAServerAndSaysWhatFailed)
{
    wxMkdir("site");
    WriteText("site/latest.txt", "0.0.1.10438");
    // Port 0 lets the system choose a free one. Its number is written under another name and then
    // renamed, so the loop below cannot read a half-written file.
    const auto server = StartProcess({"python3", "-u", "-c", R"(
import http.server
server = http.server.HTTPServer(("127.0.0.1", 0), http.server.SimpleHTTPRequestHandler)
open("port.new", "w").write(str(server.server_port))
import os; os.rename("port.new", "port")
server.serve_forever())"},
                                     "site");
    ASSERT_TRUE(server);
    while (!wxFileExists("site/port"))
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    const wxString address = "http://127.0.0.1:" + ReadText("site/port");

    const HttpResponse latest = HttpGet(address + "/latest.txt");
    EXPECT_TRUE(latest.Succeeded());
    EXPECT_EQ(latest.status, 200);
    EXPECT_EQ(latest.body, "0.0.1.10438");
    const HttpResponse missing = HttpGet(address + "/missing");
    EXPECT_FALSE(missing.Succeeded());
    EXPECT_EQ(missing.status, 404);
    // The file that was fetched above has 11 characters and now exceeds the limit.
    EXPECT_FALSE(HttpGet(address + "/latest.txt", 10, 5).Succeeded());
    wxKill(*server);
    // Once the process has ended its port is closed, which the next request relies on.
    WaitForProcess(*server);

    EXPECT_FALSE(HttpGet(address).Succeeded());
    // The file is there on a usual Linux system, so what has to fail is the scheme.
    EXPECT_FALSE(HttpGet("file:///etc/passwd").Succeeded());
}

// The first answer stops after 100,000 of 300,000 bytes, and the file changes before the second
// request. If the change can be seen, the download must start over; if not, it goes on where it
// stopped.
TEST(Http, WhatBreaksOffIsContinuedUnlessTheFileHasChanged)
{
    namespace fs = std::filesystem;
    const std::string before(300'000, 'a');
    const std::string after(300'000, 'b');
    const struct
    {
        bool is_known_as_new;
        bool is_gone;
        // Empty means that no file may be left.
        std::optional<std::string> received;
    } cases[] = {
        {false, false, before.substr(0, 100'000) + after.substr(100'000)},
        {true, false, after},
        {true, true, {}},
    };
    for (const auto& each : cases)
    {
        WriteText("map", before);
        const fs::file_time_type time = fs::last_write_time("map");
        WebServer web;
        web.AddPage("/map",
                    [&](const WebRequest&)
                    {
                        // The request being answered is counted already, so 1 is the first.
                        if (web.Requests().size() == 1)
                            return WebAnswer::File("map").CutAfter(100'000);
                        WriteText("map", after);
                        // Adds one second or none. With the old time the new content looks
                        // unchanged, and the result is 100,000 letters a followed by 200,000
                        // letters b.
                        fs::last_write_time("map", time + std::chrono::seconds(each.is_known_as_new));
                        return each.is_gone ? WebAnswer::NotFound() : WebAnswer::File("map");
                    });
        const HttpResponse response = HttpSend({.url = web.Url("/map"), .target_file = "part", .patience_seconds = 60});
        EXPECT_EQ(response.Succeeded(), !each.is_gone) << response.error;
        // Compared inside EXPECT_TRUE, as EXPECT_EQ would print both long texts on failure.
        EXPECT_TRUE(ReadFileBytes("part") == each.received) << each.is_known_as_new << each.is_gone;
        EXPECT_EQ(web.Requests().size(), 2u);
        fs::remove("part");
    }
}

// A port that is not a number counts as left out, so "lobby:x" gets the built-in 8200.
TEST(Endpoints, APartThatIsLeftOutIsBuiltIn)
{
    const std::tuple<Endpoint, const char*, const char*, int> cases[] = {
        {Endpoints::OfficialServer, "", "localhost", 8200},   {Endpoints::OfficialServer, "lobby", "lobby", 8200},
        {Endpoints::OfficialServer, "lobby:80", "lobby", 80}, {Endpoints::OfficialServer, "lobby:x", "lobby", 8200},
        {Endpoints::Updates, "updates", "updates", 80},       {Endpoints::TrackerWeb, ":8080", "", 8080}};
    for (const auto& [endpoint, text, host, port] : cases)
    {
        const HostAndPort address = ParseEndpoint(endpoint, text);
        EXPECT_EQ(address.host, host) << text;
        EXPECT_EQ(address.port, port) << text;
    }
}

TEST(MakeFit, KeepsTheProportions)
{
    // The smaller ratio decides for both sides: 100/400 is 0.25 and 100/200 is 0.5, so 400 by 200
    // becomes 100 by 50.
    EXPECT_EQ(MakeFit({400, 200}, {100, 100}), wxSize(100, 50));
    EXPECT_EQ(MakeFit({200, 400}, {100, 100}), wxSize(50, 100));
    EXPECT_EQ(MakeFit({200, 400}, {0, 100}), wxSize(0, 0));
}

TEST(Network, TheMachineIsKnownByAnAddressThatLasts)
{
    using Bytes = std::vector<std::uint8_t>;
    const NetworkAdapter idle{.number = 2, .address = {1}, .is_up = false, .is_permanent = false};
    const NetworkAdapter tunnel{.number = 3, .address = {0, 0}, .is_up = true, .is_permanent = true};
    const NetworkAdapter bridge{.number = 4, .address = {2}, .is_up = true, .is_permanent = false};
    const NetworkAdapter unplugged{.number = 5, .address = {3}, .is_up = false, .is_permanent = true};
    // A permanent address matters more than a connection, so the unplugged adapter wins over the
    // bridge. The tunnel is permanent and up, but its address is all zeros and does not count.
    EXPECT_EQ(GetAdapterAddress({idle, tunnel, bridge, unplugged}), Bytes{3});
    // Without a permanent address, an adapter that is up is taken; one that is neither gives
    // nothing, as the next line shows.
    EXPECT_EQ(GetAdapterAddress({idle, bridge}), Bytes{2});
    EXPECT_EQ(GetAdapterAddress({idle}), Bytes{});
}
