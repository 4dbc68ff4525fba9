#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/ladder/ladder_reply.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences_form.h"

namespace
{
/// The activity is the hint of an empty field, not its text: so the fields stay masked all the time, and nobody can
/// take it for the password.
void ShowInLadderControls(const wxString& password, const wxString& activity)
{
    for (wxTextCtrl* field : {PreferencesForm->LadderPasswordEdit, LogonForm->beLadderPassword})
    {
        field->ChangeValue(password);
        field->SetHint(activity);
    }
    for (wxButton* button : {PreferencesForm->ApplyAndCloseButton, PreferencesForm->ChangeLadderPasswordButton,
                             PreferencesForm->RegisterLadderAccountButton, LogonForm->btLogin,
                             LogonForm->btLadderPassword, LogonForm->btRegisterLadder})
        button->Enable(activity.empty());
}

wxString UserNameInPreferencesWindow()
{
    return OnMain([] { return PreferencesForm->UsernameEdit->GetValue(); });
}

/// False, without a word, when the service has agreed.
bool ReportFailure(const std::optional<LadderMessage>& reply)
{
    if (!reply)
        MainForm->AddMainLog(LadderUnavailable, Colors.Error);
    else if (!reply->IsError())
        return false;
    MessageDlg(reply ? reply->text : wxString(LadderUnavailable), MessageKind::Error);
    return true;
}
} // namespace

std::optional<LadderMessage> TLadderAccountThread::Ask(const wxString& page, const Query& query)
{
    const LadderMessage reply(Fetch(page, query).value_or(""));
    return reply.word.empty() ? std::nullopt : std::optional(reply);
}

void TLadderAccountThread::AskInWindows(const wxString& page, const wxString& password, const wxString& activity)
{
    OnMain([&] { ShowInLadderControls("", activity); });
    const auto reply = Ask(page, {{"username", UserNameInPreferencesWindow()}, {"password", password}});
    OnMain(
        [&]
        {
            ShowInLadderControls(reply && !reply->IsError() ? password : wxString(), "");
            ReportFailure(reply);
        });
}

bool TLadderAccountThread::IsUsablePassword(const wxString& password)
{
    if (password.empty())
        return false;
    if (VerifyName(password))
        return true;
    MessageDlgThread("Your password consists of illegal characters!", MessageKind::Warning);
    return false;
}

void TLadderCheckAccountThread::Execute()
{
    if (!IsUsablePassword(m_password))
        return;
    if (!m_silent)
        return AskInWindows("checkaccount.php", m_password, "Checking password ...");

    const auto reply = Ask("checkaccount.php", {{"username", UserNameInPreferencesWindow()}, {"password", m_password}});
    OnMain(
        [&]
        {
            if (reply && reply->IsError() && CurrentPreferences.LadderPassword == m_password)
                CurrentPreferences.LadderPassword.clear();
            ReportFailure(reply);
        });
}

void TLadderCreateAccountThread::Execute()
{
    wxString password;
    OnMain([&] { InputQuery("Ladder password", "Enter your ladder password :", password, /*secret=*/true); });
    if (IsUsablePassword(password))
        AskInWindows("registeraccount.php", password, "Registering acount ...");
}

TLadderRenameAccountThread::TLadderRenameAccountThread(const wxString& new_name)
    : m_account(CurrentPreferences), m_new_name(new_name)
{
}

bool TLadderRenameAccountThread::IsStillInUse() const
{
    TLogin renamed = m_account;
    renamed.Username = m_new_name;
    return CurrentPreferences.IsSameAccount(m_account) || CurrentPreferences.IsSameAccount(renamed);
}

void TLadderRenameAccountThread::Execute()
{
    if (!OnMain([] { return ConfirmUnasked("Do you want to rename your ladder account too ?"); }))
        return;
    const auto reply =
        Ask("renameaccount.php",
            {{"username", m_account.Username}, {"password", m_account.LadderPassword}, {"newUser", m_new_name}});
    OnMain(
        [&]
        {
            if (reply && reply->IsError() && IsStillInUse())
                PreferencesForm->LadderPasswordEdit->ChangeValue("");
            if (ReportFailure(reply))
                return;
            if (IsStillInUse())
                PreferencesForm->ChangeLogin(&TLogin::Username, m_new_name);
            MessageDlg(reply->text, MessageKind::Information);
        });
}
