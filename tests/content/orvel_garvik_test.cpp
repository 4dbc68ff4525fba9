#include "content/orvel_garvik.h"

#include "content/async_requests.h"
#include "content/orvel_garvik_lib.h"
#include "settings/settings.h"
#include "support/content_folder.h"
#include "support/window_test.h"

#include <wx/dir.h>
#include <wx/file.h>

#include <algorithm>
#include <set>

namespace
{
class ContentTest : public WindowTest
{
protected:
    ContentTest()
    {
        wxInitAllImageHandlers();
        // From top to bottom: the height of each row, and the metal.
        folder.Write("maps/delta/item.lua", R"(return {
            name = "Delta.smf", author = "Ann", description = "Two rivers.\n\nNo bridge.", size = { 2, 1 },
            start = { { 10, 20 }, { 30, 40 } }, tidal = 20, gravity = 130, maxmetal = 0.5, wind = { 5, 25 } })");
        folder.Write("maps/delta/height.pgm", "P2 1 5 65535  100 101 104 109 100");
        folder.Write("maps/delta/metal.pgm", "P2 2 2 255  0 200 7 255");
        folder.Write("maps/delta/minimap.ppm", "P3 4 2 255  255 255 255  128 128 128  0 0 0  255 0 0 "
                                               "0 255 0  0 0 255  0 0 0  0 0 0");
        folder.Write("maps/plain/item.lua", "return { name = 'Plain.smf', size = { 1, 1 } }");
        folder.Write("maps/plain/height.pgm", "P2 2 2 65535  9 9 9 9");
    }

    ~ContentTest() override { garviklib().Unload(); }

    void Load() { ASSERT_TRUE(content.emplace().LoadGarvikLib(folder.GetLibrary())); }

    /// How often the library was asked since the last time.
    std::map<std::string, int> TakeCallCounts()
    {
        std::map<std::string, int> counts;
        for (const std::string& call : folder.TakeCalls())
            ++counts[call.substr(0, call.find(' '))];
        return counts;
    }

    static std::vector<int> Pixel(const wxImage& image, int x, int y)
    {
        return {image.GetRed(x, y), image.GetGreen(x, y), image.GetBlue(x, y)};
    }

    ContentFolder folder;
    std::optional<OrvelGarvik> content;
};

using Colour = std::vector<int>;
} // namespace

TEST_F(ContentTest, AnswersFromItsTables)
{
    OrvelGarvik empty;
    EXPECT_EQ(empty.GetNumMaps(), 0);
    EXPECT_EQ(empty.GetMapIndex("Delta.smf"), -1);
    EXPECT_EQ(empty.GetModIndex("Iron Dawn 1.2"), -1);
    EXPECT_TRUE(empty.GetSides("Iron Dawn 1.2").empty());
    EXPECT_THROW(empty.GetMapEx("Delta.smf"), std::logic_error);

    folder.AddSamples();
    Load();
    folder.TakeCalls();
    EXPECT_EQ(content->GetNumMaps(), 6);
    EXPECT_EQ(content->GetModList().size(), 2u);
    const GarvikMap map = content->GetMap(content->GetMapIndex("Delta.smf"));
    EXPECT_EQ(map.name, "Delta.smf");
    EXPECT_TRUE(content->MapExists("Delta.smf", map.hash));
    EXPECT_FALSE(content->MapExists("Delta.smf", "0" + map.hash));
    EXPECT_TRUE(content->ModExistsCheckHash(content->GetMod("Iron Dawn 1.2").hash));
    EXPECT_EQ(content->GetMap("None.smf").name, "None.smf");
    EXPECT_EQ(content->GetMap("None.smf").hash, "");
    EXPECT_FALSE(content->MapExists("None.smf"));
    for (const int index : {-1, 6})
        EXPECT_EQ(content->GetMapEx(index).name, "");
    EXPECT_TRUE(folder.TakeCalls().empty());

    // A load that fails leaves them as they are.
    EXPECT_FALSE(content->LoadGarvikLib("/none.so"));
    EXPECT_FALSE(content->IsLoaded());
    EXPECT_EQ(content->GetNumMaps(), 6);
}

