/*
 * Drives the map control with a simulated mouse and checks what it shows, what it changes in a
 * battle and what it sends to the server. Most tests use a Room, which notes what is announced;
 * those about messages use a battle hosted on the test server and collect the lines sent. Start
 * type "2" is the one with boxes and "3" the one with placed players. Pictures arrive some time
 * after they are asked for, so tests wait for the image rectangle before they use the mouse.
 */
#include "maps/map_ctrl.h"

#include "battle/room.h"
#include "content/igarvik.h"
#include "lobby/lobby_test.h"
#include "lobby/status_words.h"
#include "maps/mouse.h"
#include "support/content_folder.h"

#include <sstream>

namespace
{
using Lines = std::vector<std::string>;

/// A control of 400 x 400 pixels: on "Twin_Rivers.smf" two of them are one unit of a box.
class MapCtrlTest : public LobbyTest
{
protected:
    // The sample files must be in the folder before the library is loaded from it, and the room
    // can only be given a map after that.
    MapCtrlTest()
    {
        wxInitAllImageHandlers();
        content.AddSamples();
        EXPECT_TRUE(garvik().LoadGarvikLib(content.GetLibrary()));
        room.Join(room.me, 0);
        room.SetHostMap("Twin_Rivers.smf", "");
        room.SetHostMod("Iron Dawn 1.2", "");
    }

    // The control holds a pointer to the battle, so it goes before the members are destroyed. A
    // test that fails before Create() deletes a null pointer, which does nothing.
    ~MapCtrlTest() override { delete map; }

    enum Kind
    {
        Editable,
        ReadOnly,
        SinglePlayer
    };

    // Makes the control but doesn't wait for a picture. The start type is set beforehand, so that
    // the control finds it when it is made.
    void Create(IBattle& battle, const wxString& start_type, Kind kind)
    {
        battle.GetOptionsWrapper().SetSingleOption("startpostype", start_type, ScopeEngine);
        map = new MapCtrl(new wxPanel(frame), 100, &battle, ui(), kind == ReadOnly, false, true, kind == SinglePlayer);
        mouse.emplace(*map);
        map->SetClientSize(400, 400);
        map->UpdateMinimap();
    }

    // Waits for a picture that fills the control, so it suits square maps only; for others use
    // Create() and Shows().
    void Show(IBattle& battle, const wxString& start_type, Kind kind = Editable)
    {
        Create(battle, start_type, kind);
        ASSERT_TRUE(Shows({0, 0, 400, 400}));
    }

    bool Shows(const wxRect& image)
    {
        return WaitUntil([&] { return map->GetImageRect() == image; });
    }

    /// The local user's battle on the server, with ann in it.
    Battle& HostedBattle()
    {
        OpenBattles();
        Receive({"OPENBATTLE 2", "JOINEDBATTLE 2 ann"});
        Battle& battle = GetServer().GetBattle(2);
        battle.SetHostMap("Twin_Rivers.smf", "");
        return battle;
    }

    Lines Dragged(const wxPoint& from, const wxPoint& to)
    {
        return SentBy([&] { mouse->Drag(from, to); });
    }

    /// The pictures that the library was asked for since the last time.
    Lines TakePictureCalls()
    {
        Lines calls = content.TakeCalls();
        // The space after each name keeps out calls whose names merely begin the same way.
        std::erase_if(calls, [](const std::string& call)
                      { return !call.starts_with("GetMinimap ") && !call.starts_with("GetInfoMap "); });
        return calls;
    }

    static wxPoint Position(const User& user) { return {user.GetBattleStatus().pos.x, user.GetBattleStatus().pos.y}; }

