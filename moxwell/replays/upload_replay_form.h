#pragma once

#include "moxwell/forms/form.h"

#include <functional>

class wxTextCtrl;

/// Asks what is to become of a replay: upload it to the replay site, keep it, or delete it.
class TUploadReplayForm : public Form<wxDialog>
{
public:
    TUploadReplayForm();

    /// The player has asked for it: shows the window and waits.
    void Offer(const wxString& replay_path);
    /// By itself, beside whatever he is writing. In the end `use_link` gets the address at which the site has published
    /// the replay; empty without one.
    void OfferUnasked(const wxString& replay_path, const wxString& description,
                      const std::function<void(const wxString& link)>& use_link);
    /// An offer that he has let lie is over, and the replay stays.
    void EndUnanswered();

    void UploadButtonClick();
    /// "Keep".
    void CancelButtonClick();
    void DeleteButtonClick();

    wxTextCtrl* DescriptionEdit;

private:
    void FormHide() override;
    void ShowReply(const wxString& reply);

    wxString m_replay_path;
    wxString m_link;
    std::function<void(const wxString& link)> m_use_link;
};

inline TUploadReplayForm* UploadReplayForm = nullptr;
