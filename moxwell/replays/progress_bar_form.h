#pragma once

#include "base/http.h"
#include "moxwell/forms/form.h"

class wxButton;
class wxGauge;
class wxStaticText;

/// Stands in front while a replay or a ladder report goes to its site.
class TProgressBarForm : public Form<wxDialog>
{
public:
    enum class Mode
    {
        ReplayUpload,
        LadderReport ///< can't be cancelled
    };

    TProgressBarForm();

    /// Posts the form on a thread, and waits. Gives the site's reply; nothing when there was none, or after "Cancel".
    std::optional<wxString> Upload(Mode mode, const wxString& url, std::vector<HttpFormPart> form);
    /// Runs the step now, or when the upload that is under way has ended.
    void WhenFree(std::function<void()> step);

    void CancelButtonClick();

    wxGauge* ProgressBar;
    wxStaticText* PercentLabel;
    wxButton* CancelButton;

private:
    bool FormCloseQuery() override;
    void ShowProgress(const HttpProgress& progress);

    bool m_is_uploading = false;
    std::function<void()> m_waiting_step;
};

inline TProgressBarForm* ProgressBarForm = nullptr;
