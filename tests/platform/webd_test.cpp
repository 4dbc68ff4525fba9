#include "support/content_folder.h"
#include "support/line_client.h"
#include "support/zip_file.h"
#include "webd/webd.h"

#include <boost/asio/read.hpp>
#include <boost/asio/write.hpp>

#include <future>
#include <thread>

namespace
{
using boost::asio::ip::tcp;

struct Reply
{
    int status;
    std::string body;
};

class WebdTest : public testing::Test
{
protected:
    OfferedArchive OfferMap(const std::string& file, ArchiveSource source)
    {
        const std::string description = "return { name = 'Delta.smf', checksum = 4294967279 }";
        return webd.Offer(WriteZip(site / "maps" / file, {{"item.lua", description}}), source);
    }

    /// By hand, so that nothing tidies the path.
    Reply Get(const std::string& path, const std::string& headers = "")
    {
        boost::asio::io_context context;
        tcp::socket socket(context);
        socket.connect({boost::asio::ip::address_v4::loopback(), webd.web.Port()});
        boost::asio::write(socket, boost::asio::buffer("GET " + path + " HTTP/1.1\r\n" + headers + "\r\n"));
        std::string reply;
        boost::system::error_code closed;
        boost::asio::read(socket, boost::asio::dynamic_buffer(reply), closed);
        return {std::stoi(reply.substr(9, 3)), reply.substr(reply.find("\r\n\r\n") + 4)};
    }

    std::string Announce(const OfferedArchive& archive, const std::string& query)
    {
        std::string info_hash = archive.InfoHashText();
        for (size_t place = 0; place < info_hash.size(); place += 3)
            info_hash.insert(place, "%");
        return Get("/announce?info_hash=" + info_hash + "&" + query).body;
    }

    /// What the tracker has said about seeds since the last time, up to a marker.
    std::string SeedLines(LineClient& client)
    {
        webd.tracker.Send("S.");
        std::string lines;
        for (std::string line; (line = client.WaitForLine("S").value_or("S.")) != "S.";)
            lines += line + " ";
        return lines;
    }

    const ContentFolder folder;
    const std::filesystem::path site = folder.GetPath().utf8_string();
    Webd webd{{.site = site}};
};

TEST_F(WebdTest, ServesWhatIsOnOfferAndNothingElse)
{
    const OfferedArchive map = OfferMap("delta two.zip", ArchiveSource::Web);
    webd.Offer(WriteZip(site / "mods/own.zip", {{"item.lua", "return { name = 'Own 1' }"}}), ArchiveSource::Players);
    folder.Write("latest.txt", "1.2");
    folder.Write("windows/quennet-1.2-win32.zip.sig", "signed");

    EXPECT_EQ(map.web_seed, webd.web.Url("/files/delta%20two.zip"));
    EXPECT_NE(map.info_file.find(map.web_seed), std::string::npos);
    EXPECT_EQ(Get("/torrents/-17.torrent").body, map.info_file);
    EXPECT_EQ(Get("/files/delta%20two.zip").body, folder.Read("maps/delta two.zip"));
    const Reply range = Get("/files/delta%20two.zip", "Range: bytes=30-37\r\n");
    EXPECT_EQ(range.status, 206);
    EXPECT_EQ(range.body, "item.lua");
    EXPECT_EQ(Get("/latest.txt").body, "1.2");
    EXPECT_EQ(Get("/windows/quennet-1.2-win32.zip.sig").body, "signed");

    for (const char* path : {"/torrents/17.torrent", "/files/own.zip", "/files/../garvik.so", "/garvik.so",
                             "/windows/..", "/windows/../garvik.so", "/windows/..%2Fgarvik.so"})
        EXPECT_EQ(Get(path).status, 404) << path;
}

TEST_F(WebdTest, AsksForSeedsOnlyWhileSomebodyDownloads)
{
    const OfferedArchive map = OfferMap("delta.zip", ArchiveSource::WebByTracker);
    LineClient ann(webd.tracker.Port());
    EXPECT_EQ(ann.WaitForLine("T+"), "T+|-17|Delta.smf|MAP");
    EXPECT_EQ(ann.WaitForLine("IH"), "IH|-17|" + map.InfoHashText());
    {
        LineClient bob(webd.tracker.Port());
        bob.Send("N+|-17");
        EXPECT_EQ(bob.WaitForLine("M+"), "M+|-17|" + map.web_seed);
        LineClient late(webd.tracker.Port());
        EXPECT_EQ(late.WaitForLine("S"), "S+|-17");
        EXPECT_EQ(SeedLines(ann), "S+|-17 ");
    }
    EXPECT_EQ(ann.WaitForLine("S"), "S-|-17");

    ann.Send("N+|-17");
    ann.Send("N-|-17");
    EXPECT_EQ(ann.WaitForLine("S"), "S-|-17");
}

TEST_F(WebdTest, PeersFindEachOtherUntilTheLastIsComplete)
{
    using namespace std::string_literals;
    const OfferedArchive map = OfferMap("delta.zip", ArchiveSource::Web);
    LineClient bob(webd.tracker.Port());
    bob.Send("N+|-17");
    ASSERT_TRUE(bob.WaitForLine("M+"));

    EXPECT_EQ(Announce(map, "port=258&left=9"), "d8:intervali60e5:peers0:e");
    EXPECT_EQ(Announce(map, "port=772&left=9"), "d8:intervali60e5:peers6:\x7f\0\0\1\1\2e"s);
    Announce(map, "port=258&left=0&event=completed");
    EXPECT_EQ(SeedLines(bob), "");
    Announce(map, "port=258&left=0&event=stopped");
    EXPECT_EQ(Announce(map, "port=772&left=0&event=completed"), "d8:intervali60e5:peers0:e");
    EXPECT_EQ(SeedLines(bob), "S-|-17 ");
}

TEST_F(WebdTest, TestsAPortByConnectingToIt)
{
    boost::asio::io_context context;
    tcp::acceptor game(context, {boost::asio::ip::address_v4::loopback(), 0});
    EXPECT_EQ(Get("/porttest.php?port=" + std::to_string(game.local_endpoint().port())).body, "open\n");
    EXPECT_EQ(Get("/porttest.php?port=70000").status, 400);
}

TEST_F(WebdTest, ATestCanCutAndHoldAnswers)
{
    webd.web.AddPage("/newticket", WebAnswer::Text("all of it").CutAfter(3));
    EXPECT_EQ(Get("/newticket").body, "all");
    webd.web.RemovePage("/newticket");

    webd.web.Hold("/new.*");
    auto reply = std::async(std::launch::async, [this] { return Get("/newticket"); });
    while (webd.web.Requests("/newticket").size() < 2)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(Get("/").status, 200);
    EXPECT_EQ(reply.wait_for(std::chrono::seconds(0)), std::future_status::timeout);
    webd.web.Release();
    EXPECT_EQ(reply.get().body, "Here you would report a fault.\n");
}

TEST_F(WebdTest, RefusesAPortThatIsTaken)
{
    EXPECT_THROW(WebServer(webd.web.Port()), std::runtime_error);
}
} // namespace
