#pragma once

#include <wx/dialog.h>
#include <wx/modalhook.h>
#include <wx/weakref.h>

#include <vector>

/// The dialogs that the player has to answer before the program goes on.
class OpenQuestions : public wxModalDialogHook
{
public:
    OpenQuestions() { Register(); }

    bool IsEmpty() const { return m_open.empty(); }

    /// Answers the newest one with "Cancel", and from now on every further one.
    void Cancel();

private:
    int Enter(wxDialog* dialog) override;
    void Exit(wxDialog* dialog) override;

    /// Weak: when another hook answers in the dialog's place, nobody hears of its end.
    std::vector<wxWeakRef<wxDialog>> m_open;
    bool m_cancelled = false;
};
