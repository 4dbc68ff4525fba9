#include "content/igarvik.h"
#include "controls/color_button.h"
#include "controls/user_menu.h"
#include "lobby/user_actions.h"
#include "mainwindow/main_options_tab.h"
#include "mainwindow/main_window.h"
#include "preferences/group_options_panel.h"
#include "preferences/lobby_options_tab.h"
#include "preferences/orvel_options_tab.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include "support/answers.h"
#include "support/controls.h"
#include "support/program_test.h"
#include "support/window_test.h"

#include <wx/fileconf.h>
#include <wx/listbox.h>
#include <wx/listctrl.h>
#include <wx/uiaction.h>

namespace
{
using Texts = std::vector<wxString>;

Texts Rows(const wxListBox& list)
{
    const wxArrayString rows = list.GetStrings();
    return {rows.begin(), rows.end()};
}

Texts Rows(const wxListCtrl& list)
{
    Texts rows;
    for (int row = 0; row < list.GetItemCount(); ++row)
        rows.push_back(list.GetItemText(row));
    return rows;
}

class OptionsTest : public ProgramTest
{
protected:
    static MainOptionsTab& Options() { return ui().GetMainWindow().GetOptionsTab(); }

    template <typename Page>
    static Page& Open(OptionsPage page)
    {
        ui().GetMainWindow().ShowOptionsPage(page);
        Page& window = FindControl<Page>(Options());
        EXPECT_TRUE(window.IsShownOnScreen());
        return window;
    }

    static void Press(const wxString& label) { Click(FindControl<wxButton>(Options(), label)); }

    static wxString Saved(const wxString& key)
    {
        return wxFileConfig("", "", wxGetHomeDir() + "/.quennet/quennet.conf", "", wxCONFIG_USE_LOCAL_FILE).Read(key);
    }
};
} // namespace

TEST_F(OptionsTest, RestoreDropsTheEditsOfAllPagesAndApplySavesThem)
{
    const struct
    {
        const char* label;
        const char* key;
        bool before;
    } switches[] = {{"Autoconnect on lobby start", "/Server/Autoconnect", true},
                    {"report statistics", "/General/reportstats", false},
                    {"automatically check for updates", "/General/AutoUpdate", false},
                    {"Show Tooltips?", "/GUI/ShowTooltips", true},
                    {"Show big icons in mainwindow tabs?", "/GUI/UseTabIcons", true},
                    {"Save chat logs", "/ChatLog/chatlog_enable", false}};
    LogIn();
    wxTextCtrl& engine = FindControl<wxTextCtrl>(Open<OrvelOptionsTab>(OptionsPage::Engine));
    wxTextCtrl* port = nullptr;
    for (wxTextCtrl* field : FindControls<wxTextCtrl>(Options()))
        port = field->GetValue() == "8453" ? field : port;
    ASSERT_TRUE(port);
    const auto edit = [&]
    {
        engine.SetValue("/opt/orvel");
        port->SetValue("9000");
        Click(FindControl<wxRadioButton>(Options(), "Match nearest"));
    };

    edit();
    for (const auto& setting : switches)
        Click(FindControl<wxCheckBox>(Options(), setting.label));
    Press("Restore");
    Press("Apply");
    EXPECT_EQ(Saved("/Orvel/Paths/default/OrvelBinPath"), "");
    EXPECT_EQ(Saved("/Torrent/Port"), "8453");
    EXPECT_EQ(Saved("/General/CompletionMethod"), "2");

    edit();
    for (const auto& setting : switches)
    {
        EXPECT_EQ(Saved(setting.key), setting.before ? "1" : "0") << setting.key;
        Click(FindControl<wxCheckBox>(Options(), setting.label));
        Press("Apply");
        EXPECT_EQ(Saved(setting.key), setting.before ? "0" : "1") << setting.key;
    }
    EXPECT_EQ(Saved("/Orvel/Paths/default/OrvelBinPath"), "/opt/orvel");
    EXPECT_EQ(Saved("/Torrent/Port"), "9000");
    EXPECT_EQ(Saved("/General/CompletionMethod"), "1");
    EXPECT_FALSE(FindControl<wxAuiNotebook>(ui().GetMainWindow()).GetPageBitmap(0).IsOk());
}

