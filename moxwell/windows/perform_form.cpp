/*
 * Edits, stores and runs the commands for the time after login. CommandsListBox is the list
 * itself, with no copy beside it: loading, saving, moving and the Delete key work on its rows, and
 * PerformCommands and FindJoin read them. A command keeps its first character there and is run
 * without it.
 */
#include "moxwell/windows/perform_form.h"

#include "common/guarded.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/lobby/line.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/windows/edited_lists.h"

TPerformForm::TPerformForm() : Form("PerformForm", "Perform", {460, 380})
{
    wxStaticText* label = NewParagraph(this, "Label1",
                                       "Here you can add commands you want to be performed upon connecting to the "
                                       "server (e.g. /join #mychannel, etc.)",
                                       60);
    CmdEdit = NewEdit(this, "CmdEdit");
    wxSizer* adding = RowWithAddButton(CmdEdit, "SpeedButton1", [this] { SpeedButton1Click(); });
    CommandsListBox = NewListBox(this, "CommandsListBox");
    RemoveOnDeleteKey(*CommandsListBox, [this](int row) { CommandsListBox->Delete(row); });
    wxSizer* moving = Column({NewButton(this, "UpButton", "Up", [this] { MoveSelected(-1); }),
                              NewButton(this, "SpTBXButton1", "Down", [this] { MoveSelected(1); })});
    SetContent(this, Column({label, adding, Grow(Row({Tall(Grow(CommandsListBox)), Tall(moving)})),
                             Row({NewLabel(this, "RemoveLabel", "(To remove item, select it and press DELETE)"),
                                  Spring(), NewButton(this, "Button1", "Close", [this] { Close(); })})}));
}

void TPerformForm::LoadCommandListFromFile(const wxString& path)
{
    CommandsListBox->Clear();
    // Just a missing file brings the default command. A file that is there but empty gives an
    // empty list, so a player who removed every command doesn't get this one back.
    if (!wxFileExists(path))
        CommandsListBox->Append("/join #newbies");
    for (const wxString& line : ReadListFile(path))
    {
        if (!line.StartsWith("#"))
            CommandsListBox->Append(line);
    }
}

void TPerformForm::SaveCommandListToFile(const wxString& path) const
{
    const wxArrayString commands = CommandsListBox->GetStrings();
    WriteListFile(path, {commands.begin(), commands.end()});
}

void TPerformForm::PerformCommands() const
{
    // GetStrings returns a copy, so a command that changes the box doesn't disturb the loop.
    for (const wxString& command : CommandsListBox->GetStrings())
        Guarded([&] { MainForm->ProcessCommand(command.Mid(1), false); });
}

int TPerformForm::FindJoin(const wxString& channel) const
{
    for (unsigned index = 0; index < CommandsListBox->GetCount(); ++index)
    {
        // For "#main" the row "/JOIN #Main key" fits: Mid drops the slash, the channel's case is
        // ignored, and the key is a later word that isn't looked at. The first such row counts.
        const Line command(CommandsListBox->GetString(index).Mid(1));
        if ((command.Word(0) == "J" || command.Word(0) == "JOIN") && command.Word(1).IsSameAs(channel, false))
            return index;
    }
    return -1;
}

void TPerformForm::SpeedButton1Click()
{
    const wxString command = CmdEdit->GetValue();
    // A lone "/" or "." is refused too, since nothing is left of it once the first character is
    // dropped.
    if (command.length() <= 1)
        MessageDlg("Invalid command!", MessageKind::Error);
    else if (!command.StartsWith("/") && !command.StartsWith("."))
        MessageDlg("Invalid command! (each command should start with \"/\" character", MessageKind::Error);
    else
    {
        CommandsListBox->Append(command);
        CmdEdit->Clear();
    }
}

void TPerformForm::MoveSelected(int step)
{
    const int from = CommandsListBox->GetSelection();
    const int to = from + step;
    if (from == wxNOT_FOUND || to < 0 || to >= static_cast<int>(CommandsListBox->GetCount()))
        return;
    const wxString command = CommandsListBox->GetString(from);
    // The two rows swap their texts and the selection goes along, so repeated clicks carry the
    // same command on.
    CommandsListBox->SetString(from, CommandsListBox->GetString(to));
    CommandsListBox->SetString(to, command);
    CommandsListBox->SetSelection(to);
}
