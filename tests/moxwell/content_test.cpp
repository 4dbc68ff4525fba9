/*
 * Runs the lobby on a folder of maps and games that the tests describe in small Lua files, and
 * checks what it makes of them. Maps go from the scan into the global lists and into one cache
 * file per checksum, and from there to the cards of the map window. A game is chosen in the battle
 * window, and its sides, units, options and pictures are read from it. Maps are written before the
 * lobby starts, so that its first scan finds them.
 */
#include "moxwell/moxwell_test.h"

#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/disable_units_form.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/content/utility.h"
#include "moxwell/maps/map_cards.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/maps/map_scan.h"
#include "moxwell/message_boxes.h"
#include "moxwell/misc/files.h"
#include "moxwell/windows/init_wait_form.h"

namespace
{
using Lines = std::vector<std::string>;

class MoxwellContentTest : public MoxwellTest
{
protected:
    // The facts are further fields of the Lua table, so they need commas between them but none at
    // the end.
    void AddMap(const std::string& name, const std::string& facts)
    {
        content.Write("maps/" + name + "/item.lua", "return { name = '" + name + ".smf', " + facts + " }");
    }

    static Texts ShownMaps()
    {
        Texts titles;
        for (const MapCards::Item& item : MapListForm->ScrollBox->GetItems())
            titles.push_back(item->Title());
        return titles;
    }

    // The card is counted in the order shown at present, so a filter or a sort before the click
    // changes which map it hits. The place is measured from the card's corner.
    static void ClickCard(int card, const wxPoint& place)
    {
        for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_UP})
        {
            wxMouseEvent event(type);
            event.SetPosition(MapListForm->ScrollBox->CardRect(card).GetPosition() + place);
            MapListForm->ScrollBox->ProcessWindowEvent(event);
        }
    }
};
} // namespace

TEST_F(MoxwellContentTest, ListsUsableMapsAndCachesThem)
{
    // The checksum is 2^32 - 2: FFFFFFFE as text, and -2 as the signed number that GetMapHash
    // gives. Twin has the same one and is left out of the list, since a checksum names the cache
    // file and can stand for one map only.
    AddMap("Ash", "checksum = 4294967294, size = { 4, 2 }, gravity = 77, description = 'Grey', start = { { 8, 9 } }");
    AddMap("Twin", "checksum = 4294967294");
    Start();
    EXPECT_EQ(MapList.Names(), (Texts{"Ash.smf", "Night_Moor.smf", "Salt_Flats.smf", "Twin_Rivers.smf"}));
    EXPECT_EQ(MapList.IndexOf("salt_flats.SMF"), 2);
    EXPECT_EQ(MapChecksums[0], "FFFFFFFE");
    EXPECT_EQ(GetMapHash(0), -2);
    EXPECT_EQ(MapArchives[3], content.GetPath() + "/maps/twin_rivers.zip");

    const std::string file = "lobby/cache/maps/FFFFFFFE.info";
    const std::string cache = content.Read(file);
    // The file has 188 bytes besides its texts, and "Grey" adds 4. A text is stored behind its
    // length, a number of four bytes with the lowest first.
    ASSERT_EQ(cache.size(), 188u + 4);
    EXPECT_EQ(cache[8], 77);
    EXPECT_EQ(cache.substr(168, 8), std::string("\4\0\0\0Grey", 8));

    GetMapItem(0)->Comments = L"sch\u00F6n";
    // The mark has the comment saved. It must survive the reload, which may ask the content
    // library for neither the facts nor the minimap of a cached map.
    GetMapItem(0)->Changed = true;
    // This throws away the calls recorded so far, so that the loop below sees those of the reload
    // alone.
    content.TakeCalls();
    ReloadMapList(false);
    for (const std::string& call : content.TakeCalls())
        EXPECT_FALSE(call.starts_with("GetMapInfo") || call.starts_with("GetMinimap")) << call;
    EXPECT_EQ(GetMapItem(0)->Comments, L"sch\u00F6n");
    EXPECT_EQ(GetMapItem(0)->MapInfo.StartPositions, std::vector{wxPoint(8, 9)});
    EXPECT_EQ(GetMapItem(0)->MapInfo.ShownSize(), wxSize(4, 2));

    // Each place belongs to a length or a count. A 127 in the top byte of the length at 168 makes
    // it 127 * 2^24 + 4, about two billion characters. The reader has to notice that the file
    // cannot hold this much, and the reload writes the file anew.
    for (const int length_or_count : {36, 168 + 3, 188 + 3})
    {
        std::string damaged = cache;
        damaged[length_or_count] = 127;
        content.Write(file, damaged);
        ReloadMapList(false);
        EXPECT_EQ(content.Read(file), cache) << length_or_count;
    }

    MessageBoxes boxes;
    MapListForm->LoadAllMissingMinimaps();
    // The server's lines are held during the loading, and the boxes wait for its end.
    LetEventsRun(0);
    EXPECT_EQ(boxes.Take(), (Texts{"Loading Ash.smf minimap failed !", "Loading Night_Moor.smf minimap failed !"}));
    ReloadMapList(false);
    // Maps whose minimap failed count as loaded too, or they would be tried again and again. Ash
    // has a substitute in the shape of its size, 4 : 2, hence 100 x 50.
    EXPECT_TRUE(MapListForm->AreAllMinimapsLoaded());
    EXPECT_EQ(GetMapItem(0)->Minimap.GetSize(), wxSize(100, 50));
}

