/*
 * Checks the translation between lobby commands and their one-character codes, and what LineForLog
 * leaves of a line before it is logged. The two meet in the log, since a command sent as a code
 * has to lose its password just as its name does.
 */
#include "common/lobby_commands.h"

#include <gtest/gtest.h>
#include <wx/stopwatch.h>

TEST(LobbyCommands, TheirCodesFollowTheTable)
{
    const std::pair<const char*, wxUniChar> table[] = {
        {"PING", '#'},           {"PONG", '$'},      {"LOGIN", ','},
        {"ADDUSER", ':'},        {"MUTELIST", 'A'},  {"UPDATEBATTLEINFO", 'Z'},
        {"MYBATTLESTATUS", 'a'}, {"SCRIPTEND", 'z'}, {"TESTLOGINDENY", '~'},
        {"ACQUIREUSERID", 0x7f}, {"USERID", 0x80},
    };
    for (const auto& [command, code] : table)
    {
        EXPECT_EQ(CommandToCode(command), wxString(code)) << command;
        EXPECT_EQ(CodeToCommand(code), command);
    }
    // Text without an entry comes back unchanged both ways. The quotation mark lies just before
    // the first code, '#', and 0x81 just behind the last.
    for (const wxString& other : {wxString(), wxString("EXIT"), wxString("\""), wxString(wxUniChar(0x81))})
    {
        EXPECT_EQ(CommandToCode(other), other);
        EXPECT_EQ(CodeToCommand(other), other);
    }
}

TEST(LobbyCommands, TheLogHoldsNoPasswords)
{
    // A known command with a secret is cut behind its name, whatever its case or spacing. In other
    // lines only a long word ending in "==" becomes a star, so "a == b" stays.
    const std::pair<const char*, const char*> cases[] = {
        {"LOGIN bob Xr4ilOzQ4PCOq3aQ0qbuaQ== 2400", "LOGIN"},
        {"#12 login bob secret", "#12 login"},
        {" #12  Login  bob  secret", " #12  Login"},
        {"changeaccountpass\tbob\tsecret", "changeaccountpass"},
        {"SAYPRIVATE relay !openbattle 0 0 secret", "SAYPRIVATE relay !openbattle"},
        {"O relay !openbattle 0 0 secret", "O relay !openbattle"},
        {"sayprivate ChanServ  !LOCK #main key", "sayprivate ChanServ  !LOCK"},
        {"!lock #main key", "!lock"},
        {"NEWCOMMAND bob Xr4ilOzQ4PCOq3aQ0qbuaQ== 2400", "NEWCOMMAND bob * 2400"},
        {"SAYPRIVATE bob Xr4ilOzQ4PCOq3aQ0qbuaQ==", "SAYPRIVATE bob *"},
        {"SAY main LOGIN is a word", "SAY main LOGIN is a word"},
        {"SAYPRIVATE bob join us, a == b", "SAYPRIVATE bob join us, a == b"},
        {"JOINED main bob", "JOINED main bob"},
        {"PING", "PING"},
        {"", ""},
    };
    for (const auto& [line, logged] : cases)
        EXPECT_EQ(LineForLog(line), logged);

    for (const char* command : {"LOGIN", "REGISTER", "CHANGEPASSWORD", "TESTLOGIN", "JOIN", "OPENBATTLE", "JOINBATTLE"})
        for (const wxString& sent : {wxString(command), CommandToCode(command), "#3 " + CommandToCode(command)})
            EXPECT_EQ(LineForLog(sent + " 1 secret"), sent);
}

TEST(LobbyCommands, ALongTextIsReadyForTheLogAtOnce)
{
    wxString said, logged;
    // This makes about a million characters. Work that grows with the square of the length
    // wouldn't be done in three seconds.
    for (int word = 0; word < 40000; ++word)
    {
        said += "AAAAAAAAAAAAAAAAAAAAAA== ";
        logged += "* ";
    }
    const wxStopWatch watch;
    EXPECT_EQ(LineForLog(said), logged);
    EXPECT_LT(watch.Time(), 3000);
}
