// What the player types into a chat.

#include "base/checks.h"
#include "base/version.h"
#include "battle/battle.h"
#include "chat/chat_look.h"
#include "chat/chat_output.h"
#include "chat/chat_panel.h"
#include "common/lobby_commands.h"
#include "controls/message_box.h"
#include "controls/text_ctrl_hist.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "ui/ui.h"

#include <wx/aui/auibook.h>
#include <wx/clipbrd.h>
#include <wx/intl.h>
#include <wx/tokenzr.h>

namespace
{
/// More lines than these are asked for before they are sent.
constexpr unsigned flood_limit = 5;

// Without a blank, find_first_of gives npos and the whole line is the word: "/ver" stays "/ver",
// "/msg bob hi" gives "/msg". A line that begins with a blank gives an empty word, so callers trim
// the left side first.
wxString FirstWord(const wxString& line)
{
    return line.substr(0, line.find_first_of(" \t"));
}

/// A blank before the slash makes text of a command. But whoever pastes his passwords with one doesn't mean to say
/// them.
bool IsCommand(const wxString& line)
{
    // Trim changes the string it is called on, hence the copy. " /ChangePassword a b" counts as a
    // command, " /help" is said as text.
    return line.StartsWith("/") || FirstWord(wxString(line).Trim(false)).IsSameAs("/changepassword", false);
}
} // namespace

void ChatPanel::OnKeyInInput(wxKeyEvent& event)
{
    const int key = event.GetKeyCode();
    const bool is_page_key = key == WXK_PAGEUP || key == WXK_PAGEDOWN;
    // Ctrl+Tab and Ctrl+PageDown go to the next tab, Ctrl+Shift+Tab and Ctrl+PageUp to the one
    // before. Page keys without modifiers turn the output's pages though the input has the
    // keyboard. Other keys are skipped, so that the input box handles them itself.
    if (m_tabs && event.ControlDown() && (is_page_key || key == WXK_TAB))
        m_tabs->AdvanceSelection(key != WXK_PAGEUP && !event.ShiftDown());
    else if (is_page_key && !event.HasAnyModifiers())
        m_output->TurnPage(key == WXK_PAGEUP ? -1 : 1);
    else
        event.Skip();
}

void ChatPanel::OnPaste(wxClipboardTextEvent& event)
{
    const wxClipboardLocker clipboard;
    wxTextDataObject data;
    // Without text on the clipboard, the control's own paste gets its turn.
    if (!clipboard || !wxTheClipboard->GetData(data))
        return event.Skip();
    wxString text = data.GetText();
    // The pair goes first: the other way round, each "\r\n" would become two line breaks.
    // "a\r\nb\rc" ends as "a\nb\nc".
    text.Replace("\r\n", "\n");
    text.Replace("\r", "\n");
    m_input->WriteText(text);
}

void ChatPanel::OnSay(wxCommandEvent&)
{
    // What the line does may run other events, which may close this page.
    const wxWeakRef<ChatPanel> self(this);
    FocusInputBox(); // the button "Send" may have taken the keyboard
    m_output->ShowNewest();
    Say(m_input->GetValue());
    if (self)
        m_input->SetValue("");
}

void ChatPanel::Say(const wxString& text)
{
    LOG_ENTRY();
    const wxWeakRef<ChatPanel> self(this);
    // wxTOKEN_STRTOK drops empty lines, so they are neither counted nor sent: "a\n\nb" is two
    // lines. Five lines go out unasked, six bring up the question.
    const wxArrayString lines = wxStringTokenize(text, "\n", wxTOKEN_STRTOK);
    if (lines.size() > flood_limit)
    {
        const int answer = ShowModalMessageBox(
            OWNER_LOBBY,
            wxString::Format(_("Are you sure you want to paste %d lines?"), static_cast<int>(lines.size())),
            _("Flood warning"), wxYES_NO);
        // The page may be closed while the question is open, so self is tested before any member
        // is used again.
        if (answer != wxYES || !self)
            return;
    }
    for (const wxString& line : lines)
    {
        // A command ends the loop. Of "hi", "/ver", "bye" the first is said, the second is run and
        // the third is not reached.
        if (IsCommand(line))
            return RunCommand(wxString(line).Trim(false));
        wxLogMessage("line: %s", LineForLog(line));
        // Stopping at the first failure shows the complaint once and not for every pasted line.
        if (!SayLine(line) || !self)
            return;
    }
}

// The first pointer that is set takes the line. True means that somebody was there to take it, not
// that it arrived.
bool ChatPanel::SayLine(const wxString& line)
{
    if (m_channel)
        m_channel->Say(line);
    else if (m_battle)
        m_battle->Say(line);
    else if (m_user)
        m_user->Say(line);
    else if (m_server)
        SendToServer(line);
    else
    {
        ShowNobodyListens();
        return false;
    }
    return true;
}

void ChatPanel::RunCommand(const wxString& line)
{
    // It may be a command with a password, perhaps mistyped.
    const wxString word = FirstWord(line);
    wxLogMessage("line: %s", word);
    if (ExecuteCommand(line))
        return;
    // Reached only when no one knew the command, so the page still stands and may print.
    if (!IsOk())
        return ShowNobodyListens();
    OutputLine(
        wxString::Format(_(" Error: Command (%s) does not exist, use /help for a list of available commands."), word),
        chatlook().error, chatlook().font);
}

/// False when nobody knows the command. One that is known may have closed the page.
bool ChatPanel::ExecuteCommand(const wxString& line)
{
    // The program's own commands come first, then those of whatever the page is attached to, and
    // the server's last. The first that knows the command ends the search.
    if (m_ui.ExecuteSayCommand(line))
        return true;
    if (line == "/ver")
    {
        OutputLine(_(" You have Quennet v") + GetQuennetVersion(), chatlook().normal, chatlook().font);
        return true;
    }
    return (m_channel && m_channel->ExecuteSayCommand(line)) || (m_battle && m_battle->ExecuteHostCommand(line)) ||
           (m_user && m_user->ExecuteSayCommand(line)) || (IsOk() && m_ui.GetServer().ExecuteSayCommand(line));
}

void ChatPanel::ShowNobodyListens()
{
    const auto complain = [this](const wxString& text) { OutputLine(text, chatlook().error, chatlook().font); };
    // A server's page has no text here and stays silent.
    if (m_kind == KindChannel)
        complain(_(" You are not in channel or channel does not exist."));
    else if (m_kind == KindBattle)
        complain(_(" You are not in battle or battle does not exist, use /help for a list of available commands."));
    else if (m_kind == KindPrivate)
        complain(_(" User is offline."));
}

void ChatPanel::SendToServer(const wxString& line)
{
    // Leaving by hand from the server's page must also untie the channel's own page. In "LEAVE
    // main" the word after the first blank, "main", is the channel.
    if (line.Upper().StartsWith("LEAVE"))
    {
        const wxString channel = line.AfterFirst(' ').BeforeFirst(' ');
        if (m_server->ChannelExists(channel))
        {
            Channel& left = m_server->GetChannel(channel);
            left.Leave();
            // The channel's page, not this one, prints that the chat is closed and clears the
            // pointers on both sides.
            if (left.panel)
                left.panel->SetChannel(nullptr);
        }
    }
    m_server->SendRaw(line);
    OutputLine(_(" Sent: \"") + LineForLog(line) + _("\""), chatlook().normal, chatlook().font);
}