TEST_F(MoxwellContentTest, MapListSortsFiltersGradesAndChooses)
{
    AddMap("Dry_Hill", "checksum = 10, size = { 30, 30 }");
    AddMap("Hill", "checksum = 11");
    LogIn();
    MapListForm->Show();
    // The words may come in any order, with several blanks between them and in any case, but all
    // of them must occur in the name.
    SetText(MapListForm->SearchEdit, "hill  dry");
    EXPECT_EQ(ShownMaps(), Texts{"Dry_Hill"});
    SetText(MapListForm->SearchEdit, "HILL");
    Press("MapListForm.SortStyle2");
    EXPECT_EQ(ShownMaps(), (Texts{"Hill", "Dry_Hill"}));

    Press("MapListForm.SortStyle4");
    FindMapItem("0000000A")->MyGrade = 7;
    const Lines asked = SentBy([] { Press("MapListForm.SyncButton"); });
    // The request has pairs of checksum and own grade, with 0 for a map without one. The answer
    // has groups of three: checksum, grade and votes.
    EXPECT_TRUE(asked.at(0).starts_with("MAPGRADES 0000000A 7 0000000B 0 ")) << asked[0];
    // The first line breaks off inside a group and the second has no number for a grade. Neither
    // may change a grade or end the synchronization, not even by the complete group at the start
    // of the first.
    Receive({"MAPGRADES 0000000A 6.5 10 0000000B", "MAPGRADES 0000000A many 10"});
    EXPECT_TRUE(MapListForm->IsSynchronizing());
    EXPECT_EQ(FindMapItem("0000000A")->GlobalGradeText(), "? (? votes)");
    // The checksum 12345678 belongs to no map here and is passed over.
    Receive({"MAPGRADES 0000000B 9 2 12345678 1 1 0000000A 6.5 10"});
    EXPECT_EQ(MapListForm->StatusLabel->GetLabel(), "synchronization completed.");
    EXPECT_EQ(FindMapItem("0000000A")->GlobalGradeText(), "6.5 (10 votes)");
    EXPECT_EQ(ShownMaps(), (Texts{"Dry_Hill", "Hill"}));

    MessageBoxes boxes;
    Receive({"MAPGRADESFAILED"});
    EXPECT_EQ(boxes.Take(), Texts{"Unable to synchronize map grades (reason: Unspecified error)"});

    // Card 1 is the second from the top, so the window needs its real height before a click can
    // reach it.
    ASSERT_TRUE(WaitUntil([] { return MapListForm->ScrollBox->GetClientSize().y > 2 * MapCards::card_height; }));
    const wxPoint comments_tab(370, 30), minimap(50, 50);
    ClickCard(1, comments_tab);
    Find<wxTextCtrl>("MapListForm.CommentsRichEdit").WriteText("steep");
    SetText(MapListForm->SearchEdit, "salt");
    ClickCard(0, minimap);
    // A click on the minimap chooses the map for the battle and hides the list. The comment typed
    // for Hill, checksum 11 or 0000000B, must be in its cache file by then, although the filter no
    // longer shows that card.
    EXPECT_EQ(MapList[BattleForm->CurrentMapIndex], "Salt_Flats.smf");
    EXPECT_FALSE(MapListForm->IsShown());
    EXPECT_TRUE(content.Read("lobby/cache/maps/0000000B.info").ends_with("steep"));
}

