/*
 * Moves text through the battle room's chat. Incoming text is stamped, shown and written to the
 * battle log; typed text is taken out of the input box on Enter, put into the history and then
 * either run as a command or said in the battle line by line. The arrow keys read that same
 * history back into the box.
 */
#include "moxwell/battle/battle_form.h"

#include "moxwell/chat/chat_words.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/layout.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/split.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/tips_form.h"

#include <gtk/gtk.h>
#include <wx/textctrl.h>

namespace
{
constexpr size_t most_lines_unasked = 10;

void SayInBattle(const wxString& text)
{
    const BattlePtr battle = CurrentBattle;
    if (!battle)
        return;
    const std::vector<wxString> lines = SplitAtChar(text, '\n');
    if (lines.size() > most_lines_unasked &&
        !Confirm(wxString::Format("You are about to send a %zu lines message.\n\nDo you really want to send it ?",
                                  lines.size())))
        return;
    // The battle held since the start is compared before each line, so that lines left over after
    // a change of battle are not said in the next one.
    for (const wxString& line : lines)
        if (CurrentBattle == battle)
            MainForm->TryToSendCommand("SAYBATTLE", line);
}
} // namespace

void TBattleForm::AddTextToChat(const wxString& text, int color, int skip)
{
    const wxString stamp = CurrentPreferences.TimeStamps ? "[" + wxDateTime::Now().FormatTime() + "] " : wxString();
    // The stamp stands in front of the text, so skip grows by its length and still ends at the
    // same character.
    AddTextToRichEdit(ChatRichEdit, stamp + text, color, true, skip + static_cast<int>(stamp.length()));
    TMainForm::TryToAddLog(MainForm->BattleLogStream, stamp + text);
}

// Returns true when the key is used up and the control must not see it. Up and Down with an empty
// history return false and keep their usual effect.
bool TBattleForm::InputEditKeyDown(const wxKeyEvent& key)
{
    const auto recall = [this](int step)
    {
        if (m_input_history.IsEmpty())
            return false;
        m_input_history.Recall(*InputEdit, step);
        return true;
    };

    if (key.GetKeyCode() != WXK_TAB)
        MainForm->InputEditClick(*InputEdit);
    switch (key.GetKeyCode())
    {
    case WXK_UP:
        return recall(-1);
    case WXK_DOWN:
        return recall(1);
    case WXK_ESCAPE:
        InputEdit->Clear();
        return true;
    case WXK_RETURN:
    case WXK_NUMPAD_ENTER:
        break;
    default:
        return false;
    }

    const wxString text = InputEdit->GetValue();
    InputEdit->Clear();
    if (text.empty())
        return true;
    m_input_history.Add(text);
    if (const std::optional<wxString> command = CommandIn(text))
        MainForm->ProcessCommand(*command, true);
    else
        SayInBattle(text);
    return true;
}

void TBattleForm::ApplyChatFont()
{
    ChatRichEdit->SetFont(ChatFont.ToFont());
    InputEdit->SetFont(ChatFont.ToFont());
    InputEdit->SetMinSize({wxDefaultCoord, InputEdit->GetCharHeight() + 2 * layout_gap});
    Relayout(InputEdit);
}

void TBattleForm::FormShow()
{
    // Not by `SetFocus`: wxWidgets would believe that the focus is here, also when the room opens behind who is
    // writing.
    gtk_widget_grab_focus(InputEdit->m_focusWidget);
    MinimapPanelResize();
}

void TBattleForm::FormHide()
{
    TipsForm->CloseAbove(*this);
}
