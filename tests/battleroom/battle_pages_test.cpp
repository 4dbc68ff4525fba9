/*
 * Works the pages of a battle room and its dialogs, and checks the lines that go to the server and
 * what the controls show. Host makes the user the founder, who may change things, and Join makes
 * him a guest. The scripted server confirms nothing by itself, so a test sends the confirmation
 * with Receive when it needs one. Option finds a control by its tag, which is a scope number, an
 * underscore and the option's key: 0 for the game, 1 for the map, 2 for the engine.
 */
#include "battleroom/add_bot_dialog.h"
#include "battleroom/auto_balance_dialog.h"
#include "battleroom/battle_map_tab.h"
#include "battleroom/battle_options_tab.h"
#include "battleroom/battleroom_mm_options_tab.h"
#include "battleroom/map_choice.h"
#include "battleroom/preset_choice.h"
#include "battleroom/single_option_dialog.h"
#include "content/igarvik.h"
#include "controls/spin_ctrl_dbl.h"
#include "lobby/lobby_test.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_window.h"
#include "support/answers.h"
#include "support/content_folder.h"
#include "support/controls.h"
#include "support/shown_text.h"

#include <wx/aui/auibook.h>
#include <wx/choicdlg.h>
#include <wx/eventfilter.h>
#include <wx/listbox.h>
#include <wx/listctrl.h>
#include <wx/radiobox.h>

namespace
{
using Lines = std::vector<std::string>;
using Texts = std::vector<wxString>;
using OptionsTab = BattleroomMMOptionsTab;

Texts Items(const wxItemContainer& list)
{
    const wxArrayString items = list.GetStrings();
    return {items.begin(), items.end()};
}

void Type(wxTextCtrl& field, const wxString& text)
{
    // ChangeValue raises no event, so the Enter below is the only thing the page hears of.
    field.ChangeValue(text);
    Operate(field, wxEVT_TEXT_ENTER);
}

template <typename Choice>
void Pick(Choice& choice, int index, wxEventType type = wxEVT_COMBOBOX)
{
    // Selecting by code raises no event either, so the event of a real choice is sent after it.
    choice.SetSelection(index);
    Operate(choice, type);
}

void Press(wxWindow& parent, const wxString& label)
{
    Click(FindControl<wxButton>(parent, label));
}

/// Takes the selected entry of a list, types "Mine" into a field, and sets a number to 5.
int Agree(wxDialog& dialog)
{
    if (auto* entry = dynamic_cast<wxTextEntryDialog*>(&dialog))
        entry->SetValue("Mine");
    for (wxSpinCtrl* number : FindControls<wxSpinCtrl>(dialog))
        number->SetValue(5);
    // Dialogs with number fields and single choices take over their values only when OK is pressed
    // inside them, so they have to be opened. For the others the return value is enough.
    const bool reads_at_ok = !FindControls<wxSpinCtrl>(dialog).empty() || dynamic_cast<wxSingleChoiceDialog*>(&dialog);
    return reads_at_ok ? Answers::OpenAndPressOk(dialog) : wxID_OK;
}

/// The pages of battle 1, "Iron Dawn 1.2" on "Twin_Rivers.smf". The server repeats nothing by itself.
class BattlePagesTest : public LobbyTest
{
protected:
    BattlePagesTest()
    {
        content.AddSamples();
        // This name and the next differ only in "-" and "_", and both are shown as "A b". They
        // show whether a map is told by its index or by its text.
        content.Write("maps/a/item.lua", "return { name = 'A-b.smf', size = { 4, 4 } }");
        // Each option is awkward in its own way: a section without options, a section that does
        // not exist, a key with an underscore, two items with the same name, numbers that lose
        // digits when shortened, limits that a float cannot hold, and a list without items.
        content.Write("maps/b/item.lua", R"(return { name = 'A_b.smf', size = { 6, 4 }, options = {
            { type = 'section', key = 'empty', name = 'Nothing here' },
            { type = 'bool', key = 'lost', name = 'Lost', section = 'nowhere' },
            { type = 'number', key = 'my_key', name = 'Fine', default = 0.2, min = 0.1, max = 0.7, step = 0.1 },
            { type = 'number', key = 'current', name = 'Current', default = 0.2, min = 0, max = 1 },
            { type = 'list', key = 'twins', name = 'Twins', default = 'a', items = { { 'a', 'Same' }, { 'b', 'Same' } } },
            { type = 'number', key = 'fleet', name = 'Fleet', default = 1000000, min = 0, max = 10000000 },
            { type = 'number', key = 'share', name = 'Share', default = 5, min = 0.2, max = 2000000, step = 0.1 },
            { type = 'list', key = 'none', name = 'No items', items = {} } } })");
        EXPECT_TRUE(garvik().LoadGarvikLib(content.GetLibrary()));
    }

    // Hash and name in the order in which the lines of the protocol carry them.
    static std::string Map(const std::string& name) { return garvik().GetMap(name).hash.utf8_string() + " " + name; }

    void Open(const std::string& founder, const std::string& map)
    {
        Receive({"BATTLEOPENED 1 0 0 " + founder + " 10.0.0.1 8452 8 0 0 " + Map(map) + "\tcome in\tIron Dawn 1.2"});
    }

    void Host(const std::string& map = "Twin_Rivers.smf")
    {
        // The battle is announced like any other, and only OPENBATTLE makes it the user's own.
        Open("me", map);
        Receive({"OPENBATTLE 1"});
    }

    void Join()
    {
        Open("ann", "Twin_Rivers.smf");
        // The hash is that of the installed game, so the guest counts as having it. The second
        // line makes him a member.
        Receive({"JOINBATTLE 1 " + garvik().GetMod("Iron Dawn 1.2").hash.utf8_string(), "JOINEDBATTLE 1 me"});
    }

    Battle& GetBattle() { return GetServer().GetBattle(1); }

    template <typename Page>
    static Page& Find()
    {
        return FindControl<Page>(ui().GetMainWindow().GetJoinTab());
    }

    /// The control of an option, or its "?".
    template <typename Control>
    static Control& Option(const wxString& tag)
    {
        // A control and its "?" share the tag, so the type decides which one is found. A tag
        // without such a control throws in at(0).
        std::vector<Control*> controls = FindControls<Control>(Find<OptionsTab>());
        std::erase_if(controls, [&](Control* control) { return control->GetName() != tag; });
        return *controls.at(0);
    }

    // List 0 holds the units that are allowed, list 1 those that are restricted.
    static wxListBox& Units(int list) { return *FindControls<wxListBox>(Find<BattleOptionsTab>()).at(list); }

    // Joins the second column of the map's facts, each value closed by "|", so six empty facts
    // give "||||||".
    static wxString Facts()
    {
        wxListCtrl& list = FindControl<wxListCtrl>(Find<BattleMapTab>());
        wxString text;
        for (int row = 0; row < list.GetItemCount(); ++row)
            text += list.GetItemText(row, 1) + "|";
        return text;
    }

    ContentFolder content;
};
} // namespace

