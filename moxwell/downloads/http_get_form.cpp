#include "moxwell/downloads/http_get_form.h"

#include "base/process.h"
#include "common/window_utils.h"
#include "moxwell/downloads/download_thread.h"
#include "moxwell/downloads/orvel_downloader.h"
#include "moxwell/downloads/update_installer.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"

#include <gtk/gtk.h>

namespace
{
using Outcome = DownloadResult::Outcome;

wxString CaptionFor(const DownloadRequest& request)
{
    if (request.options & DownloadRequest::program_update)
        return "Auto-updating lobby ...";
    return request.options & DownloadRequest::map_archive ? "Downloading map ..." : "File download";
}

wxString StatusFor(const DownloadResult& result)
{
    const HttpResponse& response = result.response;
    const wxString failed = wxString::Format("Failed : %d ", response.status);
    switch (result.outcome)
    {
    case Outcome::Saved:
        return "Done.";
    case Outcome::Cancelled:
        return failed + "Cancelled";
    case Outcome::Failed:
        // An answer that began well and broke off has no better code than 200.
        return failed + (response.status >= 400 ? response.reason : response.error);
    default:
        return "Failed";
    }
}

/// As the desktop opens a file: a program runs, anything else goes to the program that is made for it.
bool Open(const wxString& path, const std::string& bytes)
{
    if (!bytes.starts_with("\177ELF") && !bytes.starts_with("#!"))
        return StartDetachedProcess({"xdg-open", path}, ProgramFolder());
    return wxFileName(path).SetPermissions(0755) && StartDetachedProcess({path}, ProgramFolder());
}
} // namespace

THttpGetForm::THttpGetForm() : Form("HttpGetForm", "File download", {460, 50}, fixed)
{
    constexpr long shortened = wxST_ELLIPSIZE_MIDDLE | wxST_NO_AUTORESIZE;
    auto* status = NewLabel(this, "StatusTitleLabel", "Status:");
    StatusLabel = NewLabel(this, "StatusLabel", "?", shortened);
    auto* file_name = NewLabel(this, "FileNameTitleLabel", "FileName:");
    FileNameLabel = NewLabel(this, "FileNameLabel", "?", shortened);
    ProgressBar = NewProgressBar(this, "ProgressBar");
    ReceivedLabel = NewLabel(this, "ReceivedLabel", "Received 0 KB", shortened);
    CancelButton = NewButton(this, "CancelButton", "Cancel download", [this] { CancelDownload(); });
    CloseButton = NewButton(this, "CloseButton", "Close", [this] { Close(); });
    CancelButton->Disable();
    CloseButton->Disable();
    for (wxWindow* label : {StatusLabel, FileNameLabel, ReceivedLabel})
        label->SetMinSize({1, wxDefaultCoord});

    SetContent(this, Column({Fields({{status, StatusLabel}, {file_name, FileNameLabel}}), ProgressBar, ReceivedLabel,
                             Row({Spring(), CancelButton, CloseButton})}));
}

void THttpGetForm::OnStartDownloadMessage(const DownloadRequest& request)
{
    CallAfter([this, request] { ShowRequest(request); });
}

void THttpGetForm::ShowRequest(const DownloadRequest& request)
{
    const bool is_update = (request.options & DownloadRequest::program_update) && !IsModal();
    if (!m_is_downloading && !is_update)
    {
        // Before the download begins: a small one is over at once, and what it brings is loaded behind a dialog that
        // this window must not hold open.
        ShowWithoutActivating();
        ComeBeforeOpenQuestions(*this);
    }
    if (!StartDownload(request))
        MessageDlg("Cannot start download - another download already in progress.", MessageKind::Information);
    else if (is_update)
        ShowModal();
}

bool THttpGetForm::StartDownload(const DownloadRequest& request)
{
    if (m_is_downloading)
        return false;

    SetTitle(CaptionFor(request));
    SetVisible(ReceivedLabel, true);
    SetCaption(ReceivedLabel, "Received 0 KB");
    SetCaption(FileNameLabel, "?");
    SetCaption(StatusLabel, "Loading ");
    ProgressBar->SetValue(0);
    SetDownloading(true);

    const auto show_progress = [this](const HttpProgress& progress, const wxString& path)
    {
        UpdateReceivedStatus(progress);
        if (!path.empty())
            SetCaption(FileNameLabel, wxFileName(path).GetFullName());
    };
    const auto finish = [this, request](const DownloadResult& result) { Finish(request, result); };
    m_thread = StartThread<DownloadThread>(request, DownloadThread::Listener{show_progress, finish});
    return true;
}

