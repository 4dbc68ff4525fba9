/*
 * Opens real windows on the desktop and drives them with simulated mouse and keyboard input, then
 * checks what the forms, lists and layouts did. The fixture supplies a hidden sample dialog, which
 * tests fill with controls and show when they need it. Input and answers from the window manager
 * arrive through the event loop, so tests use WaitUntil for a state that must come, and
 * LetEventsRun to let things settle or to give an unwanted change time to happen. Modal windows
 * block their caller, so the steps that act on them are queued beforehand.
 */
#include "base/process.h"
#include "moxwell/filters/filter_presets.h"
#include "moxwell/filters/text_filter_list.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/form.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/page_box.h"
#include "moxwell/forms/published.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/stacking.h"
#include "support/window_manager.h"
#include "support/window_test.h"

#include <gtk/gtk.h>
#include <wx/display.h>
#include <wx/timer.h>

namespace
{
class FormsTest : public WindowTest
{
protected:
    FormsTest()
    {
        // Without this, wxWidgets can load only its built-in bitmap format.
        wxInitAllImageHandlers();
        // The frame comes from the base class. While it is hidden it can neither cover the tested
        // windows nor take the activation from them.
        frame->Hide();
        form = new Form<wxDialog>("SampleForm", "Sample", {500, 400});
    }

    // Waits only until the form is on the screen and events have settled a little. A test that
    // also needs the form to be active must wait for that itself.
    void ShowForm()
    {
        form->Show();
        WaitUntil([this] { return form->IsShownOnScreen(); });
        LetEventsRun(100);
    }

    // Takes screen coordinates, so positions within a window must be converted first. Callers wait
    // afterwards for the effect, because the click is handled in the event loop.
    static void ClickAt(const wxPoint& point)
    {
        wxUIActionSimulator player;
        player.MouseMove(point);
        player.MouseClick();
    }

    // Goes through the property's own getter, so it gives the text form that the property system
    // would give. The name must exist for this holder, since the result of the lookup is
    // dereferenced directly. A holder can also stand for a nested object, as {component, "Font"}
    // does.
    static wxString Read(const PropertyHolder& holder, const wxString& name)
    {
        return PropertyText(GetPerpertyInfo(holder, name)->get(*holder.component));
    }

    Form<wxDialog>* form;
};

// A rectangle at (10, 20) of 300 by 200 gives (160, 120).
wxPoint MiddleOf(const wxRect& rect)
{
    return rect.GetPosition() + rect.GetSize() / 2;
}
} // namespace

// A path consists of owners, not of parent windows: the button lies in two nested panels, yet its
// path is SampleForm.Deep. The control made by NewControlOfClass belongs to the panel, so it is
// found under Outer and not directly under the form. Lookup ignores case.
TEST_F(FormsTest, PathsFollowOwnersAndEndWithTheirObjects)
{
    wxPanel* panel = NewPanel(form, "Outer");
    wxButton* button = NewButton(NewPanel(panel, "Inner"), "Deep", "Deep");
    wxWindow* added = NewControlOfClass(*panel, "Added", "TSpTBXEdit");
    wxMenu* menu = NewPopupMenu(form, "Menu");
    wxMenuItem* item = AddMenuItem(AddSubmenu(menu, "Sub", "Sub"), "Item", "Item");

    EXPECT_EQ(ComponentPath(FindComponent(button)), "SampleForm.Deep");
    EXPECT_EQ(FindComponentByPath("sampleform.outer.added"), FindComponent(added));
    EXPECT_EQ(FindComponentByPath("SampleForm.Item"), FindComponent(item));
    for (const char* path : {"", "SampleForm.", "SampleForm.Added", "Other.Deep"})
        EXPECT_FALSE(FindComponentByPath(path)) << path;

    // Destroying a child window deletes it and its children at once, and destroying the menu entry
    // takes its submenu and the item in it along. The pointers to them dangle from here on, so
    // only paths are checked.
    panel->Destroy();
    menu->Destroy(ItemOf(item->GetMenu()));
    for (const char* path : {"SampleForm.Deep", "SampleForm.Outer", "SampleForm.Item", "SampleForm.Sub"})
        EXPECT_FALSE(FindComponentByPath(path)) << path;
}

