#pragma once

#include <wx/event.h>

class Battle;
class IBattle;
class OrvelProcess;
class SinglePlayerBattle;
class Ui;
class wxOrvelProcess;

/// Starts the engine for a battle or a replay, one at a time, and tells its owner when the engine has ended.
class Orvel : public wxEvtHandler
{
public:
    explicit Orvel(Ui& owner);
    ~Orvel() override;

    /// Each says whether the engine was started.
    bool Run(Battle& battle);
    bool RunSinglePlayer(SinglePlayerBattle& battle);
    bool RunReplay(const wxString& filename);

    bool IsRunning() const;

    /// The start script of a battle as this client has to write it: the whole game for its founder, the way to the
    /// founder's engine for everybody else.
    static wxString WriteScriptTxt(IBattle& battle);

private:
    bool LaunchOrvel(const wxString& parameters);
    void OnTerminated(wxCommandEvent& event);

    Ui& m_owner;
    bool m_running = false;
};
