// What a chat shows: its lines, and what they set off.

#include "base/checks.h"
#include "battle/battle.h"
#include "chat/chat_log.h"
#include "chat/chat_look.h"
#include "chat/chat_output.h"
#include "chat/chat_panel.h"
#include "chat/nick_list_ctrl.h"
#include "common/lobby_commands.h"
#include "common/shorten.h"
#include "common/sound_player.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "mainwindow/main_window.h"
#include "ui/ui.h"

#include <wx/app.h>
#include <wx/intl.h>
#include <wx/tokenzr.h>

#include <algorithm>
#include <ctime>

namespace
{
using namespace std::chrono_literals;

/// A line that comes alone shows at once. What follows it waits so long to be shown together.
constexpr auto time_between_refreshes = 400ms;

/// Bots that pass on what is said in another network: "<nick> text".
const wxString bridge_bots[] = {"Harlbot", "[BOT]dumarekbridgebot"};

// Converts the time only when the second has changed. Lines that come within one second, on
// whatever page, share the same text.
wxString TimeStamp()
{
    static std::time_t second = 0;
    static wxString stamp;
    if (const std::time_t now = std::time(nullptr); now != second)
    {
        // "[13:05:09]" takes ten characters and the closing zero, so it fits.
        char text[16];
        std::strftime(text, sizeof text, "[%H:%M:%S]", std::localtime(&now));
        stamp = text;
        second = now;
    }
    return stamp;
}
} // namespace

void ChatPanel::OutputLine(const wxString& text, const wxColour& colour, const wxFont& font)
{
    // Without an output window the line is dropped altogether, from the log as well.
    if (!m_output)
        return;
    // The time is taken here, on arrival. A line that is held back still shows when it came, not
    // when it was released.
    ChatOutputLine line{
        Shorten(text, longest_chat_line), TimeStamp(), {chatlook().time, chatlook().font}, {colour, font}};
    if (m_append_disabled)
        m_held_lines.push_back(std::move(line));
    else
        m_output->Append(std::move(line));
    // The log gets the full text, the window the shortened one, and lines held back are logged at
    // once.
    if (m_log)
        m_log->AddMessage(text);
    RefreshSoon();
}

void ChatPanel::RefreshSoon()
{
    // The running timer will show this line together with those that already wait.
    if (m_refresh_timer.IsRunning())
        return;
    // If the last refresh was 150 ms ago, 250 ms are left to wait. If it was two seconds ago, the
    // result is negative and becomes 1 ms: wxTimer takes -1 as "use the previous interval".
    // Rounding up keeps the timer from firing before the pause is over.
    const auto wait = std::chrono::ceil<std::chrono::milliseconds>(m_next_refresh - std::chrono::steady_clock::now());
    m_refresh_timer.StartOnce(std::max(wait, 1ms).count());
}

void ChatPanel::OnRefreshTimer(wxTimerEvent&)
{
    // The pause counts from the start of the writing. The log is flushed at the same pace, so a
    // burst of lines doesn't cause a flush for each.
    m_next_refresh = std::chrono::steady_clock::now() + time_between_refreshes;
    m_output->WriteWaiting();
    if (m_log)
        m_log->Flush();
}

void ChatPanel::OnMenuToggleAppend(wxCommandEvent& event)
{
    m_append_disabled = event.IsChecked();
    if (m_append_disabled)
        return;
    // The exchange leaves the member empty before the loop, so no line is shown twice when the
    // item is switched again. The lines keep their order of arrival.
    for (ChatOutputLine& line : std::exchange(m_held_lines, {}))
        m_output->Append(std::move(line));
    // The player has just asked for them, so they don't wait for the timer.
    m_output->WriteWaiting();
}

void ChatPanel::OnLinkEvent(const wxString& link)
{
    m_ui.OpenWebBrowser(link);
}

bool ChatPanel::ContainsWordToHighlight(const wxString& message) const
{
    // Finds the word anywhere and minds the case: "art" is found in "start", but not in "Art".
    return std::ranges::any_of(chatlook().highlighted_words,
                               [&](const wxString& word) { return message.Contains(word); });
}

void ChatPanel::GetAttention()
{
    m_ui.GetMainWindow().AskForAttention();
    // The main window is asked in any case. The sound is spared when the player already looks at
    // this page in the active program.
    if (chatlook().pm_sound && (m_ui.GetActiveChatPanel() != this || !wxTheApp->IsActive()))
        sound().PlayChatSound();
}

void ChatPanel::Said(const wxString& who, const wxString& message)
{
    const wxString me = GetMe().GetNick();
    // The player's own lines, compared without case, end here: no highlight, no news and no call
    // for attention.
    if (who.IsSameAs(me, false))
    {
        // A command for a bot may hold a key, and what is shown here may be kept in a file.
        const bool for_bot = m_kind == KindPrivate && message.StartsWith("!");
        const wxString shown = for_bot ? LineForLog(message) : message;
        return OutputLine(" <" + who + "> " + shown, chatlook().mine, chatlook().font);
    }

    RaiseIconHighlight(NewsTalk);
    const bool highlighted = ContainsWordToHighlight(message);
    // With a highlighted word the setting alone decides, even in a private chat. Without one, a
    // private message asks for attention and a message elsewhere doesn't.
    bool wants_attention = highlighted ? chatlook().attention_on_highlight : m_kind == KindPrivate;
    wxColour colour = highlighted ? chatlook().highlight : chatlook().normal;
    wxString speaker = who;
    wxString text = " " + message;

    const bool is_bridge = std::ranges::find(bridge_bots, who) != std::end(bridge_bots);
    if (is_bridge && message.StartsWith("<") && message.Contains(">"))
    {
        // From "<bob> hi" the speaker is "bob", and BeforeFirst puts what follows the first '>'
        // into text.
        speaker = message.Mid(1).BeforeFirst('>', &text);
        // The player's own words, come back through the bridge, must not alert him. The comparison
        // needs the bare nick, so the suffix is added only afterwards.
        if (speaker.IsSameAs(me, false))
        {
            wants_attention = false;
            colour = chatlook().normal;
        }
        speaker += "@IRC";
        text = " " + text;
    }

    OutputLine(" <" + speaker + ">" + text, colour, chatlook().font);
    if (wants_attention)
        GetAttention();
}