TEST_F(BattlePagesTest, EachOptionControlEndsInItsLine)
{
    Host();
    const auto type_number = [](const char* tag, const char* text)
    { Type(FindControl<wxTextCtrl>(Option<wxSpinCtrlDbl>(tag)), text); };
    // Clicks turn the default round: fog is on at first and flood is off. The 99999 for maxunits
    // is cut to its maximum of 5000. The start position belongs to the engine, so its tag has no
    // "modoptions" or "mapoptions".
    const std::pair<std::function<void()>, std::string> cases[] = {
        {[] { Click(Option<wxCheckBox>("0_fog")); }, "modoptions/fog=0"},
        {[] { Click(Option<wxCheckBox>("1_flood")); }, "mapoptions/flood=1"},
        {[] { Pick(Option<wxComboBox>("0_gamemode"), 1); }, "modoptions/gamemode=1"},
        {[] { Type(Option<wxTextCtrl>("0_motto"), "Go on"); }, "modoptions/motto=Go on"},
        {[&] { type_number("1_current", "1.25"); }, "mapoptions/current=1.25"},
        {[&] { type_number("0_maxunits", "99999"); }, "modoptions/maxunits=5000"},
        {[] { Pick(FindControl<wxRadioBox>(Find<BattleMapTab>()), 2, wxEVT_RADIOBOX); }, "startpostype=2"},
    };
    // Exactly one line for each action; a second event from the same control would show up here.
    for (const auto& [action, tag] : cases)
        EXPECT_EQ(SentBy(action), Lines{"SETSCRIPTTAGS game/" + tag});

    auto& motto = Option<wxTextCtrl>("0_motto");
    const auto leave = [&motto]
    {
        // The event is sent by hand, so the test does not depend on which window really has the
        // focus.
        wxFocusEvent event(wxEVT_KILL_FOCUS, motto.GetId());
        motto.ProcessWindowEvent(event);
    };
    motto.ChangeValue(wxString('x', 60));
    motto.AppendText("y");
    EXPECT_EQ(motto.GetValue(), wxString('x', 60)) << "the option takes no more";
    motto.ChangeValue("no Enter");
    // ChangeValue clears the mark that the text was edited. It is set again here, as typing would
    // do.
    motto.MarkDirty();
    EXPECT_EQ(SentBy(leave), Lines{"SETSCRIPTTAGS game/modoptions/motto=no Enter"});
    // The text has been sent already, so leaving the field again sends nothing.
    EXPECT_EQ(SentBy(leave), Lines{});
}