TEST_F(ContentTest, RefusesALibraryThatIsNoContentLibrary)
{
    content.emplace();
    EXPECT_FALSE(content->LoadGarvikLib("/usr/lib/x86_64-linux-gnu/libz.so.1"));
    EXPECT_FALSE(content->IsLoaded());
    Load();
}

TEST_F(ContentTest, ShowsTheMapsOfALibraryThatCannotTellItsGamesApart)
{
    folder.AddSamples();
    std::string library = folder.Read("garvik.so");
    const std::string name("GetPrimaryModChecksum", sizeof "GetPrimaryModChecksum");
    for (size_t found = library.find(name); found != library.npos; found = library.find(name, found))
        library[found] = '_';
    folder.Write("garvik.so", library);
    Load();
    EXPECT_EQ(content->GetNumMaps(), 6);
    EXPECT_EQ(content->GetNumMods(), 0);
}

TEST_F(ContentTest, TurnsTheMapsIntoExactPictures)
{
    Load();
    const wxImage minimap = content->GetMinimap("Delta.smf");
    EXPECT_EQ(minimap.GetSize(), wxSize(1024, 1024));
    const Colour colours[] = {{255, 255, 255}, {131, 129, 131}, {0, 0, 0}, {255, 0, 0}};
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(Pixel(minimap, 256 * i, 0), colours[i]) << i;
    EXPECT_EQ(Pixel(minimap, 255, 1023), (Colour{0, 255, 0}));
    EXPECT_EQ(Pixel(minimap, 256, 1023), (Colour{0, 0, 255}));

    // Ten heights on five steps of colours: two heights for each step.
    const wxImage heights = content->GetHeightmap("Delta.smf");
    EXPECT_EQ(heights.GetSize(), wxSize(1, 5));
    const Colour steps[] = {{0, 0, 0}, {0, 0, 128}, {0, 255, 255}, {255, 127, 0}, {0, 0, 0}};
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(Pixel(heights, 0, i), steps[i]) << i;
    EXPECT_EQ(content->GetHeightmap("Plain.smf").GetSize(), wxSize(1, 1));

    const wxImage metal = content->GetMetalmap("Delta.smf");
    EXPECT_EQ(Pixel(metal, 1, 0), (Colour{0, 200, 0}));
    EXPECT_EQ(Pixel(metal, 0, 1), (Colour{0, 7, 0}));
    EXPECT_EQ(content->GetMetalmap("Plain.smf").GetSize(), wxSize(1, 1));
    EXPECT_EQ(content->GetMinimap("None.smf").GetSize(), wxSize(1, 1));
}

TEST_F(ContentTest, FitsPicturesAndKeepsTheirProportions)
{
    Load();
    const struct
    {
        wxSize bounds, size;
    } cases[] = {{{98, 98}, {98, 49}}, {{60, 60}, {60, 30}}, {{98, 98}, {98, 49}}, {{200, 150}, {200, 100}}};
    for (const auto& [bounds, size] : cases)
        EXPECT_EQ(content->GetMinimap("Delta.smf", bounds.x, bounds.y).GetSize(), size);
    EXPECT_EQ(content->GetMetalmap("Delta.smf", 50, 90).GetSize(), wxSize(50, 50));
    EXPECT_FALSE(content->GetMetalmap("Delta.smf", 0, 50).IsOk());
    EXPECT_FALSE(content->GetMinimap("Delta.smf", 0, 50).IsOk());
    EXPECT_EQ(content->GetHeightmap("Plain.smf", 100, 100).GetSize(), wxSize(1, 1));
}