TEST_F(MoxwellContentTest, ReadsWhatAGameHas)
{
    content.Write("mods/bare/item.lua", R"(return { name = 'Bare', units = { { 'a', 'A' } }, options = {
        { type = 'list', key = 'MaxUnits', items = { { 'few' } } },
        { type = 'number', key = 'speed', default = 0.1, max = 2000000, step = 0.33333 } } })");
    content.Write("mods/bare/Skin/a.html", "a");
    content.Write("mods/bare/Skin/deep/b.css", "b");
    content.Write("mods/bare/unitpics/a.pcx", "damaged");
    Start();
    // The picture arrives after the start, with another case than the unit's name and with the
    // bytes of a BMP under the ending of a TGA. UnitPicture(0) must find it nevertheless, since
    // a.pcx cannot be read.
    content.Write("mods/bare/unitpics/A.tga", ReadFile2(ProgramFile("mods/paper_fleet/SidePics/KITES.bmp")));

    BattleForm->ChangeCurrentMod("Iron Dawn 1.2");
    ReloadUnitList();
    // Also when its archive was missing for a while.
    const std::filesystem::path archive = (content.GetPath() + "/mods/iron_dawn.zip").utf8_string();
    std::filesystem::rename(archive, archive.string() + ".away");
    ASSERT_TRUE(ReInitLibWithDialog());
    EXPECT_EQ(GetModShortName(), "");
    std::filesystem::rename(archive.string() + ".away", archive);
    ASSERT_TRUE(ReInitLibWithDialog());
    EXPECT_EQ(GetModShortName(), "ID");
    EXPECT_EQ(FindMod("iron_dawn.zip"), ModList.IndexOf("Iron Dawn 1.2"));
    EXPECT_EQ(SideList.IndexOf("MOON"), 1);
    EXPECT_TRUE(UnitPicture(UnitNames.IndexOf("moonowl")).IsOk());
    EXPECT_FALSE(UnitPicture(UnitNames.IndexOf("moonwell")).IsOk());
    EXPECT_EQ(BattleForm->UnitsTracker->GetValue(), 500);
    AddBotForm->ReloadButtonClick();
    EXPECT_EQ(wxJoin(AddBotForm->AIComboBox->GetStrings(), ' '), "drowse.so LuaAI:Sleeper");

    MessageBoxes boxes;
    const wxString selection = content.GetPath() + "/units.sel";
    // Both kinds of line ends are read. Saving follows the order of the game's units, not that of
    // the file, and writes CRLF.
    content.Write("units.sel", "moonowl\nsunfac\r\n");
    DisableUnitsForm->LoadSelection(selection);
    DisableUnitsForm->SaveSelection(selection);
    EXPECT_EQ(content.Read("units.sel"), "sunfac\r\nmoonowl\r\n");
    // This selection is refused as a whole, so sunfac and moonowl stay checked. Its box and the
    // one for the missing folder make two.
    content.Write("units.sel", "sunlamp\nstranger\n");
    DisableUnitsForm->LoadSelection(selection);
    DisableUnitsForm->SaveSelection(content.GetPath() + "/nowhere/units.sel");
    EXPECT_EQ(boxes.Take().size(), 2u);
    EXPECT_EQ(DisableUnitsForm->GetCheckedUnits(), (Texts{"sunfac", "moonowl"}));

    BattleForm->ChangeCurrentMod("Bare");
    ReloadUnitList();
    EXPECT_EQ(boxes.Take(), Texts{"This mod doesn't have any sides defined. Using default sides (Arm/Core) ..."});
    EXPECT_EQ(SideList.Names(), (Texts{"Arm", "Core"}));
    // Index 9 is far beyond the two sides and still has to give a picture.
    EXPECT_TRUE(SidePicture(9).IsOk());
    EXPECT_TRUE(UnitPicture(0).IsOk()) << "any format wins over PCX";
    // The game has an option MaxUnits of its own, which takes the place of the slider.
    EXPECT_FALSE(BattleForm->UnitsTracker->IsShown());
    ASSERT_EQ(BattleForm->ModOptionList.size(), 3u);
    const auto& speed = dynamic_cast<TLuaOptionNumber&>(*BattleForm->ModOptionList[2]);
    EXPECT_EQ(speed.DefaultValue, "0.1");
    // Steps are kept to four decimals, so 0.33333 becomes 0.3333.
    EXPECT_DOUBLE_EQ(speed.StepValue, 0.3333);

    EXPECT_FALSE(ExtractVFSDir("Nothing", content.GetPath() + "/out"));
    EXPECT_TRUE(ExtractVFSDir("Skin", content.GetPath() + "/out"));
    EXPECT_EQ(content.Read("out/a.html") + content.Read("out/deep/b.css"), "ab");
}
