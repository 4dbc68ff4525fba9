#include "moxwell/forms/boxes.h"

#include "common/held_lines.h"
#include "common/shorten.h"
#include "moxwell/forms/form.h"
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

int Ask(const wxString& text, MessageKind kind, long buttons)
{
    const Look& look = looks[static_cast<int>(kind)];
    return wxMessageDialog(GetActiveForm(), Shorten(text, longest_message), look.title, look.icon | buttons)
        .ShowModal();
}
} // namespace

void MessageDlg(const wxString& text, MessageKind kind)
{
    HeldLines::WhenFree([=] { MessageDlgAndWait(text, kind); });
}

void MessageDlgAndWait(const wxString& text, MessageKind kind)
{
    Ask(text, kind, wxOK);
}

bool Confirm(const wxString& question, MessageKind kind)
{
    return Ask(question, kind, wxYES_NO) == wxID_YES;
}

bool ConfirmUnasked(const wxString& question, MessageKind kind)
{
    return Ask(question, kind, wxYES_NO | wxNO_DEFAULT) == wxID_YES;
}

void ShowMessage(const wxString& text)
{
    wxMessageDialog(GetActiveForm(), Shorten(text, longest_message), "Moxwell", wxOK | wxICON_NONE).ShowModal();
}

bool InputQuery(const wxString& caption, const wxString& prompt, wxString& value, bool secret)
{
    wxTextEntryDialog dialog(GetActiveForm(), prompt, caption, value,
                             wxTextEntryDialogStyle | (secret ? wxTE_PASSWORD : 0));
    IgnoreFrame(dialog);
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
    IgnoreFrame(dialog);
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
