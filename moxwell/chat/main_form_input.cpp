/*
 * Turns keys and clicks in the chat into commands, messages, private chats, map changes and
 * completed names. ConnectChatView binds the clicks of a view, while InputEditKeyDown gets the
 * keys of a tab's input and passes Enter on to SendInput. That runs the commands among the lines
 * first and then says the rest through Say. Completion keeps its state in completion_prefix and in
 * the input's `Tag`, which InputEditClick sets back to 0.
 */
#include "moxwell/battle/battle_form.h"
#include "moxwell/chat/chat_words.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"

#include <wx/utils.h>

namespace
{

constexpr size_t most_lines_unasked = 10;

/// What was typed before the first Tab. An input's `Tag` is its length while names are being cycled, else 0.
wxString completion_prefix;

// Does nothing for a map that isn't in the list or in a room that was joined. Only while hosting
// is the server told.
void ChooseMap(const wxString& name)
{
    const int index = MapList.IndexOf(name);
    if (index < 0 || BattleState == RoomState::Joined)
        return;
    BattleForm->ChangeMap(index);
    if (BattleState == RoomState::Hosting)
        BattleForm->SendBattleInfoToServer();
}

// The first word is the command and the rest its arguments: "JOIN main" sends "JOIN" with "main".
void SendRawLine(const wxString& line)
{
    const std::vector<wxString> words = SplitAtChar(line, ' ');
    if (words.size() == 1)
        MainForm->TryToSendCommand(words.front());
    else if (words.size() > 1)
        MainForm->TryToSendCommand(words.front(), MakeSentence(words, 1));
}

void Say(TMyTabSheet& tab, const wxString& line)
{
    if (tab.Caption.StartsWith("$"))
        SendRawLine(line);
    else if (tab.IsChannel())
        MainForm->TryToSendCommand("SAY", tab.ChannelName() + " " + line);
    else if (!tab.Clients.IsEmpty())
        MainForm->TryToSendCommand("SAYPRIVATE", tab.Clients.InOrder().front()->Name + " " + line);
    else
        MainForm->AddTextToChatWindow(tab, "User <" + tab.Caption + "> not found!", Colors.Error);
}

// Ten lines go out unasked, eleven bring up the question. The number includes lines that are
// commands. A tab whose caption begins with "$" never asks.
bool MaySend(const wxString& caption, size_t line_count)
{
    return caption.StartsWith("$") || line_count <= most_lines_unasked ||
           Confirm(wxString::Format("You are about to send a %zu lines message.\n\nDo you really want to send it ?",
                                    line_count));
}

void SendInput(TMyTabSheet& tab)
{
    wxString text = tab.InputEdit->GetValue();
    if (text.empty())
        return;
    tab.InputEdit->Clear();
    // The whole input becomes one entry, and it is kept even if the player then decides against
    // sending.
    tab.InputHistory.Add(text);

    // A command, a question or a script that sees a line may close the tab.
    const wxString caption = tab.Caption;
    text.Replace("\r\n", "\n");
    const std::vector<wxString> lines = SplitAtChar(text, '\n');
    // All commands run before anything is said. Of "one", "/x" and "two", the command comes first,
    // then "one" and "two". A "no" to the question below doesn't undo it.
    for (const wxString& line : lines)
        if (const std::optional<wxString> command = CommandIn(line))
            MainForm->ProcessCommand(*command, false);
    if (!MaySend(caption, lines.size()))
        return;
    // The tab is looked up by its caption for each line, since saying one may close it. The
    // remaining lines are then passed over.
    for (const wxString& line : lines)
        if (TMyTabSheet* open_tab = MainForm->FindTab(caption); open_tab && !CommandIn(line))
            Say(*open_tab, line);
}

} // namespace

void TMainForm::ConnectChatView(TExRichEdit& view)
{
    view.OnURLClick = [this](const wxString& url) { RichEditURLClick(url); };
    view.Bind(wxEVT_LEFT_DCLICK,
              [this, &view](wxMouseEvent& click)
              {
                  // The view selects the word first.
                  click.Skip();
                  // The position is copied because the event is gone by the time the call runs.
                  // The call is queued at the view, so it is dropped if the view is destroyed
                  // before.
                  view.CallAfter([this, &view, point = click.GetPosition()] { RichEditDblClick(view, point); });
              });
    // A click that opened a client's menu goes no further; the view handles the others itself.
    view.Bind(wxEVT_RIGHT_DOWN,
              [this, &view](wxMouseEvent& click) { click.Skip(!RichEditMouseDown(view, click.GetPosition())); });
}

