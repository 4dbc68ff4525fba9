/*
 * Runs the whole program against a test server and works its smaller windows: keyword and ignore
 * lists, notifications, settings profiles, tips, waiting dialogs and the crash report. Several
 * tests write a settings file before the start, change the lists through the forms, and compare
 * the file after Quit() or a reload. Steps for a modal dialog are queued before it opens, because
 * ShowModal() returns only when it is closed.
 */
#include "moxwell/app/saving.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/battle_state.h"
#include "moxwell/chat/highlighting_form.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_item.h"
#include "moxwell/misc/files.h"
#include "moxwell/preferences/orvel_settings_profile_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/exception_dialog.h"
#include "moxwell/windows/ignore_list_form.h"
#include "moxwell/windows/init_wait_form.h"
#include "moxwell/windows/mute_list_form.h"
#include "moxwell/windows/notifications_form.h"
#include "moxwell/windows/perform_form.h"
#include "moxwell/windows/splash_screen_form.h"
#include "moxwell/windows/tips_form.h"
#include "moxwell/windows/wait_for_ack_form.h"

#include "moxwell/boxes_of.h"
#include "moxwell/moxwell_test.h"
#include "support/window_manager.h"

#include <wx/display.h>
#include <wx/filedlg.h>

using namespace std::string_literals;

namespace
{
wxString Rows(const wxListBox* box)
{
    // The null escape character keeps wxJoin from putting backslashes before semicolons inside a
    // row.
    return wxJoin(box->GetStrings(), ';', '\0');
}

/// The line with its marked stretches in brackets.
wxString Highlighted(const wxString& text, int start)
{
    // The search begins at the character `start`, which lets a caller leave out the name in front
    // of a chat line. Only the last line of the view is examined, so the text has to be added
    // first.
    TExRichEdit& view = *BattleForm->ChatRichEdit;
    view.AddLine(text, Colors.Normal);
    HighlightingForm->CheckLastLineForHighlights(view, start);
    wxString shown;
    // A stretch counts as marked only when it is underlined and navy, so a test using this must
    // configure that colour.
    for (const ChatRun& run : view.GetLastLine())
        shown << (run.underlined && run.color == PackColor(0, 0, 128) ? "[" + run.text + "]" : run.text);
    return shown;
}

/// Runs a step inside the next modal dialog.
void Later(const std::function<void()>& step)
{
    // Queued calls wait for a running event loop. Called right before ShowModal(), this runs the
    // step in the dialog's own loop.
    wxTheApp->CallAfter(step);
}

/// The labels below this window that have less room than their text needs.
void AddCutLabels(const wxWindow& window, wxString& cut)
{
    for (const wxWindow* child : window.GetChildren())
    {
        // Labels that end in an ellipsis are short on purpose and don't count. Of a label with
        // several lines only the first is measured.
        const auto* label = dynamic_cast<const wxStaticText*>(child);
        if (label && label->IsShownOnScreen() && !label->IsEllipsized() &&
            label->GetSize().x < label->GetTextExtent(label->GetLabelText().BeforeFirst('\n')).x)
            cut << label->GetLabelText() << ";";
        // Top-level children are windows of their own and not part of this one's layout.
        if (!child->IsTopLevel())
            AddCutLabels(*child, cut);
    }
}

/// Where everything lies in this window, and the window itself.
wxString DescribePlaces(const wxWindow& window)
{
    const wxRect place = window.GetRect();
    wxString text;
    text << window.GetName() << ": " << place.x << ", " << place.y << ", " << place.width << " x " << place.height
         << "\n";
    for (const wxWindow* child : window.GetChildren())
        if (!child->IsTopLevel())
            text << DescribePlaces(*child);
    return text;
}

class SmallWindows : public MoxwellTest
{
};
} // namespace

