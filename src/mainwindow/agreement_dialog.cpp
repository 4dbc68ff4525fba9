/*
 * Shows an agreement as plain text made from RTF, with a question and two buttons below it. Both
 * buttons end the modal loop through the event table, and the number given to `EndModal` is what
 * the caller gets from `ShowModal`.
 */
#include "mainwindow/agreement_dialog.h"

#include "base/rtf.h"

#include <wx/button.h>
#include <wx/intl.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

AgreementDialog::AgreementDialog(wxWindow* parent, const wxString& agreement)
    : wxDialog(parent, wxID_ANY, _("Accept Agreement"), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER)
{
    constexpr int border = 5;
    const wxSize text_size(500, 300);
    auto* text = new wxTextCtrl(this, wxID_ANY, RtfToText(agreement), wxDefaultPosition, text_size,
                                wxTE_MULTILINE | wxTE_RICH | wxTE_WORDWRAP);
    auto* question = new wxStaticText(this, wxID_ANY, _("Do you accept the terms of this agreement?"));
    auto* yes = new wxButton(this, ID_YES, _("Yes"));
    auto* no = new wxButton(this, ID_NO, _("No"));

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(yes, 0, wxALL, border);
    buttons->AddStretchSpacer();
    buttons->Add(no, 0, wxALL, border);

    auto* rows = new wxBoxSizer(wxVERTICAL);
    // Only the text has a proportion, so it takes all the height that the player adds by resizing.
    rows->Add(text, 1, wxALL | wxEXPAND, border);
    rows->Add(question, 0, wxALL, border);
    rows->Add(new wxStaticLine(this), 0, wxALL | wxEXPAND, border);
    rows->Add(buttons, 0, wxEXPAND);
    SetSizerAndFit(rows);

    // Enter must not accept what nobody has read.
    no->SetDefault();
    no->SetFocus();
    // Escape and the close box now count as a click on "No" and end in `OnNo`. By default they
    // would look for a button with `wxID_CANCEL`, and there is none here.
    SetEscapeId(ID_NO);
}

void AgreementDialog::OnYes(wxCommandEvent&)
{
    EndModal(1);
}

void AgreementDialog::OnNo(wxCommandEvent&)
{
    EndModal(0);
}

wxBEGIN_EVENT_TABLE(AgreementDialog, wxDialog)
    EVT_BUTTON(ID_YES, AgreementDialog::OnYes)
    EVT_BUTTON(ID_NO, AgreementDialog::OnNo)
wxEND_EVENT_TABLE()
