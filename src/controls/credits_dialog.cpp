/*
 * Shows a read-only text that AddCredit extends by one entry per call, the name in bold and the
 * reason in the normal font.
 */
#include "controls/credits_dialog.h"

#include "controls/message_box.h"

#include <wx/frame.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>

CreditsDialog::CreditsDialog(wxWindow* parent, const wxString& title, int owner)
    : wxDialog(parent, wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxFRAME_FLOAT_ON_PARENT)
{
    SetIcon(GetMessageBoxIcon(owner));
    m_text = new wxTextCtrl(this, wxID_ANY, wxEmptyString, wxDefaultPosition, FromDIP(wxSize(420, 260)),
                            wxTE_READONLY | wxTE_MULTILINE | wxTE_RICH);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_text, wxSizerFlags(1).Expand());
    sizer->Add(CreateButtonSizer(wxOK), wxSizerFlags().Expand().Border(wxALL, 10));
    SetSizerAndFit(sizer);
    // Fitting changes the size, so centring comes after it.
    CentreOnParent();
}

void CreditsDialog::AddCredit(const wxString& name, const wxString& reason)
{
    // The default style applies to text appended afterwards, so it is set before each part.
    // Without the second change the reason would be bold too.
    m_text->SetDefaultStyle(wxTextAttr(wxNullColour, wxNullColour, wxFontInfo(10).Bold()));
    m_text->AppendText(name + ": ");
    m_text->SetDefaultStyle(wxTextAttr(wxNullColour, wxNullColour, *wxNORMAL_FONT));
    m_text->AppendText(reason + "\n\n");
}