TEST_F(OptionsTest, TooltipsComeAndGoAtOnce)
{
    struct Tipped : wxPanel
    {
        using wxPanel::wxPanel;
        void GTKApplyToolTip(const char* tip) override { shown_tip = tip ? tip : ""; }
        std::string shown_tip;
    };
    LogIn();
    Open<LobbyOptionsTab>(OptionsPage::General);
    auto* window = new Tipped(&ui().GetMainWindow());
    window->SetToolTip("a tip");
    for (const std::string expected : {"", "a tip"})
    {
        Click(FindControl<wxCheckBox>(Options(), "Show Tooltips?"));
        Press("Apply");
        EXPECT_EQ(window->shown_tip, expected);
    }
}

TEST_F(OptionsTest, APageFollowsTheTabKeyButStaysBelowAClick)
{
    LogIn();
    ui().GetMainWindow().SetSize(880, 400);
    auto& page = Open<LobbyOptionsTab>(OptionsPage::General);
    auto& last = FindControl<wxCheckBox>(page, "Show big icons in mainwindow tabs?");
    const auto is_in_sight = [&] { return page.GetScreenRect().Contains(last.GetScreenRect()); };
    ASSERT_TRUE(WaitUntil([&] { return !is_in_sight(); }));
    auto& below = FindControl<wxButton>(Options(), "Restore");
    below.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(below));
    wxUIActionSimulator().Char(WXK_TAB, wxMOD_SHIFT);
    EXPECT_TRUE(WaitUntil(is_in_sight));

    below.SetFocus();
    page.Scroll(0, page.GetViewStart().y - 1);
    const wxRect place = last.GetScreenRect();
    const bool was_on = last.GetValue();
    wxUIActionSimulator mouse;
    mouse.MouseMove(place.GetPosition() + wxPoint(10, place.height / 2));
    // The first clicks may come before the screen has followed.
    for (int clicks = 0; clicks < 20 && last.GetValue() == was_on; ++clicks)
    {
        LetEventsRun(200);
        mouse.MouseClick();
        LetEventsRun(200);
    }
    EXPECT_NE(last.GetValue(), was_on);
    EXPECT_EQ(last.GetScreenRect(), place);
}

TEST_F(OptionsTest, ApplyKeepsWhatWasChangedElsewhere)
{
    LogIn();
    auto& page = Open<LobbyOptionsTab>(OptionsPage::General);
    wxCheckBox& autoconnect = FindControl<wxCheckBox>(page, "Autoconnect on lobby start");
    Click(FindControl<wxCheckBox>(page, "report statistics"));

    settings().SetAutoconnect(false);
    const int start_mode = !settings().GetTorrentAutoStartMode();
    settings().SetTorrentAutoStartMode(start_mode);
    settings().SetOrvelBinary("other", "/other/orvel.exe");
    settings().SetGarvikLib("other", content.GetLibrary());
    settings().SetOrvelCurrentIndex("other");
    Press("Apply");
    EXPECT_EQ(Saved("/Server/Autoconnect"), "0");
    EXPECT_EQ(settings().GetTorrentAutoStartMode(), start_mode);
    EXPECT_EQ(Saved("/Orvel/Paths/other/OrvelBinPath"), "/other/orvel.exe");
    EXPECT_EQ(Saved("/General/reportstats"), "1") << "an edit stays";

    Options().Hide();
    settings().SetAutoconnect(true);
    Options().Show();
    EXPECT_TRUE(autoconnect.GetValue());
}

