/*
 * Runs the program with letters scaled by 1.75 in a window of 880 by 600 and checks that the
 * controls a player needs are not cut off. It visits the chat line, the battle room and the
 * options in turn, and compares the rectangles or heights of controls with the space that they
 * have or need.
 */
#include "battleroom/room_controls.h"
#include "chat/chat_panel_ids.h"
#include "content/igarvik.h"
#include "controls/color_button.h"
#include "mainwindow/main_options_tab.h"
#include "preferences/group_options_panel.h"
#include "support/program_test.h"

#include <wx/aui/auibook.h>
#include <wx/bmpcbox.h>

namespace
{
/// The toolkit reads it when it starts.
struct LargeLetters
{
    LargeLetters() { wxSetEnv("GDK_DPI_SCALE", "1.75"); }
};

// Bases are built in the order of this list, so the variable is set before the constructor of
// ProgramTest runs.
class LargeLettersTest : LargeLetters, public ProgramTest
{
};

// True once the whole rectangle of the control lies within that of the page. It waits, as the
// layout may still change with later events.
bool IsInSight(const wxWindow& control, const wxWindow& page)
{
    return WaitUntil([&] { return page.GetScreenRect().Contains(control.GetScreenRect()); });
}
} // namespace

TEST_F(LargeLettersTest, NothingThatIsNeededIsCut)
{
    LogIn({"JOIN main", "CLIENTS main ann"});
    MainWindow& window = ui().GetMainWindow();
    window.SetSize(880, 600);

    const wxWindow& line = *wxWindow::FindWindowById(ID_INPUT, ui().GetChannelChatPanel("main"));
    EXPECT_TRUE(WaitUntil([&] { return line.GetSize().y > line.GetCharHeight() + 4; })) << line.GetSize().y;

    const std::string map = garvik().GetMap("Twin_Rivers.smf").hash.utf8_string();
    server->Send("BATTLEOPENED 1 0 0 ann 10.0.0.1 8452 8 0 0 " + map + " Twin_Rivers.smf\t\tIron Dawn 1.2");
    server->Send("OPENBATTLE 1");
    server->CatchUp();
    auto& pages = dynamic_cast<wxAuiNotebook&>(*hand::Multiplayer().GetParent());
    pages.SetSelection(pages.GetPageIndex(&hand::Multiplayer()));
    EXPECT_TRUE(IsInSight(hand::RoomControl(BattleRoomTab::StartId), hand::RoomPage()));
    auto& side = hand::RoomControl<wxBitmapComboBox>(BattleRoomTab::SideId);
    const int height = side.GetSize().y;
    // Drops the remembered best size, so that the next line measures the control anew. The real
    // height was taken before this.
    side.InvalidateBestSize();
    EXPECT_GE(height, side.GetBestSize().y);

    window.ShowOptionsPage(OptionsPage::Groups);
    const GroupOptionsPanel& groups = window.GetOptionsTab().GetGroupOptionsPanel();
    EXPECT_TRUE(IsInSight(FindControl<ColorButton>(groups), groups));
    EXPECT_TRUE(IsInSight(*window.GetOptionsTab().FindWindow(wxID_APPLY), window));
}
