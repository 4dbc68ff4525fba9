/*
 * Gets mods and maps through the separate program OrvelDownloader.exe, or opens a search on the
 * content site when the preference is off. For each download a window writes a request into the
 * registry and then polls the transfer value of the same name: its appearance means that the
 * download runs, its later absence that it is over. The window owns itself and goes when it
 * closes. One downloader process serves all windows, and is started again when it has ended.
 */
#include "moxwell/downloads/orvel_downloader.h"

#include "base/process.h"
#include "common/steady_app.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/flag_guard.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/unused_name.h"
#include "moxwell/lobby/records.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"
#include "moxwell/misc/text.h"
#include "moxwell/misc/web_request.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/init_wait_form.h"
#include "platform/registry/reg_key.h"

namespace
{
constexpr int seconds_until_failure = 8;

// The names that have a window, from StartDownload to FormClose. A second request for one of them
// does nothing.
std::set<wxString> downloads_in_progress;
// Empty before the first start and after a failed one, so the next download tries to start it.
std::optional<int> downloader_process;

/// Moxwell and the downloader share nothing but the values of two keys: "request" and "transfer".
RegKey DownloaderKey(const wxString& name)
{
    // The program's folder is part of the key, so lobbies in different folders don't see each
    // other's requests.
    return RegKey("HKEY_CURRENT_USER\\Software\\OrvelDownloader\\" + ProgramFolder().BeforeLast('/') + "\\" + name);
}

void Request(const wxString& name, const std::vector<wxString>& entries)
{
    DownloaderKey("request").SetValue(name, entries);
}

struct Transfer
{
    wxString name;
    int percent;
    wxString remaining_time;
    wxString progress;
};

std::optional<Transfer> ReadTransfer(const wxString& name)
{
    std::vector<wxString> entries;
    double percent = 0;
    // Missing, too short and unreadable values all count as no transfer.
    if (!DownloaderKey("transfer").QueryValue(name, entries) || entries.size() < 6)
        return {};
    // ToCDouble wants a point whatever the locale: "45,7" becomes 45.7 and is shown as 46. "nan"
    // would also pass as a number, and clamp can't bring it into range, hence the test for it.
    entries[3].Replace(",", ".");
    if (!entries[3].ToCDouble(&percent) || std::isnan(percent))
        return {};
    return Transfer{entries[2], static_cast<int>(std::lrint(std::clamp(percent, 0.0, 100.0))), entries[4], entries[5]};
}

/// Follows one download, and goes with it.
class TOrvelDownloaderForm : public Form<wxDialog>
{
public:
    // Several downloads may run at once, and each window needs a name of its own.
    TOrvelDownloaderForm() : Form(UnusedFormName("OrvelDownloaderForm"), "Downloading ...", {440, 50}, fixed)
    {
        constexpr long shortened = wxST_ELLIPSIZE_END | wxST_NO_AUTORESIZE;
        InfoLabel = NewLabel(this, "InfoLabel", "Retreiving download information ...", shortened);
        InfoLabel->SetMinSize({1, wxDefaultCoord});
        ProgressBar = NewProgressBar(this, "ProgressBar");
        RemainingTimeLabel = NewLabel(this, "RemainingTimeLabel", "Remaining time : ??");
        ProgressLabel = NewLabel(this, "ProgressLabel", "Progress : ??");
        JoinCheckBox = NewCheckBox(this, "JoinCheckBox", "Join battle after download is complete");
        auto* details = NewButton(this, "DetailsButton", "Show details", [this] { DetailsButtonClick(); });
        CancelButton = NewButton(this, "CancelButton", "Cancel", [this] { CancelButtonClick(); });
        SetContent(this, Column({InfoLabel, ProgressBar, RemainingTimeLabel, ProgressLabel, JoinCheckBox,
                                 Row({details, Spring(), CancelButton})}));

        m_progress_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { ShowProgress(); });
        m_timeout_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { CountTimeout(); });
    }

    void StartDownload(const wxString& type, int hash, const wxString& name, const BattlePtr& battle)
    {
        downloads_in_progress.insert(name);
        m_is_map = type == "MAP";
        m_name = name;
        m_battle = battle;
        // Without a battle the box is hidden and also unticked, as Finish looks at its value.
        JoinCheckBox->Show(battle != nullptr);
        JoinCheckBox->SetValue(battle != nullptr);
        SetTitle("Downloading " + type.Lower() + " " + name);
        SetCaption(InfoLabel, GetTitle());

        // The value is named after the download. "display" and "stop" later overwrite it under the
        // same name.
        Request(name, {type, std::to_string(hash), name});
        m_progress_timer.Start(300);
        m_timeout_timer.Start(1000);
    }

