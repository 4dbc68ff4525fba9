/*
 * Keeps the player informed while an answer is awaited, for ten seconds at most. Showing the
 * window sets Waiting and starts the timer. A refusal and the time limit both end in
 * OnCancelHosting, which leaves the window open with the reason, unless a script is hosting.
 * Hiding it ends the wait as well.
 */
#include "moxwell/windows/wait_for_ack_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/scripts/hooks.h"

namespace
{
constexpr int TimeLimitMilliseconds = 10000;
constexpr int StatusWidth = 420;
} // namespace

TWaitForAckForm::TWaitForAckForm() : Form("WaitForAckForm", "Waiting for acknowledgement", wxDefaultSize, fixed)
{
    StatusLabel = NewLabel(this, "StatusLabel", "");
    CloseButton = NewButton(this, "CloseButton", "Cancel", [this] { CloseWith(wxID_CANCEL); });
    // Who is still writing when it opens would press it by a blank.
    CloseButton->Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& key) { key.Skip(!Waiting); });
    SetContent(this, Column({Grow(StatusLabel), Row({Spring(), CloseButton})}, layout_margin));
    Timer1.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { Timer1Timer(); });
}

void TWaitForAckForm::FormShow()
{
    Waiting = true;
    Timer1.StartOnce(TimeLimitMilliseconds);
    ShowStatus("Waiting for acknowledgement from server ...", "Cancel");
}

void TWaitForAckForm::FormHide()
{
    Waiting = false;
    Timer1.Stop();
}

void TWaitForAckForm::OnCancelHosting(const wxString& reason)
{
    // Only the first failure counts: a refusal that comes after the time limit, or once the window
    // is hidden, changes nothing.
    if (!std::exchange(Waiting, false))
        return;
    Timer1.Stop();
    ShowStatus("Failed. Reason: " + (reason.empty() ? wxString("Unknown error") : reason), "Close");
    // Nobody is there to press the button.
    if (ScriptHosting || ScriptReplayHosting)
        CloseWith(wxID_CANCEL);
}

void TWaitForAckForm::Timer1Timer()
{
    OnCancelHosting("Timed out.");
}

void TWaitForAckForm::ShowStatus(const wxString& status, const wxString& button)
{
    SetCaption(StatusLabel, "Status: " + status);
    // Wrapping puts line breaks into the text just set, so it has to come after SetCaption and
    // before the window is fitted.
    StatusLabel->Wrap(FromDIP(StatusWidth));
    SetCaption(CloseButton, button);
    FitContents();
}
