/*
 * Tests the `gui` object from both ends: Python in the script "probe" builds menus, forms and
 * controls, C++ then clicks, types or sends events, and the handlers add what they were given to
 * `notes`. The program has to be started or logged in first. Python() blocks of one test share the
 * globals of that module, so a handler defined in one block can be called, checked or deleted in a
 * later one.
 */
#include "moxwell/battle/battle_form.h"
#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/menus.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/scripts/script_test.h"
#include "moxwell/windows/desktop_alert.h"
#include "support/controls.h"

namespace
{
// The caption is searched in submenus too, so "Switch" is found from the menu above "More". A
// missing caption yields a null item, which becomes an exception naming it.
wxMenuItem& Item(wxMenu& menu, const wxString& caption)
{
    wxMenuItem* item = menu.FindItem(menu.FindItem(caption));
    if (!item)
        throw std::runtime_error("No such item: " + caption.utf8_string());
    return *item;
}

bool EndsWith(TExRichEdit& view, const wxString& text)
{
    return view.CountLines() > 0 && view.GetLines().back().EndsWith(text);
}
} // namespace

TEST_F(ScriptTest, MenuItemsCallTheScript)
{
    LogIn({"ADDUSER ann FR 2000", "BATTLEOPENED 7 0 0 ann 10.0.0.1 8452 8 0 0 5 Twin_Rivers.smf\tt\tIron Dawn 1.2"});
    // Menu names keep their case, and the arguments must be a list, not a tuple. AddItemToMenu
    // changes that list: [1, 2] becomes ["", 1, 2], and the empty place in front takes the battle
    // or user of the click. A submenu answers only to the GUI object that made it. Handlers may be
    // defined after their items, since they are looked up at the click.
    Python(R"(
        same(gui.AddItemToMenu("help", "Lost", [], "probe", "note"), 0)
        same(gui.AddItemToMenu("Help", "Odd", (), "probe", "note"), 0)
        arguments = [1, 2]
        same(gui.AddItemToMenu("BattleItem", "On a battle", arguments, "probe", "note"), 1)
        same(arguments, ["", 1, 2])
        submenu = str(gui.AddSubmenuToMenu("PlayerItem", "More"))
        switch = gui.AddItemToMenu(submenu, "Switch", [], "probe", "switch_on")
        gui.AddSeparatorToMenu(submenu)
        once = gui.AddItemToMenu(submenu, "Once", [], "probe", "remove_all")
        gui.AddItemToMenu(submenu, "Missing", [], "nobody", "nothing")
        same(lobbyscript.GUI().AddSeparatorToMenu(submenu), 0)

        def switch_on(user):
            note(user)
            gui.SetMenuItemState(switch, True, True)
        def remove_all(user):
            for id in int(submenu), once, 99:
                gui.RemoveFromMenu(id)
            gui.SetMenuItemState(switch, False, False)

        for name in """HostBattle Help HelpWiki HelpDownload PlayerItemModeration BattlePlayerItem BattleMinimap BattleAdmin
                       BattleAdminBalance BattleAdminRankLimit BattleLadder ReplayItem""".split():
            assert gui.AddItemToMenu(name, "Mine", [], "probe", "note"), name
    )");
    EXPECT_EQ(Console(), "AddItemToMenu incorrect `menu` for item : Lost\n"
                         "AddItemToMenu incorrect `callInArgs` for item : Odd\n");

    // Opening the menu for battle 7 decides the first argument of the click, "7".
    MainForm->BattleListPopupMenuInitPopup(Battles.Find(7));
    Click(&Item(*MainForm->BattleListPopupMenu, "On a battle"));
    wxMenu& users = *MainForm->ClientPopupMenu;
    MainForm->ClientPopupMenuInitPopup(*MyClient);
    Click(&Item(users, "Switch"));
    // Takes off the check that the first click has set, so IsChecked() shows that the second click
    // set it again.
    Item(users, "Switch").Toggle();
    Click(&Item(users, "Switch"));
    EXPECT_TRUE(Item(users, "Switch").IsChecked());
    EXPECT_EQ(Item(users, "Switch").GetMenu()->FindItemByPosition(0), &Item(users, "Switch"));
    Click(&Item(users, "Missing"));
    Click(&Item(*MainForm->HelpPopupMenu, "Mine"));
    // remove_all deletes the submenu holding the clicked item during that very click, then goes on
    // to use ids that are already gone. The menu has to survive this.
    Click(&Item(users, "Once"));
    EXPECT_EQ(users.FindItem("More"), wxNOT_FOUND);
    // The help menu belongs to no battle or user and passes an empty text. "Missing" names an
    // absent module and leaves no entry.
    Python(R"(same(notes, [("7", 1, 2), ("bob",), ("bob",), ("",)]))");

    Python(R"(
        notes.clear()
        assert gui.AddForm("Tools", "Tools", 2) and gui.AddDropDownButton("Do", "Button", "Menu", "Tools")
        gui.AddItemToMenu("Tools.Menu", "First", ["first"], "probe", "note")
        gui.RemoveFromMenu(gui.AddItemToMenu("Tools.Menu", "Second", [], "probe", "note"))
    )");
    Press("Tools.Button");
    Python(R"(same(notes, [("", "first")]))");
}