TEST_F(BattlePagesTest, OddOptionsWork)
{
    Host("A_b.smf");
    // An option that names an unknown section gets no control, and a section without options gets
    // no box.
    EXPECT_TRUE(FindControls<wxCheckBox>(Find<OptionsTab>(), "Lost").empty());
    EXPECT_TRUE(FindControls<wxStaticBox>(Find<OptionsTab>(), "Nothing here").empty());
    // Both items read "Same", so the key "b" can only be found by position.
    EXPECT_EQ(SentBy([] { Pick(Option<wxComboBox>("1_twins"), 1); }), Lines{"SETSCRIPTTAGS game/mapoptions/twins=b"});

    auto& fleet = FindControl<wxTextCtrl>(Option<wxSpinCtrlDbl>("1_fleet"));
    // Six significant digits would turn this into 1e+06, and 1234567 below into 1.23457e+06.
    EXPECT_EQ(fleet.GetValue(), "1000000");
    EXPECT_EQ(SentBy([&] { Type(fleet, "1234567"); }), Lines{"SETSCRIPTTAGS game/mapoptions/fleet=1234567"});
    EXPECT_EQ(fleet.GetValue(), "1234567");
    // Above the maximum of 10000000, so the maximum is sent.
    EXPECT_EQ(SentBy([&] { Type(fleet, "99999999"); }), Lines{"SETSCRIPTTAGS game/mapoptions/fleet=10000000"});
    auto& share = FindControl<wxTextCtrl>(Option<wxSpinCtrlDbl>("1_share"));
    EXPECT_EQ(SentBy([&] { Type(share, "0.2"); }), Lines{"SETSCRIPTTAGS game/mapoptions/share=0.2"});
    EXPECT_EQ(share.GetValue(), "0.2") << "though no float holds it";
    EXPECT_EQ(SentBy([&] { Type(share, "0.3"); }), Lines{"SETSCRIPTTAGS game/mapoptions/share=0.3"});

    // The arrows reach the ends of a range that no float holds exactly.
    const std::tuple<wxString, wxEventType, const char*> ends[] = {
        {"my_key", wxEVT_SPIN_DOWN, "0.1"}, {"my_key", wxEVT_SPIN_UP, "0.7"}, {"share", wxEVT_SPIN_DOWN, "0.2"}};
    // my_key starts at 0.2: one step down reaches 0.1 and the other seven must stay there. Six of
    // the next eight steps lead up to 0.7. share starts at the 0.3 typed above and reaches its
    // minimum of 0.2 after one step.
    for (const auto& [key, direction, end] : ends)
    {
        auto& arrows = FindControl<wxSpinButton>(Option<wxSpinCtrlDbl>("1_" + key));
        for (int step = 0; step < 8; ++step)
        {
            wxSpinEvent event(direction, arrows.GetId());
            arrows.ProcessWindowEvent(event);
        }
        // Read from the battle as text, so a value such as 0.1000001 would be noticed.
        EXPECT_EQ(GetBattle().GetOptionsWrapper().GetSingleValue(key, ScopeMap), end);
    }
}