void TMainForm::RichEditDblClick(TExRichEdit& view, const wxPoint& point)
{
    wxString line;
    int column = 0;
    if (!view.FindCharacterAt(point, line, column))
        return;
    const auto* tab = dynamic_cast<const TMyTabSheet*>(view.GetParent());
    // A script is asked first and can end the matter by returning true. A view that isn't in a
    // chat tab goes by the name "$battle".
    if (ScriptOnChatDblClick(tab ? tab->Caption : "$battle", column, line))
        return;

    const wxString word = WordAt(line, column);
    if (GetClient(word))
        OpenPrivateChat(word);
    else if (word.Lower().EndsWith(".smf"))
        ChooseMap(word);
}

bool TMainForm::RichEditMouseDown(TExRichEdit& view, const wxPoint& point)
{
    wxString line;
    int column = 0;
    const ClientPtr client = view.FindCharacterAt(point, line, column) ? GetClient(WordAt(line, column)) : nullptr;
    if (client)
        ShowClientPopupMenu(*client, *wxGetTopLevelParent(&view));
    return client != nullptr;
}

// True means that the key is used up and the input must not see it. Ctrl+W is only queued here,
// with the tab's index, so that the tab isn't closed in the middle of its own key event.
bool TMainForm::InputEditKeyDown(TMyTabSheet& tab, const wxKeyEvent& key)
{
    const int code = key.GetKeyCode();
    const bool is_recall = code == WXK_UP || code == WXK_DOWN;
    // Tab has to leave before the call below, which would end the cycling through names that the
    // key is meant to continue.
    if (code == WXK_TAB || (is_recall && tab.InputHistory.IsEmpty()))
        return false;

    // Any other key ends the cycling, even one that is then left to the input, such as a letter.
    InputEditClick(*tab.InputEdit);
    if (is_recall)
        tab.InputHistory.Recall(*tab.InputEdit, code == WXK_UP ? -1 : 1);
    else if (code == WXK_RETURN || code == WXK_NUMPAD_ENTER)
        SendInput(tab);
    else if (code == WXK_ESCAPE)
        tab.InputEdit->Clear();
    else if (code == 'W' && key.ControlDown())
        CallAfter(&TMainForm::OnCloseTabMessage, ActiveTabIndex());
    else
        return false;
    return true;
}

void TMainForm::InputEditClick(wxTextCtrl& input)
{
    ComponentOf(&input).Tag = 0;
}

// With "bo" typed and Bob and Bobby as candidates, the first Tab puts in "Bob", the second "Bobby"
// and the third "Bob" again.
void TMainForm::TryToAutoCompleteClientName(wxTextCtrl& input, const ClientList& candidates)
{
    int& prefix_length = ComponentOf(&input).Tag;
    const bool is_cycling = prefix_length != 0;
    if (input.IsEmpty() || (input.HasSelection() && !is_cycling))
    {
        wxBell();
        return;
    }

    const TypedText typed{input.GetValue(), static_cast<int>(input.GetInsertionPoint())};
    // Kept while cycling. Taken anew from the completed "Bobby", it would no longer match "Bob".
    if (!is_cycling)
        completion_prefix = WordBeforeCaret(typed);
    std::vector<wxString> names;
    std::ranges::transform(candidates, std::back_inserter(names), &TClient::Name);
    names = NamesMatching(std::move(names), completion_prefix);
    // CompleteWord needs at least one name.
    if (names.empty())
    {
        wxBell();
        return;
    }

    const TypedText completed = CompleteWord(typed, names, is_cycling);
    // ChangeValue, unlike SetValue, sends no event about changed text.
    input.ChangeValue(completed.text);
    input.SetInsertionPoint(completed.caret);
    // An empty prefix leaves 0 here, so the next Tab starts afresh.
    prefix_length = completion_prefix.length();
}