TEST_F(SmallWindows, KeywordsAreMarkedAndNamesIgnored)
{
    // The first byte of a line tells whether the case must match: 0 marks "LOL" for "lol", 1 marks
    // only "Bob". The empty keyword marks nothing but must survive saving. The suffix s keeps the
    // null bytes, at which a plain literal would end.
    const std::string keywords = "\0lol\r\n\1aa\r\n\1abc\r\n\1bcd\r\n\1Bob\r\n\1\r\n\0k\xC3\xB6ln\r\n"s;
    content.Write("lobby/var/highlights.dat", keywords);
    // Here the first byte tells whether the entry is switched on. Eve is listed twice and the
    // first entry, which is off, decides. The blank line is dropped on saving, and a line may end
    // without a carriage return.
    content.Write("lobby/var/ignorelist.dat", "\0Eve\r\n\1Eve\r\n\r\n\1Mallory\n"s);
    Configure("HighlightColor", "navy BLUE");
    Start();

    // Matches don't overlap: "abc" takes the letters that "bcd" would need, and an "aa" directly
    // behind another stays unmarked. A start beyond the end of the line marks nothing.
    const std::tuple<wxString, int, wxString> lines[] = {
        {"<lol> LOL lol", 6, "<lol> [LOL] [lol]"},
        {"xaaaa", 0, "x[aa]aa"},
        {"abcd", 1, "[abc]d"},
        {"bob Bob", 1, "bob [Bob]"},
        {L"\u00E4 K\u00D6LN!", 1, L"\u00E4 [K\u00D6LN]!"},
        {"lol", 99, "lol"},
    };
    for (const auto& [text, start, expected] : lines)
        EXPECT_EQ(Highlighted(text, start), expected);
    // Row 4 is "Bob", which now matches in any case. Check() sends no event by itself, so Change()
    // has to report it. The row is set back afterwards because the saved file is compared with the
    // original.
    HighlightingForm->HighlightsCheckListBox->Check(4, false);
    Change(HighlightingForm->HighlightsCheckListBox);
    EXPECT_EQ(Highlighted("bob", 1), "[bob]");
    HighlightingForm->HighlightsCheckListBox->Check(4, true);
    Change(HighlightingForm->HighlightsCheckListBox);

    // "Mallory" is already listed, so "mallory" is not added, although IgnoringUser() does
    // distinguish the case.
    IgnoreListForm->AddToIgnoreList("mallory");
    IgnoreListForm->AddToIgnoreList("Trudy");
    EXPECT_TRUE(IgnoreListForm->IgnoringUser("Mallory"));
    EXPECT_FALSE(IgnoreListForm->IgnoringUser("mallory") || IgnoreListForm->IgnoringUser("Eve"));
    IgnoreListForm->RemoveFromIgnoreList("Mallory");
    IgnoreListForm->Show();
    Press("IgnoreListForm.EnableIgnoresCheckBox");
    Press("IgnoreListForm.DoneButton");
    EXPECT_TRUE(CurrentPreferences.UseIgnoreList);
    // The program may be killed before it ends.
    SaveChanges();
    EXPECT_NE(content.Read("lobby/var/ignorelist.dat").find("Trudy"), std::string::npos);

    Quit();
    EXPECT_EQ(content.Read("lobby/var/highlights.dat"), keywords);
    EXPECT_EQ(content.Read("lobby/var/ignorelist.dat"), "\0Eve\r\n\1Eve\r\n\1Trudy\r\n"s);
}

