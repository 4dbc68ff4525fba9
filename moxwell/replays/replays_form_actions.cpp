/*
 * Turns button clicks in the replay window into work on files. The handlers for a single replay
 * take the focused one and do nothing without it. Renaming and deleting change the folder and then
 * have the list read anew, rather than patch the records in memory. Saving a grade and comments is
 * the exception: it just refreshes what is on view.
 */
#include "base/safe_text.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/misc/report.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"
#include "moxwell/replays/replay_details.h"
#include "moxwell/replays/replay_file.h"
#include "moxwell/replays/replay_script.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/replays/upload_replay_form.h"
#include "moxwell/replays/watch_replay.h"

void TReplaysForm::WatchButtonClick()
{
    if (const ReplayPtr replay = GetFocusedReplay())
        WatchReplay(*replay);
}

void TReplaysForm::HostReplayButtonClick()
{
    // Closing with OK is what tells a choice from a mere closing. Without a focused replay the
    // window stays open.
    if (GetFocusedReplay())
        CloseWith(wxID_OK);
}

void TReplaysForm::SaveButtonClick()
{
    const ReplayPtr replay = GetFocusedReplay();
    const int grade = GradeComboBox->GetSelection();
    if (!replay || grade == wxNOT_FOUND)
        return;
    const std::vector<wxString> comments = m_details->GetComments();
    if (!ValidateComments(comments))
        MessageDlg(
            R"(Invalid character found in comments: ";". Please remove any ";" from the comments before saving them!)",
            MessageKind::Warning);
    else if (!SaveComments(*replay, comments, grade))
        MessageDlg("Error: unable to write file!", MessageKind::Error);
    else
    {
        // Reached only when the file was written. After a failure the button isn't disabled, so
        // the player can try again.
        m_details->ShowScript(replay->Script());
        SaveButton->Disable();
        VDTReplays->RefreshRows();
    }
}

void TReplaysForm::RenameButtonClick()
{
    const ReplayPtr replay = GetFocusedReplay();
    wxString name = replay ? replay->FileName : wxString();
    if (!replay || !InputQuery("Rename file", "New name:", name))
        return;
    if (!name.EndsWith(ReplayEnding))
        name += ReplayEnding;
    // Comes after the ending is added, and the comparison after both: typing the old name without
    // its ending counts as no change.
    name = SafeFileName(name);
    if (name == replay->FileName)
        return;

    // Without overwriting, a name that another file already has makes the renaming fail, and both
    // files stay as they are.
    if (const wxString path = ReplaysFolder() + name; wxRenameFile(replay->FullFileName, path, /*overwrite=*/false))
        ReloadButtonClick();
    else
        MessageDlg("Rename file failed!", MessageKind::Warning);
}

void TReplaysForm::DeleteButtonClick()
{
    const ReplayPtr replay = GetFocusedReplay();
    if (replay && ConfirmUnasked("Are you sure you want to delete " + replay->FileName + "?"))
        DeleteReplays({replay->FullFileName});
}

void TReplaysForm::DeleteAllVisibleButtonClick()
{
    // Those that the player sees while he is asked.
    std::vector<wxString> paths;
    for (const ReplayPtr& replay : m_rows)
        paths.push_back(replay->FullFileName);
    if (!paths.empty() && ConfirmUnasked("Are you sure you want to delete all visible replays ?"))
        DeleteReplays(paths);
}

void TReplaysForm::DeleteReplays(const std::vector<wxString>& paths)
{
    // A file that is already gone is passed over, and one that can't be deleted doesn't keep the
    // others from being tried.
    for (const wxString& path : paths)
        if (wxFileExists(path) && !wxRemoveFile(path))
            ReportError("Error: unable to delete " + path);
    // `ReplayList` is still the old one here, so a path counts as listed even when its file is
    // gone. One reload serves all the paths.
    const auto is_listed = [this](const wxString& path)
    { return GetReplayFromFileName(wxFileNameFromPath(path)) != nullptr; };
    if (std::ranges::any_of(paths, is_listed))
        ReloadButtonClick();
}

void TReplaysForm::UploadButtonClick()
{
    if (const ReplayPtr replay = GetFocusedReplay())
        UploadReplayForm->Offer(replay->FullFileName);
}

void TReplaysForm::DownloadButtonClick()
{
    OpenURLInDefaultBrowser(SiteUrl(Endpoints::ReplaySite));
}

void TReplaysForm::CloseButtonClick()
{
    CloseWith(wxID_CANCEL);
}