void ChatPanel::DidAction(const wxString& who, const wxString& action)
{
    RaiseIconHighlight(NewsTalk);
    OutputLine(" * " + who + " " + action, chatlook().action, chatlook().font);
}

// Each channel has its own switch, by name, while all battles share one. Private and server pages,
// and a channel's page without a channel, show no such lines.
bool ChatPanel::DisplaysJoinLeave() const
{
    if (m_kind == KindChannel)
        return m_channel && chatlook().DisplaysJoinLeave(m_channel->GetName());
    return m_kind == KindBattle && chatlook().DisplaysJoinLeave("game/battle");
}

void ChatPanel::Joined(const User& user)
{
    const wxString nick = user.GetNick();
    if (DisplaysJoinLeave())
    {
        RaiseIconHighlight(NewsMembers);
        OutputLine(" ** " + nick + _(" joined the ") + GetChatTypeStr() + ".", chatlook().join_part, chatlook().font);
    }
    // Done even when the line isn't shown: the switch hides the text, not the user.
    OnChannelJoin(user);
}

// The quiet half of a join: it prints nothing. The nick is mapped to itself, so that it can be
// completed in the input. A page may have no nick list.
void ChatPanel::OnChannelJoin(const User& user)
{
    if (m_nicklist)
        m_nicklist->AddUser(user);
    m_completion.AddMapping(user.GetNick(), user.GetNick());
}

void ChatPanel::Parted(const User& user, const wxString& reason)
{
    // After the channel is detached its list is already empty, so a late message has nothing to
    // change.
    if (m_kind == KindChannel && !m_channel)
        return;
    if (m_kind == KindChannel && &m_channel->GetMe() == &user)
    {
        // Who leaves by himself has left the page before: somebody has thrown the player out.
        ServerMessage(reason);
        // SetChannel empties the whole nick list, so the player needn't be removed from it singly.
        // The reason is printed first and "Chat closed." follows.
        return SetChannel(nullptr);
    }

    const wxString nick = user.GetNick();
    if (DisplaysJoinLeave())
    {
        RaiseIconHighlight(NewsMembers);
        OutputLine(" ** " + nick + _(" left the ") + GetChatTypeStr() + "( " + reason + " ).", chatlook().join_part,
                   chatlook().font);
    }
    if (m_nicklist)
        m_nicklist->RemoveUser(user);
    m_completion.RemoveMapping(nick);
}

void ChatPanel::UserStatusUpdated(const User& user)
{
    if (m_nicklist)
        m_nicklist->UserUpdated(user);
}

void ChatPanel::SetTopic(const wxString& who, const wxString& topic)
{
    RaiseIconHighlight(NewsTalk);
    const auto output = [this](const wxString& text) { OutputLine(text, chatlook().server, chatlook().fixed_font); };
    output(_(" ** Channel topic:"));
    // Empty lines of the topic are skipped, as the tokenizer does when it splits at white space
    // only. Trim cuts blanks at the end of each line.
    wxStringTokenizer lines(topic, "\n");
    while (lines.HasMoreTokens())
        output(" " + lines.GetNextToken().Trim());
    output(_(" ** Set by ") + who);
}

void ChatPanel::Motd(const wxString& message)
{
    RaiseIconHighlight(NewsTalk);
    OutputLine(" ** motd ** " + message, chatlook().server, chatlook().fixed_font);
}

void ChatPanel::ServerMessage(const wxString& message)
{
    // Other pages get such messages too, for example when their chat closes, but only the server's
    // page marks them as news.
    if (m_kind == KindServer)
        RaiseIconHighlight(NewsServer);
    OutputLine(" ** Server ** " + message, chatlook().server, chatlook().fixed_font);
}

void ChatPanel::ClientMessage(const wxString& message)
{
    OutputLine(" ** " + message, chatlook().client, chatlook().fixed_font);
}

void ChatPanel::UnknownCommand(const wxString& command, const wxString& params)
{
    RaiseIconHighlight(NewsServer);
    OutputLine(_(" !! Command: \"") + command + _("\" params: \"") + params + "\".", chatlook().error,
               chatlook().fixed_font);
}

// Only tells the player. Whom the page is attached to is changed by SetUser, not here.
void ChatPanel::OnUserConnected()
{
    RaiseIconHighlight(NewsMembers);
    OutputLine(_(" ** User just got online."), chatlook().join_part, chatlook().font);
}

void ChatPanel::OnUserDisconnected()
{
    RaiseIconHighlight(NewsMembers);
    OutputLine(_(" ** User is now offline."), chatlook().join_part, chatlook().font);
}
