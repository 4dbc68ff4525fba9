/*
 * Runs work on a thread of its own while a modal dialog with a moving gauge keeps the program
 * responsive. The dialog's timer looks at the future and ends the dialog once it is ready. WaitFor
 * then collects the result, which also rethrows an exception from the work.
 */
#include "controls/waiting_dialog.h"

#include "controls/message_box.h"

#include <wx/dialog.h>
#include <wx/gauge.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/timer.h>

#include <future>

namespace
{

/// It closes by itself, and only so: the thread works with what the caller holds.
class WaitingDialog : public wxDialog
{
public:
    WaitingDialog(const wxString& message, const std::future<void>& work)
        : wxDialog(GetMessageBoxParent(OWNER_LOBBY), wxID_ANY, "Quennet", wxDefaultPosition, wxDefaultSize, wxCAPTION)
    {
        constexpr int border = 12;
        constexpr int look_interval = 50;
        auto* gauge = new wxGauge(this, wxID_ANY, 100);
        auto* rows = new wxBoxSizer(wxVERTICAL);
        rows->Add(new wxStaticText(this, wxID_ANY, message), 0, wxALL, border);
        rows->Add(gauge, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, border);
        SetSizerAndFit(rows);
        CentreOnParent();

        // Refuses to close, and the next line turns off Esc, so the user can't end the wait.
        Bind(wxEVT_CLOSE_WINDOW, [](wxCloseEvent& event) { event.Veto(); });
        SetEscapeId(wxID_NONE);
        Bind(wxEVT_TIMER,
             [this, gauge, &work](wxTimerEvent&)
             {
                 gauge->Pulse();
                 // Waiting zero seconds only asks for the state; a longer wait would stall the
                 // gauge.
                 if (work.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
                     return;
                 // Below a question it goes on living until that is answered.
                 m_timer.Stop();
                 EndModal(wxID_OK);
             });
        m_timer.Start(look_interval);
    }

private:
    wxTimer m_timer{this};
};

} // namespace

void WaitFor(const wxString& message, const std::function<void(const std::stop_token&)>& work)
{
    std::stop_source stop;
    std::future<void> result = std::async(std::launch::async, work, stop.get_token());
    // Any other result means that the dialog ended before the work did.
    if (WaitingDialog(message, result).ShowModal() != wxID_OK)
        stop.request_stop();
    // Blocks until the work has ended, even after a stop request.
    result.get();
}
