#pragma once

#include <wx/event.h>

#include <memory>

class Battle;
class IBattle;
class OrvelProcess;
class SinglePlayerBattle;
class Ui;
class wxOrvelProcess;
struct EngineProfile;

/// Starts the engine for a battle or a replay, one at a time, and tells its owner when the engine has ended.
class Orvel : public wxEvtHandler
{
public:
    explicit Orvel(Ui& owner);
    /// An engine that still runs goes on without the lobby.
    ~Orvel() override;

    /// Each says whether the engine was started.
    bool Run(Battle& battle);
    bool RunSinglePlayer(SinglePlayerBattle& battle);
    bool RunReplay(const wxString& filename, const EngineProfile& engine);

    bool IsRunning() const { return m_running; }

    /// The start script of a battle as this client has to write it: the whole game for its founder, the way to the
    /// founder's engine for everybody else.
    static wxString WriteScriptTxt(IBattle& battle);

private:
    bool SaveScript(IBattle& battle);
    bool LaunchOrvel(const wxString& parameters, const EngineProfile& engine);
    bool StartThread(const wxString& command_line);
    bool StartChildProcess(const wxString& command_line);
    void OnTerminated(wxCommandEvent& event);

    Ui& m_owner;
    // One of the two watches the engine that runs.
    std::unique_ptr<OrvelProcess> m_thread;
    wxOrvelProcess* m_process = nullptr;
    bool m_running = false;
};
