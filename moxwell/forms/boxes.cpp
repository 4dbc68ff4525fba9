#include "moxwell/forms/boxes.h"

#include "common/held_lines.h"
#include "common/shorten.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/window_functions.h"

#include <wx/msgdlg.h>
#include <wx/numdlg.h>
#include <wx/textdlg.h>

namespace
{
struct Look
{
    const char* title;
    long icon;
};

/// By `MessageKind`.
constexpr Look looks[] = {{"Information", wxICON_INFORMATION},
                          {"Warning", wxICON_WARNING},
                          {"Error", wxICON_ERROR},
                          {"Confirm", wxICON_QUESTION}};

/// By `MessageButtons`.
constexpr long button_styles[] = {wxOK, wxOK | wxCANCEL, wxYES_NO, wxYES_NO | wxNO_DEFAULT, wxYES_NO | wxCANCEL};
} // namespace

int MessageDlg(const wxString& text, MessageKind kind, MessageButtons buttons)
{
    if (HeldLines::AreHeld() && buttons == MessageButtons::Ok)
    {
        HeldLines::WhenFree([=] { MessageDlg(text, kind); });
        return wxID_OK;
    }
    const Look& look = looks[static_cast<int>(kind)];
    const long style = look.icon | button_styles[static_cast<int>(buttons)];
    return wxMessageDialog(GetActiveForm(), Shorten(text, longest_message), look.title, style).ShowModal();
}

bool Confirm(const wxString& question, MessageKind kind)
{
    return MessageDlg(question, kind, MessageButtons::YesNo) == wxID_YES;
}

bool ConfirmUnasked(const wxString& question, MessageKind kind)
{
    return MessageDlg(question, kind, MessageButtons::YesNoUnasked) == wxID_YES;
}

void ShowMessage(const wxString& text)
{
    wxMessageDialog(GetActiveForm(), Shorten(text, longest_message), "Moxwell", wxOK | wxICON_NONE).ShowModal();
}

bool InputQuery(const wxString& caption, const wxString& prompt, wxString& value, bool secret)
{
    wxTextEntryDialog dialog(GetActiveForm(), prompt, caption, value,
                             wxTextEntryDialogStyle | (secret ? wxTE_PASSWORD : 0));
    if (dialog.ShowModal() != wxID_OK)
        return false;
    value = dialog.GetValue();
    return true;
}

wxString InputBox(const wxString& caption, const wxString& prompt, const wxString& default_value)
{
    wxString value = default_value;
    InputQuery(caption, prompt, value);
    return value;
}

bool InputQueryInteger(const wxString& caption, const wxString& prompt, int& value, int minimum, int maximum)
{
    wxNumberEntryDialog dialog(GetActiveForm(), prompt, {}, caption, std::clamp(value, minimum, maximum), minimum,
                               maximum);
    if (dialog.ShowModal() != wxID_OK)
        return false;
    value = static_cast<int>(dialog.GetValue());
    return true;
}

int InputBoxInteger(const wxString& caption, const wxString& prompt, int default_value, int minimum, int maximum)
{
    int value = default_value;
    InputQueryInteger(caption, prompt, value, minimum, maximum);
    return value;
}
