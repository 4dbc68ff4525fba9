/*
 * Opens dialogs inside and above each other and checks that each gives its own answer, stays in
 * front, returns the keyboard and can be cancelled. Modal calls block, so the next steps are
 * queued with CallAfter or a timer before the dialog opens and then run in its event loop. Where a
 * message box interrupts, a Player on the stack has to be there to close it.
 */
#include "common/open_questions.h"
#include "common/steady_app.h"
#include "controls/message_box.h"
#include "support/controls.h"
#include "support/window_manager.h"
#include "support/window_test.h"

#include <wx/dirdlg.h>
#include <wx/msgdlg.h>
#include <wx/timer.h>

namespace
{
/// The player: closes each message box a while after it has opened.
class Player : public wxTimer
{
public:
    Player() { Start(300); }

private:
    void Notify() override
    {
        // Only a box that is already modal is clicked. The others are left for a later tick, 300
        // ms on.
        for (wxWindow* window : wxTopLevelWindows)
            if (auto* box = dynamic_cast<CustomMessageBox*>(window); box && box->IsModal())
                ClickFromOutside(*box->FindWindow(wxID_OK));
    }
};

void Interrupt()
{
    ShowModalMessageBox(OWNER_LOBBY, "Disconnected", "Notice");
}

/// Answers itself before it is there.
class HastyDialog : public wxDialog
{
public:
    using wxDialog::wxDialog;

    // The answer is given before the window is shown, so ShowModal has to notice it without
    // waiting for another event.
    bool Show(bool show) override
    {
        if (show)
            EndModal(wxID_YES);
        return wxDialog::Show(show);
    }
};
} // namespace

TEST_F(WindowTest, ADialogThatEndsBelowAnotherGivesItsAnswer)
{
    const Player player;
    wxDialog dialog(frame, wxID_ANY, "Working");
    int second_answer = 0;
    const auto end_and_open_again = [&]
    {
        dialog.EndModal(wxID_OK);
        // This is queued before the second ShowModal, which would otherwise have nothing to end
        // it.
        dialog.CallAfter([&] { dialog.EndModal(wxID_NO); });
        second_answer = dialog.ShowModal();
    };
    dialog.CallAfter(
        [&]
        {
            // The step runs in the message box's event loop, since Interrupt blocks. The dialog
            // thus ends with OK below the box and opens again for NO before the first ShowModal
            // has returned, and the two answers must not mix.
            dialog.CallAfter(end_and_open_again);
            Interrupt();
        });
    EXPECT_EQ(dialog.ShowModal(), wxID_OK);
    EXPECT_EQ(second_answer, wxID_NO);

    HastyDialog hasty(frame, wxID_ANY, "Done");
    EXPECT_EQ(hasty.ShowModal(), wxID_YES);
    EXPECT_FALSE(hasty.IsShown());
}

TEST_F(WindowTest, ADialogThatOpensWhileEventsAreHeldBackTakesTheClick)
{
    const Player player;
    wxTimer timer;
    timer.Bind(wxEVT_TIMER, [](wxTimerEvent&) { Interrupt(); });
    timer.StartOnce(1);
    // The timer is due by now, so its message box opens inside the YieldFor below, which handles
    // only some kinds of events. The call comes back only if the Player's click still gets
    // through.
    wxMilliSleep(10);
    wxEventLoopBase::GetActive()->YieldFor(wxEVT_CATEGORY_UI);
    EXPECT_FALSE(timer.IsRunning());
    EXPECT_TRUE(SteadyApp::Questions().IsEmpty());
}