TEST_F(SmallWindows, NotificationsAndCommandsAreEditedAndKept)
{
    // The first byte is the NotificationKind, and a bar separates the two texts. Kind 7 is unknown
    // and brings up the error box, but the lines after it are still read.
    content.Write("lobby/var/notify.dat", "#comment\r\n\4alpha\r\n\7broken\r\n\0ann|#main\r\n\2\r\n"s);
    EXPECT_EQ(BoxesOf([&] { LogIn(); }), "Error: notification list file seems to be currupt. Try deleting it!");
    EXPECT_TRUE(server->HasGot("JOIN newbies"));

    using enum NotificationKind;
    EXPECT_TRUE(NotificationsForm->FindNotification(JoinsChannel, {"ann", "#main"}));
    EXPECT_FALSE(NotificationsForm->FindNotification(JoinsChannel, {"Ann", "#main"}));
    // The listed "alpha" is found inside the mod's name without regard to case, whereas user names
    // must match exactly.
    EXPECT_TRUE(NotificationsForm->FindNotification(BattleOpensWithMod, {"Alpha Wars 2"}));
    EXPECT_TRUE(NotificationsForm->FindNotification(JoinsMyHostedBattle));
    EXPECT_FALSE(NotificationsForm->FindNotification(JoinsMyBattle));

    // A channel needs its #, a bar would break the format of the file, and "Alpha Wars" is refused
    // because "alpha" already covers it. "100%s" has to come through as plain text and not as a
    // format.
    const std::tuple<NotificationKind, const char*, const char*, const char*> additions[] = {
        {JoinsChannel, "eve", "main", "Invalid"},
        {JoinsChannel, "ann", "#main", "Unable"},
        {BattleOpensWithMod, "Alpha Wars", "", "Unable"},
        {EntersBattle, "", "", "Unable"},
        {EntersBattle, "a|b", "", "Unable"},
        {JoinsChannel, "100%s", "#dev", ""},
    };
    for (const auto& [kind, first, second, warning] : additions)
    {
        // The combo box must list the kinds in the order of the enum.
        SetItemIndex(AddNotificationForm->NotifsComboBox, static_cast<int>(kind));
        SetText(AddNotificationForm->Edit1, first);
        SetText(AddNotificationForm->Edit2, second);
        EXPECT_EQ(BoxesOf([] { Press("AddNotificationForm.AddButton"); }).BeforeFirst(' '), warning) << first;
    }
    NotificationsForm->UpdateNotificationList();
    // The rows are sorted by kind, here 0, 0, 2 and 4, so row 2 is the notification for the hosted
    // battle.
    NotificationsForm->NotificationListBox->SetSelection(2);
    Press("NotificationsForm.SpeedButton2");
    EXPECT_EQ(Rows(NotificationsForm->NotificationListBox), "Player <ann> joins channel <#main>;"
                                                            "Player <100%s> joins channel <#dev>;"
                                                            "Battle opens using <alpha> as a mod");

    // A command needs a slash or a dot in front and something behind it.
    for (const auto& [command, is_refused] : {std::pair("/", true), {"join #dev", true}, {".j #dev", false}})
    {
        SetText(PerformForm->CmdEdit, command);
        EXPECT_EQ(BoxesOf([] { Press("PerformForm.SpeedButton1"); }).StartsWith("Invalid command!"), is_refused);
    }
    PerformForm->CommandsListBox->SetSelection(1);
    Press("PerformForm.UpButton");
    // The command is already at the top, so this second press must change nothing.
    Press("PerformForm.UpButton");
    EXPECT_EQ(SentBy([] { PerformForm->PerformCommands(); }), (std::vector{"JOIN dev"s, "JOIN newbies"s}));

    Quit();
    // An octal escape takes at most three digits, so \000 is the kind and "100%s" the name.
    EXPECT_EQ(content.Read("lobby/var/notify.dat"), "\0ann|#main\r\n\000100%s|#dev\r\n\4alpha\r\n"s);
    EXPECT_EQ(content.Read("lobby/var/perform.dat"), ".j #dev\r\n/join #newbies\r\n");
}

