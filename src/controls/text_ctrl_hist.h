#pragma once

#include "common/line_history.h"

#include <wx/textctrl.h>

class TextCompletionDatabase;

/// The input line of a chat: Up and Down recall the last lines, Tab completes the word before the caret
/// and leaves an empty line. It may hold several lines, pasted. Whoever placed it sends and clears them on
/// `wxEVT_TEXT_ENTER`.
class wxTextCtrlHist : public wxTextCtrl
{
public:
    /// The database has to outlive the line.
    wxTextCtrlHist(TextCompletionDatabase& completions, wxWindow* parent, wxWindowID id,
                   const wxString& value = wxEmptyString, const wxPoint& position = wxDefaultPosition,
                   const wxSize& size = wxDefaultSize);

    /// Leaves the caret where it was. The toolkit would select the text, and the next key would replace it. While
    /// he works in another window it only prepares for his return.
    void SetFocus() override;

private:
    void OnTextEnter(wxCommandEvent& event);
    void OnKeyDown(wxKeyEvent& event);
    void CompleteWord();

    /// What replaces the word; empty when it is unknown or ambiguous.
    wxString GetCompletion(const wxString& word) const;

    TextCompletionDatabase& m_completions;
    LineHistory m_history{LineHistory::EmptyLine};

    wxDECLARE_EVENT_TABLE();
};
