#pragma once

#include <wx/dialog.h>
#include <wx/eventfilter.h>
#include <wx/modalhook.h>
#include <wx/weakref.h>

#include <optional>
#include <vector>

class wxEventLoopBase;

/// Gives a window the focus back when a box above it has been answered. Xfce would give it to the main window, and
/// refuses wxWidgets' `Raise` so soon after the player's key or click.
void ReturnTo(const wxTopLevelWindow& window);

/// The one in which the player is working, like the connect window. Null when he is elsewhere.
wxDialog* FindActiveDialog();

/// The dialogs that the player has to answer before the program goes on.
///
/// wxWidgets ends the event loop of a dialog only when no other one runs above it. Otherwise the dialog is just
/// hidden, and its caller would wait for ever. So this knows whose loop each one is, and ends it when its turn comes.
///
/// No other window covers them for long: they come back to the front when one of the program's windows becomes active.
/// The dialog that the player was working in gets the focus back after them.
class OpenQuestions : public wxModalDialogHook, private wxEventFilter
{
public:
    OpenQuestions();
    ~OpenQuestions() override;

    bool IsEmpty() const { return m_questions.empty(); }
    /// What the player has to deal with first: the newest question, or a notice above it. Null when none is open.
    wxDialog* GetNewest() const;

    /// Has a box that nobody waits for stand above the open questions, and take the keys and clicks.
    void PutNoticeAbove(wxDialog& notice);

    /// Answers the newest one with "Cancel", and from now on every further one.
    void Cancel();

    /// An event loop has begun, or the one above it has ended.
    void OnLoopEntered(wxEventLoopBase& loop);
    void OnIdle();

private:
    struct Question
    {
        /// Weak: a hook that is older than this one may answer in the dialog's place, and nobody hears of its end.
        wxWeakRef<wxDialog> dialog;
        wxWeakRef<wxDialog> asked_in;
        wxEventLoopBase* loop = nullptr;
        /// Kept here when the dialog is opened again before its caller has got it.
        std::optional<int> answer = {};
    };

    int Enter(wxDialog* dialog) override;
    void Exit(wxDialog* dialog) override;
    int FilterEvent(wxEvent& event) override;
    Question* FindByLoop(const wxEventLoopBase* loop);
    void EndLoopOfAnswered(wxEventLoopBase& loop);

    /// The newest last. Each caller gets its answer only when those above it have theirs.
    std::vector<Question> m_questions;
    std::vector<wxWeakRef<wxDialog>> m_notices;
    bool m_cancelled = false;
};