TEST_F(BattlePagesTest, AGuestFollowsTheHostAndChangesNothing)
{
    Join();
    EXPECT_EQ(Facts(), "8x8|5-25|20|130|90|1.500|");
    // An unknown option and an unknown unit, "ghost", are mixed in and must not disturb the
    // others. The limit for moonowl comes in a later line than its restriction.
    Receive({"SETSCRIPTTAGS game/modoptions/fog=0\tgame/modoptions/gamemode=1\tgame/modoptions/motto=Hi\t"
             "game/mapoptions/current=2\tgame/startpostype=3\tgame/modoptions/unknown=1",
             "DISABLEUNITS moonowl ghost", "SETSCRIPTTAGS game/restrict/moonowl=2"});
    EXPECT_FALSE(Option<wxCheckBox>("0_fog").GetValue());
    EXPECT_EQ(Option<wxComboBox>("0_gamemode").GetValue(), "Leader lost");
    EXPECT_EQ(Option<wxTextCtrl>("0_motto").GetValue(), "Hi");
    EXPECT_EQ(Option<wxSpinCtrlDbl>("1_current").GetValue(), 2);
    EXPECT_EQ(FindControl<wxRadioBox>(Find<BattleMapTab>()).GetStringSelection(), "Chose before game");
    // The lists of units are filled a little later, so this has to wait. One of the six units has
    // moved to the right, which leaves five on the left.
    EXPECT_TRUE(WaitUntil([] { return Items(Units(1)) == Texts{"Owl Bomber (moonowl) [2]"}; }));
    EXPECT_EQ(Units(0).GetCount(), 5u);

    EXPECT_FALSE(Option<wxCheckBox>("0_fog").IsEnabled());
    EXPECT_FALSE(FindControl<wxRadioBox>(Find<BattleMapTab>()).IsEnabled());
    EXPECT_FALSE(FindControl<PresetChoice>(Find<OptionsTab>()).IsEnabled());
    // A guest may still read the explanations, so the "?" buttons are the only ones enabled.
    for (wxWindow* page : std::initializer_list<wxWindow*>{&Find<OptionsTab>(), &Find<BattleOptionsTab>()})
        for (const wxButton* button : FindControls<wxButton>(*page))
            EXPECT_EQ(button->IsEnabled(), button->GetLabel() == "?") << button->GetLabel();
    Click(Option<wxButton>("0_gamemode"));
    // The tip joins the option's description with the name and description of each item.
    EXPECT_EQ(FindControl<wxStaticText>(Find<QNTipWindow>()).GetLabel(),
              "When a team has lost\n\nEverything lost: The last building and the last unit are gone\n"
              "Leader lost: The first unit is gone");

    auto& maps = FindControl<MapChoice>(Find<BattleMapTab>());
    // A guest's choice becomes a suggestion in the battle's chat, and the control returns to the
    // map that is really played.
    EXPECT_EQ(SentBy([&] { Pick(maps, garvik().GetMapIndex("A_b.smf")); }), Lines{"SAYBATTLEEX suggests A_b.smf"});
    EXPECT_EQ(maps.GetValue(), "Twin Rivers");

    // This map is not installed: its name is still shown, the facts are empty, and only the map's
    // half of the options page says that there are none.
    Receive({"UPDATEBATTLEINFO 1 0 0 123 Far_Away.smf"});
    EXPECT_EQ(maps.GetValue(), "Far Away");
    EXPECT_EQ(Facts(), "||||||");
    EXPECT_EQ(FindControls<wxStaticText>(Find<OptionsTab>(), "no options available").size(), 1u);
}

