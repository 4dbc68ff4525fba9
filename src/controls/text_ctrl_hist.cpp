/*
 * Handles the special keys of a chat input line and leaves the others to the text box. Enter
 * stores the text in the history before the event travels on, so it is kept even if a later
 * handler clears the line. Up and Down walk through that history. Tab looks up the word before the
 * caret in the completion database and replaces it, or rings the bell when nothing fits.
 */
#include "controls/text_ctrl_hist.h"

#include "base/text_util.h"
#include "common/pasted_lines.h"
#include "controls/text_completion_database.h"
#include "settings/settings.h"

#include <gtk/gtk.h>
#include <wx/regex.h>
#include <wx/utils.h>

namespace
{
const size_t history_limit = 32;
// The setting that lets the best of several matches win; with another value an ambiguous word
// stays as it is.
const int match_nearest = 1;
} // namespace

wxBEGIN_EVENT_TABLE(wxTextCtrlHist, wxTextCtrl)
    EVT_TEXT_ENTER(wxID_ANY, wxTextCtrlHist::OnTextEnter)
    EVT_KEY_DOWN(wxTextCtrlHist::OnKeyDown)
wxEND_EVENT_TABLE()

wxTextCtrlHist::wxTextCtrlHist(TextCompletionDatabase& completions, wxWindow* parent, wxWindowID id,
                               const wxString& value, const wxPoint& position, const wxSize& size)
    : wxTextCtrl(parent, id, value, position, size, wxTE_PROCESS_ENTER | wxTE_PROCESS_TAB), m_completions(completions)
{
    AcceptPastedLines(*this);
}

void wxTextCtrlHist::SetFocus()
{
    const long caret = GetInsertionPoint();
    // While the player works in another window, wxWidgets' own would take the focus away from that.
    if (wxGetTopLevelParent(FindFocus()) == wxGetTopLevelParent(this))
        wxTextCtrl::SetFocus();
    else
        gtk_widget_grab_focus(m_focusWidget);
    SetInsertionPoint(caret);
}

void wxTextCtrlHist::OnTextEnter(wxCommandEvent& event)
{
    m_history.Add(GetValue(), history_limit);
    event.Skip();
}

void wxTextCtrlHist::OnKeyDown(wxKeyEvent& event)
{
    // Passed on, Up and Down would move the focus to the next control.
    switch (event.GetKeyCode())
    {
    case WXK_UP:
        m_history.Recall(*this, -1);
        break;
    case WXK_DOWN:
        m_history.Recall(*this, 1);
        break;
    case WXK_TAB:
        // An empty line has nothing to complete, and the focus has to get out of it.
        if (IsEmpty())
            Navigate(event.ShiftDown() ? wxNavigationKeyEvent::IsBackward : wxNavigationKeyEvent::IsForward);
        else
            CompleteWord();
        break;
    default:
        event.Skip();
    }
}

void wxTextCtrlHist::CompleteWord()
{
    // The text is cut at the caret, so the $ ties the word to it: "hi [ab]c" gives "[ab]c".
    static const wxRegEx word_at_end("[\\p{L}\\p{N}_\\[\\]]+$", wxRE_ADVANCED);
    const wxString before = GetRange(0, GetInsertionPoint());
    const wxString word = word_at_end.Matches(before) ? word_at_end.GetMatch(before) : wxString();
    const wxString completion = word.empty() ? wxString() : GetCompletion(word);
    if (completion.empty())
    {
        wxBell();
        return;
    }

    // For "hi ab, all" with the caret after "ab" and the completion "abc", this is "hi abc". The
    // tail ", all" is read before ChangeValue moves the caret, which then goes to 6.
    const wxString completed = before.Left(before.length() - word.length()) + completion;
    ChangeValue(completed + GetRange(GetInsertionPoint(), GetLastPosition()));
    SetInsertionPoint(completed.length());
}

wxString wxTextCtrlHist::GetCompletion(const wxString& word) const
{
    const CompletionHashMap found = m_completions.GetMapping(word);
    if (found.size() == 1)
        return found.begin()->second;
    if (found.empty() || settings().GetCompletionMethod() != match_nearest)
        return wxString();

    wxArrayString expansions;
    for (const auto& [key, expansion] : found)
        expansions.Add(expansion);
    // The candidates were found by key, but the nearest is chosen among the expansions. One
    // shorter than the typed word counts as no match.
    const wxString best = GetBestMatch(expansions, word);
    return best.length() < word.length() ? wxString() : best;
}