TEST_F(ScriptTest, ControlsAreMadeChangedAndDeleted)
{
    Start();
    // Each name arrives as a one-element tuple in `notes`. The count of 26 in the script must
    // follow when a control class is added.
    for (const wxString& name : ControlClassNames())
        CallScriptFunction({"probe", "note"}, {name});
    // Form names are unique without regard to case and can't hold a dot, which separates the parts
    // of a path. An unknown property ends SetControlProperties at once, so Tag is set but the Hint
    // after it is not. A value of the wrong type also makes it return false, yet the properties
    // after it are still set, as "caption" shows.
    Python(R"(
        get, put = gui.GetControlProperties, gui.SetControlProperties
        for style, border in (0, "bsNone"), (3, "bsDialog"), (7, "bsSizeable"):
            assert gui.AddForm(f"Form{style}", "Mine", style)
            same(get(f"Form{style}", "")["BorderStyle"], border)
        assert not gui.AddForm("form7", "Twice", 2) and not gui.AddForm("a.b", "Dotted", 2)

        same(len(notes), 26)
        for (name,) in notes:
            assert gui.AddControl(name, "Form7", name), name
            assert put("Form7." + name, "", get("Form7." + name, "")), name
        label, panel = "Form7.TSpTBXLabel", "Form7.TSpTBXPanel"
        assert not gui.AddControl("X", "Form7", "TNothing") and not gui.AddControl("X", label, "TSpTBXButton")
        assert gui.AddTab("Page", "Page", "Form7.TSpTBXTabControl") and not gui.AddTab("Page", "Other", panel)
        same(get("Form7.Page", "")["Parent"], "Form7.TSpTBXTabControl")

        same((get("Form7..x", ""), get(label, "Caption"), get(label, "font")), (None, None, None))
        assert put(label, "Font", {"Style": "fsBold,fsItalic", "Size": 25 / 2})
        same([get(label, "Font")[key] for key in ("Style", "Size", "Parent")], ["fsBold,fsItalic", 12, "Form7"])
        assert put(label, "", [])
        assert not put(label, "", {"Tag": 1, "Nonsense": 1, "Hint": "never"})
        assert not put(label, "", {"Width": "wide", "caption": "set"})
        same([get(label, "")[key] for key in ("Tag", "Hint", "Caption", "Font")], [1, "", "set", "TFont"])

        assert put(panel, "", {**get(panel, ""), "Align": "alBottom"})
        assert get(panel, "")["Top"] > 100
        assert put(label, "", {"Parent": panel}) and not put(panel, "", {"Parent": panel})

        # What holds one of the program's controls is only hidden.
        assert gui.AddControl("Inner", panel, "TSpTBXButton") and put("MainForm.ConnectButton", "", {"Parent": panel})
        gui.AddEvent(panel + ".Inner", "OnClick", "probe", "delete_all")
        def delete_all(sender):
            for path in "Form0", "Form7", "MainForm.SinglePlayerButton", "MainForm", "Nothing":
                gui.DeleteControl(path)
                assert get(path, "") is None or path == "MainForm"
            note(gui.AddForm("Form7", "Anew", 2))
    )");
    const wxWeakRef<wxWindow> deleted = &Find<wxWindow>("Form0");
    // delete_all deletes Form7 from the click of a button on it. The name must be free at once for
    // the new Form7, while a window may be destroyed only later.
    Press("Form7.TSpTBXPanel.Inner");
    EXPECT_TRUE(Holds("notes[-1] == (True,)"));
    EXPECT_TRUE(WaitUntil([&] { return !deleted; }));
    EXPECT_FALSE(MainForm->SinglePlayerButton->IsShown());
    EXPECT_TRUE(MainForm->IsShown());
    // ConnectButton was moved into Form7 before that form was deleted, and the main form must
    // still be able to show a connection state.
    MainForm->ShowConnectionPicture(TConnectionState::Connected);
}

