/*
 * Types and clicks beside a chat and checks which control gets the text. LeadWritingTo is given
 * the frame and a function that names the chat line; letters typed in a list or a read-only text
 * then land in that line, while fields that take text keep their own. The second test records the
 * order in which a field loses the keyboard and a button acts, since the field's text has to be
 * taken over first.
 */
#include "common/writing_line.h"

#include "support/controls.h"
#include "support/window_test.h"

#include <wx/clipbrd.h>
#include <wx/listbox.h>
#include <wx/spinctrl.h>
#include <wx/textctrl.h>

TEST_F(WindowTest, ALetterBesideAChatBelongsToItsLine)
{
    auto* line = new wxTextCtrl(frame, wxID_ANY, "", {10, 10});
    auto* option = new wxTextCtrl(frame, wxID_ANY, "", {10, 60});
    auto* number = new wxSpinCtrl(frame, wxID_ANY, "", {10, 110});
    auto* said = new wxTextCtrl(frame, wxID_ANY, "well", {300, 200}, {100, 60}, wxTE_MULTILINE | wxTE_READONLY);
    const wxString names[] = {"Ann", "Bob"};
    auto* members = new wxListBox(frame, wxID_ANY, {300, 10}, {100, 100}, 2, names);
    LeadWritingTo([&] { return line; }, *frame);
    LetEventsRun(50);

    for (wxWindow* control : {static_cast<wxWindow*>(members), static_cast<wxWindow*>(said)})
    {
        // Near the upper left corner, so in the list this click selects "Ann", entry 0. The
        // letters typed afterwards must not move that selection.
        ClickAt(control->GetScreenPosition() + wxPoint(10, 10));
        ASSERT_TRUE(WaitForKeyboard(*control));
        // Each round adds "gg " to the line, with its space, which makes "gg gg " after both.
        wxUIActionSimulator().Text("gg ");
    }
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == "gg gg "; })) << line->GetValue();
    EXPECT_EQ(members->GetSelection(), 0);

    ASSERT_TRUE(wxTheClipboard->Open());
    wxTheClipboard->SetData(new wxTextDataObject("all"));
    wxTheClipboard->Close();
    ClickAt(MiddleOf(*said));
    ASSERT_TRUE(WaitForKeyboard(*said));
    wxUIActionSimulator().Char('V', wxMOD_CONTROL);
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == "gg gg all"; })) << line->GetValue();

    ClickAt(MiddleOf(*option));
    ASSERT_TRUE(WaitForKeyboard(*option));
    wxUIActionSimulator().Text("a");
    EXPECT_TRUE(WaitUntil([&] { return option->GetValue() == "a"; })) << option->GetValue();
    number->SetFocus();
    // The number field drops the "b" and keeps 25; the letter must not turn up in the chat line
    // either.
    wxUIActionSimulator().Text("2b5");
    EXPECT_TRUE(WaitUntil([&] { return number->GetValue() == 25; })) << "a letter there changes nothing";
    EXPECT_EQ(line->GetValue(), "gg gg all");

    line->Hide();
    members->SetFocus();
    wxUIActionSimulator().Text("b");
    LetEventsRun(100);
    EXPECT_EQ(line->GetValue(), "gg gg all") << "nobody sees it";
}

TEST_F(WindowTest, AFieldTakesOverItsTextBeforeTheButtonActs)
{
    auto* line = new wxTextCtrl(frame, wxID_ANY, "", {10, 10});
    auto* option = new wxTextCtrl(frame, wxID_ANY, "", {10, 60});
    auto* start = new wxButton(frame, wxID_ANY, "Start", {10, 110});
    LeadWritingTo([&] { return line; }, *frame);
    std::vector<wxString> events;
    option->Bind(wxEVT_KILL_FOCUS,
                 [&](wxFocusEvent& event)
                 {
                     // Lets the control handle the loss of the keyboard as well.
                     event.Skip();
                     events.push_back("takes " + option->GetValue());
                 });
    start->Bind(wxEVT_BUTTON, [&](wxCommandEvent&) { events.emplace_back("starts"); });

    ClickAt(MiddleOf(*option));
    ASSERT_TRUE(WaitForKeyboard(*option));
    wxUIActionSimulator().Text("5");
    ClickAt(MiddleOf(*start));
    ASSERT_TRUE(WaitUntil([&] { return events.size() > 1; }));
    // The button was clicked last, and a space could press it again. The spaces have to reach the
    // line instead, and the list of events below must still hold just two.
    wxUIActionSimulator().Text(" good game ");
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == " good game "; })) << line->GetValue();
    EXPECT_EQ(events, (std::vector<wxString>{"takes 5", "starts"}));
}
