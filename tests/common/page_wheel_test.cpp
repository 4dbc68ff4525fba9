/*
 * Turns the mouse wheel, through the xdotool program, over a page of sliders, number fields and
 * lists, and checks that the page moves while the controls keep their values. The controls stand
 * below an empty strip. At first the window is large enough for them all, so nothing can scroll;
 * then it is made lower by the height of that strip, and the turns are repeated at the page's end.
 * The values read before the first turn are the measure for each later check.
 */
#include "base/process.h"
#include "support/window_test.h"

#include <wx/choice.h>
#include <wx/combobox.h>
#include <wx/listbox.h>
#include <wx/odcombo.h>
#include <wx/scrolwin.h>
#include <wx/sizer.h>
#include <wx/slider.h>
#include <wx/spinctrl.h>

TEST_F(WindowTest, TheWheelScrollsThePageAndChangesNothingElse)
{
    auto* page = new wxScrolledWindow(frame);
    wxArrayString items;
    for (const char* item : {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9"})
        items.push_back(item);
    // Here and in the controls below, the start is 5 of 0 to 9, so that a turn in either direction
    // would show as a changed value.
    auto* slider = new wxSlider(page, wxID_ANY, 5, 0, 9);
    auto* number = new wxSpinCtrl(page, wxID_ANY, "5", wxDefaultPosition, wxDefaultSize, wxSP_ARROW_KEYS, 0, 9, 5);
    auto* choice = new wxChoice(page, wxID_ANY, wxDefaultPosition, wxDefaultSize, items);
    auto* box = new wxComboBox(page, wxID_ANY, "5", wxDefaultPosition, wxDefaultSize, items, wxCB_READONLY);
    auto* drawn = new wxOwnerDrawnComboBox(page, wxID_ANY, "5", wxDefaultPosition, wxDefaultSize, items, wxCB_READONLY);
    choice->SetSelection(5);
    // These would only keep it.
    new wxListBox(page, wxID_ANY, wxDefaultPosition, wxSize(50, 50));
    new wxScrolledWindow(page, wxID_ANY, wxDefaultPosition, wxSize(50, 50));

    constexpr int beyond_edge = 100;
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->AddSpacer(beyond_edge);
    for (wxWindow* control : page->GetChildren())
        sizer->Add(control);
    page->SetSizer(sizer);
    frame->SetClientSize(sizer->GetMinSize());

    const auto turn_over = [](const wxWindow& control, std::vector<wxString> turns)
    {
        const wxPoint place = control.GetScreenPosition() + control.GetSize() / 2;
        // The place goes in front of the turns, in one command: "click 4" becomes "xdotool
        // mousemove x y click 4". So the pointer has arrived before the wheel turns. On X, button
        // 4 is a turn up and button 5 a turn down.
        turns.insert(turns.begin(), {"xdotool", "mousemove", wxString() << place.x, wxString() << place.y});
        StartDetachedProcess(turns);
    };
    const auto get_values = [&]
    {
        return std::vector{slider->GetValue(), number->GetValue(), choice->GetSelection(), box->GetSelection(),
                           drawn->GetSelection()};
    };
    const std::vector<int> values = get_values();

    LetEventsRun(50);
    for (const wxWindow* control : {static_cast<wxWindow*>(slider), static_cast<wxWindow*>(choice)})
    {
        turn_over(*control, {"click", "4"});
        LetEventsRun(100);
        EXPECT_EQ(get_values(), values) << "nor where nothing scrolls: " << control->GetClassInfo()->GetClassName();
    }

    page->SetScrollRate(1, 1);
    frame->SetClientSize(sizer->GetMinSize() - wxSize(0, beyond_edge));
    LetEventsRun(50);
    for (const wxWindow* control : page->GetChildren())
    {
        // Scroll stops at the last possible position, so the real end is read back afterwards.
        page->Scroll(0, page->GetVirtualSize().y);
        const int end = page->GetViewStart().y;
        // At the page's end he turns on, and then back.
        turn_over(*control, {"click", "5", "click", "5", "click", "4"});
        EXPECT_TRUE(WaitUntil([&] { return page->GetViewStart().y < end; })) << control->GetClassInfo()->GetClassName();
        EXPECT_EQ(get_values(), values) << control->GetClassInfo()->GetClassName();
    }
}
