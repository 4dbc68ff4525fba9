/*
 * Works the settings editor through its real controls and compares what reaches the engine's file,
 * orvel.cfg, with what was set. The tables tie a control's id and value to its lines in that file.
 * One test works the control and saves, another writes the lines and reads the control back.
 * Values waiting to be saved sit in static members of abstract_panel, so the pages share them and
 * a save command has to come before the file is read. The first fixture opens the editor alone,
 * the last two tests open it from the main window of the whole program.
 */
#include "content/igarvik.h"
#include "content/orvel_garvik_lib.h"
#include "controls/spin_ctrl_dbl.h"
#include "mainwindow/main_window.h"
#include "settings/settings.h"
#include "settingseditor/abstract_panel.h"
#include "settingseditor/path_option_panel.h"
#include "settingseditor/settings_frame.h"
#include "settingseditor/tab_simple.h"
#include "support/answers.h"
#include "support/program_test.h"
#include "support/window_test.h"
#include "ui/ui.h"

#include <wx/dynlib.h>
#include <wx/notebook.h>

#include <sstream>

namespace
{
using Entries = std::map<std::string, std::string>;
using Texts = std::vector<wxString>;

/// "Shadows=1 VSync=0", or the lines of the engine's file.
Entries Parse(const std::string& text)
{
    // Splits at white space, so a space and a line end separate entries equally well, and a value
    // cannot contain either. The text is cut at the first '=', and a key that comes twice keeps
    // its last value.
    Entries entries;
    std::istringstream words(text);
    for (std::string word; words >> word;)
        entries[word.substr(0, word.find('='))] = word.substr(word.find('=') + 1);
    return entries;
}

// The setters of check boxes, sliders and the like change a control without telling its handlers,
// so the event is sent by hand. A wxSpinEvent is also a wxCommandEvent, so one class serves the
// handlers of either kind. They have run by the time this returns.
void Send(wxWindow& window, wxEventType type, int number)
{
    wxSpinEvent event(type, window.GetId());
    event.SetEventObject(&window);
    event.SetInt(number);
    window.HandleWindowEvent(event);
}

/// Works a control of any kind as the player would. A combo box takes the position of an item.
void Work(wxWindow& control, double value)
{
    // Cuts 2.25 down to 2, which is enough for every kind except the fractional field, whose
    // branch uses the full value. A text field gets no event from here because
    // wxTextCtrl::SetValue sends its own, and a control of an unexpected kind ends in
    // std::bad_cast.
    const int whole = static_cast<int>(value);
    if (auto* box = dynamic_cast<wxCheckBox*>(&control))
    {
        box->SetValue(whole);
        Send(control, wxEVT_CHECKBOX, whole);
    }
    else if (auto* button = dynamic_cast<wxRadioButton*>(&control))
    {
        // Ignores the value: a radio button is switched off by choosing another one of its group.
        button->SetValue(true);
        Send(control, wxEVT_RADIOBUTTON, 1);
    }
    else if (auto* slider = dynamic_cast<wxSlider*>(&control))
    {
        slider->SetValue(whole);
        Send(control, wxEVT_SLIDER, whole);
    }
    else if (auto* choice = dynamic_cast<wxComboBox*>(&control))
    {
        choice->SetSelection(whole);
        Send(control, wxEVT_COMBOBOX, whole);
    }
    else if (auto* spin = dynamic_cast<wxSpinCtrl*>(&control))
    {
        spin->SetValue(whole);
        Send(control, wxEVT_SPINCTRL, whole);
    }
    else if (auto* fraction = dynamic_cast<wxSpinCtrlDbl*>(&control))
    {
        fraction->SetValue(value);
        // The event can carry just the whole part, so the fraction is to be found in the control
        // alone.
        Send(control, wxEVT_SPINCTRL, whole);
    }
    else
        dynamic_cast<wxTextCtrl&>(control).SetValue(std::to_string(whole));
}

// The counterpart of Work, on the same scale: 0 or 1 for boxes and buttons, the position for a
// combo box, with wxNOT_FOUND when no item is chosen. Text that does not begin with a number gives
// 0.
double Shown(wxWindow& control)
{
    if (auto* box = dynamic_cast<wxCheckBox*>(&control))
        return box->GetValue();
    if (auto* button = dynamic_cast<wxRadioButton*>(&control))
        return button->GetValue();
    if (auto* slider = dynamic_cast<wxSlider*>(&control))
        return slider->GetValue();
    if (auto* choice = dynamic_cast<wxComboBox*>(&control))
        return choice->GetSelection();
    if (auto* spin = dynamic_cast<wxSpinCtrl*>(&control))
        return spin->GetValue();
    if (auto* fraction = dynamic_cast<wxSpinCtrlDbl*>(&control))
        return fraction->GetValue();
    return wxAtoi(dynamic_cast<wxTextCtrl&>(control).GetValue());
}

/// A control at a value, and what that is in the engine's file.
struct Setting
{
    int id;
    // For a combo box this is the position of the item, which can differ from the number in the
    // file: position 2 of control 320 is stored as ReflectiveWater=3, and position 3 as
    // ReflectiveWater=2.
    double value;
    // In the form that Parse reads, with a space between the entries when one control writes
    // several keys.
    std::string entries;
};

// clang-format off
/// Every control of the expert mode, away from its default.
const Setting expert_settings[] = {
    {100, 4096, "ShadowMapSize=4096"}, {101, 601, "TreeRadius=601"}, {102, 21, "GroundDetail=21"},
    {103, 599, "UnitLodDist=599"}, {104, 10, "GrassDetail=10"}, {105, 1, "GroundDecals=1"},
    {106, 999, "UnitIconDist=999"}, {107, 12345, "MaxParticles=12345"},
    {200, 4, "FSAA=1 FSAALevel=4"}, {200, 0, "FSAA=0 FSAALevel=0"},
    {250, 0, "Fullscreen=0"}, {251, 1, "DualScreenMode=1"}, {252, 1, "VSync=1"},
    {280, 1, "DepthBufferBits=16"}, {281, 1, "DepthBufferBits=24"},
    {300, 1, "Shadows=1"}, {301, 0, "3DTrees=0"}, {302, 1, "AdvSky=1"}, {303, 1, "DynamicSky=1"},
    {304, 1, "AdvUnitShading=1"}, {305, 1, "SM3ForceFallbackTex=1"}, {306, 0, "LuaShaders=0"}, {307, 1, "UsePBO=1"},
    {308, 1, "CompressTextures=1"}, {310, 1, "SmoothPoints=1"}, {311, 1, "SmoothLines=1"},
    {320, 0, "ReflectiveWater=0"}, {320, 1, "ReflectiveWater=1"}, {320, 2, "ReflectiveWater=3"},
    {320, 3, "ReflectiveWater=2"}, {320, 4, "ReflectiveWater=4"},
    {360, 0, "LuaUI=0"}, {361, 0, "MiniMapFullProxy=0"}, {362, 0, "MiniMapDrawCommands=0"}, {363, 0, "MiniMapIcons=0"},
    {364, 0, "MiniMapMarker=0"}, {365, 0, "MinimapOnLeft=0"}, {366, 0, "DualScreenMiniMapOnLeft=0"},
    {367, 1, "SimpleMiniMapColors=1"}, {368, 1, "TeamNanoSpray=1"}, {369, 0, "ColorElev=0"}, {370, 1, "ShowClock=1"},
    {371, 1, "ShowPlayerInfo=1"}, {372, 1, "ShowFPS=1"}, {373, 0, "FixAltTab=0"}, {374, 1, "NoHelperAIs=1"},
    {375, 0, "WindowedEdgeMove=0"}, {376, 0, "InvertMouse=0"}, {377, 1, "HardwareCursor=1"},
    {385, -40, "ScrollWheelSpeed=-40"},
    {400, 128, "MaxSounds=128"}, {401, 7, "SoundVolume=7"}, {402, 150, "UnitReplyVolume=150"},
    {500, 3, "VerboseLevel=3"}, {540, 0, "CatchAIExceptions=0"}, {541, 1, "StdoutDebug=1"},
    {660, 0, "OverheadScrollSpeed=0 OverheadEnabled=0"}, {661, 0, "RotOverheadScrollSpeed=0 RotOverheadEnabled=0"},
    {662, 0, "TWScrollSpeed=0 TWEnabled=0"}, {663, 0, "FPSScrollSpeed=0 FPSEnabled=0"},
    {664, 0, "CamFreeScrollSpeed=0 CamFreeEnabled=0"}, {664, 1, "CamFreeScrollSpeed=1 CamFreeEnabled=1"},
    {681, 1, "CamMode=3"}, {682, 1, "CamMode=2"}, {683, 1, "CamMode=0"}, {684, 1, "CamMode=4"}, {680, 1, "CamMode=1"},
    {720, 0, "BumpWaterBlurReflection=0"}, {721, 0, "BumpWaterUseDepthTexture=0"}, {722, 1, "BumpWaterShoreWaves=1"},
    {723, 0, "BumpWaterReflection=0"}, {724, 3, "BumpWaterTexSizeReflection=1024"}, {725, 2, "BumpWaterRefraction=2"},
    {726, 2.25, "BumpWaterAnisotropy=2.25"},
    {1111, 1920, "XResolution=1920"}, {1112, 1080, "YResolution=1080"},
};

// The order counts, as the rows build on each other. The row for item 13 names no DualScreenMode,
// so the 0 from the row before must stay. The last rows for 390 and 391 choose item 0, which is
// what the reopened editor is expected to show.
const Setting simple_settings[] = {
    {390, 4, "DepthBufferBits=24 ReflectiveWater=2 Shadows=1 3DTrees=1 AdvSky=1 DynamicSky=1 SmoothPoints=1 "
             "SmoothLines=1 FSAA=1 FSAALevel=1 AdvUnitShading=1 BumpWaterReflection=1 BumpWaterRefraction=2 "
             "BumpWaterShoreWaves=1 BumpWaterAnisotropy=6 BumpWaterUseDepthTexture=1 BumpWaterTexSizeReflection=512 "
             "BumpWaterBlurReflection=1"},
    {390, 0, "DepthBufferBits=16 ReflectiveWater=0 Shadows=0 3DTrees=0 AdvSky=0 DynamicSky=0 SmoothPoints=0 "
             "SmoothLines=0 FSAA=0 FSAALevel=0 AdvUnitShading=0 BumpWaterReflection=0 BumpWaterRefraction=0 "
             "BumpWaterShoreWaves=0 BumpWaterAnisotropy=0 BumpWaterUseDepthTexture=0 BumpWaterTexSizeReflection=0 "
             "BumpWaterBlurReflection=0"},
    {391, 2, "ShadowMapSize=8192 TreeRadius=3000 GroundDetail=120 UnitLodDist=600 GrassDetail=10 GroundDecals=1 "
             "UnitIconDist=1000 MaxParticles=20000"},
    {391, 0, "ShadowMapSize=1024 TreeRadius=600 GroundDetail=20 UnitLodDist=100 GrassDetail=0 GroundDecals=0 "
             "UnitIconDist=100 MaxParticles=100"},
    {392, 11, "XResolution=2560 YResolution=1024 DualScreenMode=1"},
    {392, 9, "XResolution=1920 YResolution=1200 DualScreenMode=0"},
    {392, 13, "XResolution=1024 YResolution=768"}, // "1024 x 768 (current)"
    {401, 55, "SoundVolume=55"},
};
// clang-format on

const Texts simple_pages = {"Combined Options", "UI options"};
// Tests select pages by their position in this list. "UI options" is page 0 here but page 1 among
// the simple pages.
const Texts expert_pages = {"UI options", "Render quality / Video mode", "Render detail", "Audio", "Debug"};
// The caption of the box that asks about unsaved changes when the editor closes.
const Texts one_question = {"Confirmation needed"};

/// A file that loads as a library, but has no function of the content library.
wxString FindForeignLibrary()
{
    // Searches the libraries that this process has already loaded, so no path has to be known
    // beforehand. The dot in the name keeps out others that begin alike, such as libzstd. Without
    // a match the path is empty.
    const wxDynamicLibraryDetailsArray loaded = wxDynamicLibrary::ListLoaded();
    for (size_t i = 0; i < loaded.size(); ++i)
        if (loaded[i].GetName().Contains("libz."))
            return loaded[i].GetPath();
    return "";
}

/// On the page that asks where the content library is.
void UseLibrary(wxWindow& editor, const wxString& path)
{
    // Takes the editor as a plain window, so that both fixtures can use it. The page must be the
    // first one of the notebook.
    wxWindow* page = dynamic_cast<wxNotebook&>(*editor.FindWindow(settings_frame::NotebookId)).GetPage(0);
    wxWindow* button = page->FindWindow(PathOptionPanel::UsePathId);
    // The field has no id to look for here, so it is found as a text control beside the button.
    for (wxWindow* control : button->GetParent()->GetChildren())
        if (auto* field = dynamic_cast<wxTextCtrl*>(control))
            field->SetValue(path);
    Send(*button, wxEVT_BUTTON, 0);
}

/// The editor on its own, as in Tavisk.
class SettingsEditorTest : public WindowTest
{
protected:
    // Stored before a test opens the editor, which thus finds a working library unless the test
    // replaces the path first.
    SettingsEditorTest() { settings().SetGarvikLib("default", content.GetLibrary()); }