private:
    void ShowProgress()
    {
        const std::optional<Transfer> transfer = ReadTransfer(m_name);
        // Before the first sign of the transfer this is just waiting, which CountTimeout limits;
        // after it, the download is over.
        if (!transfer)
            return m_progress_seen ? Finish() : void();
        m_progress_seen = true;
        ProgressBar->SetValue(transfer->percent);
        SetCaption(InfoLabel, "Downloading " + transfer->name + " ...");
        SetCaption(RemainingTimeLabel, "Remaining time : " + transfer->remaining_time);
        SetCaption(ProgressLabel, "Progress : " + transfer->progress);
    }

    void Finish()
    {
        // The window stays until this handler has returned.
        Close();
        // Close has stopped the timers in FormClose by now, so no further tick can call Finish a
        // second time during the reload or the joining.
        if (m_is_map)
            ReloadMapsAfterDownload();
        const BattlePtr battle = m_battle.lock();
        // The battle may have closed in the meantime, or its number may belong to another one.
        // Only the very same object is joined.
        if (JoinCheckBox->GetValue() && battle && MainForm->GetBattle(battle->Id) == battle)
        {
            MainForm->JoinBattle(battle->Id, false, "");
            // It comes by itself: he may have begun to write while he waited for the file.
            WantedBattle = {};
        }
    }

    void CountTimeout()
    {
        // Counts only until the transfer is first seen: ticks 1 to 7 return, and the eighth makes
        // 8 < 8 false. Once it has been seen, the next tick merely stops this timer.
        if (!m_progress_seen && ++m_seconds < seconds_until_failure)
            return;
        m_timeout_timer.Stop();
        if (m_progress_seen)
            return;
        // A transfer that shows up late no longer changes the window. It stays open with its
        // message, and its name stays taken until it is closed.
        m_progress_timer.Stop();
        m_has_failed = true;
        const bool is_dark = wxSystemSettings::GetAppearance().IsDark();
        // 100 leaves the red as it is; 140 lightens it for a dark background.
        InfoLabel->SetForegroundColour(wxColour(224, 27, 36).ChangeLightness(is_dark ? 140 : 100));
        SetCaption(InfoLabel, "Download failed (" + m_name + ")");
        SetCaption(CancelButton, "Exit");
    }

    void DetailsButtonClick() { Request(m_name, {"display"}); }

    void CancelButtonClick()
    {
        // After a failure the button reads "Exit" and only closes the window.
        if (!m_has_failed)
            Request(m_name, {"stop"});
        Close();
    }

    void FormClose() override
    {
        m_progress_timer.Stop();
        m_timeout_timer.Stop();
        downloads_in_progress.erase(m_name);
        // Close is called from this window's own timer and button handlers, so it mustn't be
        // destroyed before they have returned.
        SteadyApp::DestroyAfterHandlers(*this);
    }

    wxStaticText* InfoLabel;
    wxGauge* ProgressBar;
    wxStaticText* RemainingTimeLabel;
    wxStaticText* ProgressLabel;
    wxCheckBox* JoinCheckBox;
    wxButton* CancelButton;

    bool m_is_map = false;
    wxString m_name;
    /// After another login its number may be a stranger's.
    std::weak_ptr<TBattle> m_battle;
    // Never goes back to false, since the end of a download is recognised by it.
    bool m_progress_seen = false;
    bool m_has_failed = false;
    int m_seconds = 0;
    wxTimer m_progress_timer;
    wxTimer m_timeout_timer;
};

/// A second lobby in this folder ends it for both when it closes.
void StartOrvelDownloaderIfEnded()
{
    if (!downloader_process || PollProcess(*downloader_process))
        StartOrvelDownloader();
}

void Download(const wxString& type, int hash, const wxString& name, const BattlePtr& battle)
{
    if (downloads_in_progress.contains(name))
        return;
    // Not deleted here: FormClose sees to that.
    auto* form = new TOrvelDownloaderForm;
    form->StartDownload(type, hash, name, battle);
    form->ShowWithoutActivating();
    // After the request has been written, so that a downloader that has just started finds it. The
    // start deletes nothing but "ExitRequest".
    StartOrvelDownloaderIfEnded();
}

void SearchOnContentSite(const wxString& text)
{
    OpenURLInDefaultBrowser(
        SiteUrl(Endpoints::ContentSite, "/search_result.php?search=" + QueryValue(text) + "&select=select_all"));
}
} // namespace

void DownloadMod(int hash, const wxString& name, const BattlePtr& battle)
{
    if (CurrentPreferences.EnableOrvelDownloader)
        Download("MOD", hash, name, battle);
    else
        SearchOnContentSite(name);
}

// `quiet` holds back only the browser; an enabled downloader still opens its window. No battle is
// passed, so a map's window never offers to join one.
void DownloadMap(int hash, const wxString& name, bool quiet)
{
    if (CurrentPreferences.EnableOrvelDownloader)
        Download("MAP", hash, name, nullptr);
    else if (!quiet)
        SearchOnContentSite(ReplaceIgnoringCase(name, ".smf", ""));
}

void ReloadMapsAfterDownload()
{
    // Lasts until the end of the function and so covers the reload: the waiting window stays
    // hidden while the player is writing.
    const FlagGuard unseen(InitWaitForm->StaysUnseen, IsPlayerWriting(*MainForm));
    BattleForm->ReloadMapListButtonClick();
}

void StartOrvelDownloader()
{
    if (downloader_process)
        PollProcess(*downloader_process);
    // CloseOrvelDownloader leaves this value behind. It has to go before the start, or the new
    // process could take it for its own order to exit.
    DownloaderKey("request").DeleteValue("ExitRequest");
    downloader_process = StartProcess({ProgramFile("OrvelDownloader.exe"), "-silentstart"}, ProgramFolder());
    if (!downloader_process)
        MessageDlg("Couldn't execute OrvelDownloader", MessageKind::Warning);
}

// Only leaves the order in the registry and returns without waiting for the process to end.
void CloseOrvelDownloader()
{
    Request("ExitRequest", {"exit"});
}
