#pragma once

#include <wx/dialog.h>
#include <wx/modalhook.h>

#include <functional>
#include <vector>

class wxColourDialog;

/// The player in front of the modal dialogs: while it lives, each is answered instead of shown.
class Answers : public wxModalDialogHook
{
public:
    /// May work the dialog's controls. Returns what `ShowModal` is to return; `wxID_NONE` lets the dialog open.
    using Rule = std::function<int(wxDialog&)>;

    explicit Answers(Rule rule);
    /// The same button in every dialog.
    explicit Answers(int button);

    /// Each question gets the next text and "OK", or "Yes" when it takes no text; "No" when no text is left.
    static Rule Typing(std::vector<wxString> texts);

    /// For wxWidgets' dialogs that take their value only when their button is pressed.
    static int OpenAndPressOk(wxDialog& dialog);

    static void Choose(wxColourDialog& dialog, const wxColour& colour);

    /// Happens while a dialog is open.
    std::function<void()> meanwhile = [] {};
    /// Of all dialogs so far.
    std::vector<wxString> titles;

private:
    int Enter(wxDialog* dialog) override;

    Rule m_rule;
};
