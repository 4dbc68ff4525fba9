/*
 * Drives the replay window from outside: recordings are written to a content folder, controls are
 * pressed by name, and the tests compare the list, the message boxes, the files on disk and the
 * lines that reach the lobby server. Windows that a press opens are served by the in_window
 * callback, which has to be set before that press. The folder is read while events run, so a test
 * calls Listed, which waits for the end of loading, before it relies on rows. Rows start out
 * ordered by start time, oldest first.
 */
#include "moxwell/replays/replays_form.h"

#include "moxwell/app/saving.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/launched_game.h"
#include "moxwell/forms/controls.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/lobby/records.h"
#include "moxwell/replays/progress_bar_form.h"
#include "moxwell/replays/recording.h"
#include "moxwell/replays/replay_columns.h"
#include "moxwell/replays/replay_players_list.h"
#include "moxwell/replays/upload_replay_form.h"
#include "moxwell/web_sites_test.h"
#include "moxwell/windows/init_wait_form.h"
#include "moxwell/windows/wait_for_ack_form.h"

#include <wx/clipbrd.h>

namespace
{
class ReplaysFormTest : public WebSitesTest
{
protected:
    // Two readable recordings and one that isn't: broken.sdf can't be parsed, so no list expected
    // below contains it. The early start time puts old.sdf ahead of recordings that keep the
    // default time.
    ReplaysFormTest()
    {
        Recording old{.players = {"spec", "Cid", "Bob"}, .map = "Salt_Flats.smf", .start_time = 1000};
        old.settings += "[RESTRICT]\n{\nUnit0=moonowl;\n}\n";
        // The grade 25 is out of range; the first test expects the form to show it as 10.
        old.appendix = "[COMMENTS]\n{\nLINE1=Fine;\nGRADE=25;\n}\n";
        content.Write("demos/old.sdf", old.Bytes());
        // These settings name no start metal, so its label shows a question mark, and the file
        // isn't listed while the metal filter is on.
        content.Write("demos/new game.sdf", Recording{.settings = "StartPosType=3;\n"}.Bytes());
        content.Write("demos/broken.sdf", "nothing");
    }

    /// The file names in the list, once it has been read.
    static wxString Listed()
    {
        // A wait that times out only records a failure; the list is then read as it stands, so the
        // caller's comparison still shows what was in it.
        EXPECT_TRUE(WaitUntil([] { return !ReplaysForm->IsLoading(); }));
        wxString names;
        for (int row = 0; row < ReplaysForm->VDTReplays->GetRowCount(); ++row)
            names << ReplaysForm->GetReplayFromNode(row)->FileName << ';';
        return names;
    }

    // Moves the focus and then runs the click handler, after which the comments and labels are
    // those of the given row.
    static void Focus(int row)
    {
        ReplaysForm->VDTReplays->SetFocusedRow(row);
        ReplaysForm->VDTReplaysClick();
    }

    /// An engine that notes where and how it was started.
    void AddEngine(const std::string& folder)
    {
        // Asked with /V, the script prints its version and stops. Otherwise it looks for the
        // recording under demos in its working folder and, if it is there, appends the name to a
        // file called watched in that same folder. A line in watched thus proves three things at
        // once: which engine ran, in which folder, and that the recording could be reached from
        // there.
        content.Write(folder + "orvel.exe", "#!/bin/sh\n[ \"$1\" = /V ] && echo Orvel 0.82.3.7 && exit\n"
                                            "[ -f \"demos/$1\" ] && echo \"$1\" >>watched\n");
        std::filesystem::permissions(content.GetPath().utf8_string() + "/" + folder + "orvel.exe",
                                     std::filesystem::perms::owner_all);
    }

    /// Through the host dialog. The lines that the server gets after it has opened the battle.
    std::vector<std::string> HostFocusedReplay()
    {
        // The host dialog opens the replay window to let the user choose; pressing its button here
        // takes the focused row.
        in_window = [](wxDialog& window)
        {
            if (&window == ReplaysForm)
                Press("ReplaysForm.HostReplayButton");
        };
        HostBattleForm->HostReplay1Click();
        // Replaces the callback above before the battle is requested. The server's two answers are
        // sent only once the client waits for them, first the battle's description and then the
        // confirmation of the same number, 5.
        in_window = [&](wxDialog& window)
        {
            if (ComponentOf(&window).Name != "WaitForAckForm")
                return;
            server->Send("BATTLEOPENED 5 1 0 bob 127.0.0.1 8452 4 0 0 0 Twin_Rivers.smf\tAgain\tIron Dawn 1.2");
            server->Send("OPENBATTLE 5");
        };
        return SentBy([] { HostBattleForm->HostButtonClick(); });
    }
};
} // namespace