TEST_F(BattlePagesTest, AnOpenListOfMapsStaysWhereThePlayerIs)
{
    Host();
    auto& pages = dynamic_cast<wxAuiNotebook&>(*Find<BattleMapTab>().GetParent());
    // The page has to be in front before its list can pop up.
    pages.SetSelection(pages.GetPageIndex(&Find<BattleMapTab>()));
    auto& maps = FindControl<MapChoice>(Find<BattleMapTab>());
    maps.Popup();
    auto& list = dynamic_cast<wxVListBox&>(*maps.GetPopupControl());
    const int pointed_at = garvik().GetMapIndex("A_b.smf");
    list.SetSelection(pointed_at);
    // A change of the members, and then one of the map, arrives while the list is open. Neither
    // may move the entry the player points at, and the text of the field waits as well.
    Receive({"JOINEDBATTLE 1 bob", "CLIENTBATTLESTATUS bob 1024 0"});
    EXPECT_EQ(list.GetSelection(), pointed_at);
    Receive({"UPDATEBATTLEINFO 1 0 0 " + Map("Salt_Flats.smf")});
    EXPECT_EQ(list.GetSelection(), pointed_at);
    EXPECT_EQ(maps.GetValue(), "Twin Rivers");
    maps.Dismiss();
    // Closing the list without a choice lets the control catch up with the server's map.
    EXPECT_TRUE(WaitUntil([&] { return maps.GetSelectedMap() == "Salt_Flats.smf"; }));

    // Picking sends the map under the mouse, not the one that arrived in between.
    EXPECT_EQ(SentBy([&] { PickByMouse(maps, pointed_at); }), Lines{"UPDATEBATTLEINFO 0 0 " + Map("A_b.smf")});
}

TEST_F(BattlePagesTest, TheHostsMapTakesTheBoxesAway)
{
    Host();
    GetBattle().AddStartRect(1, 0, 0, 60, 200);
    // Announces the box first. SentBy then returns only the lines that the choice of a map causes.
    GetBattle().SendHostInfo(HI_StartRects);
    auto& maps = FindControl<MapChoice>(Find<BattleMapTab>());
    // Both are shown as "A b".
    EXPECT_EQ(SentBy([&] { Pick(maps, garvik().GetMapIndex("A_b.smf")); }),
              (Lines{"UPDATEBATTLEINFO 0 0 " + Map("A_b.smf"), "REMOVESTARTRECT 1"}));

    // Who comes later would get the value of the map before. All others are known.
    EXPECT_EQ(SentBy([&] { Receive({"UPDATEBATTLEINFO 1 0 0 " + Map("A_b.smf")}); }),
              Lines{"SETSCRIPTTAGS game/mapoptions/current=0.2"});
    // Chosen by the full name, as the shown text would fit A-b.smf too.
    EXPECT_EQ(maps.GetSelectedMap(), "A_b.smf");
    EXPECT_TRUE(Facts().StartsWith("6x4|"));
    // Flood is an option of the map before, so its control has to go.
    EXPECT_TRUE(FindControls<wxCheckBox>(Find<OptionsTab>(), "Flood").empty());
    // The key itself contains an underscore, so only the first one in the tag separates scope and
    // key.
    EXPECT_EQ(Option<wxSpinCtrlDbl>("1_my_key").GetValue(), 0.2);
}

TEST_F(BattlePagesTest, AFloodOfChangesIsShownAndAnsweredOnce)
{
    Join();
    /// Counts the controls that are made anew.
    struct : wxEventFilter
    {
        int FilterEvent(wxEvent& event) override
        {
            // wxEVT_CREATE comes once for each new window. Event_Skip lets the event go on to its
            // usual handlers, so the counting changes nothing.
            made += event.GetEventType() == wxEVT_CREATE;
            return Event_Skip;
        }
        int made = 0;
    } controls;
    wxEvtHandler::AddFilter(&controls);
    std::string lines;
    // 50 rounds of three lines each. The last round is 49, an odd number, so the battle ends on
    // A-b.smf.
    for (int i = 0; i < 50; ++i)
        lines += "ADDSTARTRECT 0 0 0 " + std::to_string(i) + " 9\nREMOVESTARTRECT 0\nUPDATEBATTLEINFO 1 0 0 " +
                 Map(i % 2 ? "A-b.smf" : "A_b.smf") + "\n";
    const Lines sent = SentBy(
        [&]
        {
            // Sent in one piece, so the program finds many changes waiting together instead of one
            // after the other.
            peer.SendBytes(lines);
            peer.CatchUp();
            GetServer().Update(100);
        });
    // The filter is a local object and has to be taken out before it goes out of scope.
    wxEvtHandler::RemoveFilter(&controls);
    EXPECT_EQ(sent.size(), 1u) << "each takes a part of the second in which the player may say something";
    // Over 50 changes of the map this allows fewer than 20 new controls for each, so the page
    // cannot be rebuilt every time.
    EXPECT_LT(controls.made, 1000);
    EXPECT_EQ(FindControl<MapChoice>(Find<BattleMapTab>()).GetSelectedMap(), "A-b.smf");
}