// Hiding the window while the news of its showing is still in the queue must not let that news
// mark it as shown later. Each further turn also needs Show to return true, which it wouldn't do
// if the window still counted as visible.
TEST_F(FormsTest, AWindowThatIsHiddenBeforeTheDesktopHasShownItCanBeShownAgain)
{
    Form<wxDialog> brief("BriefForm", "Brief", {200, 100});
    for (int turn = 0; turn < 3; ++turn)
    {
        ASSERT_TRUE(brief.Show());
        // The desktop's answer arrives, but is not looked at yet.
        wxGetMousePosition();
        // Sleeps without running the event loop. LetEventsRun would handle the answer before Hide,
        // and the case under test would not arise.
        wxMilliSleep(100);
        brief.Hide();
        LetEventsRun(100);
        ASSERT_FALSE(brief.IsShown());
    }
}

// The question is already open, but the sample form was activated after it, when the asker calls
// it up modally. A click in its middle reaches the button that fills it only if the question has
// come to the front.
TEST_F(FormsTest, AWindowBehindAnotherComesToTheFrontWhenThatWaitsForIt)
{
    Form<wxDialog> question("QuestionForm", "Question", {300, 200});
    Dock(NewButton(&question, "Answer", "Answer", [&] { question.CloseWith(wxID_OK); }), Align::Client);
    Form<wxDialog> asker("AskerForm", "Asker", {500, 400}, Form<wxDialog>::fixed);
    Dock(NewButton(&asker, "Ask", "Ask"), Align::Client);
    question.Show();
    ASSERT_TRUE(WaitUntil([&] { return question.IsActive(); }));
    ShowForm();
    ASSERT_TRUE(WaitUntil([&] { return form->IsActive(); }));

    const auto answer = [&]
    {
        LetEventsRun(300);
        ClickAt(MiddleOf(question.GetScreenRect()));
        LetEventsRun(300);
        // If the click went elsewhere, this ends the modal loop with wxID_CANCEL, so the test
        // fails instead of hanging.
        if (question.IsModal())
            question.CloseWith(wxID_CANCEL);
    };
    // Queued before ShowModal, because that call doesn't return until the asker is closed. The
    // callback then runs within the asker's modal loop and passes the question's result on, so
    // wxID_OK at the end proves that the click arrived.
    asker.CallAfter(
        [&]
        {
            WaitUntil([&] { return asker.IsActive(); });
            LetEventsRun(300);
            question.CallAfter(answer);
            asker.CloseWith(question.ShowModal());
        });
    EXPECT_EQ(asker.ShowModal(), wxID_OK);
}

// The expected order from front to back is the modal form, the room, the main window. It must hold
// when the room opens while the form is already modal, and again after the main window has briefly
// received the focus.
TEST_F(FormsTest, AQuestionKeepsTheRoomInFrontAlsoWhenTheMainWindowWakes)
{
    auto* main_window = new Form<wxFrame>("MainForm", "Main", {600, 500});
    auto* room = new Form<wxFrame>("RoomForm", "Room", {500, 400});
    // The application's top window is replaced for this test and must be put back before
    // main_window is destroyed.
    wxWindow* const top_window = wxTheApp->GetTopWindow();
    wxTheApp->SetTopWindow(main_window);
    main_window->Show();
    ASSERT_TRUE(WaitUntil([&] { return main_window->IsActive(); }));

    const auto lie_as_they_should = [&] { return IsAbove(*form, *room) && IsAbove(*room, *main_window); };
    form->CallAfter(
        [&]
        {
            EXPECT_TRUE(WaitUntil([&] { return form->IsActive(); }));
            room->Show();
            EXPECT_TRUE(WaitUntil([&] { return room->IsShownOnScreen() && lie_as_they_should(); }));
            LetEventsRun(300);
            bool has_woken = false;
            // Remembers that an activation has happened, even if a deactivation follows at once.
            // Skip lets the window's own activation handling run as well, which is what the test
            // is about.
            const auto note_waking = [&](wxActivateEvent& event)
            {
                has_woken = has_woken || event.GetActive();
                event.Skip();
            };
            main_window->Bind(wxEVT_ACTIVATE, note_waking);
            // As the window manager does for a moment when one modal window follows another.
            StartDetachedProcess({"xdotool", "search", "--name", "^Main$", "windowfocus"});
            EXPECT_TRUE(WaitUntil([&] { return has_woken; }));
            // wxWidgets recognises a bound functor by its identity, so the same named lambda must
            // be passed. It refers to has_woken, which ends with this callback, while main_window
            // lives on.
            main_window->Unbind(wxEVT_ACTIVATE, note_waking);
            LetEventsRun(300);
            EXPECT_TRUE(lie_as_they_should());
            form->CloseWith(wxID_OK);
        });
    form->ShowModal();
    wxTheApp->SetTopWindow(top_window);
    main_window->Destroy();
    room->Destroy();
}