TEST_F(WindowTest, AQuestionIsNotBuriedByAClickOnAnotherWindow)
{
    auto* other = new wxFrame(nullptr, wxID_ANY, "other", {300, 250}, {700, 600});
    // The frame reaches to 700, 600 and the other window starts at 300, 250, so they overlap and
    // it matters which is in front.
    frame->SetSize(0, 0, 700, 600);
    auto* corner = new wxPanel(other);
    other->Show();
    ASSERT_TRUE(WaitUntil([&] { return other->IsActive(); }));
    LetEventsRun(100);
    int turns = 0;
    const auto count_turn = [&](wxActivateEvent&) { ++turns; };
    other->Bind(wxEVT_ACTIVATE, count_turn);

    wxDialog first(frame, wxID_ANY, "first");
    wxDialog second(&first, wxID_ANY, "second", wxDefaultPosition, {200, 100});
    auto* yes = new wxButton(&second, wxID_OK);
    const auto look_elsewhere = [&](wxDialog& question)
    {
        EXPECT_TRUE(WaitUntil([&] { return question.IsActive(); }));
        // The bottom right corner of the other window lies outside the frame, so it can be clicked
        // there.
        corner->SetSize(other->GetClientSize().x - 20, other->GetClientSize().y - 20, 20, 20);
        ClickFromOutside(*corner);
        // The windows get a second to settle, or to go on raising each other, which the count of
        // turns would show.
        LetEventsRun(1000);
        EXPECT_TRUE(question.IsActive());
        EXPECT_TRUE(IsAbove(question, *other));
    };
    const auto answer = [&]
    {
        look_elsewhere(second);
        ClickFromOutside(*yes);
        // If the click is lost, the dialog is ended from here, so the test fails with a wrong
        // answer instead of hanging.
        if (!WaitUntil([&] { return !second.IsModal(); }))
            second.EndModal(wxID_CANCEL);
    };
    first.CallAfter(
        [&]
        {
            look_elsewhere(first);
            EXPECT_TRUE(IsAbove(*other, *frame)) << "the question has pulled its parent to the front";
            second.CallAfter(answer);
            // The first dialog passes on the answer of the second, so the OK below proves that the
            // click on the inner button arrived.
            first.EndModal(second.ShowModal());
        });
    EXPECT_EQ(first.ShowModal(), wxID_OK);
    // The window lives on after this test, but the counter doesn't.
    other->Unbind(wxEVT_ACTIVATE, count_turn);
    EXPECT_LT(turns, 10) << "they have raised each other";
}

TEST_F(WindowTest, AfterAQuestionThePlayerGoesOnInHisDialog)
{
    wxDialog logon(frame, wxID_ANY, "logon");
    logon.Show();
    ASSERT_TRUE(WaitUntil([&] { return logon.IsActive(); }));
    // The question belongs to the frame and not to the logon dialog, which must get the keyboard
    // back all the same.
    wxDialog question(frame, wxID_ANY, "question");
    question.CallAfter(
        [&]
        {
            EXPECT_TRUE(WaitUntil([&] { return question.IsActive(); }));
            question.EndModal(wxID_OK);
        });
    question.ShowModal();
    EXPECT_TRUE(WaitUntil([&] { return logon.IsActive(); }));
}

TEST_F(WindowTest, AProgramThatHasToEndCancelsItsQuestions)
{
    // The desktop's message box complains that it was hidden instead of answered.
    wxDisableAsserts();
    const std::function<void()> asked[] = {
        [] { ShowModalMessageBox(OWNER_LOBBY, "Leave the battle?", "Battle", wxYES_NO); },
        [] { wxMessageBox("Welcome"); },
        [] { EXPECT_EQ(wxDirSelector("Choose a folder"), ""); },
    };
    for (const auto& ask : asked)
    {
        // Each kind of question gets a new object, because one that has been cancelled lets no
        // further question open.
        OpenQuestions questions;
        wxTimer end;
        end.Bind(wxEVT_TIMER, [&](wxTimerEvent&) { questions.Cancel(); });
        // The timer fires while ask() is blocked in its question, and Cancel is what makes it
        // return.
        end.Start(50);
        ask();
        ask(); // the next one doesn't even open
        EXPECT_TRUE(questions.IsEmpty());
    }
}