TEST_F(BattlePagesTest, UnitsAreRestrictedAndAllowed)
{
    Host();
    const auto press = [this](const char* label) { return SentBy([&] { Press(Find<BattleOptionsTab>(), label); }); };
    // Nothing is selected in either list, so neither button asks or sends anything.
    EXPECT_EQ(press(">"), Lines{});
    EXPECT_EQ(press("<"), Lines{});

    int questions = 0;
    // Each selected unit gets its own question. The first, for moonwell, is cancelled, so that
    // unit stays allowed while the other two get a limit of 5.
    const Answers answers([&](wxDialog& dialog) { return ++questions == 1 ? wxID_CANCEL : Agree(dialog); });
    for (const char* unit : {"Deep Well (moonwell)", "Heat Tower (suntower)", "Owl Bomber (moonowl)"})
        Units(0).SetStringSelection(unit);
    // Restrictions are sent as a whole: everything is enabled, then the full list is disabled,
    // then the limits follow. Freeing one unit therefore repeats the others.
    EXPECT_EQ(press(">"), (Lines{"ENABLEALLUNITS", "DISABLEUNITS moonowl suntower ",
                                 "SETSCRIPTTAGS game/restrict/moonowl=5\tgame/restrict/suntower=5\t"}));
    EXPECT_EQ(Items(Units(1)), (Texts{"Heat Tower (suntower) [5]", "Owl Bomber (moonowl) [5]"}));

    // Row 0 is the Heat Tower, so only moonowl is left in the lines below.
    Units(1).SetSelection(0);
    EXPECT_EQ(press("<"),
              (Lines{"ENABLEALLUNITS", "DISABLEUNITS moonowl ", "SETSCRIPTTAGS game/restrict/moonowl=5\t"}));
    EXPECT_EQ(press("<<"), Lines{"ENABLEALLUNITS"});
    EXPECT_EQ(Units(0).GetCount(), 6u);
}

TEST_F(BattlePagesTest, PresetsAreSavedLoadedAndDeleted)
{
    Host();
    OptionsTab& page = Find<OptionsTab>();
    auto& presets = FindControl<PresetChoice>(page);
    // No preset is chosen yet, and loading needs a name.
    Press(page, "Load...");
    EXPECT_TRUE(ShownText().Contains("Cannot load an options set without a name"));
    {
        // Answers OK without filling anything in, so the name stays empty and no preset may
        // appear.
        const Answers ok_without_anything(wxID_OK);
        for (const char* label : {"Save...", "Delete...", "Set default..."})
            Press(page, label);
        EXPECT_TRUE(ShownText().Contains("Cannot save an options set without a name."));
        EXPECT_TRUE(settings().GetPresetList().empty());
    }

    const Answers answers(Agree);
    // A second preset shows later that deleting took the right one.
    GetBattle().SavePreset("Another");
    // Flood is saved as on under "Mine" and then switched off again, so that loading has something
    // to restore.
    Click(Option<wxCheckBox>("1_flood"));
    Press(page, "Save...");
    EXPECT_EQ(presets.GetValue(), "Mine");
    Click(Option<wxCheckBox>("1_flood"));
    const Lines lines = SentBy([&] { Press(page, "Load..."); });
    ASSERT_FALSE(lines.empty());
    // Loading sends many options in one line; the last line is the one with the values.
    EXPECT_TRUE(lines.back().starts_with("SETSCRIPTTAGS game/mapoptions/flood=1\t")) << lines.back();
    EXPECT_TRUE(Option<wxCheckBox>("1_flood").GetValue());

    Press(page, "Set default...");
    EXPECT_EQ(settings().GetModDefaultPresetName("Iron Dawn 1.2"), "Mine");
    Press(page, "Delete...");
    EXPECT_EQ(Items(presets), Texts{"Another"}) << "both mean the one that is shown";
}

