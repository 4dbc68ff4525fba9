#pragma once

#include <wx/dialog.h>
#include <wx/frame.h>

/// No more than the screen has room for, with a title bar and a little off the corner.
wxSize WithinScreen(wxSize size);

/// For a window without a title bar, before it opens. The toolkit asks the desktop for the size of its frame, and some
/// desktops name one that such a window never gets.
void GoWithoutFrame(wxTopLevelWindow& window);

/// Every window of Moxwell. It is made once, has a name, and is only hidden when it is closed. A `Form<wxDialog>` can
/// be shown both ways, and closes on Escape. It opens over the active window, unless it was given a place, and is never
/// smaller than its contents need.
template <typename Window>
class Form : public Window
{
public:
    static constexpr long sizeable = wxDEFAULT_FRAME_STYLE;
    static constexpr long fixed = wxDEFAULT_DIALOG_STYLE;
    /// No border; opens by `DropDown`, and hides when another window becomes active.
    static constexpr long drop_down = wxBORDER_SIMPLE | wxFRAME_NO_TASKBAR | wxFRAME_TOOL_WINDOW;

    /// `name` is that of the window's global, "LogonForm". `size` is a lower bound for its first showing.
    Form(const wxString& name, const wxString& caption, const wxSize& size = wxDefaultSize, long style = sizeable);

    bool Show(bool show = true) override;
    /// Shows it, brings it back from the taskbar and to the front.
    void Present();
    /// Shows it below a button.
    void DropDown(wxWindow& button);

    /// Hides it. A modal one gives this result: `wxID_OK`, `wxID_CANCEL`.
    void CloseWith(int result);

    /// Lets it grow to what its contents need now.
    void FitContents();

protected:
    /// Before each showing.
    virtual void FormShow() {}
    virtual void FormHide() {}
    virtual void FormActivate() {}
    /// The player closes the window, or `Close` was called. False keeps it open.
    virtual bool FormCloseQuery() { return true; }
    /// After that, before it is hidden.
    virtual void FormClose() {}

private:
    void OnClose(wxCloseEvent& event);
    void OnActivate(wxActivateEvent& event);
    void Place();

    const bool m_drops_down;
    wxPoint m_unplaced;
    bool m_was_shown = false;
};

extern template class Form<wxDialog>;
extern template class Form<wxFrame>;
