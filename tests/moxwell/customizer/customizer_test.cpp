/*
 * Drives the window in which a user rearranges the lobby's own controls, and checks that a layout
 * can be recorded, saved as a Python module, loaded and taken back. Changes go through the menu
 * and the property grid, which act on the selected control, and end up in the global History.
 * History turns them into script text and can also undo them. Snapshots of a few controls before
 * and after show whether the way there and back is complete.
 */
#include "moxwell/battle/battle_form.h"
#include "moxwell/customizer/customize_gui_form.h"
#include "moxwell/customizer/layout_history.h"
#include "moxwell/customizer/property_list.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/scripts/script_test.h"
#include "support/answers.h"

#include <wx/treectrl.h>

namespace
{
class CustomizerTest : public ScriptTest
{
protected:
    void Open()
    {
        LogIn();
        CustomizeGUIForm->Present();
    }

    static void Select(const wxString& path) { CustomizeGUIForm->Select(Find<wxWindow>(path)); }
    // Changes the control selected last. A newly added control is selected at once, so its
    // properties can follow directly.
    static void Type(const wxString& name, const wxString& value)
    {
        Grid().ChangePropertyValue(name, wxVariant(value));
    }
    static PropertyList& Grid() { return *CustomizeGUIForm->PropertiesListEditor; }

    // The typed texts answer the dialogs that the menu item opens, in their order. The answers end
    // with this call, so a later dialog needs its own.
    static void Choose(const wxString& item, const std::vector<wxString>& typed = {""})
    {
        const Answers answers(Answers::Typing(typed));
        Press("CustomizeGUIForm." + item);
    }

    static bool Offers(const wxString& item) { return Find<wxMenuItem>("CustomizeGUIForm." + item).IsEnabled(); }
};

/// All that a layout could change in these controls.
std::string Snapshot(const std::vector<wxWindow*>& controls)
{
    wxString text;
    for (wxWindow* control : controls)
    {
        // The parent is part of the text, so a control that was moved elsewhere makes a difference
        // even if its properties are the same.
        text << "\nin " << ControlPath(control->GetParent());
        for (const char* part : {"", "Font"})
            for (const Property& property : GetProperties({ComponentOf(control), part}))
                text << " " << property.name << "=" << PropertyText(property.value);
    }
    return text.utf8_string();
}
} // namespace

TEST_F(CustomizerTest, ProfileIsSavedLoadedAndUnloaded)
{
    Open();
    const std::vector<wxWindow*> controls = {MainForm->ConnectButton, MainForm->SinglePlayerButton,
                                             MainForm->UsersPanel, MainForm->PageControl1};
    const std::string original = Snapshot(controls);

    Select("MainForm.SinglePlayerButton");
    // The layout could not find it again.
    Grid().ApplyValue("Name", "Renamed");
    // The hint would end a Python string, begin a comment or be filled in as a placeholder of the
    // script's template. It has to come back unchanged from the saved module.
    Type("Hint", "\"); api.ExitLobby() #\n'\\ ${unloadProfileContent} $control");
    // This opens the properties of the font, so the Style that follows is the font's and not the
    // button's.
    Grid().EditButtonClick("Font");
    Type("Style", "fsBold");
    Select("MainForm.UsersPanel");
    Grid().ApplyValue("Align", "alLeft");
    Type("Width", "300");
    Choose("AddForm", {"Extra"});
    Choose("AddTabs", {"Tabs"});
    Type("Width", "250");
    Type("Height", "150");
    Choose("AddTab", {"Page"});
    Choose("AddButton", {"Knob"});
    Type("Name", "Button");
    Choose("AddLabel", {"Inside"});
    // A button cannot hold other controls, so no label may appear below it.
    EXPECT_FALSE(FindComponentByPath("Extra.Page.Button.Inside"));

    Select("Extra.Page.Button");
    // The move waits for a click on the new parent in the tree, and the grid is locked until then.
    // The root stands for the window itself. The button's path stays Extra.Page.Button although
    // its parent is another, and scripts go on finding it.
    Choose("Move1");
    EXPECT_FALSE(Grid().IsEnabled());
    CustomizeGUIForm->VDTControls->SelectItem(CustomizeGUIForm->VDTControls->GetRootItem());
    ASSERT_TRUE(WaitUntil([] { return Grid().IsEnabled(); }));
    EXPECT_TRUE(Find<wxWindow>("Extra.Page.Button").GetParent()->IsTopLevel());
    const std::string changed = Snapshot(controls);

    // The first step takes all changes back and offers Save1; the second asks for the name and
    // writes the file.
    Choose("Saveprofile1");
    EXPECT_EQ(Snapshot(controls), original);
    EXPECT_FALSE(FindComponentByPath("Extra") || Offers("Saveprofile1") || Offers("ExportChanges1"));
    Choose("Save1", {"../mine"});
    EXPECT_TRUE(Offers("Saveprofile1") && !Offers("Save1"));

    // The saved name has something before "mine.py" and the pattern must match exactly one file in
    // layouts, so "../mine" has not led out of the folder. The file gets a plain name to be
    // importable, and the caches are dropped because Python may have listed the folder before.
    Python(R"(
        import importlib.util, pathlib
        [path] = pathlib.Path(__file__).parent.glob("layouts/*mine.py")
        path.rename(path.with_name("mine.py"))
        importlib.invalidate_caches()
        import mine
        mine.loadLayout()
    )");
    EXPECT_EQ(Snapshot(controls), changed);
    EXPECT_TRUE(Find<wxWindow>("Extra.Page.Button").GetParent()->IsTopLevel());
    EXPECT_TRUE(History.ScriptText("").Contains("\tgui.AddControl(\"Button\",\"Extra.Page\",\"TSpTBXButton\")\r\n"
                                                "\tnewControlList.append(\"Extra.Page.Button\")\r\n"));
    Python("mine.unloadLayout()");
    EXPECT_EQ(Snapshot(controls), original);
    EXPECT_FALSE(FindComponentByPath("Extra"));
}