TEST_F(FormsTest, AWindowThatStaysUsableBesideAQuestionCanBeClosed)
{
    auto* console = new Form<wxFrame>("ConsoleForm", "Console", {300, 200});
    KeepUsableBesideQuestions(*console);
    // The modal loop must be running when the console is closed, since a modal dialog normally
    // keeps input from the other windows. Closing the form at the end lets ShowModal return.
    form->CallAfter(
        [&]
        {
            console->Show();
            WaitUntil([&] { return console->IsShownOnScreen(); });
            // As by a click on the cross of its title bar.
            gtk_window_close(GTK_WINDOW(console->GetHandle()));
            EXPECT_TRUE(WaitUntil([&] { return !console->IsShown(); }));
            form->CloseWith(wxID_OK);
        });
    form->ShowModal();
}

TEST_F(FormsTest, ReturnSaysNoWhereYesCouldDoHarm)
{
    ShowForm();
    // Both questions block until they are answered, so Return comes from a timer that fires within
    // their modal loops. It repeats every 500 ms and thus serves the second question too.
    wxTimer player;
    player.Bind(wxEVT_TIMER, [](wxTimerEvent&) { wxUIActionSimulator().Char(WXK_RETURN); });
    player.Start(500);
    EXPECT_TRUE(Confirm("Watch the replay?"));
    EXPECT_FALSE(ConfirmUnasked("Delete the replay?"));
}

TEST_F(FormsTest, ALargeWindowOpensWithinTheScreen)
{
    const wxRect screen = wxDisplay(form).GetClientArea();
    auto* large = new Form<wxFrame>("LargeForm", "Large", screen.GetSize() + wxSize(200, 200));
    large->Show();
    EXPECT_TRUE(WaitUntil([&] { return large->IsShownOnScreen(); }));
    EXPECT_TRUE(WaitUntil([&] { return screen.Contains(GetRectWithFrame(*large)); }));

    // The program has given it a place, where it is too large.
    form->SetSize(screen.GetSize() - wxSize(50, 50));
    form->Move(100, 100);
    ShowForm();
    EXPECT_TRUE(WaitUntil([&] { return screen.Contains(GetRectWithFrame(*form)); }));
}