    // 5000 opens the expert mode. The other numbers used here, 5001 and 17, lead to the simple
    // one. The mode has to be stored before the frame is built, because the pages are chosen from
    // it.
    void Open(int mode = 5001)
    {
        settings().SetTaviskMode(mode);
        editor = new settings_frame(nullptr);
        editor->Show();
    }
    void OpenForExperts() { Open(5000); }

    // The control must exist, since the pointer is dereferenced unchecked. A control of another
    // type than the one asked for throws std::bad_cast.
    template <typename Window = wxWindow>
    Window& Find(int id)
    {
        return dynamic_cast<Window&>(*editor->FindWindow(id));
    }

    Texts Pages()
    {
        Texts captions;
        const auto& notebook = Find<wxNotebook>(settings_frame::NotebookId);
        for (size_t page = 0; page < notebook.GetPageCount(); ++page)
            captions.push_back(notebook.GetPageText(page));
        return captions;
    }

    /// The keys go to this control of this page.
    void Focus(size_t page, int id)
    {
        // Simulated keys go to whatever has the keyboard, so the editor must be the active window
        // before the control takes the focus. Raising is part of the condition and is repeated
        // until it works. A failed assertion leaves this method but not the test that called it.
        frame->Hide();
        Find<wxNotebook>(settings_frame::NotebookId).SetSelection(page);
        ASSERT_TRUE(WaitUntil(
            [&]
            {
                editor->Raise();
                return editor->IsActive();
            }));
        Find(id).SetFocus();
        ASSERT_TRUE(WaitForKeyboard(Find(id)));
    }

