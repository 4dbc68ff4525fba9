/*
 * Lets the player type an away message and go away with it, either just this once or saved under a
 * title. Both buttons first check the input, then hand over to the main form's SetAway, which sets
 * the status and chooses the text. The saved kind joins AwayMessages and is used by its index; the
 * other kind replaces the standard text afterwards.
 */
#include "moxwell/users/away_message_form.h"

#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/text.h"

namespace
{

constexpr size_t shortest_message = 4;

} // namespace

TAwayMessageForm::TAwayMessageForm() : Form("AwayMessageForm", "New away message ...", wxDefaultSize, fixed)
{
    wxStaticText* title_label = NewLabel(this, "TitleLabel", "Title :");
    TitleEdit = NewEdit(this, "TitleEdit", 40);
    wxStaticText* message_label = NewLabel(this, "MessageLabel", "Message :");
    MessageEdit = NewMemo(this, "MessageEdit");
    wxButton* cancel = NewButton(this, "CancelButton", "Cancel", [this] { Close(); });
    wxButton* save = NewButton(this, "SaveAndUseButton", "Save and Use", [this] { SaveAndUseButtonClick(); });
    wxButton* use = NewButton(this, "UseButton", "Use", [this] { UseButtonClick(); });
    use->SetFont(use->GetFont().Bold());
    SetContent(this, Column({title_label, TitleEdit, message_label, MessageEdit, Row({Spring(), cancel, save, use})}));
}

void TAwayMessageForm::FormShow()
{
    // Fitted before centring, since the position depends on the final size.
    FitContents();
    CenterFormOverAnotherForm(this, MainForm);
    TitleEdit->SetFocus();
}

bool TAwayMessageForm::HasMessage() const
{
    return MessageEdit->GetValue().length() >= shortest_message;
}

wxString TAwayMessageForm::Message() const
{
    return MakeSentence(SplitAtChar(MessageEdit->GetValue(), '\n'), 0);
}

void TAwayMessageForm::UseButtonClick()
{
    if (!HasMessage())
    {
        MessageDlg("You must enter a message (4 char min) !", MessageKind::Warning);
        return;
    }
    if (!MyClient)
        return;
    // SetAway puts its standard sentence into AwayMessage, so the typed text must be set after it.
    MainForm->SetAway(TMainForm::AwayWithoutSavedMessage);
    MainForm->AwayMessage = Message();
    Close();
}

void TAwayMessageForm::SaveAndUseButtonClick()
{
    if (TitleEdit->IsEmpty() || !HasMessage())
    {
        MessageDlg("You must enter a title and a message (4 char min) !", MessageKind::Warning);
        return;
    }
    // Must be in the list before SetAway looks it up: with two messages saved, the new one has
    // index 2.
    MainForm->AwayMessages.push_back({TitleEdit->GetValue(), Message()});
    MainForm->SetAway(MainForm->AwayMessages.size() - 1);
    MainForm->SaveAwayMessages();
    Close();
}