TEST_F(FormsTest, ADialogOpensOverTheActiveWindowOrWhereTheProgramHasPutIt)
{
    // Has the size of the form, so a dialog that opens over it must have exactly the same
    // position.
    auto* below = new Form<wxFrame>("LowerForm", "Lower", form->GetSize());
    below->Show();
    ASSERT_TRUE(WaitUntil([&] { return below->IsActive(); }));
    // The lower window must be active again before the form is shown, because the form's place
    // depends on the active window.
    const auto place_after_hiding = [&]
    {
        form->Hide();
        EXPECT_TRUE(WaitUntil([&] { return below->IsActive(); }));
        LetEventsRun(300);
        ShowForm();
        return form->GetPosition();
    };
    ShowForm();
    // The repeated place shows that the form doesn't creep, for example by the width of its frame,
    // when it is reopened over a window that hasn't moved.
    for (const wxPoint place : {wxPoint(150, 90), {230, 140}, {230, 140}})
    {
        below->Move(place);
        EXPECT_EQ(place_after_hiding(), place);
        EXPECT_EQ(GetRectWithFrame(*form).GetPosition(), place);
    }
    form->Hide();
    // From now on the place set by the program wins over the active window, which still lies at
    // (230, 140), and it must last through repeated hiding and showing.
    form->Move(60, 70);
    for (int turn = 0; turn < 3; ++turn)
        EXPECT_EQ(place_after_hiding(), wxPoint(60, 70));
    EXPECT_EQ(GetRectWithFrame(*form).GetPosition(), wxPoint(60, 70));
}

// A change of caption must resize a minimised window as it would a visible one, and the size must
// survive the return to the screen. This is checked for a sizeable window and for a fixed one,
// where the user couldn't correct a wrong size.
TEST_F(FormsTest, AMinimisedWindowTakesChangesAndComesBackWhole)
{
    for (const long style : {Form<wxDialog>::sizeable, Form<wxDialog>::fixed | wxMINIMIZE_BOX})
    {
        SCOPED_TRACE(style);
        Form<wxDialog> window("MinimisedForm", "Minimised", wxDefaultSize, style);
        wxStaticText* text = NewLabel(&window, "Text", "short");
        wxPanel* rest = NewPanel(&window, "Rest");
        SetContent(&window, Column({text, Grow(rest)}));
        rest->SetMinSize({200, 200});
        window.Show();
        ASSERT_TRUE(WaitUntil([&] { return window.IsActive(); }));
        const wxSize before = window.GetSize();

        window.Iconize();
        ASSERT_TRUE(WaitUntil([&] { return window.IsIconized(); }));
        LetEventsRun(300);
        // This caption still fits into the 200 pixels that the panel below it demands, so the size
        // must stay. The fifty letters that follow don't fit and must widen the window, but not
        // heighten it.
        SetCaption(text, "something else");
        EXPECT_EQ(window.GetSize(), before);
        SetCaption(text, wxString('w', 50));
        const wxSize grown = window.GetSize();
        EXPECT_GT(grown.x, before.x);
        EXPECT_EQ(grown.y, before.y);
        EXPECT_EQ(text->GetSize().x, text->GetBestSize().x);

        window.Present();
        ASSERT_TRUE(WaitUntil([&] { return !window.IsIconized() && window.IsActive(); }));
        LetEventsRun(300);
        EXPECT_EQ(window.GetSize(), grown);
        EXPECT_EQ(text->GetSize().x, text->GetBestSize().x);
        // The panel gets what the column leaves: the full width less a margin on either side, and
        // the full height less two margins, the gap and the label.
        EXPECT_EQ(rest->GetSize(),
                  grown - wxSize(2 * layout_margin, 2 * layout_margin + layout_gap + text->GetSize().y));
    }
}

// At first the form can grow until all the boxes of the page fit. Then one box alone becomes as
// high as the screen, so the page has to scroll.
TEST_F(FormsTest, APageIsAsHighAsItNeedsOrScrolls)
{
    wxScrolledWindow* page = NewPageBox(form, "Page");
    std::vector<LayoutItem> boxes;
    for (int number = 0; number < 20; ++number)
        boxes.push_back(NewCheckBox(page, wxString("Box") << number, "Box"));
    SetContent(page, Column(boxes));
    SetContent(form, Column({Grow(page)}));
    const wxWindow* last = boxes.back().window;
    const auto is_in_sight = [&] { return page->GetScreenRect().Contains(last->GetScreenRect()); };
    ShowForm();
    EXPECT_TRUE(is_in_sight());

    boxes.front().window->SetMinSize({wxDefaultCoord, wxDisplay(form).GetClientArea().height});
    // A new minimum size takes effect only with the next layout.
    Relayout(page);
    LetEventsRun(100);
    EXPECT_FALSE(is_in_sight());
    boxes.front().window->SetFocus();
    // Shift+Tab from the first box goes round to the last one, and the page must scroll to the
    // control that gets the focus.
    wxUIActionSimulator().Char(WXK_TAB, wxMOD_SHIFT);
    EXPECT_TRUE(WaitUntil(is_in_sight));
}