    // Reads the file back after the command, so that tests compare what was really written and not
    // the values in memory.
    Entries Save()
    {
        editor->ProcessCommand(settings_frame::SaveId);
        return Parse(content.Read("orvel.cfg"));
    }

    void ExpectEachToWriteItsKeys(std::span<const Setting> table)
    {
        // The first save gives the full set of keys with their starting values. Every row is then
        // laid over it and the whole file is compared, so a control that misses its key is caught,
        // and so is one that changes a key of another control.
        Entries expected = Save();
        EXPECT_EQ(expected.size(), 72u);
        for (const Setting& setting : table)
        {
            Work(Find(setting.id), setting.value);
            EXPECT_TRUE(abstract_panel::changes_pending) << setting.entries;
            for (const auto& [key, value] : Parse(setting.entries))
                expected[key] = value;
            // Stops at the first difference, because the expected entries add up and the following
            // rows would fail for the same reason. After {100, 4096}, for example, ShadowMapSize
            // must be 4096 and all other keys as before.
            ASSERT_EQ(Save(), expected) << setting.entries;
        }
    }

    /// The captions of the boxes that came, each answered with the button.
    Texts Close(int button)
    {
        // Has to exist before Close, which may ask at once. An empty result means that nothing was
        // asked.
        Answers answers(button);
        editor->Close();
        return answers.titles;
    }

