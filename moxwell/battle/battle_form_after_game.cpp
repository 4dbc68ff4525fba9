/*
 * Follows up a finished game: it may offer the replay for upload, and reports a ladder game to the
 * ladder's service. UploadReplayAndLadderReport gathers at once what the next game could change,
 * namely the record of the game, the copied files and the replay's name. The dialogs and the
 * upload wait until they can be shown, and the report comes last because it carries the link that
 * the replay offer returned.
 */
#include "moxwell/battle/battle_form.h"

#include "common/held_lines.h"
#include "moxwell/battle/launched_game.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/ladder/ladder_reply.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/sites.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/replays/progress_bar_form.h"
#include "moxwell/replays/replay_file.h"
#include "moxwell/replays/upload_replay_form.h"

namespace
{
/// Empty when the engine has left none, as after a crash: all are older than the script that it was started with.
wxString FindReplayOfLastGame()
{
    // With a script written at 20:00, a newest replay of 19:30 gives an empty name and one of
    // 20:40 is taken. If the script's time can't be read, last_write_time returns the smallest
    // time, and the newest replay counts.
    const ReplayFiles replays = FindReplayFiles(ReplaysFolder());
    const auto newest = std::ranges::max_element(replays, {}, &ReplayFiles::value_type::second);
    std::error_code missing;
    const auto start = std::filesystem::last_write_time(ProgramFile(StartScriptName).utf8_string(), missing);
    return newest != replays.end() && newest->second >= start ? newest->first : wxString();
}

constexpr const char* infolog_name = "infolog.txt";

/// Where the report finds its copy of one of the game's files.
wxString CopyForReport(const wxString& name)
{
    return ProgramFile("lobby\\var\\reported_" + name);
}

/// The next game writes them anew, perhaps while the replay of this one is still on offer.
void CopyFilesForReport()
{
    // Keeps wxWidgets from showing its own error messages when there is no old copy to remove or a
    // file can't be copied.
    const wxLogNull no_box;
    for (const char* name : {infolog_name, StartScriptName})
    {
        // Removed first so that a failed copy leaves no file behind. ReportToLadder then finds it
        // missing instead of sending the files of an earlier game.
        wxRemoveFile(CopyForReport(name));
        wxCopyFile(ProgramFile(name), CopyForReport(name));
    }
}

void ReportToLadder(const BattlePtr& battle, const wxString& replay_link)
{
    const wxString infolog = CopyForReport(infolog_name);
    const wxString script = CopyForReport(StartScriptName);
    if (!wxFileExists(infolog) || !wxFileExists(script))
    {
        MessageDlg("Error : infolog.txt or script.txt not found !", MessageKind::Error);
        return;
    }
    const std::optional<wxString> reply =
        ProgressBarForm->Upload(TProgressBarForm::Mode::LadderReport, LadderServiceBase() + "report.php",
                                {{"username", CurrentPreferences.Username},
                                 {"password", CurrentPreferences.LadderPassword},
                                 {"replay", replay_link},
                                 {"submit", "submit"},
                                 {"infolog", ProgramFile(infolog_name), infolog},
                                 {"script", ProgramFile(StartScriptName), script}});
    if (!reply)
        return MainForm->AddMainLog(LadderUnavailable, Colors.Error);

    const LadderMessage message(*reply);
    // The upload takes time, and the player may have left or entered another battle meanwhile. The
    // line is only said in the battle that the game belongs to.
    if (message.IsNotice() && battle == CurrentBattle)
        MainForm->TryToSendCommand("SAYBATTLEEX", "has successfully reported the game.");
    if (!message.word.empty())
        MessageDlg(message.text, MessageKind::Information);
}
} // namespace

void TBattleForm::UploadReplayAndLadderReport()
{
    const LaunchedGame game = LastGame;
    if (!game.battle || game.battle->BattleType != NormalBattle)
        return;
    // Someone who only watched a ladder game sends no report.
    const bool is_reported = game.ladder && game.was_player;
    if (is_reported)
        CopyFilesForReport();

    // With the preference off, only the host of a ladder game is offered the upload. Another
    // player of that game still reports, with an empty link.
    const bool is_offered = CurrentPreferences.AskUploadReplay || (game.ladder && game.was_host);
    const wxString replay = is_offered ? FindReplayOfLastGame() : wxString();
    HeldLines::WhenFree(
        [=]
        {
            const wxString description = game.ladder ? "Ladder battle : " + game.ladder->Name : wxString();
            const wxString link = replay.empty() ? wxString() : UploadReplayForm->Offer(replay, description);
            // The inner function may run after this one has returned, so it holds its own copies
            // of the battle and the link.
            if (is_reported)
                ProgressBarForm->WhenFree([battle = game.battle, link] { ReportToLadder(battle, link); });
        });
}
