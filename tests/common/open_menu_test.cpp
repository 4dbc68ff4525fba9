/*
 * Opens menus with the mouse and goes on typing, to check that the text reaches the chat line and
 * chooses nothing, while keys meant for the menu still work. The steps build on each other: the
 * count of choices runs on from 0 to 2, and later clicks use the place where the mouse was left.
 */
#include "base/process.h"
#include "support/window_test.h"

#include <wx/choice.h>
#include <wx/menu.h>
#include <wx/textctrl.h>

TEST_F(WindowTest, WhoLeavesAMenuOpenAndWritesOnHasWrittenTheWholeLine)
{
    auto* menus = new wxMenuBar;
    auto* file = new wxMenu;
    file->Append(wxID_EXIT, "&Quit");
    menus->Append(file, "&File");
    frame->SetMenuBar(menus);
    auto* page = new wxWindow(frame, wxID_ANY);
    auto* line = new wxTextCtrl(page, wxID_ANY, "", {0, 200}, {400, 40});
    auto* teams = new wxChoice(page, wxID_ANY, {0, 100});
    teams->Append(std::vector<wxString>{"1", "2", "3"});
    teams->SetSelection(0);

    // Counts entries chosen in menus and in the choice alike, so any unwanted one shows.
    int chosen = 0;
    frame->Bind(wxEVT_MENU, [&](wxCommandEvent&) { ++chosen; });
    frame->Bind(wxEVT_CHOICE, [&](wxCommandEvent&) { ++chosen; });
    page->Bind(wxEVT_RIGHT_DOWN,
               [&](wxMouseEvent&)
               {
                   wxMenu players;
                   players.Append(wxID_ANY, "&Quit");
                   page->PopupMenu(&players);
               });
    LetEventsRun(50);

    struct
    {
        wxPoint place;
        const char* button;
    } const clicks[] = {
        {page->GetScreenPosition() + wxPoint(15, -10), "1"},
        {page->GetScreenPosition() + wxPoint(500, 300), "3"},
        {line->GetScreenPosition() + wxPoint(20, 20), "3"},
    };
    for (const auto& [place, button] : clicks)
    {
        line->SetValue("one ");
        line->SetFocus();
        ASSERT_TRUE(WaitForKeyboard(*line));
        line->SetInsertionPointEnd();
        // A separate process does the typing, as an open menu can keep this one in its own event
        // loop. The text begins with Q, the key of the Quit entries, so a menu that took it would
        // choose one.
        StartDetachedProcess({"xdotool", "mousemove", wxString() << place.x, wxString() << place.y, "click", button,
                              "sleep", "0.3", "type", "Quick game for all"});
        EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == "one Quick game for all"; })) << line->GetValue();
        EXPECT_EQ(chosen, 0);
    }

    const wxPoint place = teams->GetScreenPosition() + teams->GetSize() / 2;
    StartDetachedProcess({"xdotool", "mousemove", wxString() << place.x, wxString() << place.y, "click", "1", "sleep",
                          "0.3", "type", "my 3 of us"});
    // Nothing is expected to happen, so there is no condition to wait for, only time in which a
    // wrong choice would show. The typed 3 is also an entry of the choice.
    LetEventsRun(1500);
    EXPECT_EQ(chosen, 0);

    // The mouse rests on an entry.
    const wxPoint corner = page->GetScreenPosition();
    StartDetachedProcess({"xdotool", "mousemove", wxString() << corner.x + 500, wxString() << corner.y + 300, "click",
                          "3", "sleep", "0.3", "mousemove_relative", "20", "15", "sleep", "0.3", "key", "Return"});
    LetEventsRun(1500);
    EXPECT_EQ(chosen, 0) << "he has sent his line";
    // The arrow key shows that the player is using the menu, so this Return does choose and the
    // count goes from 0 to 1.
    StartDetachedProcess({"xdotool", "click", "3", "sleep", "0.3", "key", "KP_Down", "sleep", "0.3", "key", "Return"});
    EXPECT_TRUE(WaitUntil([&] { return chosen == 1; })) << "he has moved in it";
    line->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*line));
    // Here text follows the arrow key instead of Return. It belongs to the line again, and the
    // count stays at 1.
    StartDetachedProcess({"xdotool", "click", "3", "sleep", "0.3", "key", "Down", "sleep", "0.3", "type", "so a game"});
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue().EndsWith("so a game"); })) << line->GetValue();
    EXPECT_EQ(chosen, 1) << "he has moved, and goes on writing";

    // A menu opened from the keyboard takes its letter at once, so q chooses Quit and the count
    // becomes 2.
    StartDetachedProcess({"xdotool", "key", "alt+f", "sleep", "0.3", "key", "q"});
    EXPECT_TRUE(WaitUntil([&] { return chosen == 2; })) << "he has opened it with a key";
}