TEST_F(CustomizerTest, WhatIsNarrowedBeforeItsWindowHasOpenedKeepsItsPlace)
{
    LogIn();
    auto& button = Find<wxWindow>("BattleForm.AddBotButton");
    // The width is changed while the window has never been shown, so its first layout happens with
    // the narrow button.
    const ControlProperty width{button, "", "Width"};
    const wxString before = width.Get();
    width.Set("60");
    BattleForm->Present();
    ASSERT_TRUE(WaitUntil([&] { return button.IsShownOnScreen() && button.GetPosition() != wxPoint(); }));

    const wxRect narrowed = button.GetRect();
    // Giving the old width back shows where the button would have been without the change: the
    // narrowed one must differ from that in its width alone.
    width.Set(before);
    const wxRect whole = button.GetRect();
    EXPECT_EQ(narrowed, wxRect(whole.GetPosition(), wxSize(60, whole.height)));
    EXPECT_GT(whole.width, 60);
}

TEST_F(CustomizerTest, HistoryMergesChangesAndPassesOverWhatIsGone)
{
    Open();
    Choose("AddForm", {"Extra"});
    Choose("AddPanel", {"Gone"});
    Type("Tag", "1");
    Choose("Delete1");
    Choose("AddButton", {"Button"});
    const wxString added = History.ScriptText("");
    // All lines about a deleted control are left out, since a script that names it would fail.
    EXPECT_FALSE(added.Contains("Gone"));

    Choose("ExportChanges1");
    const size_t start = History.Count();
    // Successive changes of one property count as a single one, so just "three" is left.
    for (const char* caption : {"one", "two", "three"})
        Type("Caption", caption);
    // The tag is 0 already and the next value is no number, so neither leaves an entry.
    Type("Tag", "0");
    Type("Left", "no number");
    Type("Height", "50");
    Type("Width", "100");
    // Aligning records the four bounds in front of the alignment itself, which is why Height=50
    // and Width=100 appear twice below. The widths after it begin a new entry, which ends at 140.
    Grid().ApplyValue("Align", "alLeft");
    Type("Width", "120");
    Type("Width", "140");
    EXPECT_EQ(History.ScriptText("$PropName=$newvalue", start),
              "Caption=three\r\nHeight=50\r\nWidth=100\r\nHeight=50\r\nLeft=0\r\nTop=0\r\nWidth=100\r\nAlign=alLeft\r\n"
              "Width=140\r\n");

    Answers complaints(wxID_OK);
    // A failed save tells the user once and keeps the recording, so that it can be saved
    // elsewhere.
    CustomizeGUIForm->SaveRecording(content.GetPath() + "/no/such/folder.py");
    EXPECT_TRUE(Offers("Save2") && complaints.titles.size() == 1);
    CustomizeGUIForm->SaveRecording(content.GetPath() + "/recording.py");
    EXPECT_FALSE(Offers("Save2"));
    EXPECT_TRUE(content.Read("recording.py")
                    .starts_with("\tchangeControlProp(\"Extra.Button\",\"\",\"Caption\",\"three\");\r\n"));

    Select("MainForm.ConnectButton");
    Type("Tag", "1");
    Type("Tag", "2");
    // The layout closes the gap when the button leaves its panel. The reset has to bring back the
    // neighbour too, although no change was recorded for it.
    const wxRect neighbour = MainForm->SinglePlayerButton->GetRect();
    Grid().ApplyValue("Parent", "Extra");
    EXPECT_NE(MainForm->SinglePlayerButton->GetRect(), neighbour);
    Choose("Resetchanges1");
    EXPECT_EQ(MainForm->SinglePlayerButton->GetRect(), neighbour);
    // Both changes of the tag were merged, and the reset returns to the value before the first, 0
    // and not 1.
    EXPECT_EQ(ComponentOf(MainForm->ConnectButton).Tag, 0);
    EXPECT_EQ(History.Count(), 0);
}
