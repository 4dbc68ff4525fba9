#include "moxwell/logon/agreement_form.h"

#include "base/rtf.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"

TAgreementForm::TAgreementForm() : Form("AgreementForm", "Agreement", {620, 480}, wxCAPTION)
{
    RichEdit1 = NewMemo(this, "RichEdit1", 12, {}, wxTE_READONLY);
    RadioButton1 =
        NewRadioButton(this, "RadioButton1", "I have read the agreement and agree to the above terms.", {}, wxRB_GROUP);
    RadioButton2 = NewRadioButton(this, "RadioButton2", "I do not agree to these terms.");
    SetContent(this, Column({Grow(RichEdit1), RadioButton1, RadioButton2,
                             Row({Spring(), NewButton(this, "Button1", "Continue", [this] { Button1Click(); })})}));
    // Escape closes the other windows; here it would act on a choice that the player has not made yet.
    Bind(wxEVT_CHAR_HOOK, [](wxKeyEvent& key) { key.Skip(key.GetKeyCode() != WXK_ESCAPE); });
}

void TAgreementForm::SetAgreement(const wxString& rich_text)
{
    RichEdit1->ChangeValue(RtfToText(rich_text));
    RichEdit1->SetInsertionPoint(0);
}

void TAgreementForm::FormShow()
{
    RadioButton2->SetValue(true);
    RadioButton2->SetFocus();
}

void TAgreementForm::Button1Click()
{
    CloseWith(wxID_OK);
    ActOnChoice();
}

bool TAgreementForm::FormCloseQuery()
{
    ActOnChoice();
    return false;
}

void TAgreementForm::ActOnChoice()
{
    if (!RadioButton1->GetValue())
    {
        MainForm->AddMainLog("User has rejected the Agreement ... Disconnecting", Colors.Info);
        MainForm->TryToDisconnect();
    }
    else if (MainForm->ConnectionState == TConnectionState::Connected)
    {
        MainForm->TryToSendCommand("CONFIRMAGREEMENT");
        MainForm->LogIn();
    }
    else
        MainForm->AddMainLog("Unable to send Agreement confirmation to server... Retry later!", Colors.Info);
}
