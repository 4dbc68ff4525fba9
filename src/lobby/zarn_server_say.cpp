// Commands typed into a chat page.

#include "common/socket.h"
#include "lobby/zarn_server.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/tokenzr.h>

#include <climits>

namespace
{

constexpr size_t any = INT_MAX;

/// A typed command that becomes one command to the server, with everything that was typed after it.
struct TypedCommand
{
    const char* typed;
    size_t least_words; ///< the command included
    size_t most_words;
    const char* sent;
};

constexpr TypedCommand typed_commands[] = {
    {"/ingame", 2, 2, "GETINGAMETIME"},
    {"/kick", 2, any, "KICKUSER"},
    {"/ban", 2, any, "BAN"},
    {"/unban", 2, 2, "UNBAN"},
    {"/chanmsg", 2, any, "CHANNELMESSAGE"},
    {"/ring", 2, 2, "RING"},
    {"/ip", 2, 2, "GETIP"},
    {"/mute", 4, 5, "MUTE"},
    {"/unmute", 3, 3, "UNMUTE"},
    {"/mutelist", 2, 2, "MUTELIST"},
    {"/lastlogin", 2, 2, "GETLASTLOGINTIME"},
    {"/findip", 2, 2, "FINDIP"},
    {"/lastip", 2, 2, "GETLASTIP"},
    {"/hook", 1, any, "HOOK"},
    {"/quit", 1, any, "EXIT"},
};

} // namespace

bool ZarnServer::ExecuteSayCommand(const wxString& text)
{
    const wxArrayString words = wxStringTokenize(text, " ", wxTOKEN_STRTOK);
    if (!m_sock || words.empty())
        return false;
    const wxString& command = words[0];
    wxString rest = text.AfterFirst(' ');

    if (command == "/banlist")
    {
        SendCmd("BANLIST");
        return true;
    }
    if (command == "/topic")
    {
        rest.Replace("\n", "\\n");
        SendCmd("CHANNELTOPIC", rest);
        return true;
    }
    if (command == "/testmd5")
    {
        ExecuteCommand("SERVERMSG", GetPasswordHash(rest), -1);
        return true;
    }
    if (command == "/rename" && words.size() == 2)
    {
        SendCmd("RENAMEACCOUNT", words[1]);
        return true;
    }
    if (command == "/changepassword" && words.size() == 3)
    {
        const wxString old_hash = GetPasswordHash(words[1]);
        const wxString new_hash = GetPasswordHash(words[2]);
        SendCmd("CHANGEPASSWORD", old_hash + " " + new_hash);
        // The answer is meant for people only. But the server has accepted the remembered password before.
        const wxString account = settings().GetDefaultServer();
        if (settings().GetServerAccountPass(account) == old_hash)
            settings().SetServerAccountPass(account, new_hash);
        ui().ForgetTypedLogin();
        return true;
    }

    for (const TypedCommand& known : typed_commands)
    {
        if (command != known.typed)
            continue;
        if (words.size() < known.least_words || words.size() > known.most_words)
            return false;
        // One word goes without the blanks around it.
        SendCmd(known.sent, known.most_words == 2 ? words[1] : rest);
        return true;
    }
    return false;
}