TEST_F(SmallWindows, ProfilesNameTheEnginesSettings)
{
    const wxString low = content.GetPath() + "/low.cfg";
    content.Write("low.cfg", "");
    // The section [default] is not a profile of the list but holds the files used when no profile
    // is asked for.
    content.Write("lobby/var/OrvelSettingsProfiles.ini", "[default]\r\nPlaying=/a/play.cfg\r\n[Low]\r\nFile=" +
                                                             low.utf8_string() + "\r\n[High]\r\nFile=/a/high.cfg\r\n");
    Start();
    TOrvelSettingsProfileForm& form = *OrvelSettingsProfileForm;
    // The second argument tells whether the named profile is wanted. Names match in any case, an
    // unknown one throws, and a default that isn't set gives an empty text.
    EXPECT_EQ(form.GetProfileSettingsFile(false, false, ""), "/a/play.cfg");
    EXPECT_EQ(form.GetProfileSettingsFile(true, false, ""), "");
    EXPECT_EQ(form.GetProfileSettingsFile(true, true, "LOW"), low);
    EXPECT_THROW(form.GetProfileSettingsFile(false, true, "None"), std::runtime_error);

    // The file dialog knows its file only when it has read the folder.
    wxWeakRef<wxFileDialog> files;
    wxTimer confirm;
    // The timer also fires inside the dialog's loop and accepts it once it reports the wanted
    // path.
    confirm.Bind(wxEVT_TIMER,
                 [&](wxTimerEvent&)
                 {
                     if (files && files->IsModal() && files->GetPath() == low)
                         files->EndModal(wxID_OK);
                 });
    confirm.Start(50);
    const auto rename_first = [&](const wxString& name)
    {
        const Answers player(
            [&](wxDialog& dialog)
            {
                files = dynamic_cast<wxFileDialog*>(&dialog);
                // wxID_NONE leaves the file dialog open for the timer, while the other dialog gets
                // the new name typed in.
                return files ? wxID_NONE : Answers::Typing({name})(dialog);
            });
        form.lstCustom->SetSelection(0);
        return BoxesOf([] { Press("OrvelSettingsProfileForm.btEdit"); });
    };
    BattleForm->ChosenSettingsProfile = "Low";
    form.Show();
    ASSERT_TRUE(WaitForKeyboard(form));
    wxUIActionSimulator().Text("gg");
    LetEventsRun(100);
    EXPECT_EQ(form.bePlaying->GetValue(), "/a/play.cfg") << "he has only looked";
    // Both the reserved name and the names in use are compared without case. Square brackets mark
    // sections in the file, so they are turned into round ones, and the blank in front is cut.
    EXPECT_EQ(rename_first("DEFAULT"), "Reserved profile name.");
    EXPECT_NE(rename_first("high"), "");
    EXPECT_EQ(rename_first(" [old] laptop"), "");
    // The battle room refers to the profile by name and must follow when it is renamed or deleted.
    EXPECT_EQ(BattleForm->ChosenSettingsProfile, "(old) laptop");
    form.Close();
    form.LoadProfileFile();
    EXPECT_EQ(Rows(form.lstCustom), "(old) laptop => " + low + ";High => /a/high.cfg");

    form.lstCustom->SetSelection(0);
    Press("OrvelSettingsProfileForm.btDelete");
    EXPECT_EQ(BattleForm->ChosenSettingsProfile, "");
}

