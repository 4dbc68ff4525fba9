#pragma once

#include "support/answers.h"

#include <wx/choicdlg.h>
#include <wx/dirdlg.h>

/// The toolkit's own setter only looks into the folder.
struct ChosenPath : wxDirDialog
{
    using wxDirDialog::m_path;
};

/// Chooses an entry of the first start's wizard, then a folder. Other questions get "Yes".
struct WizardAnswers : Answers
{
    WizardAnswers(int choice, const wxString& folder)
        : Answers([=, this](wxDialog& dialog) { return Choose(dialog, choice, folder); })
    {
    }

    int Choose(wxDialog& dialog, int choice, const wxString& folder)
    {
        if (auto* choices = dynamic_cast<wxSingleChoiceDialog*>(&dialog))
        {
            choices->SetSelection(choice);
            return wxID_OK;
        }
        if (auto* folders = dynamic_cast<wxDirDialog*>(&dialog))
        {
            folders->*(&ChosenPath::m_path) = folder;
            return folder.empty() ? wxID_CANCEL : wxID_OK;
        }
        ++messages;
        return wxID_YES;
    }

    int messages = 0;
};