TEST_F(ContentTest, AsksTheLibraryOnlyOnceForEachMap)
{
    Load();
    folder.TakeCalls();
    const auto ask = [this]
    {
        const GarvikMap map = content->GetMapEx("Delta.smf");
        EXPECT_EQ(map.info.author, "Ann");
        EXPECT_EQ(map.info.width, 1024);
        EXPECT_EQ(map.info.positions[1].y, 40);
        EXPECT_EQ(Pixel(content->GetMinimap("Delta.smf", 98, 98), 97, 0), (Colour{255, 0, 0}));
        EXPECT_EQ(Pixel(content->GetMetalmap("Delta.smf"), 1, 0), (Colour{0, 200, 0}));
        EXPECT_EQ(content->GetHeightmap("Delta.smf").GetHeight(), 5);
    };
    const std::map<std::string, int> all = {
        {"GetMapInfoEx", 1}, {"GetMinimap", 1}, {"GetInfoMapSize", 2}, {"GetInfoMap", 2}};
    ask();
    ask();
    EXPECT_EQ(TakeCallCounts(), all);

    // The next start of the program reads its own files.
    Load();
    TakeCallCounts();
    ask();
    EXPECT_TRUE(TakeCallCounts().empty());

    // Damaged ones are made anew.
    wxArrayString files;
    wxDir::GetAllFiles(settings().GetCacheDir(), &files);
    ASSERT_EQ(files.size(), 4u);
    for (const wxString& file : files)
        wxFile(file, wxFile::write).Write("damaged");
    Load();
    TakeCallCounts();
    ask();
    EXPECT_EQ(TakeCallCounts(), all);
    Load();
    TakeCallCounts();
    ask();
    EXPECT_TRUE(TakeCallCounts().empty());
}

TEST_F(ContentTest, KeepsItsFilesInTheCacheFolder)
{
    folder.Write("maps/evil/item.lua", "return { name = '../../../evil\\\\.smf', size = { 1, 1 } }");
    folder.Write("maps/evil/minimap.ppm", "P3 1 1 255 0 0 0");
    Load();
    content->GetMapEx("../../../evil\\.smf");
    content->GetMinimap("../../../evil\\.smf");
    wxArrayString files;
    EXPECT_EQ(wxDir::GetAllFiles(settings().GetCacheDir(), &files), 2u);
}

TEST_F(ContentTest, KnowsTheGames)
{
    folder.AddSamples();
    folder.Write("demos/b.sdf", "");
    folder.Write("demos/a.sdf", "");
    Load();
    const wxString iron = "Iron Dawn 1.2";

    const OptionSet options = content->GetModOptions(iron);
    EXPECT_EQ(options.numbers.at("startmetal").value, 1000);
    EXPECT_EQ(options.numbers.at("startmetal").section, "resources");
    EXPECT_EQ(options.lists.at("gamemode").item_names.size(), 2u);
    EXPECT_TRUE(options.bools.at("fog").value);
    EXPECT_EQ(options.strings.at("motto").max_length, 60);
    EXPECT_EQ(options.sections.at("resources").name, "Resources");
    EXPECT_EQ(content->GetMapOptions("Twin_Rivers.smf").numbers.at("current").maximum, 2);

    // The battle room asks for the sides at every row that it draws.
    folder.TakeCalls();
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(wxJoin(content->GetSides(iron), ','), "Sun,Moon");
    EXPECT_EQ(TakeCallCounts()["GetSideCount"], 1);
    const wxImage side = content->GetSidePicture(iron, "sun");
    EXPECT_TRUE(side.HasAlpha());
    EXPECT_THROW(content->GetSidePicture(iron, "none"), std::exception);
    EXPECT_TRUE(content->FileExists("SidePics/SUN.bmp"));
    EXPECT_FALSE(content->FileExists("SidePics/NONE.bmp"));
    folder.Write("mods/paper_fleet/SidePics/KITES.bmp", "P3\n1 1\n0\n1 1 1\n");
    EXPECT_FALSE(content->GetSidePicture("Paper Fleet 0.3", "Kites").IsOk());

    for (int i = 0; i < 2; ++i)
    {
        const wxArrayString units = content->GetUnitsList(iron);
        EXPECT_EQ(units.size(), 6u);
        EXPECT_EQ(units[2], "Heat Tower (suntower)");
    }
    EXPECT_EQ(TakeCallCounts()["GetUnitCount"], 1);

    EXPECT_EQ(wxJoin(content->GetAIList(iron), ','), "Dozer 1.0,Larkspur 0.4");
    EXPECT_EQ(content->GetAIInfos(0)[1], "Dozer");
    EXPECT_EQ(content->GetModValidMapList("Paper Fleet 0.3").size(), 2u);
    EXPECT_EQ(wxJoin(content->GetModArchiveList(iron), ','), "mods/iron_dawn.zip");
    EXPECT_EQ(wxJoin(content->GetMapArchiveList("Twin_Rivers.smf"), ','), "maps/twin_rivers.zip");
    EXPECT_EQ(content->GetMapArchive(content->GetMapIndex("Delta.smf")), "maps/delta");

    std::vector<wxString> replays;
    content->GetReplayList(replays);
    ASSERT_EQ(replays.size(), 2u);
    EXPECT_TRUE(replays[0].EndsWith("demos/a.sdf"));
}