TEST_F(FormsTest, AWindowWithoutABorderHasNoTitleBarAndItsWholeSize)
{
    Form<wxFrame> bare("BareForm", "Bare", {320, 240});
    SetProperty(ComponentOf(&bare), "BorderStyle", "bsNone");
    bare.Show();
    ASSERT_TRUE(WaitUntil([&] { return bare.IsActive(); }));
    LetEventsRun(300);
    EXPECT_EQ(GetRectWithFrame(bare).GetSize(), wxSize(320, 240));
    EXPECT_EQ(bare.GetClientSize(), wxSize(320, 240));

    // Some window managers still name the frame that it had before.
    for (const char* border : {"bsSizeable", "bsNone"})
    {
        SetProperty(ComponentOf(&bare), "BorderStyle", border);
        LetEventsRun(300);
    }
    // Measured at the client area, so the result doesn't depend on which frame size the window
    // manager reports.
    const wxPoint place = bare.ClientToScreen(wxPoint());
    bare.Hide();
    LetEventsRun(300);
    bare.Show();
    LetEventsRun(300);
    EXPECT_EQ(bare.ClientToScreen(wxPoint()), place);
}

// Opening the list of the choice may take the focus from the drop-down window, which must not
// count as leaving it. Raising another window does, and hides it.
TEST_F(FormsTest, AWindowThatDropsDownStaysWhileAChoiceIsMadeInIt)
{
    Form<wxDialog> search("DropDownForm", "Search", {300, 100}, Form<wxDialog>::drop_down);
    wxChoice* choice = NewChoice(&search, "Choice", {"first", "second"});
    Dock(choice, Align::Top);
    ShowForm();
    search.DropDown(*form);
    ASSERT_TRUE(WaitUntil([&] { return search.IsActive(); }));

    ClickAt(MiddleOf(choice->GetScreenRect()));
    // Long enough for a wrong hiding to happen before the check.
    LetEventsRun(500);
    EXPECT_TRUE(search.IsShown());
    wxUIActionSimulator player;
    player.Char(WXK_DOWN);
    player.Char(WXK_RETURN);
    EXPECT_TRUE(WaitUntil([&] { return choice->GetSelection() != wxNOT_FOUND; }));

    form->Raise();
    EXPECT_TRUE(WaitUntil([&] { return !search.IsShown(); }));
}

// Four setters make four changes in the first round. In the second round the values are already
// there, so the count must still be 4.
TEST_F(FormsTest, SettersRunHandlersOnlyForAChange)
{
    int calls = 0;
    const auto count = [&] { ++calls; };
    wxCheckBox* box = NewCheckBox(form, "Box", "Box", count);
    wxChoice* choice = NewChoice(form, "Choice", {"a", "b"}, count);
    wxSlider* bar = NewTrackBar(form, "Bar", 0, 10, count);
    wxTextCtrl* edit = NewEdit(form, "Edit", 5, count);
    for (int round = 0; round < 2; ++round)
    {
        SetChecked(box, true);
        SetItemIndex(choice, 1);
        // The bar ends at 10 and can't stand at 99, so asking for 99 again must not be taken for a
        // move.
        SetPosition(bar, 99);
        SetText(edit, "x");
        EXPECT_EQ(calls, 4);
    }
}

TEST_F(FormsTest, AControlCanBePutIntoTheCornerOfAWindowThatHasNotBeenOpen)
{
    wxButton* button = NewButton(form, "Button", "Button");
    // The springs push the button to the bottom right. The coordinates set afterwards must outlast
    // the first layout, which comes with showing the form, and setting Top must not undo Left.
    SetContent(form, Column({Spring(), Row({Spring(), button})}));
    for (const char* edge : {"Left", "Top"})
        SetProperty(ComponentOf(button), edge, "0");
    ShowForm();
    EXPECT_EQ(button->GetPosition(), wxPoint(0, 0));
}

