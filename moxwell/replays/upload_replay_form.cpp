/*
 * Offers one replay at a time for upload, keeping or deletion, in a modal window. `Offer` stores
 * the path, waits while the buttons work on it, and then clears it; a stored path therefore also
 * means that the window is busy. After an upload the site's reply goes to `ShowReply`, which sets
 * the link that `Offer` hands back. A failed upload closes the window too, and the replay file
 * stays.
 */
#include "moxwell/replays/upload_replay_form.h"

#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/web_request.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/replays/progress_bar_form.h"
#include "moxwell/replays/replays_form.h"

#include <wx/clipbrd.h>

namespace
{
const std::map<wxString, const char*> failures_by_code = {
    {"1", "check the replay filetype."},
    {"2", "error while uploading the file."},
    {"3", "this replay has already been uploaded."},
    {"4", "wrong file format."},
};

bool IsOnOfficialServer()
{
    return MainForm->LoggedIn &&
           MainForm->Connection->Host().IsSameAs(FindEndpoint(Endpoints::OfficialServer).host, false);
}

wxString UploadAddress()
{
    const wxString token = ProgramSetting("ReplayUploadToken", "brontisveg");
    return SiteUrl(Endpoints::ReplaySite, "/?act=upload&do=upload&secretzon=" + QueryValue(token));
}

void PutOnClipboard(const wxString& text)
{
    // The locker closes the clipboard again when the `if` ends. It offers only the operator `!`,
    // hence the doubled one. The clipboard takes ownership of the data object, so nothing here
    // deletes it.
    if (const wxClipboardLocker open; !!open)
        wxTheClipboard->SetData(new wxTextDataObject(text));
}
} // namespace

TUploadReplayForm::TUploadReplayForm() : Form("UploadReplayForm", "Upload replay", {460, 50}, fixed)
{
    wxPanel* description = NewGroupBox(this, "DescriptionGroupBox", "Upload Description");
    DescriptionEdit = NewMemo(description, "DescriptionEdit", 6);
    SetContent(description, Column({Grow(DescriptionEdit)}));

    wxPanel* action = NewGroupBox(this, "ActionGroupBox", "Action");
    // In a label a single ampersand marks the access key, so it takes two to show one.
    wxButton* upload = NewButton(action, "UploadButton", "Upload && Keep", [this] { UploadButtonClick(); });
    wxButton* keep = NewButton(action, "CancelButton", "Keep", [this] { CancelButtonClick(); });
    wxButton* remove = NewButton(action, "DeleteButton", "Delete", [this] { DeleteButtonClick(); });
    keep->SetFont(keep->GetFont().Bold());
    SetContent(action, Row({Grow(upload), Grow(keep), Grow(remove)}));

    SetContent(this, Column({Grow(description), action}));
}

wxString TUploadReplayForm::Offer(const wxString& replay_path, const wxString& description)
{
    // A game may end while another replay is on offer.
    if (!m_replay_path.empty())
        return {};
    m_replay_path = replay_path;
    DescriptionEdit->ChangeValue(description);
    // Not before it is shown: the toolkit would take this window for the active one, and open it over the wrong one.
    CallAfter([this] { DescriptionEdit->SetFocus(); });
    ShowModal();
    // Frees the window for the next offer. The path has to last until here, as both the upload and
    // the deletion read it.
    m_replay_path.clear();
    // Taking the link out leaves the member empty, so that a later offer without an upload doesn't
    // return this one again.
    return std::exchange(m_link, {});
}

void TUploadReplayForm::UploadButtonClick()
{
    if (!IsOnOfficialServer())
    {
        MessageDlg("You need to be logged into the official server to be able to upload replays using the lobby.",
                   MessageKind::Warning);
        // The window stays open, and the replay can still be kept or deleted.
        return;
    }
    const std::optional<wxString> reply =
        ProgressBarForm->Upload(TProgressBarForm::Mode::ReplayUpload, UploadAddress(),
                                {{"postdata[lobbynick]", CurrentPreferences.Username},
                                 {"postdata[description]", DescriptionEdit->GetValue()},
                                 {"submit", "submit"},
                                 {"tiedosto", m_replay_path, m_replay_path}});
    if (reply)
        ShowReply(*reply);
    else
    {
        const wxString failure = "Replays server unavailable or upload cancelled !";
        MainForm->AddMainLog(failure, Colors.Error);
        MessageDlg(failure, MessageKind::Error);
    }
    CloseWith(wxID_OK);
}

void TUploadReplayForm::ShowReply(const wxString& reply)
{
    const wxString word = reply.BeforeFirst(' ');
    // The second word of the reply, without a line break at its end: "FAILURE 3" and a newline
    // give "3", which the table turns into the text about a replay already uploaded. A reply of
    // one word leaves this empty.
    const wxString detail = reply.AfterFirst(' ').BeforeFirst(' ').Trim();
    if (word == "SUCCESS" && !detail.empty())
    {
        m_link = detail;
        PutOnClipboard(m_link);
        MessageDlg("Your replay has been successfully uploaded. Its link has been added to your clipboard.",
                   MessageKind::Information);
        return;
    }
    const bool is_known = word == "FAILURE" && failures_by_code.contains(detail);
    // A code that isn't in the table, or a reply of any other form, is quoted whole. "SUCCESS"
    // without a link ends here, too.
    const wxString reason = is_known ? wxString(failures_by_code.at(detail)) + " " : '"' + reply + "\"\n";
    MessageDlg("The upload failed : " + reason + "Contact Wexmorn in the lobby to get help.", MessageKind::Error);
}

void TUploadReplayForm::CancelButtonClick()
{
    CloseWith(wxID_CANCEL);
}

void TUploadReplayForm::DeleteButtonClick()
{
    ReplaysForm->DeleteReplays({m_replay_path});
    CloseWith(wxID_OK);
}
