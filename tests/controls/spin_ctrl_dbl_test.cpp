/*
 * Works a number field with keys, typed text and arrow clicks, and checks the shown text, the
 * value and the update events. The fixture creates a field from 0 to 6 that starts at 0 with steps
 * of 0.25, and collects the integer carried by each event in updates. Keys go to whatever has the
 * focus, so it also finds the inner text control by way of the focus, and the tests read the shown
 * text from there.
 */
#include "controls/spin_ctrl_dbl.h"

#include "support/window_test.h"

#include <wx/uiaction.h>

namespace
{

class NumberField : public WindowTest
{
protected:
    NumberField()
    {
        field->Create(frame, wxID_ANY, "", wxPoint(10, 10), wxDefaultSize, 0, 0, 6, 0, 0.25);
        frame->Bind(wxEVT_SPINCTRL, [this](wxSpinEvent& event) { updates.push_back(event.GetInt()); });
        text = wxDynamicCast(wxWindow::FindFocus(), wxTextCtrl);
        field->SetFocus();
        // The field hands the focus on to its inner text control, which may take a moment. If that
        // doesn't happen in time, text stays null, so a test must assert it before calling Press()
        // or Type().
        WaitUntil([&] { return (text = dynamic_cast<wxTextCtrl*>(wxWindow::FindFocus())); });
    }

    wxString Press(int key, int modifiers = wxMOD_NONE)
    {
        wxUIActionSimulator().Char(key, modifiers);
        LetEventsRun(40);
        return text->GetValue();
    }

    wxString Type(const char* characters)
    {
        text->SelectAll();
        wxUIActionSimulator().Text(characters);
        LetEventsRun(60);
        return text->GetValue();
    }

    wxSpinCtrlDbl* field = new wxSpinCtrlDbl;
    wxTextCtrl* text = nullptr;
    std::vector<int> updates;
};

} // namespace

// Shift doubles the step and Control or Page Up takes ten: 0.75 + 10 * 0.25 = 3.25. A second Page
// Up would reach 8, beyond 6, so the value stays, yet an event is still sent. The events carry
// rounded values: 0.25 gives 0, 0.75 gives 1 and 5.5 gives 6.
TEST_F(NumberField, StepsWithKeys)
{
    ASSERT_TRUE(text);
    EXPECT_EQ(text->GetValue(), "0");
    EXPECT_EQ(Press(WXK_UP), "0.25");
    EXPECT_EQ(Press(WXK_UP, wxMOD_SHIFT), "0.75");
    EXPECT_EQ(Press(WXK_UP, wxMOD_CONTROL), "3.25");
    EXPECT_EQ(Press(WXK_DOWN), "3");
    EXPECT_EQ(Press(WXK_PAGEUP), "5.5");
    EXPECT_EQ(Press(WXK_PAGEUP), "5.5") << "beyond the range";
    EXPECT_EQ(Press(WXK_ESCAPE), "0");
    EXPECT_EQ(updates, (std::vector<int>{0, 1, 3, 3, 6, 6, 0}));
}

TEST_F(NumberField, TakesWhatIsTyped)
{
    ASSERT_TRUE(text);
    // A typed number beyond the range is brought back to its limit, here 6.
    Type("7");
    EXPECT_EQ(Press(WXK_RETURN), "6");
    EXPECT_EQ(field->GetValue(), 6);
    EXPECT_EQ(Type("2x,y5"), "2.5") << "no letters, and a comma is a point";
    EXPECT_EQ(Press(WXK_TAB), "2.5");
    EXPECT_EQ(field->GetValue(), 2.5) << "leaving the field takes it over";
    EXPECT_EQ(updates, (std::vector<int>{6, 3}));

    field->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*field));
    // Text that is no number is replaced by the last value, and no event is sent.
    Type("1e");
    EXPECT_EQ(Press(WXK_RETURN), "2.5") << "no number";
    EXPECT_EQ(updates.size(), 2u);
}

TEST_F(NumberField, IsOneStepForTheTabKey)
{
    auto* const neighbour = new wxTextCtrl(frame, wxID_ANY, "", wxPoint(10, 100));
    // There are just two stops, so going on in the same direction wraps round: the second
    // Shift+Tab leads from the field to the neighbour again.
    const std::pair<int, wxWindow*> steps[] = {
        {wxMOD_NONE, neighbour}, {wxMOD_SHIFT, text}, {wxMOD_SHIFT, neighbour}, {wxMOD_NONE, text}};
    for (const auto& [modifiers, next] : steps)
    {
        wxUIActionSimulator().Char(WXK_TAB, modifiers);
        ASSERT_TRUE(WaitForKeyboard(*next)) << modifiers;
    }
}

TEST_F(NumberField, StepsWithArrows)
{
    wxWindow* arrows = nullptr;
    for (wxWindow* child : field->GetChildren())
        if (dynamic_cast<wxSpinButton*>(child))
            arrows = child;
    ASSERT_TRUE(arrows);
    const wxSize size = arrows->GetSize();
    const auto click = [&](const wxPoint& position)
    {
        wxUIActionSimulator mouse;
        mouse.MouseMove(arrows->ClientToScreen(position));
        LetEventsRun(20);
        mouse.MouseClick();
        LetEventsRun(60);
    };
    // Depending on the theme the buttons stand beside or above each other.
    const wxPoint up = size.x > size.y ? wxPoint(size.x * 3 / 4, size.y / 2) : wxPoint(size.x / 2, size.y / 4);
    const wxPoint down = size.x > size.y ? wxPoint(size.x / 4, size.y / 2) : wxPoint(size.x / 2, size.y * 3 / 4);
    click(up);
    click(up);
    EXPECT_EQ(field->GetValue(), 0.5);
    // Two clicks undo the 0.5, and the other two must not go below the minimum of 0.
    for (int i = 0; i < 4; ++i)
        click(down);
    EXPECT_EQ(field->GetValue(), 0);
}

TEST_F(NumberField, FormatsAndSnaps)
{
    field->SetDigits(-1, wxSpinCtrlDbl::FixedFormat);
    field->SetValue(1);
    EXPECT_EQ(text->GetValue(), "1.00") << "as many digits as the increment has";
    field->SetDigits(-1, wxSpinCtrlDbl::ExponentFormat);
    EXPECT_EQ(text->GetValue(), "1.00e+00");
    field->SetDigits(-1);
    field->SetIncrement(0.5);
    field->SetSnapToIncrement(true);
    // The value goes to the nearest multiple of 0.5, with halves going up: 1.25 is 2.5 steps, so 3
    // steps or 1.5. Unlike typed text, 9 is refused rather than limited, which leaves the 1.5
    // before it.
    const std::pair<double, double> snapped[] = {{1.2, 1}, {1.25, 1.5}, {1.3, 1.5}, {9, 1.5}};
    for (const auto& [value, expected] : snapped)
    {
        field->SetValue(value);
        EXPECT_EQ(field->GetValue(), expected) << value;
    }
    // A minimum above the maximum switches the limits off.
    field->SetRange(1, 0);
    field->SetValue(1000);
    EXPECT_EQ(field->GetValue(), 1000) << "no range";
}
