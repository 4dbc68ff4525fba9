/*
 * Starts and stops the lobby's scripts, and offers them a clicked link before the browser gets it.
 * A start needs scripts to be allowed and not yet running; a stop ends the interpreter first and
 * then clears away the icon types and control moves that scripts left behind.
 */
#include "moxwell/forms/boxes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/scripts/interpreter.h"
#include "moxwell/scripts/player_icons.h"
#include "moxwell/scripts/script_controls.h"

void TMainForm::initLobbyScript()
{
    if (!CurrentPreferences.ScriptWarningMsgShown)
        MessageDlgAndWait(
            "Experimental lobby scripts are now enabled. You can disable them in the options if they create "
            "issues. Lobby scripts allow you to extend Moxwell with new functionality. You can add or remove "
            "them in the Orvel\\lobby\\Python\\scripts directory.",
            MessageKind::Information);
    CurrentPreferences.ScriptWarningMsgShown = true;

    if (CurrentPreferences.ScriptsDisabled || ScriptsRunning)
        return;
    if (!StartInterpreter(ProgramFile("lobby\\Python\\engine")))
    {
        // Later calls then return before they try to start Python again.
        CurrentPreferences.ScriptsDisabled = true;
        AddMainLog("An error occured when initializing the scripts.", Colors.Error);
    }
}

void TMainForm::RichEditURLClick(const wxString& url)
{
    // A true answer means that a script has dealt with the link.
    if (!ScriptOnURLClick(url))
        OpenURLInDefaultBrowser(url);
}

void StopLobbyScripts()
{
    StopInterpreter();
    ForgetPlayerIconTypes();
    ReturnMovedControls();
}
