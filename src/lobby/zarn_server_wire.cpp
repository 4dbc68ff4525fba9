// Lines in and out.

#include "base/checks.h"
#include "base/convert.h"
#include "base/logging.h"
#include "base/safe_text.h"
#include "common/lobby_commands.h"
#include "common/socket.h"
#include "lobby/zarn_server.h"

#include <utility>

namespace
{

/// What ends a line would let a map's name or a battle's title give commands of its own.
wxString WithoutLineEnds(wxString text)
{
    // The letters refer into `text`, which is a copy, so the caller's string stays as it was:
    // "a\nb" comes back as "a b".
    for (wxUniCharRef letter : text)
        if (letter == '\r' || letter == '\n' || letter == '\0')
            letter = ' ';
    return text;
}

wxString ForLog(const wxString& line)
{
    return OneLine(LineForLog(line));
}

} // namespace

void ZarnServer::OnDataReceived(Socket* socket)
{
    if (socket)
        m_lines.Add(socket->Receive());
}

void ZarnServer::AfterWaitingLines(std::function<void()> step)
{
    // The socket is looked up when the lines are read, not now. It may be gone by then, and an
    // empty string takes the place of its data.
    m_lines.AfterWaitingLines([this] { return m_sock ? m_sock->Receive() : wxString(); }, std::move(step));
}

void ZarnServer::ParseLine(const wxString& line)
{
    LogText(wxLOG_Message, ForLog(line));
    if (line.empty())
        return;

    wxString parameters = line;
    long reply_id = 0;
    // "#12 OK" gives the reply number 12 and leaves "OK" as the command. Without the "#" the
    // number stays 0.
    if (line[0] == '#')
        reply_id = StringToLong(TakeWord(parameters).substr(1));

    const wxString word = TakeWord(parameters);
    const wxString command = CodeToCommand(word);
    // A word that the decoding has changed was a code. So the server uses codes, and from now on
    // `SendCmd` does too.
    if (command != word)
        m_compressed = true;

    try
    {
        ExecuteCommand(command.Upper(), parameters, reply_id);
    }
    catch (const std::exception&)
    {
        // It has been logged where it was thrown. The line is lost, the next one is not.
    }
}

void ZarnServer::SendCmd(const wxString& command, const wxString& parameters)
{
    if (!HasSocket())
        return;
    wxString line = WithoutLineEnds(command);
    if (m_compressed)
        line = CommandToCode(line);
    if (!parameters.empty())
        line += " " + WithoutLineEnds(parameters);
    // Line ends inside the command and its parameters are blanks by now, so this is the only one
    // in what is sent.
    m_sock->Send(line + "\n");
    wxLogMessage("sent: %s", ForLog(line));
}

void ZarnServer::RelayCmd(const wxString& command, const wxString& parameters)
{
    if (m_relay_bot.empty())
    {
        wxLogWarning("Trying to send relayed commands but no relay bot is set!");
        return;
    }
    // "KICK" with the parameters "bob" reaches the bot as "!kick bob".
    SayPrivate(m_relay_bot, "!" + command.Lower() + (parameters.empty() ? wxString() : " " + parameters));
}

bool ZarnServer::HasSocket() const
{
    try
    {
        // The failed assertion throws, and the handler below makes `false` of it, so callers can
        // simply ask.
        ASSERT_LOGIC(m_sock, "m_sock = 0");
        return true;
    }
    catch (const std::logic_error&)
    {
        return false;
    }
}
