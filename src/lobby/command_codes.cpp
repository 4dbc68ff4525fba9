/*
 * Translates command words to one-character codes and back through a single table, so that both
 * directions agree. `CommandToCode` looks the word up in a map that is built from the table at the
 * first call, while `CodeToCommand` computes the index from the character. The table's order is
 * therefore part of the protocol: a word inserted in the middle would shift the codes of those
 * after it.
 */
#include "lobby/command_codes.h"

#include <array>
#include <map>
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

} // namespace

wxString CommandToCode(const wxString& command)
{
    static const auto codes = []
    {
        // `data()` is read as a C string, which works because each view covers a whole string
        // literal with its closing zero.
        std::map<wxString, wxString> result;
        for (unsigned i = 0; i < commands.size(); ++i)
            result[wxString(commands[i].data())] = wxUniChar(first_code + i);
        return result;
    }();
    // The match is exact: "LOGIN" at index 9 has the code 35 + 9 = 44, a comma, while "login"
    // comes back as it is.
    const auto found = codes.find(command);
    return found == codes.end() ? command : found->second;
}

wxString CodeToCommand(const wxString& code)
{
    if (code.length() != 1)
        return code;
    // The subtraction is unsigned, so one comparison checks both ends: a comma gives 44 - 35 = 9,
    // "LOGIN", while a space, 32 - 35, wraps to a huge number and comes back unchanged.
    const unsigned place = code[0].GetValue() - first_code;
    return place < commands.size() ? wxString(commands[place].data()) : code;
}
