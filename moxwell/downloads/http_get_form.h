#pragma once

#include "moxwell/forms/form.h"

#include <memory>

class DownloadThread;
class wxGauge;
struct DownloadResult;
struct HttpProgress;

struct DownloadRequest
{
    /// What happens when the file is there, with the server's numbers.
    enum Option
    {
        offer_to_open = 1,
        close_after_opening = 2,
        program_update = 4,
        map_archive = 8,
    };

    /// Opening comes first.
    bool IsToBeInstalled() const { return (options & (offer_to_open | program_update)) == program_update; }

    wxString url;
    /// Below the program folder; "*" takes the name that the server gives the document.
    wxString target;
    int options = 0;
    /// Of the program's update that the update site offers.
    int revision = 0;
};

/// Downloads one file at a time into the program folder. What could be run is installed or opened only with a signature
/// at the file's address + ".sig" that fits the setting "UpdatePublicKey".
class THttpGetForm : public Form<wxDialog>
{
public:
    THttpGetForm();

    /// Returns at once; the window opens and starts afterwards. While another download runs, a box says so.
    void OnStartDownloadMessage(const DownloadRequest& request);

    bool IsDownloading() const { return m_is_downloading; }
    /// False while another one runs.
    bool StartDownload(const DownloadRequest& request);
    void CancelDownload();

private:
    bool FormCloseQuery() override;

    void ShowRequest(const DownloadRequest& request);
    void UpdateReceivedStatus(const HttpProgress& progress);
    void Finish(const DownloadRequest& request, const DownloadResult& result);
    void ReloadMapsAndClose();
    void OfferToOpen(const DownloadRequest& request, const DownloadResult& result);
    void InstallUpdate(const DownloadRequest& request, const DownloadResult& result);
    void SetDownloading(bool downloading);

    wxStaticText* StatusLabel;
    wxStaticText* FileNameLabel;
    wxStaticText* ReceivedLabel;
    wxGauge* ProgressBar;
    wxButton* CancelButton;
    wxButton* CloseButton;

    bool m_is_downloading = false;
    std::weak_ptr<DownloadThread> m_thread;
};

inline THttpGetForm* HttpGetForm = nullptr;