TEST_F(OptionsTest, TheDefaultBrowserKeepsThePathOfTheOwnOne)
{
    LogIn();
    auto& page = Open<LobbyOptionsTab>(OptionsPage::General);
    wxTextCtrl& path = FindControl<wxTextCtrl>(page);
    Click(FindControl<wxRadioButton>(page, "Specify:"));
    path.SetValue("/usr/bin/surf");
    Press("Apply");
    EXPECT_FALSE(settings().GetWebBrowserUseDefault());

    Click(FindControl<wxRadioButton>(page, "Default Browser."));
    EXPECT_TRUE(path.IsEmpty() && !path.IsEnabled());
    Press("Apply");
    EXPECT_TRUE(settings().GetWebBrowserUseDefault());
    Click(FindControl<wxRadioButton>(page, "Specify:"));
    EXPECT_EQ(path.GetValue(), "/usr/bin/surf");
}

TEST_F(OptionsTest, AWrongLibraryIsReportedAndAnotherCanBeChosen)
{
    LogIn();
    auto& page = Open<OrvelOptionsTab>(OptionsPage::Engine);
    wxTextCtrl& library = *FindControls<wxTextCtrl>(page).at(1);
    Answers player(wxID_OK);

    library.SetValue("/nowhere/garvik.so");
    Press("Apply");
    EXPECT_EQ(player.titles, Texts{"Orvel error"});
    EXPECT_EQ(Saved("/Orvel/Paths/default/GarvikPath"), "/nowhere/garvik.so");
    EXPECT_FALSE(garvik().IsLoaded());

    library.SetValue(content.GetLibrary());
    Press("Apply");
    EXPECT_EQ(player.titles.size(), 1u);
    EXPECT_GT(garvik().GetNumMaps(), 0);
}

TEST_F(OptionsTest, ANewcomerFindsHisEngineAndHasItsMapsAtOnce)
{
    Configure("/General/firstrun", "1");
    Configure("/Orvel/Paths/default/GarvikPath", "");
    Answers player(wxID_OK);
    Start();
    ASSERT_TRUE(WaitUntil([] { return Options().HasPages(); }));
    auto& page = FindControl<OrvelOptionsTab>(Options());
    EXPECT_TRUE(page.IsShownOnScreen());
    EXPECT_EQ(Rows(FindControl<wxListBox>(Options().GetGroupOptionsPanel())), Texts{"Default"});

    wxTextCtrl& engine = FindControl<wxTextCtrl>(page);
    engine.SetValue("typed");
    Click(FindControl<wxButton>(page, "Find"));
    EXPECT_EQ(engine.GetValue(), "typed") << "a vain search changes nothing";

    content.AddEngine();
    std::filesystem::create_directory_symlink(content.GetPath().utf8_string(),
                                              (wxGetHomeDir() + "/orvel").utf8_string());
    Click(FindControl<wxButton>(page, "Auto Configure"));
    Press("Apply");
    EXPECT_GT(garvik().GetNumMaps(), 0);
    EXPECT_EQ(Saved("/Orvel/Paths/default/OrvelBinPath"), wxGetHomeDir() + "/orvel/orvel.exe");
}

