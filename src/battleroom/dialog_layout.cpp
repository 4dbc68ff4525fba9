/*
 * Puts the caller's finished content and two buttons into one sizer, then fits the dialog to it
 * and centres it.
 */
#include "battleroom/dialog_layout.h"

#include "common/window_utils.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/sizer.h>
#include <wx/statline.h>

void LayOutDialog(wxDialog& dialog, wxSizer* content, const wxString& ok_label)
{
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(new wxButton(&dialog, wxID_CANCEL, _("Cancel")));
    buttons->AddStretchSpacer();
    auto* ok = new wxButton(&dialog, wxID_OK, ok_label);
    ok->SetDefault();
    buttons->Add(ok, wxSizerFlags().Border(wxLEFT, 10));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->SetMinSize(dialog.FromDIP(wxSize(340, -1)));
    sizer->Add(content, wxSizerFlags(1).Expand().Border(wxALL, 10));
    sizer->Add(new wxStaticLine(&dialog), wxSizerFlags().Expand());
    sizer->Add(buttons, wxSizerFlags().Expand().Border(wxALL, 10));
    // Comes after everything is added, because the dialog takes its size from the sizer: at least
    // 340 wide before scaling, and as high as the content needs.
    dialog.SetSizerAndFit(sizer);
    CentreWhenShown(dialog);
}
