/*
 * Asks for keywords and has the main form's user list select a match. Go closes the form first and
 * then searches; the focus goes to the list only if SelectMatch reports success.
 */
#include "moxwell/users/search_player_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/users/user_list_view.h"

TSearchPlayerForm::TSearchPlayerForm() : Form("SearchPlayerForm", "Search for player", wxDefaultSize, drop_down)
{
    wxStaticText* label = NewLabel(this, "KeywordsLabel", "Search for player :");
    KeywordsEdit = NewEdit(this, "KeywordsEdit", 24);
    wxStaticText* hint =
        NewParagraph(this, "HintLabel", "Hint : Click on GO and then hit F3 to get the next result.", 36);
    wxButton* cancel = NewButton(this, "CancelButton", "Cancel", [this] { Close(); });
    wxButton* go = NewButton(this, "GoButton", "Go!", [this] { GoButtonClick(); });
    // Enter in the text field then works as Go.
    go->SetDefault();
    SetContent(this, Column({label, KeywordsEdit, hint, Row({Spring(), cancel, go})}));
}

void TSearchPlayerForm::FormShow()
{
    KeywordsEdit->SetFocus();
    // Selected whole, so that typing replaces the former words.
    KeywordsEdit->SelectAll();
}

void TSearchPlayerForm::GoButtonClick()
{
    Close();
    if (MainForm->Users->SelectMatch(KeywordsEdit->GetValue(), 0))
        MainForm->ClientsListBox->SetFocus();
}