TEST_F(ScriptTest, WhatIsTypedIntoAControlOfTheScriptIsNotSaidInTheChat)
{
    LogIn({});
    Python(R"(
        gui.AddControl("List", "MainForm", "TSpTBXListBox")
        gui.AddEvent("MainForm.List", "OnKeyPress", "probe", "note")
        gui.AddControl("Web", "MainForm", "TWebBrowserWrapper")
        for name in "List", "Web":
            gui.SetControlProperties("MainForm." + name, "", {"Left": 20, "Top": 200, "Width": 200, "Height": 60})
    )");
    MainForm->Present();
    for (const wxString name : {"List", "Web"})
    {
        auto& control = Find<wxWindow>("MainForm." + name);
        control.SetFocus();
        // Simulated keys go to whichever window has the keyboard, so typing any earlier would test
        // another control.
        ASSERT_TRUE(WaitForKeyboard(control)) << name;
        wxUIActionSimulator().Text("sun 12");
        LetEventsRun(200);
        EXPECT_EQ(MainForm->ActiveTab().InputEdit->GetValue(), "") << name;
    }
    // Only the list has a key handler, so the text is noted once although it is typed twice.
    EXPECT_TRUE(Holds("''.join(chr(character) for path, character in notes) == 'sun 12'"));
}

TEST_F(ScriptTest, AControlAboveTheChatTakesItsClicksAlsoAfterTheNews)
{
    LogIn({});
    Python(R"(
        gui.AddControl("Above", "MainForm", "TSpTBXButton")
        gui.SetControlProperties("MainForm.Above", "", {"Left": 100, "Top": 200, "Width": 100, "Height": 60})
        gui.AddEvent("MainForm.Above", "OnClick", "probe", "note")
    )");
    MainForm->Present();
    ASSERT_TRUE(WaitUntil([] { return MainForm->IsActive(); }));
    // Unfolding and folding the news rearranges the form, which must not put another window in
    // front of the script's button.
    for (const bool expanded : {true, false})
    {
        MainForm->ArrangeNews(expanded);
        LetEventsRun(100);
    }
    ClickAt(MiddleOf(Find<wxWindow>("MainForm.Above")));
    EXPECT_TRUE(WaitUntil([] { return Holds("len(notes) == 1"); }));
}

TEST_F(ScriptTest, EventsCallTheScript)
{
    Start();
    // Event names are taken in any case. `forbid` gets its value only after AddEvent has named it,
    // because handlers are looked up when the event comes.
    Python(R"(
        gui.AddForm("Mine", "Mine", 2)
        gui.AddControl("Edit", "Mine", "TSpTBXEdit")
        gui.AddControl("Web", "Mine", "TWebBrowserWrapper")
        for event in "onchange", "OnMouseDown", "OnKeyDown", "OnKeyPress", "OnMouseUp", "OnMouseMove", "OnKeyUp", "OnExit":
            gui.AddEvent("Mine.Edit", event, "probe", "print")
            gui.AddEvent("Mine.Edit", event, "probe", "note")
        same(raises(RuntimeError, gui.AddEvent, "Mine.Edit", "Width", "probe", "note"),
             "That kind of event is not handled: Integer")
        gui.AddEvent("Mine.Web", "OnBeforeNavigate2", "probe", "forbid")
        forbid = lambda sender, data, frame, url: url == "lobby:a b"
    )");
    auto& edit = Find<wxTextCtrl>("Mine.Edit");
    edit.SetValue("typed");
    wxMouseEvent click(wxEVT_RIGHT_DOWN);
    click.SetPosition({3, 4});
    click.SetRightDown(true);
    click.SetShiftDown(true);
    wxKeyEvent key(wxEVT_KEY_DOWN);
    // Scripts get Windows key codes, not those of wxWidgets: F2 arrives as 113 and the left arrow
    // as 37.
    key.m_keyCode = WXK_F2;
    key.SetControlDown(true);
    wxKeyEvent character(wxEVT_CHAR);
    character.m_uniChar = 'a';
    wxMouseEvent release(wxEVT_MIDDLE_UP);
    wxMouseEvent motion(wxEVT_MOTION);
    wxKeyEvent key_up(wxEVT_KEY_UP);
    key_up.m_keyCode = WXK_LEFT;
    wxFocusEvent leaving(wxEVT_KILL_FOCUS);
    // The result is false when the handlers let the event pass on. `notes` follows this order,
    // behind the change from SetValue.
    for (wxEvent* event :
         std::initializer_list<wxEvent*>{&click, &key, &character, &release, &motion, &key_up, &leaving})
        EXPECT_FALSE(edit.ProcessWindowEvent(*event)) << "the control must get it too";
    Python(R"(same(notes, [("Mine.Edit",), ("Mine.Edit", 1, ["ssShift", "ssRight"], 3, 4),
                           ("Mine.Edit", ["ssCtrl"], 113), ("Mine.Edit", 97), ("Mine.Edit", 2, [], 0, 0),
                           ("Mine.Edit", [], 0, 0), ("Mine.Edit", [], 37), ("Mine.Edit",)]))");

    const auto& may_navigate = Find<TWebBrowserWrapper>("Mine.Web").OnBeforeNavigate2;
    // The script sees the address decoded, so %20 matches its blank, and its True forbids the
    // navigation. A lone percent sign is left as it is.
    EXPECT_FALSE(may_navigate("lobby:a%20b"));
    EXPECT_TRUE(may_navigate("lobby:100%"));
    // A handler that can't be found counts as a refusal.
    Python("del forbid");
    EXPECT_FALSE(may_navigate("lobby:other"));
}

