#include "moxwell/logon/login_progress_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/windows/stacking.h"

TLoginProgressForm::TLoginProgressForm()
    : Form("LoginProgressForm", "Logging in to the server ...", {360, 90}, wxCAPTION)
{
    KeepAbove(*this, *MainForm, /*has_keyboard*/ false);
    ProgressLabel = NewLabel(this, "ProgressLabel", GetTitle(), wxALIGN_CENTRE_HORIZONTAL);
    SetContent(this, Column({Spring(), ProgressLabel, Spring()}));
}

void TLoginProgressForm::UpdateCaption(const wxString& text)
{
    SetCaption(ProgressLabel, text);
    FitContents();
    Update();
}
