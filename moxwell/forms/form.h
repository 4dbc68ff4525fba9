#pragma once

#include <wx/dialog.h>
#include <wx/frame.h>

#include <optional>

/// No more than the screen has room for, with the frame that the desktop draws around a window.
wxSize WithinScreen(wxSize size);

/// For a window that has just been made: from now on its size is that of its contents. The toolkit would count in the
/// frame that the desktop draws around them, and each desktop tells it at another moment, more than once, or never.
void IgnoreFrame(wxTopLevelWindow& window);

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
    void ShowWithoutActivating() override;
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
    void DoGetClientSize(int* width, int* height) const override;

    const bool m_drops_down;
    /// Where it lies while nobody has given it a place.
    std::optional<wxPoint> m_unplaced;
    bool m_was_shown = false;
};

extern template class Form<wxDialog>;
extern template class Form<wxFrame>;
