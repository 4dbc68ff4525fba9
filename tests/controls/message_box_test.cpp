/*
 * Drives message boxes, server message windows and the waiting dialog with simulated keys and
 * clicks, and checks their answers, stacking, keyboard focus and closing. A modal call blocks the
 * test body, so whatever has to happen meanwhile is set up first, as a timer or with CallAfter,
 * and runs inside the event loop of the open dialog. ShownWindows() finds the boxes that are up at
 * a given moment, and FindOpenQuestion() tells which one is expected to be answered next.
 */
#include "controls/message_box.h"
#include "controls/server_message_box.h"

#include "common/window_utils.h"
#include "controls/waiting_dialog.h"
#include "support/controls.h"
#include "support/window_test.h"

#include <wx/colordlg.h>
#include <wx/listctrl.h>
#include <wx/textctrl.h>
#include <wx/timer.h>
#include <wx/uiaction.h>

#include <algorithm>

namespace
{

// Goes through the application's list of top-level windows, to which new ones are appended, so
// front() is the oldest match and back() the newest. A closed window can stay in that list until
// it is deleted, hence the test for IsShown(). Classes derived from Window count too.
template <class Window>
std::vector<Window*> ShownWindows()
{
    std::vector<Window*> windows;
    for (wxWindow* window : wxTopLevelWindows)
        if (auto* found = dynamic_cast<Window*>(window); found && found->IsShown())
            windows.push_back(found);
    return windows;
}

// The box must have a child with this id, as the result of FindWindow() is used unchecked. The
// click goes to the middle of the button in screen coordinates.
void ClickButton(const wxWindow& box, int id)
{
    const wxRect button = box.FindWindow(id)->GetScreenRect();
    wxUIActionSimulator mouse;
    mouse.MouseMove(button.GetPosition() + button.GetSize() / 2);
    mouse.MouseClick();
}

class MessageBoxes : public WindowTest
{
protected:
    MessageBoxes() { SetLobbyMessageBoxParent(frame); }

    using Hand = std::function<void(CustomMessageBox&)>;

    /// What the box returns when the player does this to it.
    static int Answer(const Hand& hand, long style)
    {
        // The timer keeps firing while the modal box blocks below. It repeats every 400 ms, so a
        // key or click that came too early is simply tried again, and it ends with this function,
        // before the captured hand goes away.
        wxTimer timer;
        timer.Bind(wxEVT_TIMER,
                   [&](wxTimerEvent&)
                   {
                       if (const auto boxes = ShownWindows<CustomMessageBox>(); !boxes.empty())
                           hand(*boxes.front());
                   });
        timer.Start(400);
        return ShowModalMessageBox(OWNER_LOBBY, "Really?", "Question", style);
    }
};

} // namespace

TEST_F(MessageBoxes, ReturnTheButton)
{
    // The inner lambdas capture by value because they outlive the call that makes them; a
    // reference to code or id would dangle.
    const auto key = [](int code) { return [=](CustomMessageBox&) { wxUIActionSimulator().Char(code); }; };
    const auto button = [](int id) { return [=](CustomMessageBox& box) { ClickButton(box, id); }; };
    const Hand close = [](CustomMessageBox& box) { box.Close(); };

    EXPECT_EQ(Answer(key(WXK_RETURN), wxOK), wxOK);
    EXPECT_EQ(Answer(key(WXK_RETURN), wxYES_NO | wxICON_QUESTION), wxYES);
    // Return presses the default button, which wxNO_DEFAULT moves from Yes to No.
    EXPECT_EQ(Answer(key(WXK_RETURN), wxYES_NO | wxNO_DEFAULT), wxNO);
    EXPECT_EQ(Answer(button(wxID_YES), wxYES_NO | wxCANCEL), wxYES);
    EXPECT_EQ(Answer(button(wxID_NO), wxYES_NO | wxCANCEL), wxNO);
    EXPECT_EQ(Answer(button(wxID_CANCEL), wxYES_NO | wxCANCEL), wxCANCEL);
    // Escape and closing count as Cancel even when the box has no Cancel button, so a caller that
    // asks Yes or No must expect a third answer.
    for (const long buttons : {wxYES_NO, wxYES_NO | wxCANCEL})
    {
        EXPECT_EQ(Answer(key(WXK_ESCAPE), buttons), wxCANCEL);
        EXPECT_EQ(Answer(close, buttons), wxCANCEL) << "closing the window is no Yes";
    }
}