TEST_F(BattlePagesTest, OneOptionIsChangedInItsDialog)
{
    Host();
    const auto change = [this](const char* tag, const std::function<void(wxDialog&)>& edit)
    {
        // Lives only during this call, so each dialog is answered by its own edit.
        const Answers answers(
            [&](wxDialog& dialog)
            {
                edit(dialog);
                Press(dialog, "Ok");
                return wxID_OK;
            });
        return SentBy([&] { SingleOptionDialog(GetBattle(), tag, Find<OptionsTab>()).ShowModal(); });
    };
    const auto write = [](const wxString& text)
    { return [text](wxDialog& dialog) { FindControl<wxTextCtrl>(dialog).SetValue(text); }; };

    EXPECT_EQ(change("0_fog", [](wxDialog& dialog) { Click(FindControl<wxCheckBox>(dialog)); }),
              Lines{"SETSCRIPTTAGS game/modoptions/fog=0"});
    // Tag 2 leads to an option of the engine, which is sent without a group in its name.
    EXPECT_EQ(change("2_startpostype", [](wxDialog& dialog) { Pick(FindControl<wxComboBox>(dialog), 1); }),
              Lines{"SETSCRIPTTAGS game/startpostype=1"});
    // Numbers are sent with six significant digits, so 0.123456789 becomes 0.123457.
    EXPECT_EQ(change("1_current", [](wxDialog& dialog) { FindControl<wxSpinCtrlDbl>(dialog).SetValue(0.123456789); }),
              Lines{"SETSCRIPTTAGS game/mapoptions/current=0.123457"});
    EXPECT_EQ(change("0_motto", write("Go")), Lines{"SETSCRIPTTAGS game/modoptions/motto=Go"});
    EXPECT_EQ(change("0_motto", write(wxString('x', 60))),
              Lines{"SETSCRIPTTAGS game/modoptions/motto=" + std::string(60, 'x')});
    // None of these tags leads to an option that can be edited; fog, for one, belongs to scope 0.
    // The edit fails the test if a dialog opens all the same.
    for (const char* tag : {"0_resources", "1_fog", "7_fog"})
        EXPECT_EQ(change(tag, [](wxDialog&) { ADD_FAILURE(); }), Lines{});
}

// Each question is open when the server closes the battle, which takes the pages away too. The
// code after the dialog must then neither use the battle or its page nor send or store anything.
TEST_F(BattlePagesTest, ABattleThatEndsUnderADialogCostsOnlyThat)
{
    const auto edit_one_option = [this]
    {
        auto* button = new wxButton(&Find<OptionsTab>(), wxID_ANY);
        // Opened from the handler of a button on the page, like the other questions, so the page
        // goes while its own handler is still running.
        button->Bind(wxEVT_BUTTON, [this](wxCommandEvent&)
                     { SingleOptionDialog(GetBattle(), "0_fog", Find<OptionsTab>()).ShowModal(); });
        Click(*button);
    };
    const std::function<void()> questions[] = {
        [] { Press(Find<OptionsTab>(), "Save..."); },
        [] { Press(Find<OptionsTab>(), "Delete..."); },
        [] { Press(Find<OptionsTab>(), "Set default..."); },
        [] { Press(Find<BattleMapTab>(), "Select"); },
        []
        {
            // Two units would mean two questions. The count of one title below shows that the
            // second is not asked once the battle is gone.
            Units(0).SetSelection(0);
            Units(0).SetSelection(1);
            Press(Find<BattleOptionsTab>(), ">");
        },
        edit_one_option,
    };
    for (const auto& ask : questions)
    {
        // The battle of the round before is closed, so its number 1 can be used again.
        Host();
        GetBattle().SavePreset("Old");
        // Becomes null when the page is destroyed, so its end can be observed without touching it.
        const wxWeakRef<wxWindow> page = &Find<OptionsTab>();
        Answers answers(
            [](wxDialog& dialog)
            {
                if (dynamic_cast<SingleOptionDialog*>(&dialog))
                    Press(dialog, "Ok");
                return Agree(dialog);
            });
        // The lists of units are still to follow when the battle goes.
        answers.meanwhile = [this] { Receive({"ENABLEALLUNITS\nBATTLECLOSED 1"}); };

        EXPECT_EQ(SentBy(ask), Lines{});
        EXPECT_EQ(answers.titles.size(), 1u);
        // Still there and still alone: nothing was deleted, and "Mine" was not saved.
        EXPECT_EQ(wxJoin(settings().GetPresetList(), ','), "Old");
        // The pages are destroyed a little after the battle ends, so this has to wait.
        EXPECT_TRUE(WaitUntil([&] { return !page; }));
    }
}

