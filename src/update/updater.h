#pragma once

#include "base/background_task.h"

#include <wx/string.h>

#include <memory>

class ExeDownloader;

/// Finds out whether another version is published and, if the player agrees, puts its program and its translations in
/// place of ours. This run goes on as it is; the next one is the new version. Belongs to the GUI thread.
class UpdaterClass
{
public:
    UpdaterClass();
    ~UpdaterClass();

    /// For a player who has asked: he waits for the answer, and hears of a failure.
    void CheckForUpdates();
    /// For the start of the program, if the settings want it: in the background, silent unless there is a version.
    void CheckAutomatically();

    /// Installs what has arrived. `error` is 0, or why nothing has.
    void OnUpdateDownloaded(int error);

    /// Keeps the old program beside the new one, as ".bak". After a failure the old one is still in its place.
    bool ReplaceExecutable(const wxString& update_folder);
    bool CopyTranslations(const wxString& update_folder);

private:
    void Offer(const wxString& version);
    void Download(const wxString& version);
    bool PrepareUpdateFolder();

    /// Asked once: after a replacement the system names the backup.
    const wxString m_executable;
    wxString m_update_dir;
    BackgroundTask m_automatic_check;
    /// Null unless a download is under way.
    std::unique_ptr<ExeDownloader> m_downloader;
};

UpdaterClass& updater();