TEST_F(ReplaysFormTest, ShowsCommentsRenamesAndDeletes)
{
    Start();
    ASSERT_EQ(Listed(), "old.sdf;new game.sdf;");
    ReplaysForm->Show();
    auto& players = Find<ReplayPlayersList>("ReplaysForm.VDTPlayers");
    const auto row_text = [&](int row)
    {
        wxString text;
        for (int column = 0; column < players.GetColumnCount(); ++column)
            text << players.GetCellText(row, column) << '|';
        return text;
    };
    EXPECT_EQ(row_text(0), "Cid|2|2|51|51|52|52|1.01|");
    players.OnHeaderClick(2);
    // Sorted by the third column, Bob comes first and the spectator last, whose second and third
    // cells are empty.
    EXPECT_EQ(row_text(0).BeforeFirst('|') + row_text(2), "Bobspec|||1|1|2|2|1.25|");
    EXPECT_EQ(ReplaysForm->GradeComboBox->GetStringSelection(), "10 - A must-see");
    EXPECT_EQ(Find<wxStaticText>("ReplaysForm.StartMetalLabel").GetLabel(), "Start metal : 1000");
    EXPECT_EQ(Find<wxListBox>("ReplaysForm.DisabledUnitsListBox").GetCount(), 1U);

    Focus(1);
    auto& comments = Find<wxTextCtrl>("ReplaysForm.CommentsRichEdit");
    EXPECT_EQ(comments.GetValue(), "");
    EXPECT_EQ(Find<wxStaticText>("ReplaysForm.StartMetalLabel").GetLabel(), "Start metal : ?");
    EXPECT_EQ(Find<wxStaticText>("ReplaysForm.StartPosLabel").GetLabel(), "Start pos : Choose in lobby");
    EXPECT_TRUE(Find<wxListBox>("ReplaysForm.DisabledUnitsListBox").IsEmpty());
    EXPECT_FALSE(ReplaysForm->SaveButton->IsEnabled());
    comments.SetValue("one; two");
    Press("ReplaysForm.SaveButton");
    // A semicolon ends a value in the recording's text, as in LINE1=Fine; above, so a comment that
    // contains one can't be stored.
    EXPECT_TRUE(NextBox().StartsWith("Invalid character found in comments: \";\"."));
    comments.SetValue("one\n\ntwo");
    SetItemIndex(ReplaysForm->GradeComboBox, 6);
    Press("ReplaysForm.SaveButton");
    EXPECT_FALSE(ReplaysForm->SaveButton->IsEnabled());

    // The name old would collide with old.sdf, so the rename must fail and leave both files alone.
    typed = "old";
    Press("ReplaysForm.RenameButton");
    EXPECT_EQ(NextBox(), "Rename file failed!");
    // The slash becomes an underscore, which keeps the file in its folder, and .sdf is added even
    // though the typed name ends in .SDF.
    typed = "../up.SDF";
    Press("ReplaysForm.RenameButton");
    ASSERT_EQ(Listed(), "old.sdf;.._up.SDF.sdf;");
    comments.SetValue("not saved yet");
    content.Write("demos/late.sdf", Recording{.start_time = 2000}.Bytes());
    const auto look_again = []
    {
        ReplaysForm->Hide();
        ReplaysForm->Present();
        LetEventsRun(100);
    };
    // With an unsaved comment in the edit box, showing the window again must neither drop the text
    // nor reload the list, so late.sdf stays out of it.
    look_again();
    EXPECT_EQ(comments.GetValue() + Listed(), "not saved yetold.sdf;.._up.SDF.sdf;");
    // Clicking the row again discards the unsaved text, and the next look picks up late.sdf. The
    // focus has to follow the file, which moves from row 1 to row 2.
    Focus(1);
    look_again();
    EXPECT_TRUE(WaitUntil([] { return ReplaysForm->GetReplayFromFileName("late.sdf") != nullptr; }));
    EXPECT_EQ(ReplaysForm->GetFocusedReplay()->FileName, ".._up.SDF.sdf");
    ASSERT_EQ(Listed(), "old.sdf;late.sdf;.._up.SDF.sdf;");
    ReplaysForm->VDTReplays->OnHeaderClick(ReplayGradeColumn);
    ASSERT_EQ(Listed(), "old.sdf;.._up.SDF.sdf;late.sdf;");
    Focus(1);
    EXPECT_EQ(comments.GetValue(), "one\n\ntwo");

    // Cancelling the question must leave the files alone; the list after the second, confirmed
    // deletion lacks just the focused one.
    answer = wxID_CANCEL;
    Press("ReplaysForm.DeleteAllVisibleButton");
    answer = wxID_YES;
    Press("ReplaysForm.DeleteButton");
    EXPECT_EQ(boxes.back(), "Are you sure you want to delete .._up.SDF.sdf?");
    EXPECT_EQ(Listed(), "old.sdf;late.sdf;");
}