TEST_F(SmallWindows, TipsSplashAndMuteLists)
{
    // "##" and a category number begin a tip, and the lines below belong to it until the next
    // "##". The tip with the unreadable number is left out.
    content.Write("lobby/var/tips.txt", "##0 one\r\nline two\r\n##x broken\r\n##0 other\r\n##1 only\r\n");
    // Added to the existing settings, which would be lost otherwise. The missing picture, "low"
    // and "red" can't be used, so the defaults checked below take their place.
    content.Write("Moxwell.ini", content.Read("Moxwell.ini") + "[SplashScreen]\nImage=missing.png\nInfoLabelX=12\n"
                                                               "InfoLabelY=low\nInfoLabelColor=FF0000\n"
                                                               "VersionLabelColor=red\n");
    LogIn();
    TipsForm->chkShowTips->SetValue(true);
    TipsForm->ShowTipsOfCategory(TipCategory::Hosting, false);
    ASSERT_TRUE(TipsForm->IsShown());
    BattleForm->Present();
    ASSERT_TRUE(WaitUntil([] { return BattleForm->IsActive(); }));
    EXPECT_FALSE(WaitUntil([] { return TipsForm->IsActive(); }, 500)) << "the room has opened later than its tip";
    BattleForm->Close();
    EXPECT_FALSE(TipsForm->IsShown()) << "it would get the focus";
    TipsForm->chkShowTips->SetValue(false);
    // With the box unchecked, only a call with true as its second argument shows tips, and even
    // that opens nothing for a category without any.
    TipsForm->ShowTipsOfCategory(TipCategory::Hosting, false);
    TipsForm->ShowTipsOfCategory(TipCategory::Replays, true);
    EXPECT_FALSE(TipsForm->IsShown());
    TipsForm->ShowTipsOfCategory(TipCategory::Hosting, true);
    Press("TipsForm.btNextTip");
    EXPECT_EQ(TipsForm->mmTip->GetValue(), "only");
    TipsForm->ShowTipsOfCategory(TipCategory::General, true);
    // With two tips, the next one must always be the other. Several turns are needed, since a
    // choice by chance could pass a single one.
    for (int turn = 0; turn < 8; ++turn)
    {
        const wxString last = TipsForm->mmTip->GetValue();
        Press("TipsForm.btNextTip");
        EXPECT_EQ(TipsForm->mmTip->GetValue(), last == "other" ? "one\nline two" : "other");
    }
    TipsForm->Close();
    TipsForm->chkShowTips->SetValue(true);
    auto* const input = MainForm->ActiveTab().InputEdit;
    input->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*input));
    for (const wxString text : {"half a sentence", ""})
    {
        input->SetValue(text);
        TipsForm->ShowTipsOfCategory(TipCategory::General, false);
        EXPECT_EQ(TipsForm->IsShown(), text.empty()) << "who is writing isn't disturbed";
    }
    EXPECT_FALSE(WaitUntil([] { return TipsForm->IsActive(); }, 500)) << "who begins to write isn't either";

    const TSplashScreenForm splash;
    EXPECT_EQ(splash.Image1.GetSize(), wxSize(498, 243));
    EXPECT_EQ(splash.InfoLabel.Position, wxPoint(12, 225));
    EXPECT_EQ(splash.InfoLabel.Color, PackColor(255, 0, 0));
    EXPECT_EQ(splash.VersionLabel.Color, 0x6C9DF9);

    // MUTELIST lines name no channel and go to the list begun last.
    Receive({"MUTELISTBEGIN main", "MUTELISTEND", "MUTELISTBEGIN dev", "MUTELIST eve, 5 minutes"});
    EXPECT_EQ(Rows(TMuteListForm::Find("main")->MuteListBox), "--- mute list is empty ---");
    EXPECT_EQ(Rows(TMuteListForm::Find("dev")->MuteListBox), "eve, 5 minutes");
    Receive({"MUTELIST " + std::string(9000, 'x')});
    EXPECT_LT(Rows(TMuteListForm::Find("dev")->MuteListBox).length(), 500u) << "the rest would hold the window";
    // Closed while its list is still arriving: the remaining lines must not open it again.
    TMuteListForm::Find("dev")->Close();
    Receive({"MUTELIST late", "MUTELISTEND"});
    EXPECT_EQ(TMuteListForm::Find("dev"), nullptr);
    EXPECT_NE(TMuteListForm::Find("main"), nullptr);
}