    ContentFolder content;
    Room room;
    MapCtrl* map = nullptr;
    std::optional<Mouse> mouse;
};

TEST_F(MapCtrlTest, FetchesThreePicturesInTurnAndNothingForWhatIsNoLongerShown)
{
    // Drops the calls that loading the library and choosing the first map have caused.
    content.TakeCalls();
    Create(room, "0", Editable);
    // The first picture of "Twin_Rivers.smf" is already asked for when these maps pass by. Only
    // the last of them is still wanted when it has come, so the other two are missing from the
    // list below.
    for (const char* name : {"Broken_Ridge.smf", "Night_Moor.smf", "Salt_Flats.smf"})
    {
        room.SetHostMap(name, "");
        map->UpdateMinimap();
    }
    map->SetClientSize(300, 400);
    const auto is_called = [this](const std::string& call)
    { return WaitUntil([&] { return content.Read("trace.txt").find(call) != std::string::npos; }); };
    // The map is twice as wide as high: 300 pixels of width give 150 of height, and (400 - 150) /
    // 2 = 125 are left above.
    ASSERT_TRUE(Shows({0, 125, 300, 150}));
    // Waits until this call has begun; after the change of map it would no longer be made.
    ASSERT_TRUE(is_called(R"(GetInfoMap "Salt_Flats.smf" "height")"));

    room.SetHostMap("Twin_Rivers.smf", "");
    map->UpdateMinimap();
    // The picture of the old map is taken away at once, not when the new one arrives.
    EXPECT_TRUE(map->GetImageRect().IsEmpty());
    ASSERT_TRUE(is_called(R"(GetInfoMap "Twin_Rivers.smf" "height")"));
    EXPECT_EQ(TakePictureCalls(),
              (Lines{R"(GetMinimap "Twin_Rivers.smf" 0)", R"(GetMinimap "Salt_Flats.smf" 0)",
                     R"(GetInfoMap "Salt_Flats.smf" "height" 2)", R"(GetInfoMap "Twin_Rivers.smf" "metal" 1)",
                     R"(GetInfoMap "Twin_Rivers.smf" "height" 2)"}));
}

TEST_F(MapCtrlTest, AMapWithoutAPictureKeepsItsShapeAndAMissingOneHasNone)
{
    room.SetHostMap("Night_Moor.smf", "");
    // Passes although the map has no picture: its square shape alone gives the rectangle.
    Show(room, "2");
    // With this second argument the same name counts as a map that is missing.
    room.SetHostMap("Night_Moor.smf", "123");
    map->UpdateMinimap();
    EXPECT_TRUE(map->GetImageRect().IsEmpty());
    mouse->Click({200, 200});
    EXPECT_EQ(room.GetNumRects(), 0u);
}

TEST_F(MapCtrlTest, RefreshFindsAMapThatHasComeMeanwhile)
{
    settings().SetGarvikLib("default", content.GetLibrary());
    room.SetHostMap("Late.smf", "");
    Create(room, "2", ReadOnly);
    // 4 x 8 is half as wide as high, so the map takes 200 of the 400 pixels and begins at x = 100.
    content.Write("maps/late/item.lua", "return { name = 'Late.smf', size = { 4, 8 } }");
    // Letting go on the refresh button is not enough; the press must have been there too.
    mouse->Drag({10, 355}, {10, 380});
    EXPECT_FALSE(room.MapExists());
    mouse->Click({10, 380});
    EXPECT_TRUE(Shows({100, 0, 200, 400}));
}

TEST_F(MapCtrlTest, TheHostDrawsResizesAndRemovesBoxes)
{
    Show(HostedBattle(), "2");
    // Two pixels are one unit, so the corners (120, 60) and (200, 150) become 60 30 100 75,
    // whichever way the mouse went.
    EXPECT_EQ(Dragged({200, 150}, {120, 60}), Lines{"ADDSTARTRECT 0 60 30 100 75"});
    // The first click makes a box of 40 x 40 pixels, cut off at the lower edge of the map. The
    // second lands on that box and sends it again: a changed box is removed and added under its
    // old number.
    EXPECT_EQ(SentBy(
                  [&] {
                      mouse->DoubleClick({300, 380});
                  }),
              (Lines{"ADDSTARTRECT 1 150 190 170 200", "REMOVESTARTRECT 1", "ADDSTARTRECT 1 150 190 170 200"}));
    EXPECT_EQ(Dragged({399, 10}, {399, 10}), Lines{}) << "nothing of it would be on the map";
    EXPECT_EQ(Dragged({160, 100}, {20, 20}), Lines{}) << "its body is no handle";
    // The pointer leaves the map on the right, so the edge stops at 200.
    EXPECT_EQ(Dragged({198, 148}, {500, 200}), (Lines{"REMOVESTARTRECT 0", "ADDSTARTRECT 0 60 30 200 100"}));
    // The lower edge is at 200 pixels and a box keeps 40 of height, so the top stops at 160
    // pixels, which is 80 units, although the pointer goes down to 390.
    EXPECT_EQ(Dragged({121, 61}, {20, 390}), (Lines{"REMOVESTARTRECT 0", "ADDSTARTRECT 0 10 80 200 100"}));

    EXPECT_EQ(Dragged({395, 165}, {335, 385}), Lines{}) << "released on the mark of another box";
    EXPECT_EQ(Dragged({395, 165}, {394, 166}), Lines{"REMOVESTARTRECT 0"});
    // The number of the removed box is free again and is the first to be used.
    EXPECT_EQ(Dragged({0, 0}, {100, 100}), Lines{"ADDSTARTRECT 0 0 0 50 50"});
}

TEST_F(MapCtrlTest, ADragEndsWithItsBoxOrItsBattle)
{
    room.AddStartRect(0, 50, 50, 100, 100);
    Show(room, "2");
    // This takes hold of the lower right corner. The box is gone before the release, which must
    // then not bring it back.
    mouse->Press({198, 198});
    room.ClearStartRects();
    mouse->Release({300, 300});

    // Here a new box is begun. Taking the battle away ends the drag for good, even though the same
    // battle returns before the button is released.
    mouse->Press({20, 20});
    map->SetBattle(nullptr);
    mouse->Move({90, 90});
    map->SetClientSize(200, 200);
    map->SetBattle(&room);
    ASSERT_TRUE(Shows({0, 0, 200, 200}));
    mouse->Release({100, 100});
    EXPECT_EQ(room.GetNumRects(), 0u);
    EXPECT_TRUE(room.announced.empty());
}

TEST_F(MapCtrlTest, AGuestChoosesHisAllyTeamByItsBoxAndChangesNothingElse)
{
    room.AddStartRect(1, 0, 0, 100, 100);
    room.AddStartRect(2, 50, 50, 150, 150);
    Show(room, "2", ReadOnly);
    // The point lies in both boxes, and the ally team of the later one is taken. The corner of box
    // 1 is there as well, but a guest can't resize. The click that follows is outside both boxes
    // and leaves the choice alone.
    mouse->Drag({195, 195}, {20, 390});
    mouse->Click({390, 390});
    EXPECT_EQ(room.me.GetBattleStatus().ally, 2);
    EXPECT_TRUE(room.announced.empty());

    // 2048 is the middle of the map, at pixel (200, 200), so the drag does begin on the player.
    room.me.BattleStatus().pos = {2048, 2048};
    room.GetOptionsWrapper().SetSingleOption("startpostype", "3", ScopeEngine);
    map->UpdateMinimap();
    mouse->Drag({200, 200}, {20, 20});
    EXPECT_EQ(Position(room.me), wxPoint(2048, 2048));
}

TEST_F(MapCtrlTest, TheOthersHearOfAnAllyTeamThatWasChosenByItsBox)
{
    Battle& battle = HostedBattle();
    battle.AddStartRect(3, 0, 0, 100, 100);
    Show(battle, "2", ReadOnly);
    const Lines sent = SentBy([&] { mouse->Click({50, 50}); });
    ASSERT_EQ(sent.size(), 1u);
    // Only the command and the number after it are read; the ally team is packed inside that
    // number.
    std::istringstream line(sent[0]);
    std::string command;
    uint32_t status = 0;
    line >> command >> status;
    EXPECT_EQ(command, "MYBATTLESTATUS");
    EXPECT_EQ(BattleStatusFromInt(status).ally, 3);
}

TEST_F(MapCtrlTest, TheHostPlacesAPlayerWhoStaysThereUntilTheMapChanges)
{
    Battle& battle = HostedBattle();
    User& ann = battle.GetUser("ann");
    ann.BattleStatus().team = 5;
    // Neither has a place yet. The local user also becomes a spectator, so that only ann is given
    // one.
    ann.BattleStatus().pos = battle.GetMe().BattleStatus().pos = {};
    battle.GetMe().BattleStatus().spectator = true;
    const auto at = [](const std::string& x, const std::string& y)
    { return Lines{"SETSCRIPTTAGS game/Team5/StartPosX=" + x + "\tgame/Team5/StartPosY=" + y}; };

    const auto hear_of_changes = [&] { battle.Update(OptionTag(ScopeLobby, "mapname")); };

    EXPECT_EQ(SentBy(hear_of_changes), Lines{}) << "nobody chooses places";
    EXPECT_EQ(SentBy([&] { Show(battle, "3"); }), Lines{});
    // The first start position of the map goes to ann, since she has no place of her own.
    EXPECT_EQ(SentBy(hear_of_changes), at("512", "512"));
    // One pixel is 10.24 units. The pointer ends near (3533, 563), close enough to the start
    // position (3584, 512) to snap to it.
    EXPECT_EQ(Dragged({50, 50}, {345, 55}), at("3584", "512"));
    EXPECT_EQ(Dragged({350, 50}, {100, 450}), at("1024", "4096"));
    EXPECT_EQ(SentBy([&] { map->SetClientSize(300, 300); }), Lines{});

    // The place chosen on the old map is dropped for the first start position of the new one.
    battle.SetHostMap("Salt_Flats.smf", "");
    EXPECT_EQ(SentBy(hear_of_changes), at("700", "1536"));
}

TEST_F(MapCtrlTest, NobodyIsLeftInTheMiddleWhileAStartPositionIsFree)
{
    room.SetHostMap("Salt_Flats.smf", "");
    room.me.BattleStatus().pos = {700, 1536};
    UserBattleStatus status = BotStatus();
    status.team = 1;
    const User& bot = room.OnBotAdded("Bot", status);
    // Show() would wait in vain here, as this map doesn't fill the control. The places are given
    // out without waiting for the picture.
    Create(room, "3", SinglePlayer);
    EXPECT_EQ(Position(room.me), wxPoint(700, 1536));
    // The player already stands on the first start position, so the bot gets the second.
    EXPECT_EQ(Position(bot), wxPoint(5444, 1536));
}

TEST_F(MapCtrlTest, TheExpandedBoxEditsABot)
{
    UserBattleStatus& bot = room.OnBotAdded("Bot", BotStatus()).BattleStatus();
    Show(room, "3", SinglePlayer);
    room.me.BattleStatus().pos = {512, 512};
    bot.pos = {2048, 2048};
    // Hovering expands the bot's box, and the offsets below are counted from its upper left
    // corner.
    const wxPoint corner(190, 190);
    mouse->Move(corner);

    const struct
    {
        wxPoint offset;
        int UserBattleStatus::*field;
        // The values expected after one click each. They carry on from the case before, so the
        // order matters: ally goes from 0 down to 15 and 14, then up to 15, 0 and 1. Handicap
        // moves by 5 and wraps between 0 and 100.
        std::vector<int> values;
    } cases[] = {{{65, 46}, &UserBattleStatus::ally, {15, 14}},
                 {{65, 38}, &UserBattleStatus::ally, {15, 0, 1}},
                 {{65, 63}, &UserBattleStatus::handicap, {100, 95}},
                 {{65, 55}, &UserBattleStatus::handicap, {100, 0, 5}},
                 {{40, 25}, &UserBattleStatus::side, {1, 0}}};
    for (const auto& [offset, field, values] : cases)
        for (const int value : values)
        {
            mouse->Click(corner + offset);
            EXPECT_EQ(bot.*field, value) << offset.y;
        }
    // A double click counts as two clicks, taking ally from 1 to 3. A drag from one button to
    // another presses neither.
    mouse->DoubleClick(corner + wxPoint(65, 38));
    mouse->Drag(corner + wxPoint(65, 38), corner + wxPoint(65, 55));
    EXPECT_EQ(bot.ally, 3);
    EXPECT_EQ(bot.handicap, 5);

    // This removes the bot, and the second half of the double click must do no harm to whoever is
    // left.
    mouse->DoubleClick(corner + wxPoint(65, 10));
    // The battle goes on listing him as "Ann".
    room.me.SetNick("Annie");
    mouse->Move({50, 50});
    // The player's box begins at (40, 40), so this is offset (65, 38) again, the button that
    // raises ally. The next click, at offset (65, 10), would remove a bot but leaves the player
    // in.
    mouse->Click({105, 78});
    EXPECT_EQ(room.me.GetBattleStatus().ally, 1);
    mouse->Click({105, 50});
    EXPECT_EQ(room.GetNumUsers(), 1u);
    EXPECT_TRUE(room.UserExists("Ann"));
}

TEST_F(MapCtrlTest, AUserMayLeaveWhileHeIsDragged)
{
    User& bot = room.OnBotAdded("Bot", BotStatus());
    Show(room, "3");
    bot.BattleStatus().pos = {2048, 2048};
    const wxPoint own_position = Position(room.me);
    mouse->Press({200, 200});
    // From here on the control must not touch the bot any more, nor may the drag pass over to the
    // player who remains.
    room.OnUserRemoved(bot);
    mouse->Move({250, 250});
    mouse->Release({300, 300});
    EXPECT_EQ(Position(room.me), own_position);
}

TEST_F(MapCtrlTest, PaintsEveryKindOfStartOnEveryAwkwardMapAtAnySize)
{
    // Sides, box edges and sizes are given values that a painter could stumble over: an unknown
    // side, a box reaching beyond the map and one whose right edge lies left of its left edge.
    room.OnBotAdded("Bot", BotStatus()).BattleStatus().side = 9;
    room.AddStartRect(0, -50, -50, 900, 100);
    room.AddStartRect(2, 150, 150, 20, 20);
    Show(room, "3", SinglePlayer);
    int paints = 0;
    // Skip() passes the event on to the control's own handler; without it the paints would be
    // counted but nothing painted.
    map->Bind(wxEVT_PAINT, [&](wxPaintEvent& event) { ++paints, event.Skip(); });
    map->GetParent()->SetSize(frame->GetClientSize());
    frame->Show();
    frame->Raise();
    for (const wxString& name : garvik().GetMapList())
        for (const int size : {150, 12})
            for (const char* start_type : {"0", "1", "2", "3"})
            {
                room.SetHostMap(name, "");
                room.GetOptionsWrapper().SetSingleOption("startpostype", start_type, ScopeEngine);
                map->SetClientSize(size, size);
                map->UpdateMinimap();
                ASSERT_TRUE(WaitUntil([&] { return !map->GetImageRect().IsEmpty(); })) << name;
                const auto [x, y] = room.GetUser("Bot").GetBattleStatus().pos;
                // Hovering over the bot makes the control paint its expanded box as well.
                mouse->Move(PositionToPixels({x, y}, room.LoadMap().info, map->GetImageRect()));
                // Set back just before Refresh(), so that the wait ends with a paint of this
                // combination.
                paints = 0;
                map->Refresh();
                ASSERT_TRUE(WaitUntil([&] { return paints > 0; }));
            }
}
} // namespace