TEST_F(ScriptTest, LinesAlertsAndIconsAreShown)
{
    LogIn({"JOIN main", "JOIN going"});
    wxImage(12, 10).SaveFile(content.GetPath() + "/star.png", wxBITMAP_TYPE_PNG);
    Python(R"(
        same(gui.GetRichEditList(), ["$local", "$batte", "$current", "#main", "#going"])
        assert gui.GetColors() is gui.GetColors() and gui.GetColors()["Error"] == 255
        gui.AddForm("Mine", "Mine", 2)
        gui.AddControl("View", "Mine", "TExRichEdit")
        for target in "#going", "#main", "$batte", "$battle", "Mine.View":
            assert gui.AddToRichEdit(target, "to " + target, 255)
        assert not gui.AddToRichEdit("Mine", "lost", 0)

        gui.DisplayNotification("Title", "Text", [1, "two"], "probe", "note", 60000)
        threading.Thread(target=gui.DisplaySimpleNotification, args=("Title", "By a thread", 60000)).start()

        gui.AddPlayerIconType("Wrong", [])
        gui.AddPlayerIconType("Gap", {1: {}})
        gui.AddPlayerIconType("Mood", {"1": {"File": "star.png", "MaskColor": 0, "Name": "bright"},
                                       0: {"File": "none.png", "MaskColor": 0, "Name": "dull"}})
        gui.SetPlayerIconId("bob", "Mood", 1)
        gui.SetPlayerIconId("bob", "Gap", 0)
        gui.SetPlayerIconId("nobody", "Mood", 0)
    )");
    // Text may still be on its way to this tab when it closes, and the lines for the other targets
    // must arrive all the same.
    MainForm->TryToCloseTab(*MainForm->FindTab("#going"));
    EXPECT_TRUE(WaitUntil([] { return EndsWith(Find<TExRichEdit>("Mine.View"), "to Mine.View"); }));
    EXPECT_TRUE(EndsWith(*MainForm->FindTab("#main")->RichEdit, "to #main"));
    EXPECT_TRUE(EndsWith(*BattleForm->ChatRichEdit, "to $battle"));

    ASSERT_TRUE(WaitUntil([] { return MainForm->OpenAlerts.size() == 2; }));
    // The first alert is the one with the handler, because the thread showing the other is started
    // after it.
    MainForm->OpenAlerts[0]->OnMessageClick();
    EXPECT_TRUE(Holds("notes == [(1, 'two')]"));

    const auto icons = ScriptPlayerIcons(MyClient->CustomIconIds);
    // "Gap" has an entry without a file, so only "Mood" gives bob an icon.
    ASSERT_EQ(icons.size(), 1);
    EXPECT_EQ(icons[0].description, "Mood=bright");
    EXPECT_EQ(icons[0].picture.GetSize(), wxSize(12, 10));
    EXPECT_EQ(Console(), "AddPlayerIconType error : second parameter is not a valid python dictionary.\n"
                         "AddPlayerIconType failed.\n"
                         "Icon file \"none.png\" not found.\n");
}