TEST_F(FormsTest, AFieldIsAsHighAsItsLetters)
{
    wxTextCtrl* field = NewEdit(form, "Edit");
    // The font changes after creation, so the best size must follow it and not stay at that of the
    // original letters.
    field->SetFont(field->GetFont().Scaled(3));
    EXPECT_GT(field->GetBestSize().y, field->GetCharHeight());
}

TEST_F(FormsTest, EveryClassTakesItsOwnPropertiesBackAndNewOnes)
{
    wxPanel* panel = NewPanel(form, "Panel");
    Dock(panel, Align::Client);
    ShowForm();
    for (const wxString& class_name : ControlClassNames())
    {
        SCOPED_TRACE(class_name.utf8_string());
        Component& component = ComponentOf(NewControlOfClass(*panel, "Made", class_name));
        // Whatever a property reports must be accepted when it is written back.
        for (const Property& property : GetProperties(component))
            SetProperty(component, property.name, property.value);

        // The order matters: docking is switched off before Left and Width are set, as a docked
        // control gets its place from the layout. Each value is read back at once, because later
        // ones, such as alTop, may change earlier ones. The mixed case of the names is deliberate,
        // since lookup ignores it.
        const std::pair<const char*, const char*> changes[] = {
            {"align", "alNone"}, {"Left", "12"},       {"Width", "210"},   {"Hint", "a \"hint\""},
            {"Color", "255"},    {"Enabled", "False"}, {"Align", "alTop"}, {"visible", "False"},
        };
        for (const auto& [name, value] : changes)
        {
            SetProperty(component, name, value);
            EXPECT_EQ(Read(component, name), value) << name;
        }
        // A set may be written with brackets and spaces, but is read back without them.
        SetProperty({component, "Font"}, "Style", "[fsBold, fsUnderline]");
        EXPECT_EQ(Read({component, "Font"}, "Style"), "fsBold,fsUnderline");
        EXPECT_THROW(SetProperty(component, "Align", "alSideways"), std::invalid_argument);
        EXPECT_THROW(SetProperty(component, "Top", "1e99"), std::invalid_argument);
        component.GetWindow()->Destroy();
    }
    // Unlike the setting of properties, this lookup is sensitive to case and gives an empty list
    // for a name that it doesn't know.
    EXPECT_EQ(GetEnumPropertyList(ComponentOf(form), "BorderStyle").size(), 6u);
    EXPECT_TRUE(GetEnumPropertyList(ComponentOf(form), "borderstyle").empty());
}

// The splitter is docked to the same side directly after the panel, which makes that panel the one
// it resizes.
TEST_F(FormsTest, ASplitterDragsItsNeighbourAndLeavesTheRestItsRoom)
{
    wxPanel* side = NewPanel(form, "Side");
    Dock(side, Align::Right, 100);
    wxPanel* splitter = NewSplitter(form, "Splitter", Align::Right);
    wxPanel* rest = NewPanel(form, "Rest");
    rest->SetMinSize({200, 50});
    Dock(rest, Align::Client);
    ShowForm();

    const wxPoint grip = MiddleOf(splitter->GetScreenRect());
    wxUIActionSimulator player;
    player.MouseMove(grip);
    player.MouseDown();
    // Without the capture, the following move would not yet count as dragging.
    ASSERT_TRUE(WaitUntil([&] { return splitter->HasCapture(); }));
    player.MouseMove(grip - wxPoint(60, 0));
    // The panel is docked to the right, so dragging 60 pixels to the left widens it from 100 to
    // 160.
    EXPECT_TRUE(WaitUntil([&] { return side->GetSize().x == 160; }));
    player.MouseUp();
    ASSERT_TRUE(WaitUntil([&] { return !splitter->HasCapture(); }));

    // As if it had been stored on a larger screen.
    SetDockedExtent(side, 3000);
    EXPECT_EQ(rest->GetSize().x, 200);
    EXPECT_EQ(GetDockedExtent(side), 3000);
}