TEST_F(ReplaysFormTest, FiltersAndPresets)
{
    Start();
    SetText(&Find<wxTextCtrl>("ReplaysForm.FilterValueEdit"), "SALT");
    Press("ReplaysForm.AddFilterButton");
    // A filter that has been added has no effect until filters are enabled. As added, it hides
    // what it matches, and it ignores case: SALT hides the recording on Salt_Flats.smf.
    EXPECT_EQ(Listed(), "old.sdf;new game.sdf;");
    Press("ReplaysForm.EnableFilters");
    EXPECT_EQ(Listed(), "new game.sdf;");

    auto& presets = Find<wxListBox>("ReplaysForm.PresetListBox");
    for (const char* name : {"no salt", "NO SALT", "../up"})
    {
        SetText(&Find<wxTextCtrl>("ReplaysForm.PresetNameEdit"), name);
        Press("ReplaysForm.SavePresetButton");
    }
    // Three saves raise two boxes and the first name stays selected: neither a name that differs
    // only in case nor one that would climb out of the folder becomes the current preset.
    EXPECT_EQ(boxes.size(), 2U);
    EXPECT_EQ(presets.GetStringSelection(), "no salt");

    Press("ReplaysForm.MetalFilter");
    // Changing a filter moves the selection to the default preset, so that the edit doesn't alter
    // the saved one.
    EXPECT_EQ(presets.GetStringSelection(), "default");
    EXPECT_EQ(Listed(), "");
    answer = wxID_YES;
    ReplaysForm->DeleteButtonClick(); // without a row it hits none
    Find<VirtualDrawTree>("ReplaysForm.VDTFilters").OnCellClick(0, 0, 5);
    Press("ReplaysForm.MetalSignButton");
    SetPosition(&Find<wxSpinCtrl>("ReplaysForm.MetalValueEdit"), 1000);
    EXPECT_EQ(Listed(), "old.sdf;");

    // Choosing the saved preset brings back its filters as they were when saved, with the metal
    // filter off.
    SetItemIndex(&presets, 1);
    EXPECT_EQ(Listed(), "new game.sdf;");
    EXPECT_FALSE(Find<wxCheckBox>("ReplaysForm.MetalFilter").GetValue());
    Press("ReplaysForm.DeleteAllVisibleButton");
    EXPECT_EQ(Listed(), "");
    // Deleting all visible replays must spare those that a filter hides.
    EXPECT_NE(content.Read("demos/old.sdf"), "");

    Press("ReplaysForm.ClearPresetsButton");
    EXPECT_EQ(presets.GetCount(), 1U);
    EXPECT_EQ(content.Read("lobby/var/replayFilters/no salt.ini"), "");
    SaveChanges();
    EXPECT_EQ(content.Read("lobby/var/replayFilters/default.ini"), "") << "only at the end";
    Quit();
    EXPECT_NE(content.Read("lobby/var/replayFilters/default.ini").find("Value=SALT"), std::string::npos);
}