TEST_F(BattlePagesTest, ABotGetsItsAIAndNick)
{
    // This AI differs from the sample Dozer only in the case of its name, so its entry gets " (2)"
    // to tell them apart.
    content.Write("ai/twin/item.lua", "return { info = { { 'shortName', 'dozer', '' }, { 'version', '1.0', '' } } }");
    ASSERT_TRUE(garvik().LoadGarvikLib(content.GetLibrary()));
    Host();
    {
        AddBotDialog dialog(frame, GetBattle(), false);
        auto& ais = FindControl<wxChoice>(dialog);
        EXPECT_EQ(Items(ais), (Texts{"Dozer 1.0", "Larkspur 0.4", "dozer 1.0 (2)"}));
        EXPECT_EQ(dialog.GetBotNick(), "Bot1");
        FindControl<wxTextCtrl>(dialog).SetValue("my new bot");
        // A nick cannot contain blanks, so they become underscores.
        EXPECT_EQ(dialog.GetBotNick(), "my_new_bot");
        Pick(ais, 1, wxEVT_CHOICE);
        EXPECT_EQ(FindControl<wxListCtrl>(dialog).GetItemText(2, 1), "Attacks early and in small groups");
        // Stores the choice, which the next dialog starts with.
        Press(dialog, "Add Bot");
    }
    {
        const AddBotDialog next_time(frame, GetBattle(), true);
        EXPECT_EQ(next_time.GetAIShortName() + "/" + next_time.GetAIVersion(), "Larkspur/0.4");
    }

    // This library names AIs without a version, so the part after the slash stays empty. An AI
    // written in Lua gets the prefix "LuaAI:", which the list does not show.
    const ContentFolder old_engine("garvik_old.so");
    old_engine.AddSamples();
    ASSERT_TRUE(garvik().LoadGarvikLib(old_engine.GetLibrary()));
    {
        const AddBotDialog dialog(frame, GetBattle(), true);
        EXPECT_EQ(Items(FindControl<wxChoice>(dialog)), (Texts{"drowse", "Sleeper"}));
        FindControl<wxChoice>(dialog).SetSelection(1);
        EXPECT_EQ(dialog.GetAIShortName() + "/" + dialog.GetAIVersion(), "LuaAI:Sleeper/");
    }

    // Without the library there are no AIs: the dialog says so when it is made and cannot add a
    // bot.
    garvik().FreeGarvikLib();
    const Answers answers(wxID_OK);
    const AddBotDialog without_ais(frame, GetBattle(), true);
    EXPECT_EQ(answers.titles, Texts{"No bot-libs found"});
    EXPECT_FALSE(FindControl<wxButton>(without_ais, "Add Bot").IsEnabled());
}

using AutoBalanceDialogTest = WindowTest;

// The dialog is filled from the parameters and read back, and both sides are compared. Strong
// clans count only together with clans, so {0, false, true, 2} shows "None" and comes back as 0 0
// 0 2. Values out of range are brought back in: method 9 becomes Random, which is 1, and size -3
// becomes 0, the automatic choice.
TEST_F(AutoBalanceDialogTest, ShowsWhatItGives)
{
    const std::tuple<BalanceParams, const char*, const char*> cases[] = {
        {{1, true, false, 0}, "Random|Fair|Auto select|", "1 1 0 0"},
        {{0, true, true, 16}, "Divide ranks evenly|Always|16|", "0 1 1 16"},
        {{0, false, true, 2}, "Divide ranks evenly|None|2|", "0 0 0 2"},
        {{9, false, false, -3}, "Random|None|Auto select|", "1 0 0 0"},
    };
    for (const auto& [params, shown, given] : cases)
    {
        const AutoBalanceDialog dialog(frame, params);
        wxString texts;
        for (const wxChoice* choice : FindControls<wxChoice>(dialog))
            texts += choice->GetStringSelection() + "|";
        EXPECT_EQ(texts, shown);
        const auto [method, clans, strong_clans, size] = dialog.GetParams();
        EXPECT_EQ(wxString::Format("%d %d %d %d", method, clans, strong_clans, size), given);
    }
}