TEST_F(FormsTest, TheListKeepsItsSelectionByRecord)
{
    auto* list = new VirtualDrawTree(form, "List", {{"One", 100}, {"Two", 100, true}});
    Dock(list, Align::Client);
    std::vector<std::shared_ptr<int>> records;
    for (int number = 0; number < 1000; ++number)
        records.push_back(std::make_shared<int>(number));
    std::set<int> drawn;
    std::optional<std::pair<int, int>> clicked;
    // The callback looks the row up in records by reference, so any change of records must be
    // followed by SetRows before the list draws again.
    list->OnDrawCell = [&](ListCell& cell) { drawn.insert(*records.at(cell.row)); };
    list->OnCellClick = [&](int row, int column, int) { clicked = {row, column}; };
    list->SetRows(records);
    ShowForm();

    // GetCellRect gives screen coordinates, as ClickAt needs them.
    ClickAt(MiddleOf(list->GetCellRect(2, 1)));
    ASSERT_TRUE(WaitUntil([&] { return clicked.has_value(); }));
    EXPECT_EQ(clicked, std::pair(2, 1));
    // Only rows in sight may be drawn, not all 1000.
    EXPECT_LT(drawn.size(), 30u);

    std::ranges::reverse(records);
    list->SetRows(records);
    // Record 2 is now at row 999 - 2 = 997, and the selection must have moved with it.
    EXPECT_EQ(list->GetSelectedRows(), std::vector{997});
    wxUIActionSimulator().Char(WXK_DOWN);
    // The arrow key leads from row 997 to 998 and brings the end of the list into view. With fewer
    // than 60 different records drawn, the rows in between can't have been drawn on the way.
    EXPECT_TRUE(WaitUntil([&] { return list->GetFocusedRow() == 998 && drawn.contains(10) && drawn.size() < 60; }));
    EXPECT_EQ(list->GetRowAt(MiddleOf(list->GetCellRect(998, 0))), 998);

    // Records 999 to 995 remain. The focused one is gone, so no row has the focus, and the view
    // must return from the far end to show row 0 with record 999.
    records.resize(5);
    list->SetRows(records);
    EXPECT_EQ(list->GetFocusedRow(), -1);
    drawn.clear();
    EXPECT_TRUE(WaitUntil([&] { return drawn.contains(999); }));
}

// Scrolling the row into full view at the first click would put another row under the mouse for
// the second. Only the keyboard may scroll here.
TEST_F(FormsTest, ARowThatIsCutOffAtTheBottomStaysUnderTheMouse)
{
    auto* list = new VirtualDrawTree(form, "List", {{"One", 100, true}});
    Dock(list, Align::Client);
    // The third of these doesn't fit.
    list->SetRowHeight(150);
    list->SetRowCount(9);
    std::vector<int> clicked;
    std::vector<int> opened;
    list->OnCellClick = [&](int row, int, int) { clicked.push_back(row); };
    list->OnDblClick = [&](int row, int) { opened.push_back(row); };
    ShowForm();

    wxUIActionSimulator player;
    player.MouseMove(list->GetCellRect(2, 0).GetPosition() + wxPoint(20, 20));
    player.MouseDblClick();
    EXPECT_TRUE(WaitUntil([&] { return opened == std::vector{2}; }));
    // The second press of a double click must not be reported as another click.
    EXPECT_EQ(clicked, std::vector{2});

    wxUIActionSimulator().Char(WXK_DOWN);
    EXPECT_TRUE(WaitUntil([&] { return list->GetFocusedRow() == 3; }));
    EXPECT_TRUE(list->GetScreenRect().Contains(list->GetCellRect(3, 0)));
}

