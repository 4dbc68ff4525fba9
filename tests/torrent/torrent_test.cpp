/*
 * Gives the tests a program whose tracker and web addresses lead to local servers. The constructor
 * sets them before the program starts, Connect starts it and links it to the tracker, and Receive
 * and PassUntil then bring in tracker lines and simulated time. Waiting is done by polling a
 * condition, not by fixed delays.
 */
#include "torrent/torrent_test.h"

#include "base/convert.h"
#include "support/free_port.h"
#include "support/zip_file.h"

#include <random>

namespace fs = std::filesystem;

TorrentTest::TorrentTest()
{
    Configure("/Torrent/Port", IntToWxString(FindFreeUdpPort()));
    Configure("/Endpoints/TrackerWeb", wxString::Format(":%d", webd.web.Port()));
    for (const Endpoint& tracker : Endpoints::Trackers)
        Configure(wxString("/Endpoints/") + tracker.name, wxString::Format("127.0.0.1:%d", webd.tracker.Port()));
}

void TorrentTest::Connect()
{
    if (!wxTheApp)
        Start();
    torrent().ConnectToTracker(0);
    ASSERT_TRUE(WaitUntil([&] { return torrent().IsConnectedToTracker() && webd.tracker.CountClients() > 0; }));
    // With no lines this still waits for a PING, and so for whatever the tracker sent before it.
    Receive({});
}

OfferedArchive TorrentTest::Offer(const std::string& name, ArchiveSource source, size_t size,
                                  const std::string& more_description)
{
    // The seed comes from the name, so the same name gives the same bytes. The noise is cut to
    // whole 8-byte numbers: a size of 1001 gives 125 of them, 1000 bytes.
    std::mt19937_64 random(std::hash<std::string>()(name));
    std::vector<uint64_t> noise(size / sizeof(uint64_t));
    std::ranges::generate(noise, std::ref(random));
    const fs::path file =
        fs::path(site.GetPath().utf8_string()) / (name.ends_with(".smf") ? "maps" : "mods") / (name + ".zip");
    return webd.Offer(WriteZip(file, {{"item.lua", "return { name = '" + name + "', " + more_description + " }"},
                                      {"noise", {reinterpret_cast<const char*>(noise.data()), size / 8 * 8}}}),
                      source);
}

void TorrentTest::Install(const OfferedArchive& archive, const std::string& file_name)
{
    content.Write(file_name.empty() ? PlaceOf(archive) : file_name, BytesOf(archive.file));
}

void TorrentTest::Receive(const std::vector<std::string>& lines)
{
    // Earlier answers stay in the tracker's record, so only a count above this one shows that the
    // new PING, sent after the lines, has been answered.
    const size_t answers = webd.tracker.Lines("PING").size();
    for (const std::string& line : lines)
        webd.tracker.Send(line);
    webd.tracker.Send("PING");
    EXPECT_TRUE(WaitUntil([&] { return webd.tracker.Lines("PING").size() > answers; }));
}

void TorrentTest::Pass()
{
    for (int tick = 0; tick < 20; ++tick)
        torrent().UpdateFromTimer(100);
}

bool TorrentTest::PassUntil(const std::function<bool()>& condition)
{
    // No time passes if the condition holds at once. Otherwise two simulated seconds pass and it
    // is looked at again before the next wait.
    return WaitUntil([&] { return condition() || (Pass(), condition()); }, 40000);
}

bool TorrentTest::Heard(const std::string& line) const
{
    return WaitUntil([&] { return !webd.tracker.Lines(line).empty(); });
}

bool TorrentTest::Arrives(const OfferedArchive& archive)
{
    const auto is_known = [&]
    {
        return archive.is_game ? garvik().ModExists(archive.name, archive.hash)
                               : garvik().MapExists(archive.name, archive.hash);
    };
    return PassUntil(is_known) && content.Read(PlaceOf(archive)) == BytesOf(archive.file);
}

RowStatus TorrentTest::StatusOf(const std::string& hash)
{
    const TorrentTable::RowPtr row = torrent().GetTable().FindByHashOrTransfer(hash);
    return row.ok() ? row->status : static_cast<RowStatus>(-1);
}

float TorrentTest::ProgressOf(const OfferedArchive& archive)
{
    // std::stoi needs the signed form of the hash: "-1" works, "4294967295" throws.
    return torrent().GetTransferStatus()[std::stoi(archive.hash)].progress;
}

TorrentTest::Hashes TorrentTest::ResumeList()
{
    const wxArrayString hashes = settings().GetTorrentResumeList();
    return {hashes.begin(), hashes.end()};
}

std::string TorrentTest::BytesOf(const fs::path& file)
{
    return (std::ostringstream() << std::ifstream(file, std::ios::binary).rdbuf()).str();
}

std::string TorrentTest::PlaceOf(const OfferedArchive& archive)
{
    return (archive.is_game ? "mods/" : "maps/") + archive.file.filename().string();
}
