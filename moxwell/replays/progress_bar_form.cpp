#include "moxwell/replays/progress_bar_form.h"

#include "base/background_task.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/on_main.h"
#include "moxwell/misc/text.h"
#include "moxwell/misc/web_request.h"

namespace
{
HttpRequest MakeUploadRequest(const wxString& url, std::vector<HttpFormPart> form)
{
    HttpRequest request = MakeWebRequest(url);
    request.agent = "Mozilla/3.0 (compatible; Indy Library)";
    request.headers = {"Accept: text/html, */*"};
    request.form = std::move(form);
    request.timeout_seconds = 60;
    request.maximum_size = 32768;
    return request;
}
} // namespace

TProgressBarForm::TProgressBarForm() : Form("ProgressBarForm", "", {420, 50}, wxCAPTION)
{
    ProgressBar = NewProgressBar(this, "ProgressBar");
    PercentLabel = NewLabel(this, "PercentLabel", "");
    CancelButton = NewButton(this, "CancelButton", "Cancel", [this] { CancelButtonClick(); });
    SetContent(this, Column({ProgressBar, Row({Grow(PercentLabel), CancelButton})}));
}

std::optional<wxString> TProgressBarForm::Upload(Mode mode, const wxString& url, std::vector<HttpFormPart> form)
{
    if (m_is_uploading)
        return std::nullopt;
    SetTitle(mode == Mode::ReplayUpload ? "Uploading your replay ..." : "Uploading ladder report ...");
    CancelButton->Enable(mode == Mode::ReplayUpload);
    ShowProgress({});

    HttpRequest request = MakeUploadRequest(url, std::move(form));
    request.on_progress = [this](const HttpProgress& progress) { PostToMain([=, this] { ShowProgress(progress); }); };
    std::optional<wxString> reply;
    BackgroundTask upload;
    upload.Start([request](std::stop_token stop) { return HttpSend(request, stop); },
                 [&](const HttpResponse& response)
                 {
                     if (response.Succeeded())
                         reply = DecodeText(response.body);
                     CloseWith(wxID_OK);
                 });
    m_is_uploading = true;
    ShowModal();
    m_is_uploading = false;

    if (m_waiting_step)
        CallAfter(std::exchange(m_waiting_step, {}));
    return reply;
}

void TProgressBarForm::WhenFree(std::function<void()> step)
{
    if (m_is_uploading)
        m_waiting_step = std::move(step);
    else
        step();
}

void TProgressBarForm::CancelButtonClick()
{
    CloseWith(wxID_CANCEL);
}

bool TProgressBarForm::FormCloseQuery()
{
    return CancelButton->IsThisEnabled();
}

void TProgressBarForm::ShowProgress(const HttpProgress& progress)
{
    const int percent = progress.to_send > 0 ? std::min<int>(progress.sent * 100 / progress.to_send, 100) : 0;
    ProgressBar->SetValue(percent);
    PercentLabel->SetLabel(std::to_string(percent) + "%");
}
