#pragma once

#include <wx/string.h>
#include <wx/timer.h>

#include <functional>
#include <optional>

/// The file in the program's folder that tells the engine what to play.
inline constexpr const char* StartScriptName = "script.txt";
inline constexpr const char* EngineName = "orvel.exe";

/// Replaces the file. When that fails it asks whether to try again; false when the player gives up.
bool WriteStartScript(const wxString& path, const wxString& script);

/// Runs the engine in the program's folder, and notices its end. An engine that outlives this goes on running.
class EngineProcess
{
public:
    EngineProcess();

    /// The executable is a name in the program's folder. The arguments are cut at blanks outside quotes.
    /// False, without a box, when it can't be started or the last one still runs.
    bool Start(const wxString& executable, const wxString& arguments, std::function<void()> on_end);
    bool IsRunning() const { return m_process.has_value(); }

private:
    void GameTimerTimer();

    wxTimer m_game_timer;
    std::optional<int> m_process;
    std::function<void()> m_on_end;
};