TEST_F(MessageBoxes, LeaveTheKeyboardToTheDialogBelow)
{
    wxDialog login(frame, wxID_ANY, "Login");
    wxTextCtrl password(&login, wxID_ANY);
    login.Show();
    password.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(password));

    // Needs a password field that really has the keyboard: it is emptied and must then receive the
    // typed text. A failing ASSERT leaves just this lambda, not the whole test.
    const auto expect_keyboard = [&](const char* what)
    {
        ASSERT_TRUE(WaitForKeyboard(password)) << what;
        password.Clear();
        wxUIActionSimulator().Text("secret");
        EXPECT_TRUE(WaitUntil([&] { return password.GetValue() == "secret"; })) << what;
    };
    Answer([](CustomMessageBox&) { wxUIActionSimulator().Char(WXK_ESCAPE); }, wxYES_NO);
    expect_keyboard("after a question");
    wxWindow* notice = ShowMessageBox(OWNER_LOBBY, "Update complete", "Notice");
    // Without this wait the Return could reach the password field instead of the notice.
    ASSERT_TRUE(WaitForKeyboard(*notice));
    wxUIActionSimulator().Char(WXK_RETURN);
    expect_keyboard("after a notice");
}

TEST_F(MessageBoxes, AreKeptAboveTheQuestionThatHasToWait)
{
    // Queued now, but run by the event loop of the modal question opened below, so
    // FindOpenQuestion() already has that question to return.
    wxTheApp->CallAfter(
        []
        {
            wxDialog* question = FindOpenQuestion();
            wxWindow* notice = ShowMessageBox(OWNER_LOBBY, "Disconnected", "Notice");
            EXPECT_EQ(FindOpenQuestion(), notice);
            wxWindow* another = ShowMessageBox(OWNER_LOBBY, "You were kicked", "Notice");
            EXPECT_EQ(FindOpenQuestion(), another);
            // Closing a box further down must not change which one is on top; once the top one
            // goes too, the question is next again.
            notice->Close();
            EXPECT_EQ(FindOpenQuestion(), another);
            another->Close();
            EXPECT_EQ(FindOpenQuestion(), question);
            // Ends the modal loop, without which the call below would not return.
            question->Close();
        });
    ShowModalMessageBox(OWNER_LOBBY, "Really?", "Question", wxOK);
    EXPECT_EQ(FindOpenQuestion(), nullptr);
}

TEST_F(MessageBoxes, OtherBoxesGoWhenTheyAreDismissed)
{
    ShowMessageBox(OWNER_LOBBY, "First", "Box");
    ShowMessageBox(OWNER_NONE, "Second", "Box");
    LetEventsRun(200);
    ASSERT_EQ(ShownWindows<CustomMessageBox>().size(), 2u);
    ShownWindows<CustomMessageBox>().front()->Close();
    LetEventsRun(50);
    EXPECT_EQ(ShownWindows<CustomMessageBox>().size(), 1u);
    CloseAllMessageBoxes();
    LetEventsRun(50);
    EXPECT_TRUE(ShownWindows<CustomMessageBox>().empty());
}

TEST_F(MessageBoxes, CanBeClosedBeforeTheQuestionBelowIsAnswered)
{
    wxTimer timer;
    // Each tick does one thing: the first opens two more boxes over the question, the next ones
    // click away the server window, then the newest of the others, which is the notice, and at
    // last the question itself. The modal call therefore returns after four ticks at the earliest,
    // about 1.6 seconds.
    timer.Bind(wxEVT_TIMER,
               [&, are_open = false](wxTimerEvent&) mutable
               {
                   if (!are_open)
                   {
                       are_open = true;
                       ShowMessageBox(OWNER_LOBBY, "Disconnected", "Notice");
                       ShowServerMessageBox(OWNER_LOBBY, "You were kicked", "Server Message");
                   }
                   else if (const auto boxes = ShownWindows<ServerMessageBox>(); !boxes.empty())
                       ClickButton(*boxes.front(), wxID_OK);
                   else if (const auto questions = ShownWindows<CustomMessageBox>(); !questions.empty())
                       ClickButton(*questions.back(), wxID_OK);
               });
    timer.Start(400);
    EXPECT_EQ(ShowModalMessageBox(OWNER_LOBBY, "Really?", "Question", wxOK), wxOK);
    EXPECT_TRUE(ShownWindows<CustomMessageBox>().empty());
}

TEST_F(MessageBoxes, WhoCancelsAWaitStopsItsWork)
{
    bool is_stopped = false;
    // Runs once WaitFor() has its dialog open; cancelling that dialog has to reach the work as a
    // stop request.
    frame->CallAfter([] { FindOpenQuestion()->EndModal(wxID_CANCEL); });
    WaitFor("Testing ...",
            [&](const std::stop_token& stop)
            {
                // At most 500 looks of 10 ms, so the work ends after about five seconds even if no
                // stop is requested.
                for (int looks = 0; !stop.stop_requested() && looks < 500; ++looks)
                    wxMilliSleep(10);
                // Read as soon as WaitFor() returns, so the check relies on the work having ended
                // by then.
                is_stopped = stop.stop_requested();
            });
    EXPECT_TRUE(is_stopped);
}

