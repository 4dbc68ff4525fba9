/*
 * Writes a battle's start script to disk and starts the engine on it, or starts the engine on a
 * replay. Each way of starting ends in `LaunchOrvel`, which refuses a second engine and hands the
 * command line to a thread or to a toolkit process. Either watcher queues the same exit event, and
 * `OnTerminated` then frees the watcher and tells the owner. `m_running` stays set from a
 * successful start until that event is handled.
 */
#include "battle/orvel.h"

#include "base/checks.h"
#include "base/replace_file.h"
#include "battle/battle.h"
#include "battle/orvel_process.h"
#include "battle/single_player_battle.h"
#include "settings/engine_profile.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/filefn.h>
#include <wx/filename.h>
#include <wx/intl.h>
#include <wx/log.h>
#include <wx/utils.h>

namespace
{
wxString GetScriptPath()
{
    return settings().GetCurrentUsedDataDir() + wxFILE_SEP_PATH + "script.txt";
}

wxString Quoted(const wxString& path)
{
    return "\"" + path + "\"";
}

/// The player has asked for a game, and would wait for it.
void TellOfFailure(const wxString& reason)
{
    Ui::ShowNotice(_("Orvel error"), reason, wxICON_EXCLAMATION);
}

/// A name without a folder is one that the system finds.
bool CanBeStarted(const wxString& engine)
{
    // None has been chosen yet.
    if (engine.empty())
        return false;
    wxPathList folders;
    folders.AddEnvList("PATH");
    // `FindValidPath` gives an empty path for a name that is not on PATH, and that counts as not
    // executable.
    return wxFileName::IsFileExecutable(engine.Contains(wxFILE_SEP_PATH) ? engine : folders.FindValidPath(engine));
}
} // namespace

Orvel::Orvel(Ui& owner) : m_owner(owner)
{
    Bind(OrvelProcessExitEvt, &Orvel::OnTerminated, this, orvel_process_exit_id);
}

Orvel::~Orvel()
{
    // The toolkit still needs the process object while the engine runs, so it is cut loose and
    // deletes itself later. Otherwise it is null or left from a start that failed.
    if (m_running && m_process)
        m_process->ForgetParent();
    else
        delete m_process;
}

bool Orvel::Run(Battle& battle)
{
    // `SaveScript` catches the writer's exceptions, so the flag is cleared even when no script
    // could be written.
    battle.SetScriptGenerating(true);
    const bool is_saved = SaveScript(battle);
    battle.SetScriptGenerating(false);
    if (!is_saved)
        return false;
    m_owner.OnScriptWritten(battle);

    const wxString options = battle.GetAutoHost().GetEnabled() ? "/minimise /quit 1000000000 " : "";
    return LaunchOrvel(options + " " + Quoted(GetScriptPath()), GetCurrentUsedProfile());
}

bool Orvel::RunSinglePlayer(SinglePlayerBattle& battle)
{
    return SaveScript(battle) && LaunchOrvel(Quoted(GetScriptPath()), GetCurrentUsedProfile());
}

bool Orvel::RunReplay(const wxString& filename, const EngineProfile& engine)
{
    wxLogMessage("%s", "launching orvel with replay: " + filename);
    return LaunchOrvel(Quoted(filename), engine);
}

/// Without a new script no engine may start: the old one tells of another game.
bool Orvel::SaveScript(IBattle& battle)
{
    const wxString path = GetScriptPath();
    if (wxFileExists(path) && !wxIsWritable(path))
        wxLogError("Access denied to script.txt.");
    try
    {
        // The script is complete before `ReplaceFile` is called. An exception from the writer, as
        // for a bot whose owner has left, thus ends in the same clean-up as a failed write.
        if (ReplaceFile(path, WriteScriptTxt(battle).utf8_string()))
            return true;
    }
    catch (const std::exception& error)
    {
        wxLogMessage("%s", error.what());
    }
    wxLogError("Couldn't write script.txt");
    if (wxFileExists(path))
        wxRemoveFile(path);
    m_owner.ShowMessage(_("Orvel error"), _("Couldn't write script.txt"));
    return false;
}

bool Orvel::LaunchOrvel(const wxString& parameters, const EngineProfile& engine)
{
    if (m_running)
    {
        wxLogError("Orvel already running!");
        TellOfFailure(_("You cannot start a orvel instance while another is already running"));
        return false;
    }
    // `Quoted` adds exactly two quotes to the parameters. Any more come from the path itself and
    // would shift the places where `SplitCommandLine` divides the words.
    if (engine.binary.Contains("\"") || parameters.Freq('"') != 2)
    {
        wxLogError("A path with a double quote can't be passed to the engine.");
        return false;
    }
    const wxString command_line = Quoted(engine.binary) + " " + parameters;
    wxLogMessage("orvel call params: %s", command_line);

    // This has to come before the check and the start: a relative engine path is looked up from
    // here, and `SetCommand` records this folder for the thread.
    wxSetWorkingDirectory(engine.data_folder);
    if (!CanBeStarted(engine.binary))
    {
        wxLogError("Can't start %s", engine.binary);
        TellOfFailure(wxString::Format(_("The engine can't be started:\n%s\nYou can choose another one on options tab "
                                         "--> Orvel."),
                                       engine.binary));
        return false;
    }
    m_running = settings().GetUseOldOrvelLaunchMethod() ? StartChildProcess(command_line) : StartThread(command_line);
    return m_running;
}

bool Orvel::StartThread(const wxString& command_line)
{
    m_thread = std::make_unique<OrvelProcess>(this);
    m_thread->SetCommand(command_line);
    return m_thread->Start();
}

bool Orvel::StartChildProcess(const wxString& command_line)
{
    const std::vector<wxString> words = SplitCommandLine(command_line);
    std::vector<const wchar_t*> arguments;
    for (const wxString& word : words)
        arguments.push_back(word.wc_str());
    arguments.push_back(nullptr);
    // An object left from a failed start is used again, since `OnTerminated` frees it only after
    // an engine has ended.
    if (!m_process)
        m_process = new wxOrvelProcess(this);
    return wxExecute(arguments.data(), wxEXEC_ASYNC | wxEXEC_MAKE_GROUP_LEADER, m_process) > 0;
}

void Orvel::OnTerminated(wxCommandEvent&)
{
    LOG_ENTRY();
    // Cleared before the owner is told, so that `IsRunning` is already false inside its callback.
    m_running = false;
    m_thread.reset();
    delete m_process;
    m_process = nullptr;
    m_owner.OnOrvelTerminated(true);
}
