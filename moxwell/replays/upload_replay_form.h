#pragma once

#include "moxwell/forms/form.h"

class wxTextCtrl;

/// Asks what is to become of a replay: upload it to the replay site, keep it, or delete it.
class TUploadReplayForm : public Form<wxDialog>
{
public:
    TUploadReplayForm();

    /// Shows the window and waits. Gives the address at which the site has published the replay; empty without one.
    wxString Offer(const wxString& replay_path, const wxString& description = {});

    void UploadButtonClick();
    /// "Keep".
    void CancelButtonClick();
    void DeleteButtonClick();

    wxTextCtrl* DescriptionEdit;

private:
    void ShowReply(const wxString& reply);

    wxString m_replay_path;
    wxString m_link;
};

inline TUploadReplayForm* UploadReplayForm = nullptr;