TEST_F(MessageBoxes, TakeTheClickWhateverElseIsOpen)
{
    const auto ask = [] { ShowModalMessageBox(OWNER_LOBBY, "Really?", "Question"); };
    const auto choose_colour = [this] { wxColourDialog(frame).ShowModal(); };
    const auto work = [] { WaitFor("Testing ...", [](const std::stop_token&) { wxMilliSleep(200); }); };
    bool are_all_open = false;
    wxTimer player;
    // Does nothing until the last box of a round is about to open, then removes one dialog per
    // tick, starting with the open question. The colour dialog is cancelled directly if no OK
    // button is found in it. The waiting dialog may have neither, but its work ends by itself
    // after 200 ms.
    player.Bind(wxEVT_TIMER,
                [&](wxTimerEvent&)
                {
                    if (!are_all_open)
                        return;
                    wxDialog* box = FindOpenQuestion();
                    if (!box && !ShownWindows<wxDialog>().empty())
                        box = ShownWindows<wxDialog>().back();
                    if (wxWindow* ok = box ? box->FindWindow(wxID_OK) : nullptr)
                        ClickFromOutside(*ok);
                    else if (dynamic_cast<wxColourDialog*>(box))
                        box->EndModal(wxID_CANCEL);
                });
    player.Start(400);
    for (const std::function<void()>& open : std::vector<std::function<void()>>{ask, choose_colour, work})
    {
        const auto ask_too = [&]
        {
            // Has to be set before ask(), which blocks until the player has answered.
            are_all_open = true;
            ask();
        };
        // The first call runs inside the dialog that open() shows. It queues the second question
        // and shows the server window, so three windows are up together when the player starts to
        // click.
        frame->CallAfter(
            [&]
            {
                frame->CallAfter(ask_too);
                ShowServerMessageBox(OWNER_LOBBY, "You were kicked", "Server Message");
            });
        are_all_open = false;
        open();
        // A dialog left over from this round would receive the clicks meant for the next one.
        EXPECT_TRUE(WaitUntil([] { return ShownWindows<wxDialog>().empty(); }));
    }
}

TEST_F(MessageBoxes, MessagesCollectInOneWindow)
{
    const auto lines = [](ServerMessageBox& box)
    {
        wxString texts;
        for (wxWindow* child : box.GetChildren())
            if (auto* list = dynamic_cast<wxListCtrl*>(child))
                for (int row = 0; row < list->GetItemCount(); ++row)
                    texts += list->GetItemText(row) + ";";
        return texts;
    };
    auto* draft = new wxTextCtrl(frame, wxID_ANY);
    draft->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*draft));
    // The empty message adds no row, which is why the result is "one;two;".
    for (const char* text : {"one", "", "two"})
        ShowServerMessageBox(OWNER_LOBBY, text, "Server Message");
    ASSERT_EQ(ShownWindows<ServerMessageBox>().size(), 1u);
    wxUIActionSimulator().Text("hi");
    LetEventsRun(100);
    EXPECT_EQ(draft->GetValue(), "hi") << "the window doesn't take the keyboard";
    EXPECT_EQ(lines(*ShownWindows<ServerMessageBox>().front()), "one;two;");

    ShownWindows<ServerMessageBox>().front()->Close();
    ShowServerMessageBox(OWNER_LOBBY, "three", "Server Message");
    ASSERT_EQ(ShownWindows<ServerMessageBox>().size(), 1u);
    EXPECT_EQ(lines(*ShownWindows<ServerMessageBox>().front()), "three;");

    // The longest line is to be read without scrolling, also when it is the first one.
    const auto shows_all = []
    {
        const auto& box = *ShownWindows<ServerMessageBox>().front();
        const auto* list = dynamic_cast<const wxListCtrl*>(box.GetChildren().front());
        return list->GetClientSize().x >= list->GetColumnWidth(0);
    };
    // In the first round the long line joins "three" in the open window; closing that makes it the
    // first line of a new window in the second round.
    for (int i = 0; i < 2; ++i)
    {
        ShowServerMessageBox(OWNER_LOBBY, wxString('m', 60), "Server Message");
        EXPECT_TRUE(WaitUntil(shows_all, 2000));
        ShownWindows<ServerMessageBox>().front()->Close();
    }

    ShowActionNotification(OWNER_LOBBY, "Ann is online", "User action notification");
    ASSERT_EQ(ShownWindows<ActNotifBox>().size(), 1u);
    // Each ? stands for one character, so any time of the form 12:34 fits. An ActNotifBox is also
    // a ServerMessageBox, so the last check of this test covers it as well.
    EXPECT_TRUE(lines(*ShownWindows<ActNotifBox>().front()).Matches("??:??: Ann is online;"));
    CloseAllMessageBoxes();
    LetEventsRun(50);
    EXPECT_TRUE(ShownWindows<ServerMessageBox>().empty());
}