TEST_F(OptionsTest, GroupsAreMadeChangedAndRemoved)
{
    LogIn();
    useractions().UpdateUI();
    EXPECT_FALSE(Options().HasPages());
    auto& page = Open<GroupOptionsPanel>(OptionsPage::Groups);
    wxListBox& groups = FindControl<wxListBox>(page);
    wxListBox& members = *FindControls<wxListBox>(page).at(1);
    wxCheckBox& highlight = FindControl<wxCheckBox>(page, "Highlight");
    const std::vector<wxButton*> remove = FindControls<wxButton>(page, "Remove");
    EXPECT_FALSE(highlight.IsEnabled());
    EXPECT_TRUE(settings().GetGroups().empty());

    useractions().AddGroup("Default");
    EXPECT_TRUE(highlight.IsEnabled()) << "a user's menu may make the first group";
    Answers player(Answers::Typing({"Friends", "", "fRIENDS", "clan", "mates"}));
    for (const char* shown : {"Friends", "Default", "Friends", "clan"})
    {
        Press("Add New..");
        EXPECT_EQ(groups.GetStringSelection(), shown);
    }

    int actions = ActionNone;
    for (const auto& [label, action] : {std::pair{"Notify login/logout", ActionNotifyLogin},
                                        {"Ignore Chat", ActionIgnoreChat},
                                        {"Notify Hosted Battles", ActionNotifyHosted},
                                        {"Ignore PM", ActionIgnorePm},
                                        {"Notify Status Change", ActionNotifyStatus},
                                        {"Autokick", ActionAutokick},
                                        {"Highlight", ActionHighlight}})
    {
        Click(FindControl<wxCheckBox>(page, label));
        EXPECT_EQ(useractions().GetGroupAction("clan"), actions |= action) << label;
    }
    EXPECT_EQ(useractions().GetGroupAction("Friends"), ActionNone);

    for (const char* nick : {"carl", "Zed", "bob"})
        useractions().AddUserToGroup("clan", nick);
    EXPECT_EQ(Rows(members), (Texts{"Zed", "bob", "carl"}));
    members.Select(0);
    members.Select(2);
    Operate(members, wxEVT_LISTBOX);
    Click(*remove[1]);
    EXPECT_EQ(Rows(members), Texts{"bob"});
    EXPECT_FALSE(remove[1]->IsEnabled());

    Click(*remove[0]);
    Click(*remove[0]);
    EXPECT_EQ(Rows(groups), (Texts{"Default", "Friends"})) << "the default group stays";
    EXPECT_FALSE(highlight.GetValue());
    EXPECT_EQ(FindControl<ColorButton>(page).GetColor(), *wxRED);
    EXPECT_FALSE(useractions().IsKnown("bob"));

    QN_GENERIC::CreateGroupForUser("bob");
    EXPECT_EQ(groups.GetStringSelection(), "mates") << "the player is about to change its settings";
    EXPECT_EQ(Rows(members), Texts{"bob"});
}

TEST_F(OptionsTest, MembersArePickedAmongThoseOnlineOrTyped)
{
    LogIn({"ADDUSER Zed SE 1", "ADDUSER amy US 1", "ADDUSER Bob DE 1", "ADDUSER foe DE 1"});
    useractions().AddUserToGroup("foes", "foe");
    useractions().AddGroup("Clan");
    auto& page = Open<GroupOptionsPanel>(OptionsPage::Groups);

    const auto write = [](wxDialog& dialog)
    {
        EXPECT_TRUE(WaitForKeyboard(dialog));
        wxUIActionSimulator().Text("bo");
        wxUIActionSimulator().Char(WXK_RETURN);
    };
    int button = wxID_CANCEL;
    Answers player(
        [&](wxDialog& dialog)
        {
            if (button == wxID_NONE)
            {
                dialog.CallAfter([&] { write(dialog); });
                return button;
            }
            wxListCtrl& list = FindControl<wxListCtrl>(dialog);
            wxTextCtrl& filter = FindControl<wxTextCtrl>(dialog);
            wxTextCtrl& names = *FindControls<wxTextCtrl>(dialog).at(1);
            EXPECT_EQ(Rows(list), (Texts{"amy", "Bob", "Zed"}));
            list.SetItemState(0, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
            list.SetItemState(2, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
            EXPECT_EQ(names.GetValue(), "Zed;amy");

            filter.SetValue("bO");
            EXPECT_EQ(Rows(list), Texts{"Bob"});
            filter.SetValue("");
            EXPECT_EQ(list.GetSelectedItemCount(), 2);
            list.SetItemState(0, 0, wxLIST_STATE_SELECTED);
            EXPECT_EQ(names.GetValue(), "Zed");
            names.AppendText(", offline;foe ann");
            return button;
        });
    Press("Add..");
    EXPECT_TRUE(settings().GetGroupMembers("Clan").empty());
    button = wxID_OK;
    Press("Add..");
    EXPECT_EQ(Rows(*FindControls<wxListBox>(page).at(1)), (Texts{"Zed", "offline"}));
    button = wxID_NONE;
    Press("Add..");
    EXPECT_TRUE(useractions().IsKnown("Bob")) << "the one row that the filter leaves";
}
