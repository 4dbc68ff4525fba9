#pragma once

#include <wx/dialog.h>

class wxTextCtrl;

/// Who did what: a read-only text with a bold name before each reason.
class CreditsDialog : public wxDialog
{
public:
    CreditsDialog(wxWindow* parent, const wxString& title, int owner);

    void AddCredit(const wxString& name, const wxString& reason);

private:
    wxTextCtrl* m_text;
};
