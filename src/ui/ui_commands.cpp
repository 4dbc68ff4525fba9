// The slash commands that work in every chat.

#include "ui/ui.h"

#include "chat/chat_panel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "mainwindow/main_window.h"

#include <map>

namespace
{
// wxTRANSLATE only marks a text for the catalogue and leaves it as it is; ConsoleHelp() translates
// it when it is shown, in the language then in use. The table is independent of `commands`: a new
// command needs an entry in both.
constexpr const char* help_lines[] = {
    wxTRANSLATE("Quennet commands help."),
    "",
    wxTRANSLATE("Global commands:"),
    wxTRANSLATE("  \"/away\" - Sets your status to away."),
    wxTRANSLATE("  \"/back\" - Resets your away status."),
    wxTRANSLATE("  \"/changepassword oldpassword newpassword\" - Changes the current active account's password."),
    wxTRANSLATE("  \"/channels\" - Lists currently active channels."),
    wxTRANSLATE("  \"/help [topic]\" - Put topic if you want to know more specific information about a command."),
    wxTRANSLATE("  \"/join channel [password] [,channel2 [password2]]\" - Join a channel."),
    wxTRANSLATE("  \"/j\" - Alias to /join."),
    wxTRANSLATE("  \"/ingame\" - Show how much time you have in game."),
    wxTRANSLATE("  \"/msg username [text]\" - sends a private message containing text to username."),
    wxTRANSLATE("  \"/part - Leaves current channel."),
    wxTRANSLATE("  \"/p - alias to /part."),
    wxTRANSLATE("  \"/rename newalias\" - Changes your nickname to newalias."),
    wxTRANSLATE("  \"/sayver\" - Say what version of quennet you have in chat."),
    wxTRANSLATE("  \"/testmd5 text\" - Returns md5-b64 hash of given text."),
    wxTRANSLATE("  \"/ver\" - Display what version of Quennet you have."),
    "",
    wxTRANSLATE("Chat commands:"),
    wxTRANSLATE("  \"/me action\" - Say IRC style action message."),
    "",
    wxTRANSLATE("If a command is missing here, try it, and ask in the channel #quennet."),
};

void SetAway(Server& server, bool away)
{
    // Offline the away mark isn't changed either, so it can't differ from what the server was
    // told.
    if (!server.IsOnline())
        return;
    User& me = server.GetMe();
    me.Status().away = away;
    me.SendMyUserStatus();
}

void Join(Ui& ui, const wxString& text)
{
    wxString password;
    // The first space divides the text: "main secret" gives the channel "main" and the password
    // "secret". Without a space the whole text is the channel and the password is empty.
    const wxString channel = text.BeforeFirst(' ', &password);
    ui.JoinChannel(channel, password);
}

void SendPrivateMessage(Ui& ui, const wxString& text)
{
    Server& server = ui.GetServer();
    wxString message;
    const wxString nick = text.BeforeFirst(' ', &message);
    // "bob" alone opens a chat window if that user exists, while "bob hi there" sends "hi there".
    // UserExists() is asked before GetUser(), so only known names are looked up.
    if (message.empty() && server.UserExists(nick))
        ui.GetMainWindow().OpenPrivateChat(server.GetUser(nick), true);
    else
        server.SayPrivate(nick, message);
}

using Command = void (*)(Ui& ui, const wxString& text);

// The keys include the slash and must be lower case, because ExecuteSayCommand() lowers the typed
// word before the search. The lambdas can't capture anything, or they wouldn't convert to Command;
// what they need comes through `ui`.
const std::map<wxString, Command> commands = {
    {"/join", Join},
    {"/j", Join},
    {"/away", [](Ui& ui, const wxString&) { SetAway(ui.GetServer(), true); }},
    {"/back", [](Ui& ui, const wxString&) { SetAway(ui.GetServer(), false); }},
    {"/ingame", [](Ui& ui, const wxString& text) { ui.GetServer().RequestInGameTime(text); }},
    {"/help", [](Ui& ui, const wxString& text) { ui.ConsoleHelp(text.Lower()); }},
    {"/msg", SendPrivateMessage},
    {"/channels", [](Ui& ui, const wxString&) { ui.GetMainWindow().ShowChannelChooser(); }},
};
} // namespace

bool Ui::ExecuteSayCommand(const wxString& line)
{
    // While not connected even a known command is refused, so the handlers can count on a server.
    if (!IsConnected())
        return false;
    wxString text;
    // Only the command word is lowered: "/MSG Bob Hi" finds "/msg" and passes on "Bob Hi"
    // unchanged. The word must match in full, so "/jo" finds nothing.
    const auto command = commands.find(line.BeforeFirst(' ', &text).Lower());
    if (command == commands.end())
        return false;
    command->second(*this, text);
    return true;
}

void Ui::ConsoleHelp(const wxString& topic)
{
    // The answer goes to the chat that the player is looking at, as a message of the client;
    // without one it has to be a box.
    ChatPanel* panel = GetActiveChatPanel();
    if (!panel)
    {
        ShowMessage(_("Help error"), _("Type /help in a chat box."));
        return;
    }
    // An empty topic, as from a plain "/help", prints the whole table. Empty lines in it skip the
    // translation and only make a gap.
    if (topic.empty())
    {
        for (const wxString line : help_lines)
            panel->ClientMessage(line.empty() ? line : wxGetTranslation(line));
    }
    else if (topic == "topics")
        panel->ClientMessage(_("No topics written yet."));
    else
        panel->ClientMessage(_("The topic \"") + topic +
                             _("\" was not found. Type \"/help topics\" only for available topics."));
}
