#include "support/window_test.h"

#include <wx/button.h>
#include <wx/choicdlg.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

TEST_F(WindowTest, AButtonUsesWhatStoodInTheFieldWhenReturnWasPressed)
{
    auto* field = new wxTextCtrl(frame, wxID_ANY, "");
    auto* button = new wxButton(frame, wxID_ANY, "Host", {100, 100});
    button->SetDefault();
    wxString used;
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
    yes->SetFocus();
    player.Text(" game  for all");
    player.Char(WXK_RETURN);
    LetEventsRun(100);
    EXPECT_EQ(presses, 0);

    player.Char(WXK_RETURN);
    EXPECT_TRUE(WaitUntil([&] { return presses == 1; })) << "again, now on purpose";
    player.Char(WXK_SPACE);
    player.Char(WXK_SPACE);
    EXPECT_TRUE(WaitUntil([&] { return presses == 3; })) << presses;

    field->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*field));
    player.Text("a");
    player.Char(WXK_TAB);
    player.Char(WXK_SPACE);
    EXPECT_TRUE(WaitUntil([&] { return presses == 4; })) << "he has gone to the button himself";
}

TEST_F(WindowTest, ReturnInAListOfChoicesAnswersOnce)
{
    const wxString maps[] = {"Sun", "Moon"};
    wxSingleChoiceDialog dialog(frame, "Which map?", "Maps", 2, maps);
    dialog.CallAfter(
        [&]
        {
            EXPECT_TRUE(WaitForKeyboard(dialog));
            wxUIActionSimulator().Text("and now we go");
            wxUIActionSimulator().Char(WXK_RETURN);
            LetEventsRun(200);
            EXPECT_TRUE(dialog.IsModal()) << "the line was for somebody else";
            wxUIActionSimulator().Char(WXK_DOWN);
            wxUIActionSimulator().Char(WXK_RETURN);
        });
    EXPECT_EQ(dialog.ShowModal(), wxID_OK);
    EXPECT_EQ(dialog.GetSelection(), 1);
}
