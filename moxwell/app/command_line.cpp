/*
 * Turns the program's parameters into a `CommandLine`. `Parse` compares each one in upper case
 * with a table from switch to member, and hands the parameter after "-server" to `ReadServer`.
 */
#include "moxwell/app/command_line.h"

#include "moxwell/lobby/line.h"

#include <map>

namespace
{
const std::map<wxString, bool CommandLine::*> switches = {
    {"-WINE", &CommandLine::wine},   {"-MENU", &CommandLine::menu}, {"-MENUDEV", &CommandLine::menu_development},
    {"-DEBUG", &CommandLine::debug}, {"-LOG", &CommandLine::log},
};

void ReadServer(const wxString& address, CommandLine& options)
{
    // Without a colon `AfterFirst` gives an empty string, so a host alone sets no server.
    const std::optional<int> port = WholeInteger(address.AfterFirst(':'));
    if (!port)
    {
        options.has_wrong_server = true;
        return;
    }
    options.server_host = address.BeforeFirst(':');
    options.server_port = wxString() << *port;
}
} // namespace

CommandLine CommandLine::Parse(const wxArrayString& parameters)
{
    CommandLine options;
    for (size_t index = 0; index < parameters.size(); ++index)
    {
        const wxString option = AsciiUpper(parameters[index]);
        // The parameter after "-server" is not skipped: in "-server -menu" the menu is still
        // turned on.
        if (const auto found = switches.find(option); found != switches.end())
            options.*found->second = true;
        else if (option == "-SERVER")
            ReadServer(index + 1 < parameters.size() ? parameters[index + 1] : wxString(), options);
    }
    return options;
}
