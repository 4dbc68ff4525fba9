#pragma once

#include "moxwell/moxwell_test.h"
#include "support/answers.h"
#include "webd/webd.h"

#include <wx/msgdlg.h>
#include <wx/textdlg.h>

#include <optional>

/// Moxwell with the web sites of the practice world, and a player who reads its boxes.
class WebSitesTest : public MoxwellTest
{
protected:
    WebSitesTest() { SetWebPort(sites.web.Port()); }
    ~WebSitesTest() override { Quit(); }

    // The player has to come after the program: of those who watch for dialogs the newest is asked first.
    void Start()
    {
        MoxwellTest::Start();
        SitDown();
    }
    void LogIn(const std::vector<std::string>& lines = {})
    {
        MoxwellTest::LogIn(lines);
        SitDown();
    }

    /// Waits for a message box, and gives the text of the oldest that wasn't asked for yet.
    wxString NextBox()
    {
        if (!WaitUntil([this] { return !boxes.empty(); }))
            return "(no box)";
        const wxString text = boxes.front();
        boxes.erase(boxes.begin());
        return text;
    }

    Webd sites;
    std::vector<wxString> boxes;
    /// The button of each message box.
    int answer = wxID_NO;
    /// What goes into each input box.
    wxString typed;
    /// Runs in each of Moxwell's own modal windows, once it is open.
    std::function<void(wxDialog&)> in_window = [](wxDialog&) {};

private:
    void SitDown()
    {
        m_answers.emplace([this](wxDialog& dialog) { return Answer(dialog); });
    }

    int Answer(wxDialog& dialog)
    {
        if (const auto* box = dynamic_cast<wxMessageDialog*>(&dialog))
        {
            boxes.push_back(box->GetMessage());
            return answer;
        }
        if (auto* input = dynamic_cast<wxTextEntryDialog*>(&dialog))
        {
            input->SetValue(typed);
            return wxID_OK;
        }
        dialog.CallAfter([this, &dialog] { in_window(dialog); });
        return wxID_NONE;
    }

    std::optional<Answers> m_answers;
};
