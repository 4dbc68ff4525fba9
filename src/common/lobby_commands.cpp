#include "common/lobby_commands.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <string_view>

namespace
{

/// The place in this table is the code: '#' for the first word, '$' for the second, up to U+0080.
constexpr std::array<std::string_view, 94> commands = {
    "PING",
    "PONG",
    "ZARNSERVER",
    "REQUESTUPDATEFILE",
    "REGISTER",
    "REGISTRATIONDENIED",
    "REGISTRATIONACCEPTED",
    "RENAMEACCOUNT",
    "CHANGEPASSWORD",
    "LOGIN",
    "ACCEPTED",
    "DENIED",
    "LOGININFOEND",
    "AGREEMENT",
    "AGREEMENTEND",
    "CONFIRMAGREEMENT",
    "MOTD",
    "OFFERFILE",
    "UDPSOURCEPORT",
    "CLIENTIPPORT",
    "HOSTPORT",
    "SERVERMSG",
    "SERVERMSGBOX",
    "ADDUSER",
    "REMOVEUSER",
    "JOIN",
    "JOINFAILED",
    "CHANNELS",
    "CHANNEL",
    "ENDOFCHANNELS",
    "MUTELIST",
    "MUTELISTBEGIN",
    "MUTELISTEND",
    "CHANNELTOPIC",
    "CLIENTS",
    "JOINED",
    "LEAVE",
    "LEFT",
    "FORCELEAVECHANNEL",
    "CHANNELMESSAGE",
    "SAY",
    "SAID",
    "SAYEX",
    "SAIDEX",
    "SAYPRIVATE",
    "SAIDPRIVATE",
    "OPENBATTLE",
    "BATTLEOPENED",
    "BATTLECLOSED",
    "JOINBATTLE",
    "JOINEDBATTLE",
    "LEFTBATTLE",
    "LEAVEBATTLE",
    "JOINBATTLEFAILED",
    "OPENBATTLEFAILED",
    "UPDATEBATTLEINFO",
    "SAYBATTLE",
    "SAIDBATTLE",
    "SAYBATTLEEX",
    "SAIDBATTLEEX",
    "MYSTATUS",
    "CLIENTSTATUS",
    "MYBATTLESTATUS",
    "CLIENTBATTLESTATUS",
    "REQUESTBATTLESTATUS",
    "HANDICAP",
    "KICKFROMBATTLE",
    "FORCEQUITBATTLE",
    "FORCETEAMNO",
    "FORCEALLYNO",
    "FORCETEAMCOLOR",
    "FORCESPECTATORMODE",
    "DISABLEUNITS",
    "ENABLEUNITS",
    "ENABLEALLUNITS",
    "RING",
    "REDIRECT",
    "BROADCAST",
    "ADDBOT",
    "REMOVEBOT",
    "UPDATEBOT",
    "ADDSTARTRECT",
    "REMOVESTARTRECT",
    "MAPGRADES",
    "MAPGRADESFAILED",
    "SCRIPTSTART",
    "SCRIPT",
    "SCRIPTEND",
    "SETSCRIPTTAGS",
    "TESTLOGIN",
    "TESTLOGINACCEPT",
    "TESTLOGINDENY",
    "ACQUIREUSERID",
    "USERID",
};

constexpr unsigned first_code = '#';

/// Those whose parameters hold a password or a key, and with a "!" those that are sent to a bot in private. An
/// account's password is masked in any other line, too: see `WithoutPasswordHashes`.
const std::set<wxString> secret_commands = {
    "LOGIN",      "REGISTER",      "CHANGEPASSWORD",    "TESTLOGIN",   "JOIN",        "OPENBATTLE",
    "JOINBATTLE", "SETCHANNELKEY", "CHANGEACCOUNTPASS", "!OPENBATTLE", "!JOINBATTLE", "!LOCK",
};

/// Those that carry a nick and a text, which may itself be a command for a bot.
const std::set<wxString> private_messages = {"SAYPRIVATE", "SAYPRIVATEEX", "SAIDPRIVATE"};

/// Where the word that begins at or after this position ends, and where it begins.
struct WordPlace
{
    WordPlace(const wxString& line, std::size_t from)
        : begin(std::min(line.find_first_not_of(" \t", from), line.length())),
          end(std::min(line.find_first_of(" \t", begin), line.length()))
    {
    }

    wxString In(const wxString& line) const { return line.substr(begin, end - begin); }

    std::size_t begin;
    std::size_t end;
};

/// An account's password travels as the 24 letters of its MD5 digest in Base64, whatever the command. Anybody may send
/// a long text full of what looks like one: a regular expression would need seconds for it.
wxString WithoutPasswordHashes(const wxString& line)
{
    constexpr const char* digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    constexpr std::size_t digit_count = 22;
    wxString masked;
    std::size_t done = 0;
    for (std::size_t end = line.find("=="); end != wxString::npos; end = line.find("==", end + 1))
    {
        if (end < done + digit_count || line.find_first_not_of(digits, end - digit_count) != end)
            continue;
        masked += line.substr(done, end - digit_count - done) + "*";
        done = end + 2;
    }
    return masked + line.substr(done);
}

} // namespace

wxString CommandToCode(const wxString& command)
{
    static const auto codes = []
    {
        std::map<wxString, wxString> result;
        for (unsigned i = 0; i < commands.size(); ++i)
            result[wxString(commands[i].data())] = wxUniChar(first_code + i);
        return result;
    }();
    const auto found = codes.find(command);
    return found == codes.end() ? command : found->second;
}

wxString CodeToCommand(const wxString& code)
{
    if (code.length() != 1)
        return code;
    const unsigned place = code[0].GetValue() - first_code;
    return place < commands.size() ? wxString(commands[place].data()) : code;
}

wxString LineForLog(const wxString& line)
{
    WordPlace word(line, 0);
    // A reply id.
    if (word.In(line).StartsWith("#"))
        word = WordPlace(line, word.end);
    wxString command = CodeToCommand(word.In(line)).Upper();
    if (private_messages.contains(command))
    {
        const WordPlace nick(line, word.end);
        word = WordPlace(line, nick.end);
        command = word.In(line).Upper();
        if (!command.StartsWith("!"))
            return WithoutPasswordHashes(line);
    }
    return secret_commands.contains(command) ? line.substr(0, word.end) : WithoutPasswordHashes(line);
}
