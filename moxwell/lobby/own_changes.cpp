/*
 * Notes the player's own changes in `OwnChanges` before sending them to the server.
 */
#include "moxwell/lobby/own_changes.h"

#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/text.h"

void ForgetOwnBattleChanges()
{
    OwnChanges.ForgetAllBut("MYSTATUS");
}

void SendOwnChange(const wxString& command, const wxString& parameters)
{
    OwnChanges.NoteSent(command, parameters);
    MainForm->TryToSendCommand(command, parameters);
}

void SendScriptTags(const std::vector<wxString>& tags)
{
    // Noted one by one, though sent as one command. Only the first '=' divides: "a=b=c" is noted
    // as "a" with "b=c".
    for (const wxString& tag : tags)
        OwnChanges.NoteSent(tag.BeforeFirst('='), tag.AfterFirst('='));
    MainForm->TryToSendCommand("SETSCRIPTTAGS", JoinStringList(tags, "\t"));
}
