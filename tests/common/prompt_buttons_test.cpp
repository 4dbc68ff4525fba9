/*
 * Types on simulated keys into fields, buttons and lists, and checks that Return and Space act
 * where the writer means them to and not where the keyboard focus has just moved by itself.
 * Counters and a copied text, set by the event handlers, record what was pressed and when. The
 * keys are often sent without a wait between them, because the speed of a writer is what is being
 * tested; waits stand where a pause is meant or a result is due.
 */
#include "support/window_test.h"

#include <wx/button.h>
#include <wx/choicdlg.h>
#include <wx/listctrl.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

namespace
{
/// In the middle of a text, as far as the program can tell. In milliseconds.
constexpr int longest_pause = 1100;
} // namespace

TEST_F(WindowTest, AButtonUsesWhatStoodInTheFieldWhenReturnWasPressed)
{
    auto* field = new wxTextCtrl(frame, wxID_ANY, "");
    auto* button = new wxButton(frame, wxID_ANY, "Host", {100, 100});
    button->SetDefault();
    wxString used;
    // Copies the text at the moment the button acts. As "hello" is typed right behind Return, a
    // late action would find "my gamehello" here.
    button->Bind(wxEVT_BUTTON, [&](wxCommandEvent&) { used = field->GetValue(); });
    field->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*field));
    wxUIActionSimulator player;
    player.Text("my game");
    player.Char(WXK_RETURN);
    player.Text("hello");
    EXPECT_TRUE(WaitUntil([&] { return field->GetValue() == "my gamehello"; }));
    EXPECT_EQ(used, "my game");
}

TEST_F(WindowTest, WhoIsWritingPressesNoButtonThatHasJustGotTheKeyboard)
{
    auto* field = new wxTextCtrl(frame, wxID_ANY, "");
    auto* yes = new wxButton(frame, wxID_ANY, "Yes", {100, 100});
    int presses = 0;
    yes->Bind(wxEVT_BUTTON, [&](wxCommandEvent&) { ++presses; });
    field->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*field));
    wxUIActionSimulator player;
    player.Text("my");
    ASSERT_TRUE(WaitUntil([&] { return field->GetValue() == "my"; }));
    // The program moves the keyboard in the middle of a sentence. The spaces and the Return that
    // follow would each press a focused button, yet the count has to stay 0.
    yes->SetFocus();
    player.Text(" game  for all");
    player.Char(WXK_RETURN);
    LetEventsRun(100);
    EXPECT_EQ(presses, 0);

    player.Char(WXK_RETURN);
    EXPECT_TRUE(WaitUntil([&] { return presses == 1; })) << "again, now on purpose";
    // Two presses more, straight after the accepted Return: 1 + 2 = 3.
    player.Char(WXK_SPACE);
    player.Char(WXK_SPACE);
    EXPECT_TRUE(WaitUntil([&] { return presses == 3; })) << presses;

    field->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*field));
    player.Text("a");
    // With Tab the writer moves the keyboard, so the Space behind it counts at once, though a
    // letter came just before.
    player.Char(WXK_TAB);
    player.Char(WXK_SPACE);
    EXPECT_TRUE(WaitUntil([&] { return presses == 4; })) << "he has gone to the button himself";
}

TEST_F(WindowTest, ReturnInAListOfChoicesAnswersOnce)
{
    const wxString maps[] = {"Sun", "Moon"};
    wxSingleChoiceDialog dialog(frame, "Which map?", "Maps", 2, maps);
    // ShowModal does not return before the dialog ends, so the keys have to be sent from a call
    // that runs inside its event loop.
    dialog.CallAfter(
        [&]
        {
            EXPECT_TRUE(WaitForKeyboard(dialog));
            for (const int pause : {200, longest_pause})
            {
                wxUIActionSimulator().Text("and now we go");
                LetEventsRun(pause);
                wxUIActionSimulator().Char(WXK_RETURN);
                LetEventsRun(200);
                EXPECT_TRUE(dialog.IsModal()) << "the line was for somebody else";
            }
            // Down moves from "Sun" to "Moon", entry 1, and after this key of the list Return is
            // accepted without a pause.
            wxUIActionSimulator().Char(WXK_DOWN);
            wxUIActionSimulator().Char(WXK_RETURN);
        });
    EXPECT_EQ(dialog.ShowModal(), wxID_OK);
    EXPECT_EQ(dialog.GetSelection(), 1);
}

TEST_F(WindowTest, ReturnAfterAPauseOpensOnlyAnEntryThatLettersCanFind)
{
    auto* list = new wxListCtrl(frame, wxID_ANY, wxDefaultPosition, {200, 200}, wxLC_REPORT | wxLC_SINGLE_SEL);
    // The first column stays empty and the name stands in the second. The letters "new" find
    // nothing until the first column gets a text further down.
    list->AppendColumn("");
    list->AppendColumn("Name");
    list->InsertItem(0, "");
    list->SetItem(0, 1, "Newcomers welcome");
    list->SetItemState(0, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED);
    int openings = 0;
    list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [&](wxListEvent&) { ++openings; });
    list->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*list));

    wxUIActionSimulator player;
    const auto write = [&]
    {
        player.Text("new");
        LetEventsRun(longest_pause);
    };
    write();
    player.Text(" for a game");
    LetEventsRun(longest_pause);
    player.Char(WXK_RETURN);
    LetEventsRun(200);
    EXPECT_EQ(openings, 0);

    write();
    // The row's rectangle is relative to the list, while the simulated mouse needs a place on the
    // screen.
    wxRect row;
    list->GetItemRect(0, row);
    player.MouseMove(list->ClientToScreen(row.GetPosition() + row.GetSize() / 2));
    player.MouseClick();
    player.Char(WXK_RETURN);
    EXPECT_TRUE(WaitUntil([&] { return openings == 1; })) << "he has clicked there since";

    list->SetItem(0, 0, "newbies");
    write();
    player.Char(WXK_RETURN);
    EXPECT_TRUE(WaitUntil([&] { return openings == 2; })) << "his letters have led there";
}