TEST_F(SmallWindows, WaitingEndsWithTheAnswerOrTheWork)
{
    LogIn();
    Later(
        []
        {
            WaitForAckForm->OnCancelHosting("Too many");
            // A tick of the timer after the refusal must not overwrite the reason.
            WaitForAckForm->Timer1Timer();
            EXPECT_EQ(WaitForAckForm->StatusLabel->GetLabel(), "Status: Failed. Reason: Too many");
            Press("WaitForAckForm.CloseButton");
        });
    EXPECT_EQ(WaitForAckForm->ShowModal(), wxID_CANCEL);
    Later(
        []
        {
            WaitForAckForm->OnCancelHosting(wxString('x', 9000));
            EXPECT_LT(WaitForAckForm->StatusLabel->GetLabel().length(), 3000u);
            Press("WaitForAckForm.CloseButton");
        });
    EXPECT_EQ(WaitForAckForm->ShowModal(), wxID_CANCEL);
    Later(
        []
        {
            EXPECT_TRUE(WaitForKeyboard(*WaitForAckForm));
            // The blank would press a focused button and close the dialog.
            wxUIActionSimulator().Text("go on");
            LetEventsRun(300);
            EXPECT_TRUE(WaitForAckForm->IsModal()) << "the blank was for the chat";
            wxUIActionSimulator().Char(WXK_ESCAPE);
        });
    EXPECT_EQ(WaitForAckForm->ShowModal(), wxID_CANCEL);

    // If all minimaps were loaded already, the wait below would prove nothing.
    ASSERT_FALSE(std::ranges::all_of(MapItems, &TMapItem::MinimapLoaded));
    // What the server sends during the wait is handled only after it, so ann is still unknown when
    // Run() returns. A minimap that fails is reported but counts as loaded, or the work would
    // never end.
    server->Send("ADDUSER ann DE 3000");
    EXPECT_EQ(BoxesOf(
                  []
                  {
                      EXPECT_TRUE(InitWaitForm->Run(WaitTask::LoadMinimaps, "Loading"));
                      EXPECT_TRUE(std::ranges::all_of(MapItems, &TMapItem::MinimapLoaded));
                      EXPECT_FALSE(MainForm->GetClient("ann"));
                      EXPECT_TRUE(WaitUntil([] { return MainForm->GetClient("ann") != nullptr; }));
                  }),
              "Loading Night_Moor.smf minimap failed !");

    // An answer that nobody waits for is none.
    InitWaitForm->OnUDPPortAcquiredMessage(1111);
    EXPECT_EQ(AcquiredUdpPort, 0);
    wxTimer answer;
    // The answer must come during the wait, so the timer holds it back until Run() is busy and the
    // source port is known.
    answer.Bind(wxEVT_TIMER,
                [&](wxTimerEvent&)
                {
                    if (InitWaitBusy && MyUdpSourcePort != 0)
                        server->Send("UDPSOURCEPORT 2222");
                });
    answer.Start(50);
    EXPECT_TRUE(InitWaitForm->Run(WaitTask::AcquireUdpPort, "Asking"));
    EXPECT_EQ(AcquiredUdpPort, 2222);
    answer.Stop();
    // The timer may have answered more than once, and a leftover answer must not end the next
    // wait, which has to fail by the disconnection.
    server->CatchUp();

    Later([] { MainForm->TryToDisconnect(); });
    EXPECT_FALSE(InitWaitForm->Run(WaitTask::AcquireUdpPort, "Asking"));
    EXPECT_FALSE(InitWaitBusy);
}

