#include "common/writing_line.h"

#include "support/controls.h"
#include "support/window_test.h"

#include <wx/choice.h>
#include <wx/clipbrd.h>
#include <wx/listbox.h>
#include <wx/spinctrl.h>
#include <wx/textctrl.h>

TEST_F(WindowTest, WhoClicksBesideHisLineGoesOnWritingThere)
{
    wxTextCtrl* line = nullptr;
    LeadWritingTo([&] { return line; }, *frame);
    line = new wxTextCtrl(frame, wxID_ANY, "", {10, 10}, wxDefaultSize, wxTE_PROCESS_ENTER);
    auto* option = new wxTextCtrl(frame, wxID_ANY, "", {10, 60});
    auto* start = new wxButton(frame, wxID_ANY, "Start", {10, 110});
    std::vector<wxString> events;
    option->Bind(wxEVT_KILL_FOCUS,
                 [&](wxFocusEvent& event)
                 {
                     event.Skip();
                     events.push_back("takes " + option->GetValue());
                 });
    start->Bind(wxEVT_BUTTON, [&](wxCommandEvent&) { events.emplace_back("starts"); });

    ClickAt(MiddleOf(*option));
    ASSERT_TRUE(WaitForKeyboard(*option));
    wxUIActionSimulator().Text("5");
    ClickAt(MiddleOf(*start));
    ASSERT_TRUE(WaitUntil([&] { return events.size() > 1; }));
    wxUIActionSimulator().Text(" good game ");
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == " good game "; })) << line->GetValue();
    EXPECT_EQ(events, (std::vector<wxString>{"takes 5", "starts"}));

    const wxString sides[] = {"Sun", "Moon"};
    auto* side = new wxChoice(frame, wxID_ANY, {10, 160}, wxDefaultSize, 2, sides);
    side->SetSelection(0);
    ClickAt(MiddleOf(*side));
    LetEventsRun(300);
    ClickAt(MiddleOf(*side) + wxPoint(0, side->GetSize().y));
    ASSERT_TRUE(WaitUntil([&] { return side->GetSelection() == 1; }));
    LetEventsRun(100);
    wxUIActionSimulator().Text(" again");
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == " good game  again"; })) << line->GetValue();

    auto* members = new wxListBox(frame, wxID_ANY, {300, 10}, {100, 100}, 2, sides);
    LetEventsRun(100);
    ClickAt(MiddleOf(*members) - wxPoint(0, 40));
    ASSERT_TRUE(WaitUntil([&] { return members->GetSelection() == 0; }));
    wxUIActionSimulator().Char(WXK_BACK);
    wxUIActionSimulator().Text(" and");
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == " good game  agai and"; })) << line->GetValue();

    {
        const wxClipboardLocker clipboard;
        wxTheClipboard->SetData(new wxTextDataObject(" now"));
    }
    members->SetFocus();
    wxUIActionSimulator().Char('V', wxMOD_CONTROL);
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue().EndsWith(" and now"); })) << line->GetValue();
    wxTheClipboard->Clear();

    auto* bonus = new wxSpinCtrl(frame, wxID_ANY, "15", {300, 160});
    LetEventsRun(100);
    ClickAt(bonus->GetScreenPosition() + wxPoint(20, bonus->GetSize().y / 2));
    ASSERT_TRUE(WaitUntil([&] { return bonus->HasFocus(); }));
    wxUIActionSimulator().Char(WXK_END);
    wxUIActionSimulator().Char(WXK_BACK);
    EXPECT_TRUE(WaitUntil([&] { return bonus->GetTextValue() == "1"; })) << line->GetValue();
    ClickAt(MiddleOf(*bonus) + wxPoint(bonus->GetSize().x / 2 - 10, 0));
    ASSERT_TRUE(WaitUntil([&] { return bonus->GetValue() == 2; }));
    wxUIActionSimulator().Text("3 v 3");
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue().EndsWith("3 v 3"); })) << "its button: " << line->GetValue();
    int value_when_left = 0;
    bonus->Bind(wxEVT_KILL_FOCUS,
                [&](wxFocusEvent& event)
                {
                    event.Skip();
                    value_when_left = bonus->GetValue();
                });
    wxUIActionSimulator().MouseDown();
    EXPECT_TRUE(WaitUntil([&] { return bonus->GetValue() >= 5; })) << "it counts on while it is held";
    wxUIActionSimulator().MouseUp();
    EXPECT_TRUE(WaitUntil([&] { return line->HasFocus(); }));
    EXPECT_EQ(value_when_left, bonus->GetValue());

    for (const wxString text : {"5 of us", "4v4"})
    {
        line->Clear();
        bonus->SetFocus();
        ASSERT_TRUE(WaitForKeyboard(*bonus));
        wxUIActionSimulator().Text(text);
        EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == text; })) << line->GetValue();
        EXPECT_EQ(bonus->GetValue(), value_when_left);
    }

    line->Clear();
    bonus->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*bonus));
    wxUIActionSimulator().Text("42");
    LetEventsRun(1100);
    wxUIActionSimulator().Text("ready?");
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == "ready?"; })) << line->GetValue();
    EXPECT_EQ(bonus->GetValue(), 42) << "that was no beginning of a line";

    members->SetFocus();
    auto* map = new wxOwnerDrawnComboBox(frame, wxID_ANY, "Sun", {10, 210}, wxDefaultSize, 2, sides, wxCB_READONLY);
    LetEventsRun(100);
    ClickAt(MiddleOf(*map));
    ASSERT_TRUE(WaitUntil([&] { return map->IsPopupShown(); }));
    LetEventsRun(300);
    ClickAt(MiddleOf(*map->GetPopupControl()->GetControl()) + wxPoint(0, 5));
    ASSERT_TRUE(WaitUntil([&] { return map->GetSelection() == 1; }));
    EXPECT_TRUE(WaitUntil([&] { return line->HasFocus(); })) << "a drawn choice";

    LetEventsRun(300); // it opens again only after a moment
    ClickAt(MiddleOf(*map));
    ASSERT_TRUE(WaitUntil([&] { return map->IsPopupShown(); }));
    LetEventsRun(300);
    wxUIActionSimulator().MouseMove(MiddleOf(*map->GetPopupControl()->GetControl()) - wxPoint(0, 5));
    LetEventsRun(100);
    bool is_sent = false;
    line->Bind(wxEVT_TEXT_ENTER, [&](wxCommandEvent&) { is_sent = true; });
    wxUIActionSimulator().Char(WXK_RETURN);
    EXPECT_TRUE(WaitUntil([&] { return is_sent; })) << "the mouse rests on an entry";
    EXPECT_FALSE(map->IsPopupShown());
    EXPECT_EQ(map->GetSelection(), 1);
    LetEventsRun(300);
    ClickAt(MiddleOf(*map));
    ASSERT_TRUE(WaitUntil([&] { return map->IsPopupShown(); }));
    LetEventsRun(300);
    wxUIActionSimulator().Char(WXK_UP);
    wxUIActionSimulator().Char(WXK_RETURN);
    EXPECT_TRUE(WaitUntil([&] { return map->GetSelection() == 0; })) << "he has moved in the list";

    auto* page = new wxPanel(frame, wxID_ANY, {450, 10}, {200, 100});
    auto* hint = new wxTextCtrl(page, wxID_ANY);
    LetEventsRun(100);
    hint->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*hint));
    ClickAt(MiddleOf(*page) + wxPoint(0, 30));
    EXPECT_TRUE(WaitUntil([&] { return line->HasFocus(); })) << "between the controls of a page";

    KeepLetters(*members);
    wxString heard;
    members->Bind(wxEVT_CHAR, [&](const wxKeyEvent& key) { heard += key.GetUnicodeKey(); });
    members->SetFocus();
    wxUIActionSimulator().Text("sun 12");
    EXPECT_TRUE(WaitUntil([&] { return heard == "sun 12"; })) << heard << line->GetValue();

    line->Hide();
    ClickAt(MiddleOf(*start));
    EXPECT_TRUE(WaitForKeyboard(*start)) << "there is no line to write in";
}
