/*
 * Turns an unhandled error into a dialog with a report that can be copied, or mailed together with
 * the user's own words. `ReportCrash` hands the error to the main thread, where `ShowCrash` picks
 * the dialog, a plain box or just the log. The text in the dialog's two memos is the report
 * itself: logging, copying and sending all read it through `GetReportText`.
 */
#include "moxwell/windows/exception_dialog.h"

#include "base/process.h"
#include "common/box_picture.h"
#include "common/steady_app.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/on_main.h"
#include "moxwell/misc/sites.h"
#include "moxwell/preferences/preferences.h"

#include <wx/clipbrd.h>
#include <wx/scopeguard.h>

namespace
{
const wxSize FirstExpandedSize(860, 560);

// Pairs are first reduced to LF, or the second step would make CR CR LF of them: "a\r\nb\n"
// becomes "a\r\nb\r\n".
wxString WithCrLf(wxString text)
{
    text.Replace("\r\n", "\n");
    text.Replace("\n", "\r\n");
    return text;
}

// The first error gets the full dialog, one that comes meanwhile a plain box, and a third during
// both is dropped. Once the program has been asked to end, nothing is shown and the report only
// goes to the log.
void ShowCrash(const Crash& crash, wxWindow* focused)
{
    // An error that comes with every tick of a timer must not bury the screen.
    static bool is_plain_box_open = false;
    if (SteadyApp::IsAskedToEnd())
        LogCrashReport(crash.message + "\n\n" + DescribeCrash(crash, focused));
    else if (!std::exchange(CrashDialogActive, true))
    {
        // Cleared on every way out, also by an exception; otherwise later errors would never get
        // the full dialog again.
        wxON_BLOCK_EXIT_SET(CrashDialogActive, false);
        TExceptionDialog(crash, focused).ShowModal();
    }
    else if (!std::exchange(is_plain_box_open, true))
    {
        wxON_BLOCK_EXIT_SET(is_plain_box_open, false);
        MessageDlgAndWait(crash.message, MessageKind::Error);
    }
}
} // namespace

void ReportCrash(std::exception_ptr error, const wxString& thread)
{
    // The `Crash` is made at once on the calling thread, but the focus is looked up on the main
    // thread, when the posted call runs.
    PostToMain([crash = Crash::Of(error, thread)] { ShowCrash(crash, wxWindow::FindFocus()); });
}

TExceptionDialog::TExceptionDialog(const Crash& crash, wxWindow* focused)
    : Form("ExceptionDialog", "Moxwell - application error", {600, 100}), m_other_size(FromDIP(FirstExpandedSize))
{
    wxStaticBitmap* icon = NewImage(this, "Image1", GetBoxPicture(wxART_ERROR));
    TextLabel = NewMemo(this, "TextLabel", 4, {}, wxTE_READONLY | wxBORDER_NONE);
    TextLabel->SetBackgroundColour(GetBackgroundColour());
    TextLabel->ChangeValue(crash.message);
    TextLabel->SetToolTip("Use Ctrl+C to copy the report to the clipboard");
    wxStaticText* plea =
        NewBoldLabel(this, "Label1", "Please send us this crash report and so help us improve the program!");
    plea->SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_HOTLIGHT));

    DetailsBtn = NewButton(this, "DetailsBtn", "&Details >>", [this] { DetailsBtnClick(); });
    DetailsBtn->SetToolTip("Show or hide additional information");
    SendBtn = NewButton(this, "SendBtn", "&Send report", [this] { SendBtnClick(); });
    OkBtn = NewButton(this, "OkBtn", "&OK", [this] { CloseWith(wxID_OK); });
    OkBtn->SetDefault();
    OkBtn->SetFocus();

    DetailsMemo = NewMemo(this, "DetailsMemo", 6, {}, wxTE_READONLY | wxTE_DONTWRAP);
    DetailsMemo->SetFont(wxFontInfo(GetFont().GetPointSize() - 1).Family(wxFONTFAMILY_TELETYPE));
    // Filled although it is hidden, because `GetReportText` takes the details from here.
    DetailsMemo->ChangeValue(DescribeCrash(crash, focused));
    DetailsMemo->SetInsertionPoint(0);
    DetailsMemo->Hide();

    SetContent(this, Column({Row({icon, Grow(TextLabel)}, layout_margin), plea,
                             Row({DetailsBtn, Spring(), SendBtn, OkBtn}), Grow(DetailsMemo)},
                            layout_margin));
    // The hook sees keys before the focused control does, so Ctrl+C copies the whole report and
    // not just what is selected in a memo. With Shift or Alt added, the key passes on.
    Bind(wxEVT_CHAR_HOOK,
         [this](wxKeyEvent& key)
         {
             if (key.GetKeyCode() == 'C' && key.GetModifiers() == wxMOD_CONTROL)
                 CopyReport();
             else
                 key.Skip();
         });
}

void TExceptionDialog::FormShow()
{
    // Logged as soon as the dialog appears, so the report is kept whichever button is pressed.
    LogCrashReport(GetReportText());
    wxBell();
}

wxString TExceptionDialog::GetReportText() const
{
    return WithCrLf(TextLabel->GetValue() + "\n\n" + DetailsMemo->GetValue());
}

void TExceptionDialog::CopyReport() const
{
    if (const wxClipboardLocker clipboard; !!clipboard)
        wxTheClipboard->SetData(new wxTextDataObject(GetReportText()));
    wxBell();
}

void TExceptionDialog::DetailsBtnClick()
{
    const bool expands = !DetailsMemo->IsShown();
    // Each state comes back in the size in which it was left.
    const wxSize size = std::exchange(m_other_size, GetSize());
    SetCaption(DetailsBtn, expands ? "<< &Details" : "&Details >>");
    SetVisible(DetailsMemo, expands);
    SetSize(size);
}

void TExceptionDialog::SendBtnClick()
{
    // Cancelling the question about details sends nothing.
    if (CrashDetailsDialog->ShowModal() != wxID_OK)
        return;
    const wxString between = "\n" + ReportDelimiter() + "\n";
    // The body has three parts with a delimiter line between them: the user name, the user's
    // details and the report.
    const wxString body = "Reporter username :" + CurrentPreferences.Username + between +
                          CrashDetailsDialog->RichEdit1->GetValue() + between + GetReportText();
    // `xdg-email` opens the user's mail program with the message filled in. The arguments are a
    // list, so line breaks and quotes in the body need no escaping.
    if (!StartDetachedProcess(
            {"xdg-email", "--utf8", "--subject", "Lobby Bug Report", "--body", WithCrLf(body), CrashReportAddress()}))
        MessageDlg("Unable to open your mail program. Please copy the report with Ctrl+C and send it to " +
                       CrashReportAddress() + ".",
                   MessageKind::Warning);
}

// Its closing code is the answer: `SendBtnClick` goes on only after `wxID_OK`, and then reads
// `RichEdit1`. It uses the one shared dialog, which must exist by then.
TCrashDetailsDialog::TCrashDetailsDialog() : Form("CrashDetailsDialog", "Enter details")
{
    wxStaticText* prompt = NewLabel(this, "Label1", "Enter the details and (if possible) a way to recreate the error:");
    RichEdit1 = NewMemo(this, "RichEdit1", 10);
    wxButton* cancel = NewButton(this, "CancelBtn", "Cancel", [this] { CloseWith(wxID_CANCEL); });
    wxButton* accept = NewButton(this, "OKBtn", "OK", [this] { CloseWith(wxID_OK); });
    accept->SetDefault();
    SetContent(this, Column({prompt, Grow(RichEdit1), Row({Spring(), cancel, accept})}));
}