TEST_F(ReplaysFormTest, WatchesWithTheEngineThatFits)
{
    content.Write("demos/v75.sdf", Recording{.version = "Orvel 0.75b2", .start_time = 1}.Bytes());
    // Joined to OldOrvel, the version .. would lead back to the content folder, where an orvel.exe
    // does exist. It must not count as a matching engine, so the form has to ask instead.
    content.Write("demos/up.sdf", Recording{.version = "..", .start_time = 2}.Bytes());
    AddEngine("");
    AddEngine("OldOrvel/0.75b2/");
    Start();
    ASSERT_EQ(Listed(), "v75.sdf;up.sdf;old.sdf;new game.sdf;");

    Press("ReplaysForm.WatchButton");
    EXPECT_TRUE(WaitUntil([&] { return content.Read("OldOrvel/0.75b2/watched") == "v75.sdf\n"; }));
    // The old engine has a folder of its own, so watching must also have provided it with maps and
    // mods.
    for (const char* folder : {"/OldOrvel/0.75b2/maps", "/OldOrvel/0.75b2/mods"})
        EXPECT_FALSE(std::filesystem::is_empty(content.GetPath().utf8_string() + folder));

    Focus(1);
    Press("ReplaysForm.WatchButton");
    EXPECT_TRUE(NextBox().EndsWith("Watch with the default orvel.exe (0.82.3.7) ?"));
    // The exact comparison below also shows that the question about up.sdf started nothing. The
    // space in the name checks that the recording is passed as one argument.
    Focus(3);
    Press("ReplaysForm.WatchButton");
    EXPECT_TRUE(WaitUntil([&] { return content.Read("watched") == "new game.sdf\n"; }));
    EXPECT_TRUE(boxes.empty());
}

TEST_F(ReplaysFormTest, UploadsAndTellsWhatTheSiteSaid)
{
    SetEndpoint("OfficialServer", "elsewhere");
    SetEndpoint("NewsSite", "127.0.0.1:1"); // its feed has the same path as the upload
    LogIn();
    Listed();
    bool cancels = false;
    in_window = [&](wxDialog& window)
    {
        if (&window == ProgressBarForm && cancels)
            Press("ProgressBarForm.CancelButton");
        if (&window != UploadReplayForm)
            return;
        UploadReplayForm->DescriptionEdit->AppendText("A close one");
        Press("UploadReplayForm.UploadButton");
        // After a failed upload the window is still modal and would keep the test waiting, so it
        // is cancelled; a successful upload has closed it already.
        if (window.IsModal())
            Press("UploadReplayForm.CancelButton");
    };
    const auto upload = [&]
    {
        Press("ReplaysForm.UploadButton");
        return NextBox();
    };
    EXPECT_TRUE(upload().StartsWith("You need to be logged into the official server"));
    EXPECT_TRUE(sites.web.Requests("/").empty());

    SetEndpoint("OfficialServer", "127.0.0.1");
    EXPECT_TRUE(upload().StartsWith("Your replay has been successfully uploaded."));
    const WebRequest request = sites.web.Requests("/").back();
    EXPECT_EQ(request.Field("postdata[lobbynick]") + request.Field("postdata[description]"), "bobA close one");
    EXPECT_EQ(request.Field("tiedosto"), content.Read("demos/old.sdf"));
    wxTextDataObject link;
    const wxClipboardLocker open;
    EXPECT_TRUE(wxTheClipboard->GetData(link));
    EXPECT_EQ(link.GetText(), sites.web.Url("/replays/1.sdf"));

    EXPECT_EQ(upload(),
              "The upload failed : this replay has already been uploaded. Contact Wexmorn in the lobby to get help.");
    // Replies that fit no known form, including a bare SUCCESS without an address, are quoted to
    // the user as they came.
    for (const std::string reply : {"FAILURE 9", "SUCCESS", ""})
    {
        sites.web.AddPage("/", WebAnswer::Text(reply));
        EXPECT_EQ(upload(), "The upload failed : \"" + reply + "\"\nContact Wexmorn in the lobby to get help.");
    }
    // The held page never answers, which keeps the progress window open until its cancel button is
    // pressed.
    sites.web.Hold("/");
    cancels = true;
    EXPECT_EQ(upload(), "Replays server unavailable or upload cancelled !");

    in_window = [](wxDialog&) { Press("UploadReplayForm.DeleteButton"); };
    Press("ReplaysForm.UploadButton");
    EXPECT_EQ(Listed(), "new game.sdf;");
}

