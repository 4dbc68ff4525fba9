/*
 * Finds the users, battles and tabs that a line names, and shows login steps, alerts and dialogs
 * for the handlers. Lookups that go through Required abandon the line when nothing is found, while
 * FindPrivateTab leaves that case to its caller.
 */
#include "moxwell/lobby/remote_helpers.h"

#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/logon/login_progress_form.h"
#include "moxwell/mainwindow/main_form.h"

ClientPtr ClientAt(const Line& line, int index)
{
    return Required(AllClients.Find(line.Word(index)));
}

BattlePtr BattleAt(const Line& line, int index)
{
    return Required(Battles.Find(line.Integer(index)));
}

TMyTabSheet& ChannelTabAt(const Line& line, int index)
{
    // The server sends channel names without the "#" that their tabs carry.
    return *Required(MainForm->FindTab("#" + line.Word(index)));
}

TMyTabSheet* FindPrivateTab(const wxString& name)
{
    TMyTabSheet* const tab = MainForm->FindTab(name);
    return tab && !tab->IsChannel() && !tab->IsLocal() ? tab : nullptr;
}

void ShowLoginStep(const wxString& previous_command, const wxString& caption)
{
    if (MainForm->LoginInProgress && MainForm->LastCommand == previous_command)
        LoginProgressForm->UpdateCaption(caption);
}

void Notify(const wxString& header, const wxString& message)
{
    constexpr int display_time = 2000;
    MainForm->AddNotification(header, message, -1, false, display_time);
}

void ShowModalOnce(wxDialog& dialog)
{
    // A second line can arrive while the first one's dialog is still running.
    if (!dialog.IsShown())
        dialog.ShowModal();
}