    ContentFolder content;
    // The fixture does not own the window. wxWidgets destroys a closed frame some time later, and
    // the reference then becomes null, which tests can wait for.
    wxWeakRef<settings_frame> editor;
};

TEST_F(SettingsEditorTest, EveryControlWritesItsOwnKeys)
{
    OpenForExperts();
    ExpectEachToWriteItsKeys(expert_settings);
}

TEST_F(SettingsEditorTest, EveryControlShowsItsOwnKeys)
{
    OpenForExperts();
    auto& notebook = Find<wxNotebook>(settings_frame::NotebookId);
    for (const Setting& setting : expert_settings)
    {
        std::string lines = setting.entries;
        // The engine's file has one entry on a line, while the table separates them by spaces.
        std::ranges::replace(lines, ' ', '\n');
        content.Write("orvel.cfg", lines);
        ASSERT_TRUE(abstract_panel::load_values());
        // Loading changes the shared values alone, so every page is told to show them.
        for (size_t page = 0; page < notebook.GetPageCount(); ++page)
            dynamic_cast<abstract_panel&>(*notebook.GetPage(page)).refresh_from_values(abstract_panel::UPDATE_ALL);

        EXPECT_EQ(Shown(Find(setting.id)), setting.value) << setting.entries;
        // The field for anisotropy can be used with one kind of water only, but shows its value
        // regardless: the row with 2.25 is read correctly while the field is disabled.
        EXPECT_EQ(Find(water_anisotropy.id).IsEnabled(), setting.entries == "ReflectiveWater=4");
    }
}

TEST_F(SettingsEditorTest, TheSimpleChoicesWriteAllTheirKeysAndAreRemembered)
{
    Open();
    ExpectEachToWriteItsKeys(simple_settings);

    // The table ended with a save, so nothing is pending and the window closes without a question.
    EXPECT_EQ(Close(wxID_CANCEL), Texts{});
    Open();
    EXPECT_EQ(Find<wxComboBox>(tab_simple::QualityId).GetValue(), "very low");
    EXPECT_EQ(Find<wxComboBox>(tab_simple::DetailId).GetValue(), "low");
}

TEST_F(SettingsEditorTest, LookingAtThePagesChangesNothingThatTheControlsCannotShow)
{
    // Values that the controls have no place for: a camera mode without a button, a fraction for a
    // whole number, a word for a switch, a key the editor doesn't know. Each must come through a
    // save as it was.
    const std::string odd = "ShadowMapSize=3000\nMaxParticles=100\nScrollWheelSpeed=900\nCamMode=7\nShowFPS=2\nFSAA=0\n"
                            "FSAALevel=4\nDepthBufferBits=32\nReflectiveWater=5\nBumpWaterRefraction=9\nname=ann\n"
                            "BumpWaterTexSizeReflection=2048\nBumpWaterAnisotropy=16\nXResolution=-5\nHighResLos=0\n"
                            "LuaUI=false\nGroundDetail=10.5\n";
    content.Write("orvel.cfg", odd);
    Open();
    editor->ProcessCommand(settings_frame::ExpertModeId);
    // Visits the pages and lets their events run, since a control that corrects its value on being
    // shown could report that as a change.
    for (size_t page = 0; page < expert_pages.size(); ++page)
    {
        Find<wxNotebook>(settings_frame::NotebookId).SetSelection(page);
        LetEventsRun(30);
    }
    EXPECT_FALSE(abstract_panel::changes_pending);
    // No item stands for 9, so none is chosen, rather than the nearest one.
    EXPECT_EQ(Shown(Find(water_refraction.id)), wxNOT_FOUND);
    EXPECT_EQ(Shown(Find(VO_SLI[0].id)), 0);

    // Nothing, a number with a letter behind it, and one beyond the range of int. None may replace
    // the -5 that the file has for the width.
    for (const char* no_number : {"", "1280x", "99999999999"})
        Find<wxTextCtrl>(ID_WIDTH).SetValue(no_number);
    Work(Find(sound_volume.id), 12);
    Entries saved = Save();
    EXPECT_EQ(saved["SoundVolume"], "12");
    // A lost key would read as an empty string here, which equals none of the odd values.
    for (const auto& [key, value] : Parse(odd))
        EXPECT_EQ(saved[key], value) << key;
}

TEST_F(SettingsEditorTest, TheShadowMapSnapsToItsSizesAndKeysGoToTheNext)
{
    OpenForExperts();
    auto& slider = Find<wxSlider>(shadow_map_size.id);
    // The slider goes to the nearer size. Halfway between 1024 and 2048 is 1536, so 1535 falls
    // back and 1537 moves on; the other borders are 3072 and 6144. The last pair leaves it at
    // 4096, where the keys begin.
    for (const auto& [dragged, size] : {std::pair{1535, 1024}, {1537, 2048}, {6145, 8192}, {3071, 2048}, {3073, 4096}})
    {
        Work(slider, dragged);
        EXPECT_EQ(slider.GetValue(), size);
    }

    Focus(2, shadow_map_size.id);
    for (const auto& [key, size] : {std::pair{WXK_RIGHT, 8192}, {WXK_LEFT, 4096}, {WXK_LEFT, 2048}, {WXK_LEFT, 1024}})
    {
        wxUIActionSimulator().Char(key);
        // Simulated keys arrive through the event loop, so the value has to be waited for.
        EXPECT_TRUE(WaitUntil([&] { return abstract_panel::int_values["ShadowMapSize"] == size; })) << size;
    }
}

TEST_F(SettingsEditorTest, ANumberIsSavedWhileTheCursorIsStillInItsField)
{
    // Without this kind of water the anisotropy field is disabled and could not take the keyboard.
    content.Write("orvel.cfg", "ReflectiveWater=4\n");
    OpenForExperts();
    for (const auto& [page, control] : {std::pair{0, UI_ZOOM[0]}, {1, water_anisotropy}})
    {
        Focus(page, control.id);
        // Selects the old number, so that the 3 replaces it instead of being added to it.
        wxUIActionSimulator().Char('A', wxMOD_CONTROL);
        wxUIActionSimulator().Char('3');
        // Saves again with every check, until the key has arrived. The focus stays in the field
        // all the while, so the value cannot depend on leaving it.
        EXPECT_TRUE(WaitUntil([&] { return Save()[control.key] == "3"; })) << control.key;
    }
}

TEST_F(SettingsEditorTest, TheModesShareWhatIsNotSavedYet)
{
    // A mode that is neither 5000 nor 5001 counts as simple.
    Open(17);
    EXPECT_EQ(Pages(), simple_pages);
    Work(Find(tab_simple::ResolutionId), 0);
    Send(Find(tab_simple::ExpertModeId), wxEVT_BUTTON, 0);
    EXPECT_EQ(Pages(), expert_pages);
    EXPECT_EQ(editor->GetTitle(), "Tavisk (expert mode)");
    EXPECT_TRUE(editor->GetMenuBar()->IsChecked(settings_frame::ExpertModeId));
    EXPECT_EQ(settings().GetTaviskMode(), 5000);
    // Nothing was saved in between: the width of "800 x 600" comes from the shared values.
    EXPECT_EQ(Shown(Find(ID_WIDTH)), 800);
    // The button that was pressed belongs to the page that goes away. The page leaves the notebook
    // at once, but its window may be destroyed later.
    EXPECT_TRUE(WaitUntil([&] { return !editor->FindWindow(settings_frame::SimpleTabId); }));

    Answers answers(wxID_OK);
    editor->ProcessCommand(settings_frame::SimpleModeId);
    EXPECT_EQ(Pages(), simple_pages);
    // The chosen page is kept by what it is and not by its number: "UI options" moves from 0 to 1.
    EXPECT_EQ(Find<wxNotebook>(settings_frame::NotebookId).GetSelection(), 1);
    EXPECT_EQ(Find<wxComboBox>(tab_simple::ResolutionId).GetValue(), "800 x 600 (current)");

    editor->ProcessCommand(settings_frame::DisableWarningId);
    editor->ProcessCommand(settings_frame::ExpertModeId);
    // "Debug" has no counterpart in the simple mode, so the first page is chosen instead.
    Find<wxNotebook>(settings_frame::NotebookId).SetSelection(4);
    editor->ProcessCommand(settings_frame::SimpleModeId);
    EXPECT_EQ(Find<wxNotebook>(settings_frame::NotebookId).GetSelection(), 0);
    // Two switches to the simple mode, but one hint, as the warning was disabled between them.
    EXPECT_EQ(answers.titles, Texts{"Hint"});
}

TEST_F(SettingsEditorTest, AResetIsSavedOnlyWhenThePlayerSaysSo)
{
    const std::string before = "SoundVolume=3\nInvertMouse=0\nBumpWaterAnisotropy=2\n";
    content.Write("orvel.cfg", before);
    // "No" comes first because it leaves the file alone, and the second round can start from the
    // same values.
    for (const int button : {wxID_NO, wxID_YES})
    {
        Open();
        {
            // Answers the question of the reset itself and is gone before Close sets up its own
            // answers.
            Answers answers(wxID_YES);
            editor->ProcessCommand(settings_frame::ResetId);
        }
        EXPECT_EQ(Shown(Find(sound_volume.id)), 100);

        // Cancelling keeps the window open and the reset pending, so the next attempt asks again.
        EXPECT_EQ(Close(wxID_CANCEL), one_question);
        ASSERT_TRUE(editor->IsShown());
        EXPECT_EQ(content.Read("orvel.cfg"), before);
        EXPECT_EQ(Close(button), one_question);
        // The reference must be seen to become null before the next round puts a new window into
        // it.
        EXPECT_TRUE(WaitUntil([&] { return !editor; }));
    }
    Entries saved = Parse(content.Read("orvel.cfg"));
    EXPECT_EQ(saved["SoundVolume"] + " " + saved["InvertMouse"] + " " + saved["BumpWaterAnisotropy"], "100 1 0");
}

TEST_F(SettingsEditorTest, TwoEditorsKeepEachOthersChanges)
{
    Open();
    Save();
    // Changes the file through the library, as a second editor would. The save below may write the
    // volume, but must not put back the values this editor read earlier.
    garviklib().SetOrvelConfigInt("GroundDetail", 77);
    garviklib().SetOrvelConfigFloat("BumpWaterAnisotropy", 3);
    Work(Find(sound_volume.id), 12);
    Entries saved = Save();
    EXPECT_EQ(saved["GroundDetail"] + " " + saved["BumpWaterAnisotropy"] + " " + saved["SoundVolume"], "77 3 12");
}

TEST_F(SettingsEditorTest, ASaveThatFailsSaysSo)
{
    Open();
    Work(Find(sound_volume.id), 0);
    // A folder in the place of the file makes writing impossible. Unloading the library then makes
    // the second save fail in another way.
    std::filesystem::create_directory((content.GetPath() + "/orvel.cfg").utf8_string());
    Answers answers(wxID_OK);
    editor->ProcessCommand(settings_frame::SaveId);
    garviklib().Unload();
    editor->ProcessCommand(settings_frame::SaveId);
    EXPECT_EQ(answers.titles, (Texts{"Tavisk Error", "Tavisk Error"}));
    // The change remains pending after a failure, so it can still be saved later.
    EXPECT_TRUE(abstract_panel::changes_pending);
}

TEST_F(SettingsEditorTest, AllOfItIsSeenOnASmallerScreenThanTheLast)
{
    // Larger than the screen is expected to be, and stored before the frame is built, which takes
    // its size from there.
    settings().SetWindowSize("SETTINGSFRAME", wxSize(1920, 1200));
    Open();
    LetEventsRun(200);
    EXPECT_TRUE(wxGetClientDisplayRect().Contains(editor->GetRect()));
}

TEST_F(SettingsEditorTest, APageFollowsTheTabKeyButStaysBelowAClick)
{
    OpenForExperts();
    // Too low for the page, so that there is something to scroll.
    editor->SetSize(770, 300);
    Focus(0, std::rbegin(UI_CBOX)[0].id);
    const auto& page = Find<abstract_panel>(settings_frame::UiTabId);
    // Focusing the last check box must not move the page, or a click would land on something else.
    // Going back with Shift+Tab must scroll to the control that it reaches.
    EXPECT_EQ(page.GetViewStart().y, 0);
    wxUIActionSimulator().Char(WXK_TAB, wxMOD_SHIFT);
    EXPECT_TRUE(WaitUntil([&] { return page.GetViewStart().y > 0; }));
}

TEST_F(SettingsEditorTest, AWrongLibraryLeadsToThePageThatAsksForAnother)
{
    settings().SetGarvikLib("default", "/nowhere/garvik.so");
    Answers answers(wxID_OK);
    // The page's button has led to the box.
    answers.meanwhile = [] { LetEventsRun(20); };
    Open();
    EXPECT_EQ(editor->GetTitle(), "Tavisk");
    EXPECT_EQ(editor->GetMenuBar(), nullptr);

    content.Write("text.so", "no library");
    // Nothing, a file that is no library, a library of another kind, and the right one. The check
    // at the start of each round shows that a wrong path leaves the page in place for another try.
    for (const wxString& path :
         {wxString(), content.GetPath() + "/text.so", FindForeignLibrary(), content.GetLibrary()})
    {
        EXPECT_EQ(Pages(), Texts{"Error!"});
        UseLibrary(*editor, path);
    }
    EXPECT_EQ(answers.titles, (Texts{"Error", "Orvel error", "Orvel error", "Error"}));
    EXPECT_EQ(Pages(), simple_pages);
    EXPECT_NE(editor->GetMenuBar(), nullptr);
    // Asks a newly made Settings object and not the one from settings().
    EXPECT_EQ(Settings().GetCurrentUsedGarvik(), content.GetLibrary());
}

using EditorInQuennetTest = ProgramTest;

TEST_F(EditorInQuennetTest, ThereIsOneEditorAndQuittingOffersToSaveItsChanges)
{
    Start();
    MainWindow& window = ui().GetMainWindow();
    window.ProcessCommand(MainWindow::SettingsEditorId);
    Work(*wxFindWindowByLabel("Tavisk (simple mode)")->FindWindow(sound_volume.id), 12);
    // With an editor already open, the command must not bring a second one. The single question on
    // quitting below shows that.
    window.ProcessCommand(MainWindow::SettingsEditorId);

    Answers answers(wxID_YES);
    ui().Quit();
    EXPECT_EQ(answers.titles, one_question);
    EXPECT_EQ(Parse(content.Read("orvel.cfg"))["SoundVolume"], "12");
}

TEST_F(EditorInQuennetTest, ALibraryThatIsFoundInTheEditorBringsTheMapsToo)
{
    // Has to be set before Start, so that the program comes up without maps.
    Configure("/Orvel/Paths/default/GarvikPath", "/nowhere/garvik.so");
    Answers answers(wxID_OK);
    Start();
    ui().GetMainWindow().ProcessCommand(MainWindow::SettingsEditorId);
    EXPECT_EQ(garvik().GetNumMaps(), 0);
    // The title has no mode in it as long as the library is missing, which is why the window is
    // found by the bare name.
    UseLibrary(*wxFindWindowByLabel("Tavisk"), content.GetLibrary());
    EXPECT_TRUE(WaitUntil([] { return garvik().GetNumMaps() > 0; }));
}
} // namespace