TEST_F(ReplaysFormTest, OffersAnUploadWhateverTheProgramWaitsFor)
{
    Configure("AskUploadReplay", 1);
    content.Write("script.txt", "[GAME]");
    content.Write("demos/played.sdf", Recording().Bytes());
    LogIn({"BATTLEOPENED 4 0 0 bob 127.0.0.1 8452 4 0 0 0 Twin_Rivers.smf\ttitle\tIron Dawn 1.2"});
    LastGame = {Battles.Find(4), nullptr, false, true};
    wxString opened;
    const auto keep = [&]
    {
        opened << "UploadReplayForm";
        Press("UploadReplayForm.CancelButton");
    };

    // The game ends while the content is being loaded. The upload window has to wait until the
    // loading window is gone, and must open just once.
    in_window = [&, has_ended = false](wxDialog& window) mutable
    {
        // It comes twice: for the library, and for the maps.
        if (&window == InitWaitForm)
            return std::exchange(has_ended, true) ? void() : BattleForm->UploadReplayAndLadderReport();
        EXPECT_FALSE(InitWaitForm->IsShown()) << "it would hold back the server's lines";
        keep();
    };
    BattleForm->ReloadMapListButtonClick();
    EXPECT_TRUE(WaitUntil([&] { return opened == "UploadReplayForm"; }));

    in_window = [&](wxDialog& window)
    {
        if (&window == WaitForAckForm)
        {
            server->Send("BATTLEOPENED 5 0 0 bob 127.0.0.1 8452 4 0 0 0 Twin_Rivers.smf\ttitle\tIron Dawn 1.2");
            BattleForm->UploadReplayAndLadderReport();
        }
        if (&window != UploadReplayForm)
            return;
        // The confirmation arrives while the upload window is open on top of the wait for it.
        // Hosting has to complete behind that window; otherwise the wait below times out.
        server->Send("OPENBATTLE 5");
        EXPECT_TRUE(WaitUntil(TBattleForm::IsHosting));
        keep();
    };
    HostBattleForm->Show();
    HostBattleForm->ModsComboBox->SetStringSelection("Iron Dawn 1.2");
    Press("HostBattleForm.HostButton");
    EXPECT_FALSE(HostBattleForm->IsShown()) << "the caller of the window below has its answer";
}

TEST_F(ReplaysFormTest, HostsAReplayWithGapsInItsNumbersButNoCorruptOne)
{
    Recording gaps{.players = {"spec", "Ann", "spec2", "Bob"}, .start_time = 1};
    gaps.settings +=
        "[ALLYTEAM3]\n{\nStartRectLeft=0;\nStartRectTop=0.125;\nStartRectRight=0.3;\nStartRectBottom=1;\n}\n";
    content.Write("demos/gaps.sdf", gaps.Bytes());
    content.Write("demos/side.sdf", Changed(Recording{.start_time = 2}.Bytes(), "Moon", "Mars"));
    LogIn();
    Listed();

    const std::vector<std::string> lines = HostFocusedReplay();
    // The recorded fractions end up on a scale of 0 to 200: 0.3 becomes 60 and 1 becomes 200. The
    // top edge is not the plain product, since 0.125 would give 25 and 24 is expected.
    for (const char* line : {"ADDSTARTRECT 3 0 24 60 200 ", "SCRIPTSTART", "SCRIPT [GAME]", "SCRIPTEND"})
        EXPECT_EQ(std::ranges::count(lines, line), 1) << line << " in " << testing::PrintToString(lines);
    wxString players;
    for (const ClientPtr& player : ReplayClients)
        players << player->Name << player->GetMode() << player->GetTeamNo() << player->GetAllyNo() << ' ';
    // Each entry is the name followed by mode, team and ally number. Ann has team 1 and Bob team
    // 3, so the recording's numbers are kept with their gap rather than closed up.
    EXPECT_EQ(players, "spec000 Ann111 spec2011 Bob133 ");
    EXPECT_EQ(BattleForm->VDTBattleClients->GetRowCount(), 5);
    EXPECT_EQ(BattleForm->EnergyTracker->GetValue(), 1500);
    EXPECT_EQ(BattleForm->StartPosRadioGroup->GetSelection(), 1);
    EXPECT_TRUE(ReplaysForm->WatchButton->IsShown());

    // The battle has to be closed on both sides first, because the next attempt is given the
    // number 5 again.
    BattleForm->DisconnectButtonClick();
    Receive({"BATTLECLOSED 5"});
    Focus(1);
    // The corrupt script comes to light only after the server has opened the battle, so the client
    // has to leave it again and end up with none.
    EXPECT_EQ(std::ranges::count(HostFocusedReplay(), "LEAVEBATTLE"), 1);
    EXPECT_EQ(NextBox(), "Unexpected inconsistency error: Script file is corrupt! Cannot host this replay.");
    EXPECT_FALSE(TBattleForm::IsBattleActive());
}