void THttpGetForm::CancelDownload()
{
    if (const auto thread = m_thread.lock())
        thread->Cancel();
}

void THttpGetForm::SetDownloading(bool downloading)
{
    m_is_downloading = downloading;
    CancelButton->Enable(downloading);
    CloseButton->Enable(!downloading);
    // No key reaches a window whose focus was disabled. `SetFocus` would pull the window to the front.
    gtk_widget_grab_focus((downloading ? CancelButton : CloseButton)->GetHandle());
}

void THttpGetForm::UpdateReceivedStatus(const HttpProgress& progress)
{
    if (progress.address.empty())
        return SetCaption(StatusLabel, "Loading " + StringNChar('.', progress.header_lines));

    const double share = progress.to_receive > 0 ? std::min(1.0, 1.0 * progress.received / progress.to_receive) : 0;
    const int percent = static_cast<int>(std::lrint(share * 100));
    SetCaption(StatusLabel, progress.is_interrupted ? "Interrupted, waiting for the server ..." : "Transfering ...");
    SetCaption(ReceivedLabel, wxString::Format("Received %s KB (%d%%)", FormatFileSize(progress.received), percent));
    ProgressBar->SetValue(percent);
}

void THttpGetForm::Finish(const DownloadRequest& request, const DownloadResult& result)
{
    SetDownloading(false);
    SetCaption(StatusLabel, StatusFor(result));
    if (result.outcome == Outcome::Failed || result.outcome == Outcome::Cancelled)
        return;

    if (result.outcome == Outcome::NotWritten)
        MessageDlg("Unable to create file: " + result.path + ". Download cancelled!", MessageKind::Warning);
    else if (result.outcome == Outcome::Refused)
        MessageDlg("The file has no valid signature and was not installed: " + result.path, MessageKind::Error);
    else if (request.options & DownloadRequest::offer_to_open)
        OfferToOpen(request, result);
    else if (request.IsToBeInstalled())
        InstallUpdate(request, result);
    else if (request.options & DownloadRequest::map_archive)
        ReloadMapsAndClose();
    else
    {
        MessageDlg("Download complete!", MessageKind::Information);
        if (result.path.StartsWith(ProgramFile("maps\\")))
            ReloadMapsAfterDownload();
    }
}

void THttpGetForm::ReloadMapsAndClose()
{
    // First: the reloading lets lines through, and one of them may start the next download.
    Close();
    ReloadMapsAfterDownload();
}

void THttpGetForm::OfferToOpen(const DownloadRequest& request, const DownloadResult& result)
{
    if (!result.signed_bytes)
    {
        MessageDlg("The file has no valid signature and was not opened: " + result.path, MessageKind::Warning);
        return;
    }
    if (!ConfirmUnasked("Server says you should now open this file. Would you like to do that now?",
                        MessageKind::Information))
        return;

    // Another download may have replaced it while the question was open.
    if (ReadFile2(result.path) != *result.signed_bytes || !Open(result.path, *result.signed_bytes))
        MessageDlg("Unable to open file: " + result.path, MessageKind::Error);
    else if (request.options & DownloadRequest::close_after_opening)
        MainForm->Close();
}

void THttpGetForm::InstallUpdate(const DownloadRequest& request, const DownloadResult& result)
{
    SetCaption(StatusLabel, "Download complete, extracting new files ...");
    SetVisible(ReceivedLabel, false);
    Update();

    if (const wxString failure = PrepareUpdate(*result.signed_bytes); !failure.empty())
    {
        MessageDlg(failure, MessageKind::Error);
        return;
    }
    if (!MoveUpdateIntoPlace())
    {
        MessageDlg("Error : cannot move the new files into " + ProgramFolder(), MessageKind::Error);
        return;
    }
    if (request.revision > 0)
        NoteInstalledRevision(request.revision);

    CloseOrvelDownloader();
    CloseWith(wxID_OK);
    MainForm->Close();
}

bool THttpGetForm::FormCloseQuery()
{
    if (!m_is_downloading)
        return true;
    if (!Confirm("If you close this window your download will be cancelled. Are you sure you wish to do that?"))
        return false;
    CancelDownload();
    return true;
}