TEST_F(SmallWindows, AnErrorIsShownLoggedAndMailed)
{
    // Stands in for the mail program and writes one argument per line. The result gets its final
    // name only when complete, so the test can't read half of it.
    content.Write("bin/xdg-email", "#!/bin/sh\nprintf '%s\\n' \"$@\" >\"$0.new\" && mv \"$0.new\" \"$0.out\"\n");
    std::filesystem::permissions((content.GetPath() + "/bin/xdg-email").utf8_string(),
                                 std::filesystem::perms::owner_all);
    // The folder goes in front so that this program is found before an installed one.
    wxSetEnv("PATH", content.GetPath() + "/bin:" + wxGetenv("PATH"));
    Start();

    std::vector<wxString> reports;
    const Answers player(
        [&](wxDialog& dialog)
        {
            if (&dialog == CrashDetailsDialog)
            {
                CrashDetailsDialog->RichEdit1->SetValue("I typed; rm -r");
                return static_cast<int>(wxID_OK);
            }
            auto& crash = dynamic_cast<TExceptionDialog&>(dialog);
            reports.push_back(crash.GetReportText());
            // wxID_NONE leaves the crash dialog open, and the queued step works it from within its
            // loop. Only the first report is mailed.
            Later(
                [&crash, sends = reports.size() == 1]
                {
                    if (sends)
                    {
                        Press("ExceptionDialog.SendBtn");
                        // An error reported while a crash dialog is open appears as a plain
                        // message box, not as a second crash dialog.
                        ReportCrash(std::make_exception_ptr(std::logic_error("Again")));
                        EXPECT_EQ(BoxesOf([] { LetEventsRun(100); }), "Again.");
                    }
                    crash.Close();
                });
            return static_cast<int>(wxID_NONE);
        });
    const ExpectedException expected("Out of order");
    Later([] { throw MoxwellError("Out of order"); });
    ASSERT_TRUE(WaitUntil([&] { return reports.size() == 1; }));
    // The main thread is blocked in join() and can't show a dialog meanwhile, so ReportCrash()
    // must return without waiting for it. The thrown 42 is no std::exception and is reported by
    // its type.
    std::thread([] { ReportCrash(std::make_exception_ptr(42), "reader"); }).join();
    ASSERT_TRUE(WaitUntil([&] { return reports.size() == 2; }));

    EXPECT_TRUE(reports[0].StartsWith("Out of order.\r\n\r\nException class: MoxwellError\r\nException address: 0x"));
    for (const char* block : {"Stack list, generated ", "System   : Linux", "List of loaded modules:"})
        EXPECT_TRUE(reports[0].Contains(block)) << block;
    EXPECT_TRUE(reports[1].Contains("Exception class: int\r\nThread: reader\r\n"));

    const wxString log = ReadTextFile(ProgramFile("moxwell_Err.log"));
    EXPECT_TRUE(log.StartsWith(wxString('=', 100) + "\r\n= 2"));
    EXPECT_TRUE(log.Contains(reports[0] + "\r\n" + wxString('=', 100)) && log.EndsWith(reports[1]));
    // The mail program is a process of its own, so its output may come later.
    ASSERT_TRUE(WaitUntil([&] { return !content.Read("bin/xdg-email.out").empty(); }));
    const wxString mail = content.Read("bin/xdg-email.out");
    EXPECT_TRUE(mail.Contains("Lobby Bug Report\n--body\nReporter username :bob\r\n"));
    EXPECT_TRUE(mail.Contains("I typed; rm -r\r\n" + ReportDelimiter() + "\r\n" + reports[0]));
}

TEST_F(SmallWindows, AllOpenWholeAndInTheSameWayAgain)
{
    Start();
    const Answers player(wxID_CANCEL); // some ask something when they open
    const wxRect screen = wxDisplay().GetClientArea();
    // Each form is opened three times and must lie exactly as at first, which catches windows that
    // creep or grow with every opening. The main form stays shown throughout.
    for (const Component* form : AllForms())
    {
        SCOPED_TRACE(form->Name.utf8_string());
        wxWindow* window = form->GetWindow();
        std::string first;
        for (int turn = 0; turn < 3; ++turn)
        {
            window->Show();
            EXPECT_TRUE(WaitUntil([&] { return window->IsShownOnScreen(); }));
            LetEventsRun(100);
            wxString cut;
            AddCutLabels(*window, cut);
            EXPECT_EQ(cut, "");
            // The window manager may place or resize the window after it is shown, so its position
            // is waited for before the places are compared.
            EXPECT_TRUE(WaitUntil([&] { return screen.Contains(GetRectWithFrame(*window)); }));
            const std::string places = DescribePlaces(*window).utf8_string();
            if (turn == 0)
                first = places;
            EXPECT_EQ(places, first);
            if (window != MainForm)
                window->Hide();
        }
    }
}