TEST_F(FormsTest, AChatKeepsItsLimitAlsoWhileItIsHidden)
{
    CurrentPreferences.LimitChatLogs = true;
    CurrentPreferences.ChatLogsLimit = 50;
    auto* view = new TExRichEdit(form, "Chat");
    Dock(view, Align::Client);
    // The lines are added before the form is shown, so the trimming can't rely on drawing.
    for (int number = 0; number < 200; ++number)
        AddTextToRichEdit(view, wxString::Format("line\v%d", number), 0, true, 1);

    ShowForm();
    EXPECT_TRUE(WaitUntil([&] { return view->GetText().EndsWith("line 199"); }));
    EXPECT_EQ(view->GetLines().front(), "line 140");
    EXPECT_GT(view->GetFirstVisibleLine(), 0);

    // Once the reader has scrolled back, new text must not move the view.
    view->TurnPage(-1);
    const int first = view->GetFirstVisibleLine();
    AddTextToRichEdit(view, "new", 0, true, 1);
    EXPECT_EQ(view->GetLines().back(), "new");
    EXPECT_FALSE(view->atBottom());
    EXPECT_EQ(view->GetFirstVisibleLine(), first);
}

// The corners may come in either order. Limited to 0 to 200 across, 300 and 250 both become 200;
// limited to 0 to 100 down, -20 and -10 both become 0. The edges count as inside, so x = 10
// belongs to the rectangle and 11 doesn't.
TEST(RectTest, EdgesBelongToARectangleWhicheverWayRound)
{
    TRect outside{300, -20, 250, -10};
    LimitRect(outside, {200, 100, 0, 0});
    EXPECT_EQ(outside, (TRect{200, 0, 200, 0}));
    EXPECT_TRUE(PointInRect({10, 10, 0, 0}, {10, 0}));
    EXPECT_FALSE(PointInRect({10, 10, 0, 0}, {11, 0}));
}

TEST_F(FormsTest, TextFiltersAreSortedByEachColumn)
{
    std::list<TFilterText> filters = {{TFilterText::Map, false, "Zed"},
                                      {TFilterText::Mod, true, "last"},
                                      {TFilterText::Mod, false, "off", false},
                                      {TFilterText::Map, true, "abe"},
                                      {TFilterText::Host, false, "host"}};
    auto* list = new TextFilterList(form, "Filters", {{"on"}, {"Type"}, {"Contains"}, {"Value"}}, filters, [] {});
    list->Reload();
    // The steps build on each other, as each removes the row that sorting has put first. The first
    // click on Value gives "abe", so case is ignored; the second reverses the order and gives
    // "Zed". The first pair fixes the type, to which the others are converted.
    for (const auto& [column, first] :
         {std::pair{0, wxString("off")}, {3, "abe"}, {3, "Zed"}, {2, "last"}, {1, "host"}})
    {
        list->OnHeaderClick(column);
        list->SetFocusedRow(0);
        const size_t count = filters.size();
        // Works on the caller's list, so the right filter must vanish from filters itself, not
        // just from the view.
        list->RemoveSelected();
        EXPECT_EQ(filters.size(), count - 1);
        EXPECT_EQ(std::ranges::count(filters, first, &TFilterText::Value), 0) << first;
    }
}

TEST_F(FormsTest, WhoDeletesAPresetIsBackAtTheDefaultOne)
{
    wxListBox* list = NewListBox(form, "Presets");
    FilterPresets presets(
        list, NewEdit(form, "Name"), "none", [] { return IniFile(); }, [](const wxString&) {});
    // The presets object has already put the default entry at index 0, so "second" gets index 2.
    list->Append("first");
    list->Append("second");
    SetContent(form, Column({Grow(list)}));
    ShowForm();
    wxPoint point(5, 0);
    // Looks for the top of the third row, whatever the row height. The list must be shown and have
    // that row, or the loop would not end.
    while (list->HitTest(point) != 2)
        ++point.y;
    // A real click is needed, because selecting a row from code sends no event.
    ClickAt(list->ClientToScreen(point + wxPoint(0, 5)));
    WaitUntil([&] { return list->GetSelection() == 2; });

    presets.DeleteSelected();
    EXPECT_EQ(list->GetCount(), 2U);
    EXPECT_EQ(list->GetSelection(), 0);
}