TEST_F(ContentTest, WorksWithAnOldEngine)
{
    ContentFolder old_folder("garvik_old.so");
    old_folder.AddSamples();
    content.emplace();
    ASSERT_TRUE(content->LoadGarvikLib(old_folder.GetLibrary()));
    EXPECT_EQ(content->GetNumMaps(), 4);
    EXPECT_EQ(wxJoin(content->GetAIList("Iron Dawn 1.2"), ','),
              old_folder.GetPath() + "/ai/Bot-libs/drowse.so,LuaAI:Sleeper");
    EXPECT_EQ(content->GetHeightmap("Twin_Rivers.smf").GetSize(), wxSize(1, 1));
    EXPECT_EQ(content->GetMinimap("Twin_Rivers.smf", 98, 98).GetSize(), wxSize(98, 98));
    Load();
    EXPECT_EQ(content->GetNumMaps(), 2);
}

TEST_F(ContentTest, AnswersRequestsByEvents)
{
    Load();
    std::multiset<std::pair<int, wxString>> answers;
    frame->Bind(GarvikAsyncOperationCompletedEvt,
                [&](wxCommandEvent& event) { answers.emplace(event.GetId(), event.GetString()); });
    const int gone = content->RegisterEvtHandler(frame);
    content->UnregisterEvtHandler(gone);
    const int receiver = content->RegisterEvtHandler(frame);
    EXPECT_EQ(receiver, gone + 1);

    content->GetMinimapAsync("Delta.smf", gone);
    content->GetMinimapAsync("Delta.smf", 98, 98, receiver);
    content->GetMetalmapAsync("Delta.smf", 98, 98, receiver);
    content->GetMapExAsync("Delta.smf", receiver);
    content->GetMapExAsync("None.smf", receiver);
    WaitUntil([&] { return answers.size() == 4; });
    LetEventsRun(50);
    EXPECT_EQ(answers, (std::multiset<std::pair<int, wxString>>{{REQ_MAP_IMAGE, "Delta.smf"},
                                                                {REQ_SCALED_MAP_IMAGE, "Delta.smf"},
                                                                {REQ_MAP_EX, "Delta.smf"},
                                                                {REQ_MAP_EX, ""}}));
    content->UnregisterEvtHandler(receiver);
}

TEST_F(ContentTest, ServesTheWindowsWhileTheWorkerIsBusy)
{
    folder.AddSamples();
    Load();
    for (int round = 0; round < 4; ++round)
    {
        for (const wxString& map : content->GetMapList())
            content->PrefetchMap(map);
        for (const wxString& map : content->GetMapList())
        {
            EXPECT_TRUE(content->GetMinimap(map, 98, 98).IsOk());
            EXPECT_TRUE(content->GetMetalmap(map).IsOk());
            EXPECT_EQ(content->GetMapEx(map).name, map);
            EXPECT_EQ(content->GetSides("Iron Dawn 1.2").size(), 2u);
        }
        EXPECT_TRUE(content->LoadGarvikLib(folder.GetLibrary()));
    }
    for (const wxString& map : content->GetMapList())
        content->PrefetchMap(map);
    // And ends while it still is.
}

TEST(PrefetchPriority, ComesFromTheMiddleOfTheName)
{
    EXPECT_EQ(PrefetchPriority("abcdefgh"), -6447972);
    EXPECT_EQ(PrefetchPriority(""), 0);
    EXPECT_LT(PrefetchPriority("abcd"), 0);
    EXPECT_LT(PrefetchPriority(wxString(8, wxUniChar(0xFF21))), 0);
}
